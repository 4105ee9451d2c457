/**
 * What users wrote, who they are, and what they sign in with. Callers log ids and the names of fields. Should a
 * document slip in all the same, with a failure for example, these fields are left out at any depth.
 */
const withheldFields: ReadonlySet<string> = new Set([
  // Tasks, events, tags, zones, time maps and saved filters
  'name',
  'parentName',
  'title',
  'shortNote',
  'longNote',
  'note',
  'noteDigest',
  'description',
  'location',
  'hyperlink',
  'attachment',
  'attachments',
  'link',
  'audits',
  'searchTerm',
  // What a filter looks for
  'string',
  // People
  'email',
  'emailAddress',
  'username',
  'firstName',
  'lastName',
  'fullName',
  'displayName',
  'photo',
  'photoURL',
  // Keys to an account
  'password',
  'token',
  'idToken',
  'accessToken',
  'refreshToken',
  'headers',
  'authorization',
]);

/** Bounded in front, so that a long text without an address costs little. */
const emailAddress = /[^\s"'<>(),;:]{1,64}@[^\s"'<>(),;:]+\.[a-z]{2,}/gi;

const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A request that failed also carries its headers and body, so only what the server said is kept of it. */
function describeFailure({ message, code, response }: Readonly<Record<string, unknown>>) {
  return { code, message, ...(isRecord(response) ? { data: response.data, status: response.status } : {}) };
}

/** Passed to `JSON.stringify`: keys in ascending order, and nothing secret. */
export function replacer(_key: string, value: unknown): unknown {
  if (typeof value === 'string') return value.replace(emailAddress, '[address]');
  if (!isRecord(value)) return value;
  const fields = value instanceof Error || isRecord(value.response) ? describeFailure(value) : value;
  const kept = Object.entries(fields).filter(([name]) => !withheldFields.has(name));
  return Object.fromEntries(kept.sort(([a], [b]) => (a < b ? -1 : 1)));
}

/** The details of an event record as they are sent. */
export function getInfo(details: unknown): string | number | null {
  if (typeof details === 'number') return details;
  if (typeof details === 'string') return String(replacer('', details)) || null;
  try {
    return JSON.stringify(details, replacer) ?? null;
  } catch {
    // A circle, for example. The record is worth sending without its details.
    return null;
  }
}
