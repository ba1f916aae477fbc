import type { BuildTarget } from '#desktop/main/build-target.ts';

/** The service's hosts under its domain. Without a key there is no feed: nothing could be checked. */
export function productionTarget(domain: string, updatePublicKey: string | null): BuildTarget {
  const https = (host: string) => `https://${host}.${domain}`;
  const wss = (host: string) => `wss://${host}.${domain}`;
  return {
    kind: 'production',
    remote: https('app'),
    publicContent: https('assets'),
    connect: [
      ...['assets', 'api', 'chat', 'media', '*.rooms'].map(https),
      ...['media', 'realtime', '*.rooms'].map(wss),
    ],
    updateFeed: updatePublicKey ? `https://${domain}/desktop/updates/` : '',
    updatePublicKey: updatePublicKey ?? '',
  };
}
