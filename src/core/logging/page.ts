import { ShareCodeValues } from '@/core/shared/shareCodeValues';

/** Most browsers also name the ones they descend from, so the more special name comes first. */
const browsers = [
  { token: 'Edg', name: 'Edge' },
  { token: 'OPR', name: 'Opera' },
  { token: 'Firefox', name: 'Firefox' },
  { token: 'Chrome', name: 'Chrome' },
  { token: 'Version', name: 'Safari' },
];

function getBrowser(userAgent: string): Readonly<Record<string, string>> {
  for (const { token, name } of browsers) {
    const version = userAgent.match(new RegExp(`\\b${token}/([\\d.]+)`))?.[1];
    if (version) return { browser: name, browser_version: version };
  }
  return {};
}

/** The device record of the clients that run in a web page. */
export function getPage(): Readonly<Record<string, string>> {
  const { Platform } = ShareCodeValues.loggingTools;
  const language = globalThis.document?.documentElement.lang;
  return {
    host: globalThis.location?.host ?? '',
    os: Platform?.os ?? '',
    os_version: Platform?.systemVersion ?? '',
    ...getBrowser(globalThis.navigator?.userAgent ?? ''),
    ...(language ? { language } : {}),
  };
}
