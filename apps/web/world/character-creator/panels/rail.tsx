/*
 * Draws the navigation of the character creator, one button with icon and label for each rail
 * entry. It holds no state: the caller says which entry is current and is told which one was
 * opened. The label lookup is a hook of its own because the wardrobe also uses it for headings and
 * tabs.
 */
import {
  createLucideIcon,
  Glasses,
  type LucideIcon,
  PersonStanding,
  Scissors,
  Shirt,
  Sparkles,
} from 'lucide-react';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import { CREATOR_CATEGORIES, CREATOR_RAIL, type Panel, type RailEntry } from './categories.ts';

const Moustache = createLucideIcon('moustache', [
  [
    'path',
    {
      key: 'moustache',
      d: 'M12 10c-1.5-2-4-2-5.5 0S3.5 12.5 2 11c0 5 7 6.5 10 2.5 3 4 10 2.5 10-2.5-1.5 1.5-3 1-4.5-1s-4-2-5.5 0Z',
    },
  ],
]);

const Cap = createLucideIcon('cap', [
  ['path', { key: 'crown', d: 'M3 15v-1a8 8 0 0 1 16 0v1Z' }],
  ['path', { key: 'peak', d: 'M10 15c3 3 8 4 12 2l-3-2' }],
  ['path', { key: 'button', d: 'M11 6V4' }],
]);

/**
 * Keyed by the rail's own keys, so an entry added to the rail without an icon does not compile.
 */
const ICONS: Record<RailEntry['key'], LucideIcon> = {
  looks: Sparkles,
  body: PersonStanding,
  hair: Scissors,
  facialHair: Moustache,
  headwear: Cap,
  clothes: Shirt,
  accessory: Glasses,
};

export function useCategoryLabel() {
  const { t } = useCharacterText();
  // "clothes" and "outfits" are missing from CREATOR_CATEGORIES and serve as dictionary keys
  // themselves.
  return (key: Panel | RailEntry['key']) =>
    t(key === 'clothes' || key === 'outfits' ? key : CREATOR_CATEGORIES[key]);
}

export function Rail({ current, onOpen }: { current: RailEntry; onOpen(entry: RailEntry): void }) {
  const { t } = useCharacterText();
  const labelOf = useCategoryLabel();
  return (
    <nav className="cc-rail" aria-label={t('wardrobe')}>
      {CREATOR_RAIL.map((entry) => {
        // Entries are compared by identity, so current has to be an element of CREATOR_RAIL. For
        // the others the attributes get undefined, not false, because React would write out
        // data-autofocus="false" and the attribute would still be present.
        const Icon = ICONS[entry.key];
        return (
          <button
            key={entry.key}
            type="button"
            data-cc-category={entry.key}
            data-autofocus={entry === current || undefined}
            aria-current={entry === current || undefined}
            onClick={() => onOpen(entry)}
          >
            <Icon />
            {labelOf(entry.key)}
          </button>
        );
      })}
    </nav>
  );
}
