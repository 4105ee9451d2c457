export { followAccount } from './enter';
export { getMessage } from './failures';
export * from './google';
export * from './otherClients/credentials';
export * from './otherClients/google';
export * from './otherClients/linking';
export * from './otherClients/oauthToken';
export * from './otherClients/signUp';
export * from './otherClients/userDocument';
export {
  getLastRegistration,
  initializeUser,
  type Registration,
  registerEmailAndSendEmail,
} from './registration';
export * from './signIn';
export * from './signOut';
export * from './signUp';
export * from './userDocument';
