import { expect, test } from 'vitest';
import { getGoogleTokens } from './googleTokens';

const failure = (code: string) => Object.assign(new Error(code), { code });
const tokens = { idToken: 'id', accessToken: 'access' };

test.each([
  { outcomes: ['success'], tries: 1, result: tokens },
  { outcomes: ['4', 'success'], tries: 2, result: tokens },
  { outcomes: ['4', '4', 'success'], tries: 2, result: '4' },
  { outcomes: ['7', 'success'], tries: 1, result: '7' },
  { outcomes: ['cancelled', 'success'], tries: 1, result: 'The sign-in was cancelled.' },
])('the phone answers $outcomes', async ({ outcomes, tries, result }) => {
  const calls: string[] = [];
  const google = {
    hasPlayServices: async () => calls.push('hasPlayServices') > 0,
    async signIn() {
      const outcome = outcomes[calls.push('signIn') - 2];
      if (outcome === 'success' || outcome === 'cancelled') return { type: outcome } as const;
      throw failure(outcome ?? 'asked too often');
    },
    getTokens: async () => tokens,
  };
  const answer = await getGoogleTokens(google, '4').catch((error: Error) => error.message);
  expect(answer).toEqual(result);
  expect(calls).toEqual(['hasPlayServices', ...Array(tries).fill('signIn')]);
});
