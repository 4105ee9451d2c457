/** The route names of the sign-in screens. */
export const AuthScreens = {
  StartUp: 'StartUp',
  SignIn: 'SignInWrapper',
  SignUp: 'SignUp',
  AppDescriber: 'AppDescriberScreen',
  SignInWithEmail: 'SignIn',
  EmailSent: 'EmailSent',
} as const;
export type AuthScreens = (typeof AuthScreens)[keyof typeof AuthScreens];
