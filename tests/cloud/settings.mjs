// The addresses of everything that the browser's test starts. They are written into the build.
const at = (port) => `127.0.0.1:${port}`;

export const project = 'demo-zentimo';
export const firestore = at(9181);
export const accounts = at(9182);
export const server = at(9183);

export const build = {
  EXPO_PUBLIC_SERVICE: 'firebase',
  EXPO_PUBLIC_FIREBASE_API_KEY: 'demo',
  EXPO_PUBLIC_FIREBASE_AUTH_DOMAIN: 'localhost',
  EXPO_PUBLIC_FIREBASE_PROJECT_ID: project,
  EXPO_PUBLIC_FIREBASE_APP_ID: 'demo',
  EXPO_PUBLIC_FIRESTORE_EMULATOR: firestore,
  EXPO_PUBLIC_AUTH_EMULATOR: accounts,
  EXPO_PUBLIC_API_ORIGIN: `http://${server}`,
  EXPO_PUBLIC_FUNCTIONS_ORIGIN: `http://${server}`,
};
