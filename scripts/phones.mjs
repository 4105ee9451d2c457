import { buildForPhones, chooseEmbeddedService, installMissing } from './lib.mjs';

installMissing();
chooseEmbeddedService();
buildForPhones();
