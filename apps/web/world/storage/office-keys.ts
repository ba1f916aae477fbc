// Where offices lie in the device's key-value store. Devices hold data under these names.
export const CURRENT_POINTER = 'kari:world:active:v3';
export const DRAFT_POINTER = 'kari:draft:active:v2';
export const PUBLISHED_POINTER = 'kari:published:active:v2';

/** Only read: early releases kept their one office here. */
export const DEMO_KEY = 'kari:demo:world:v1';

/** The studio's templates, which belong to no account. */
export const TEMPLATE_PREFIX = 'kari:template-studio:';

type OfficeSlot = 'draft' | 'published' | 'baseline' | 'saved-at' | 'versions' | 'unedited';

/** Without a world id, the prefix of that slot for all offices. */
export function officeKey(slot: OfficeSlot, worldId = ''): string {
  return `kari:${slot}:${worldId}`;
}
