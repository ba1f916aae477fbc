import { LOOPBACK_HOSTS } from '#contracts/loopback-hosts.ts';

/** Where one build finds its service and its updates. */
export interface BuildTarget {
  remote: string;
  /** Further origins that the page may connect to; wildcards are allowed. */
  connect: readonly string[];
  /** The origin of the service's static content, from which the page may also show pictures. */
  publicContent: string;
  /** Empty turns updates off. */
  updateFeed: string;
  updatePublicKey: string;
  kind: 'production' | 'test';
}

export function validate(target: BuildTarget): BuildTarget {
  const isSecure = (address: string) => {
    const { protocol, hostname } = new URL(address);
    const isLocalTest = target.kind === 'test' && LOOPBACK_HOSTS.includes(hostname);
    return protocol === 'https:' || (protocol === 'http:' && isLocalTest);
  };
  if (!isSecure(target.remote)) throw new Error(`Desktop target must use HTTPS: ${target.remote}`);
  if (target.updateFeed && !isSecure(target.updateFeed)) {
    throw new Error('Update feed must use HTTPS.');
  }
  return { ...target, remote: new URL(target.remote).origin };
}

/** What the environment may change in a test build. A production build ignores it. */
export function testSwitches({ kind }: BuildTarget, env: Record<string, string | undefined>) {
  const honoured = kind === 'test' ? env : {};
  return {
    userData: honoured.VELKARI_USER_DATA || undefined,
    throttlesInBackground: honoured.VELKARI_NO_BACKGROUND_THROTTLE !== '1',
    /** The local service speaks plain HTTP, which is otherwise never handed to the browser. */
    opensLocalService: honoured.VELKARI_OPEN_LOCAL_SERVICE === '1',
  };
}
