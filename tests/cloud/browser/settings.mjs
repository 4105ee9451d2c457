/** The accounts' emulator comes with it. It is too large to be installed with everything else. */
export const firebaseTool = [
  'npm',
  'exec',
  '--yes',
  '--prefer-offline',
  '--package=firebase-tools@15.34.2',
  '--',
];

export const project = 'demo-zentimo';
// The addresses are written into the build.
export const firestorePort = 9181;
export const accountsPort = 9182;
export const serverPort = 9183;

export const buildSettings = {
  EXPO_PUBLIC_SERVICE: 'firebase',
  EXPO_PUBLIC_FIREBASE_API_KEY: 'demo',
  EXPO_PUBLIC_FIREBASE_AUTH_DOMAIN: 'localhost',
  EXPO_PUBLIC_FIREBASE_PROJECT_ID: project,
  EXPO_PUBLIC_FIREBASE_APP_ID: 'demo',
  EXPO_PUBLIC_FIRESTORE_EMULATOR: `127.0.0.1:${firestorePort}`,
  EXPO_PUBLIC_AUTH_EMULATOR: `127.0.0.1:${accountsPort}`,
  EXPO_PUBLIC_API_ORIGIN: `http://127.0.0.1:${serverPort}`,
  EXPO_PUBLIC_FUNCTIONS_ORIGIN: `http://127.0.0.1:${serverPort}`,
};
