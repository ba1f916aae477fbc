/*
 * Packs the app info into one argument string and finds it again in an argument list.
 */
import type { AppInfo } from '#contracts/desktop/desktop.ts';

const INFO_ARG = '--velkari-info=';

export function infoArgument(info: AppInfo): string {
  return INFO_ARG + encodeURIComponent(JSON.stringify(info));
}

export function readInfo(args: readonly string[]): AppInfo {
  const argument = args.find((each) => each.startsWith(INFO_ARG)) ?? '';
  try {
    // A failed decoding and a failed parse both end in the catch, which keeps the cause.
    return Object.freeze(JSON.parse(decodeURIComponent(argument.slice(INFO_ARG.length))));
  } catch (cause) {
    throw new Error('Velkari Desktop: app info missing', { cause });
  }
}
