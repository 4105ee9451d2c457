import { buildForPhones, installMissing } from './lib.mjs';

installMissing();
buildForPhones();
