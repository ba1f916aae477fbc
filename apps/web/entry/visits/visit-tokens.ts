import { TOKEN_PATTERN as VISIT_TOKEN_PATTERN } from '#contracts/tokens.ts';

const SAVED_VISIT_PREFIX = 'velkari:visit:';
/** In the tab's storage: the link's token, and once there is one, the visit's. */
export const GUEST_LINK_KEY = 'velkari:guest-link';

type TabStorage = {
  getItem(key: string): string | null;
  setItem(key: string, value: string): void;
};

interface SavedVisit {
  visit: string;
  expiresAt: number;
  savedAt: number;
}

/** Storage that is blocked or full never stops a visit: the page keeps the token in memory. */
function orNull<Result>(use: () => Result): Result | null {
  try {
    return use();
  } catch {
    return null;
  }
}

export function visitStorage(): Storage | null {
  return orNull(() => localStorage);
}

/** An entrance may be a link's token, which the key must not give away. */
export function savedVisitKey(entrance: string): string {
  const half = (start: number, factor: number) => {
    let hash = start;
    for (let at = 0; at < entrance.length; at++) {
      hash = Math.imul(hash ^ entrance.charCodeAt(at), factor) >>> 0;
    }
    return hash.toString(16).padStart(8, '0');
  };
  return SAVED_VISIT_PREFIX + half(0x811c9dc5, 0x01000193) + half(0x01000193, 0x5bd1e995);
}

function savedVisitEntries(storage: Storage | null): { key: string; value: SavedVisit }[] {
  const entries: { key: string; value: SavedVisit }[] = [];
  orNull(() => {
    for (let index = 0; storage && index < storage.length; index++) {
      const key = storage.key(index);
      const value = key?.startsWith(SAVED_VISIT_PREFIX) && readEntry(storage.getItem(key));
      if (key && value) entries.push({ key, value });
    }
  });
  return entries;
}

function readEntry(text: string | null): SavedVisit | null {
  try {
    const value = JSON.parse(text ?? 'null');
    return typeof value?.visit === 'string' ? value : null;
  } catch {
    return { visit: '', expiresAt: 0, savedAt: 0 }; // the next look-up removes it
  }
}

export function saveVisit(
  storage: Storage | null,
  entrance: string,
  token: string,
  until: string | number,
  now = Date.now(),
): void {
  const expiresAt = new Date(until).getTime();
  if (!entrance || !VISIT_TOKEN_PATTERN.test(token) || !(expiresAt > now)) return;
  const saved: SavedVisit = { visit: token, expiresAt, savedAt: now };
  orNull(() => storage?.setItem(savedVisitKey(entrance), JSON.stringify(saved)));
}

/** A visit's token stands in for its entrance. Without an entrance, the newest visit of all. */
export function findSavedVisit(
  storage: Storage | null,
  entrance?: string | null,
  now = Date.now(),
): string | null {
  let newest: SavedVisit | undefined;
  for (const { key, value } of savedVisitEntries(storage)) {
    if (!(value.expiresAt > now) || !VISIT_TOKEN_PATTERN.test(value.visit)) {
      orNull(() => storage?.removeItem(key));
    } else if (entrance && isEntryOf(entrance, key, value)) {
      return value.visit;
    } else if (!newest || value.savedAt > newest.savedAt) {
      newest = value;
    }
  }
  return entrance ? null : (newest?.visit ?? null);
}

export function forgetSavedVisit(storage: Storage | null, entranceOrToken: string | null): void {
  if (!entranceOrToken) return;
  for (const { key, value } of savedVisitEntries(storage)) {
    if (isEntryOf(entranceOrToken, key, value)) orNull(() => storage?.removeItem(key));
  }
}

function isEntryOf(entranceOrToken: string, key: string, { visit }: SavedVisit): boolean {
  return key === savedVisitKey(entranceOrToken) || visit === entranceOrToken;
}

function readGuestLinkToken(fragment: string, tab: TabStorage): string | null {
  const linked = new URLSearchParams(fragment.replace(/^#/, '')).get('guest') ?? '';
  if (VISIT_TOKEN_PATTERN.test(linked)) {
    tab.setItem(GUEST_LINK_KEY, linked);
    return linked;
  }
  const kept = tab.getItem(GUEST_LINK_KEY) ?? '';
  return VISIT_TOKEN_PATTERN.test(kept) ? kept : null;
}

export interface VisitStart {
  /** What the visit is saved under: a link's token, or "office:" and the company's address. */
  entrance: string | null;
  token: string | null;
}

export function resolveVisitToken(
  fragment: string,
  tab: TabStorage,
  storage = visitStorage(),
  now = Date.now(),
): VisitStart {
  const entrance = readGuestLinkToken(fragment, tab);
  return { entrance, token: findSavedVisit(storage, entrance, now) ?? entrance };
}
