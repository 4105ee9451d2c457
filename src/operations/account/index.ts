export * from './credentials';
export { followAccount } from './enter';
export { getMessage } from './failures';
export * from './google';
export * from './linking';
export * from './oauthToken';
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
