import { logger } from '#core/kit/logger.ts';

export type MicPermission = PermissionState | 'unknown';

let known: MicPermission = 'unknown';
let isWatching = false;

/** The browser is asked at the first call, so that the answer is there for the later ones. */
export function watchedPermission(): MicPermission {
  if (!isWatching) {
    isWatching = true;
    void watch();
  }
  return known;
}

/** Null where the browser does not tell. */
export async function queryMicPermission(): Promise<PermissionStatus | null> {
  try {
    return (await navigator.permissions?.query({ name: 'microphone' })) ?? null;
  } catch (failure) {
    logger.debug('This browser does not tell the microphone permission', failure);
    return null;
  }
}

async function watch(): Promise<void> {
  const permission = await queryMicPermission();
  if (!permission) return;
  known = permission.state;
  permission.onchange = () => {
    known = permission.state;
  };
}
