/**
 * The build's settings. Each variable is written out in full, because the bundler replaces exactly that
 * text. An empty value counts as none. The default servers cannot be reached, since the embedded service
 * needs none; links lead to where the app is served for a newcomer.
 */
const apiOrigin = process.env.EXPO_PUBLIC_API_ORIGIN || 'https://api.zentimo.invalid';
const functionsOrigin = process.env.EXPO_PUBLIC_FUNCTIONS_ORIGIN || 'https://functions.zentimo.invalid';
export const webAppOrigin = process.env.EXPO_PUBLIC_WEB_APP_ORIGIN || 'http://localhost:8081';
const stagingWebAppOrigin =
  process.env.EXPO_PUBLIC_STAGING_WEB_APP_ORIGIN || 'https://staging.zentimo.invalid';

export const PRODUCTION = apiOrigin;
/** The API in use. Where it is not the production API, some modules print debugging lines. */
export const server = apiOrigin;

export const BASE_URL = `${server}/api/v3`;
export const CLOUD_FUNCTION_BASE_URL = `${functionsOrigin}/api`;

/** The embedded service opens an account at its first sign-in. The cloud's are set up in the web app. */
export const opensAccountsHere = (): boolean => process.env.EXPO_PUBLIC_SERVICE !== 'firebase';

export const isInProduction = (): boolean => true;
export const isInDevelopment = (): boolean => false;

/** What a link may start with to open in the app. */
export const prefixes = [stagingWebAppOrigin, webAppOrigin, 'zentimo://'];
const taskPath = '#/app/list';
/** Followed by "/" and a task's id, the task's address. What the embedded service keeps is in this app alone. */
export const appListUrl = opensAccountsHere() ? `zentimo://${taskPath}` : `${webAppOrigin}/${taskPath}`;
/** The same for the page that the user has open, which may be served anywhere. */
export const getAppListUrl = (pageAddress: string | null): string =>
  pageAddress ? pageAddress + taskPath : appListUrl;
/** Where the password-reset e-mail leads back to. */
export const webUrl = `${webAppOrigin}/#/user/login`;

/** Identifies the app to Google's sign-in. */
export const WEB_CLIENT_ID = process.env.EXPO_PUBLIC_WEB_CLIENT_ID || '';

export const oauthAuthTokenURL = (state: string): string =>
  `${server}/oauth/auth-token?state=${encodeURIComponent(state)}`;
