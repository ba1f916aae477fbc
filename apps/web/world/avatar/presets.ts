/*
 * Supplies the looks a person can start from, and tells whether an appearance still equals one of
 * them. The hook renders the built-in list first and replaces it once the shared request settles.
 * That request is kept in module state, so later callers reuse its result, and a failure clears
 * it. Entries from the service are checked one by one, and the built-in looks replace an empty or
 * failed answer.
 */
import { useEffect, useState } from 'react';
import { z } from 'zod/mini';
import type { Language } from '#contracts/language.ts';
import {
  type AvatarAppearance,
  avatarAppearanceSchema,
  LOOK_IDS,
  type LookId,
  WARDROBE_SLOTS,
} from '#rules/avatar/appearance.ts';
import { lookPresetAppearance } from '#rules/avatar/looks.ts';
import { wardrobeThumbnail } from './thumbnails.ts';

export interface CharacterPreset {
  key: string;
  name: string;
  nameAr: string;
  thumbnail: string | null;
  appearance: AvatarAppearance;
}

/**
 * The type demands both labels for each look, so a new `LookId` does not compile until it is named
 * here.
 */
const LOOK_LABELS: Readonly<Record<LookId, Record<Language, string>>> = {
  business: { en: 'Business', ar: 'رسمي' },
  'business-woman': { en: 'Business woman', ar: 'سيدة أعمال' },
  developer: { en: 'Developer', ar: 'مطوّر' },
  creative: { en: 'Creative', ar: 'إبداعي' },
  executive: { en: 'Executive', ar: 'تنفيذي' },
  casual: { en: 'Casual', ar: 'كاجوال' },
  startup: { en: 'Startup', ar: 'ريادي' },
  gulf: { en: 'Gulf man', ar: 'خليجي' },
  'gulf-woman': { en: 'Gulf woman', ar: 'خليجية' },
  iraqi: { en: 'Iraqi formal', ar: 'عراقي رسمي' },
  reception: { en: 'Reception', ar: 'استقبال' },
  modern: { en: 'Modern', ar: 'عصري' },
  cafe: { en: 'Café', ar: 'كافيه' },
  'gulf-abaya': { en: 'Abaya', ar: 'عباية' },
};

const PRESETS_PATH = '/api/v1/product/content/character-presets';

/**
 * Items stay unknown at this stage, because a strict item type would let one malformed entry
 * reject the whole answer.
 */
const answerSchema = z.object({ items: z.nullish(z.array(z.unknown())) });
const presetSchema = z.object({
  key: z.string(),
  name: z.string(),
  nameAr: z.catch(z.string(), ''),
  thumbnail: z.nullish(z.string()),
  appearance: avatarAppearanceSchema,
});

export function lookLabel(id: LookId, language: Language): string {
  return LOOK_LABELS[id][language];
}

export function localCharacterPresets(): CharacterPreset[] {
  return LOOK_IDS.map((id) => ({
    key: id,
    name: lookLabel(id, 'en'),
    nameAr: lookLabel(id, 'ar'),
    thumbnail: lookThumbnail(id),
    appearance: lookPresetAppearance(id),
  }));
}

let presets: Promise<CharacterPreset[]> | null = null;

/** Never fails: the built-in looks stand in, and the next call asks the service again. */
export function fetchCharacterPresets(): Promise<CharacterPreset[]> {
  // The promise is stored before it settles, so simultaneous callers share one request. An empty
  // list counts as success and keeps the built-in looks for later calls.
  presets ??= fetchServicePresets().then(
    (offered) => (offered.length > 0 ? offered : localCharacterPresets()),
    () => {
      // Callers already waiting still receive the built-in looks; clearing only affects who asks
      // next.
      presets = null;
      return localCharacterPresets();
    },
  );
  return presets;
}

async function fetchServicePresets(): Promise<CharacterPreset[]> {
  const answer = await fetch(PRESETS_PATH, { headers: { accept: 'application/json' } });
  if (!answer.ok) throw new Error('Character presets unavailable');
  const { items } = answerSchema.parse(await answer.json());
  return (items ?? []).flatMap((item) => {
    const { data } = presetSchema.safeParse(item);
    // An invalid entry becomes an empty array, which `flatMap` removes. A missing thumbnail is
    // looked up by the entry's key and may still be null.
    return data ? [{ ...data, thumbnail: data.thumbnail ?? lookThumbnail(data.key) }] : [];
  });
}

function lookThumbnail(key: string): string | null {
  return wardrobeThumbnail('look', key)?.path ?? null;
}

/** The built-in looks at once, the service's list when it arrives. */
export function useCharacterPresets(): CharacterPreset[] {
  // Passed uncalled, so React builds the list for the first render only.
  const [list, setList] = useState(localCharacterPresets);
  useEffect(() => {
    // Serves as a flag and does not cancel the request, which other callers may be sharing. After
    // unmounting, the result is ignored.
    const visit = new AbortController();
    void fetchCharacterPresets().then((loaded) => {
      if (!visit.signal.aborted) setList(loaded);
    });
    return () => visit.abort();
  }, []);
  return list;
}

/** Outfit, height and the colours of hair and eyes are the person's own and not compared. */
export function matchesPreset(own: AvatarAppearance, preset: CharacterPreset): boolean {
  const other = preset.appearance;
  const fields = ['presetId', 'hair', 'skinTint', 'hairItemId'] as const;
  // A choice that is absent equals one that is null, and missing colours equal an empty object.
  return (
    fields.every((field) => isSameChoice(own[field], other[field])) &&
    WARDROBE_SLOTS.every((slot) => isSameChoice(own.wardrobe?.[slot], other.wardrobe?.[slot])) &&
    JSON.stringify(own.colors ?? {}) === JSON.stringify(other.colors ?? {})
  );
}

function isSameChoice(a: string | null | undefined, b: string | null | undefined): boolean {
  return (a ?? null) === (b ?? null);
}
