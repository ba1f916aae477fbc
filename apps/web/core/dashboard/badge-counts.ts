import {
  type BadgeCounts,
  sectionKeyOf,
  type VisitedSections,
} from '#contracts/notifications/notifications.ts';

const MOST_SECTIONS_AT_ONCE = 20;
const PLAIN_PATH = /^[a-z0-9/-]+$/i;

export function countUnder(counts: BadgeCounts | null | undefined, path: string): number {
  const section = withoutOuterSlashes(path);
  return Object.entries(counts ?? {})
    .filter(([key]) => key === section || isBelow(key, section))
    .reduce((sum, [, count]) => sum + count, 0);
}

/** What follows "/app/" and the company; empty for the company's home. */
export function sectionPathOf(pathname: string): string {
  return pathname.split('/').slice(3).join('/');
}

/** What a visit to a page marks as read, or null when there is nothing to mark. */
export function sectionsToClear(
  counts: BadgeCounts | null | undefined,
  route: string,
): VisitedSections | null {
  const path = withoutOuterSlashes(route.replace(/[?#].*/s, ''));
  const section = sectionKeyOf(path);
  // The chat marks what it shows: its list has neither a due reminder nor a reply in a thread.
  if (section === null || section.startsWith('messages')) return null;
  if (path !== section) {
    return countUnder(counts, section) > 0 && PLAIN_PATH.test(path) ? { path } : null;
  }
  // The administration's overview shows none of what waits on its pages.
  const clearsBelow = section !== 'admin';
  const sections = Object.entries(counts ?? {})
    .filter(([, count]) => count > 0)
    .map(([key]) => key)
    .filter(
      (key) => key === section || isBelow(section, key) || (clearsBelow && isBelow(key, section)),
    );
  return sections.length > 0 ? { sections: sections.slice(0, MOST_SECTIONS_AT_ONCE) } : null;
}

function isBelow(path: string, parent: string): boolean {
  return path.startsWith(`${parent}/`);
}

function withoutOuterSlashes(path: string): string {
  return path.replace(/^\/+|\/+$/g, '');
}
