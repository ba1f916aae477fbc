import type { Language } from '#contracts/language.ts';
import { assetRegistry } from '#world/model/catalogue/asset-registry.ts';
import type { WorldEntity, WorldRoom } from '#world/model/world-document.ts';
import type { DictionaryKey } from '#world/state/world-dictionary.ts';

const PRESENCE_KEYS = new Map<string, DictionaryKey>([
  ['busy', 'presenceBusy'],
  ['away', 'presenceAway'],
  ['do_not_disturb', 'presenceDnd'],
  ['offline', 'presenceOffline'],
]);

/** A status that is new to us reads as online. */
export function presenceKey(status: string): DictionaryKey {
  return PRESENCE_KEYS.get(status) ?? 'presenceOnline';
}

export function roomName({ name, nameAr }: WorldRoom, language: Language): string {
  return (language === 'ar' && nameAr) || name;
}

export function entityLabel({ name, assetId }: WorldEntity, language: Language): string {
  return (language === 'ar' && assetRegistry.get(assetId)?.nameAr) || name;
}

/** "Lounge · Ground floor", without what is missing. */
export function joinParts(...parts: (string | false | null | undefined)[]): string {
  return parts.filter(Boolean).join(' · ');
}
