/** What the phone's Google sign-in offers, as far as we use it. */
export interface GoogleClient {
  hasPlayServices(): Promise<boolean>;
  signIn(): Promise<{ readonly type: 'success' | 'cancelled' }>;
  getTokens(): Promise<GoogleTokens>;
}

export interface GoogleTokens {
  readonly idToken: string;
  readonly accessToken: string;
}

/**
 * Lets the user choose a Google account on the phone. The first try can fail with `signInRequired`
 * although nothing is wrong, and then one more succeeds.
 */
export async function getGoogleTokens(google: GoogleClient, signInRequired: string): Promise<GoogleTokens> {
  await google.hasPlayServices();
  const answer = await google.signIn().catch((error: unknown) => {
    if (!hasCode(error, signInRequired)) throw error;
    return google.signIn();
  });
  if (answer.type === 'cancelled') throw new Error('The sign-in was cancelled.');
  return google.getTokens();
}

function hasCode(error: unknown, code: string): boolean {
  // iOS rejects with plain objects that are no `Error`.
  return typeof error === 'object' && error !== null && 'code' in error && error.code === code;
}
