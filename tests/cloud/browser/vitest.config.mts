import { mergeConfig } from 'vitest/config';
import browser from '../../browser/vitest.browser.config.mts';

const config = mergeConfig(browser, {});
config.test.include = ['tests/cloud/browser/*.test.ts'];
config.test.globalSetup = ['tests/cloud/browser/setup.ts'];

export default config;
