// biome-ignore-all lint/a11y/useSemanticElements: a list box of rich rows has no element of its own
import { ChevronRight, Clock } from 'lucide-react';
import { type HudTextKey, useHudText } from '#world/page/hud/hud-texts.ts';
import type { PaletteItem, PaletteSection } from './palette-list.ts';

/**
 * The search field names this id in `aria-controls`, and the ids of the rows begin with it.
 */
export const LIST_ID = 'velkari-palette-list';

/**
 * Counts from 0 over the whole list, so the fourth row ends in "-3". The search field and the
 * scrolling use the same function, so they point at the row drawn here.
 */
export const optionId = (index: number) => `${LIST_ID}-${index}`;

/**
 * Sets the order of the groups on screen. It has to match the order of `findItems`, and a section
 * left out here would have rows that the arrow keys reach but nobody sees.
 */
const SECTIONS: readonly (readonly [PaletteSection, HudTextKey])[] = [
  ['recent', 'sectionRecent'],
  ['people', 'sectionPeople'],
  ['records', 'records'],
  ['rooms', 'sectionRooms'],
  ['worlds', 'sectionWorlds'],
  ['commands', 'sectionCommands'],
];

interface PaletteResultsProps {
  items: readonly PaletteItem[];
  /**
   * An index into `items` across all sections, not within one group.
   */
  active: number;
  /**
   * Called as the pointer moves over a row, so pointer and arrow keys share one choice.
   */
  onPoint(index: number): void;
  onRun(item: PaletteItem): void;
}

/** The focus stays in the search field, which steers this list. */
export function PaletteResults({ items, active, onPoint, onRun }: PaletteResultsProps) {
  const { t } = useHudText();

  const option = (item: PaletteItem) => {
    // The place in the whole list, not in the group: after 2 recent rows the first person has
    // index 2. The search goes by identity, so `item` must come from `items` itself.
    const index = items.indexOf(item);
    return (
      <button
        key={item.id}
        id={optionId(index)}
        type="button"
        role="option"
        tabIndex={-1}
        aria-selected={index === active}
        onPointerMove={() => onPoint(index)}
        onClick={() => onRun(item)}
      >
        <span className="velkari-palette-icon">
          {item.section === 'recent' ? <Clock /> : item.icon}
        </span>
        <bdi className="velkari-palette-title">{item.title}</bdi>
        <small>{item.subtitle}</small>
        <span className="velkari-palette-action">{item.action}</span>
        <ChevronRight className="vk-mirror" />
      </button>
    );
  };

  return (
    <div id={LIST_ID} className="velkari-palette-list" role="listbox" aria-label={t('searchTitle')}>
      {SECTIONS.map(([wanted, label]) => {
        // Filtering keeps the order within a section; an empty one gets no heading.
        const rows = items.filter(({ section }) => section === wanted);
        if (rows.length === 0) return null;
        return (
          <div key={wanted} role="group" aria-label={t(label)}>
            <span className="vk-eyebrow" aria-hidden="true">
              {t(label)}
            </span>
            {rows.map(option)}
          </div>
        );
      })}
    </div>
  );
}
