import type { Language } from '#contracts/language.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { localName } from '#rules/texts/local-name.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';

export interface Option {
  value: string;
  label: string;
}

export type Places = ReturnType<typeof placeOptions>;

export function namedOptions(items: readonly { id: string; name: string }[]): Option[] {
  return items.map(({ id, name }) => ({ value: id, label: name }));
}

export function placeOptions(office: WorldDocument, language: Language) {
  return {
    floors: office.floors.map((floor) => ({ value: floor.id, label: floorName(floor, language) })),
    rooms: office.rooms.map((room) => ({
      value: room.id,
      label: localName(language, room),
      floorId: room.floorId,
    })),
    zones: office.zones.map(({ id, type }) => ({ value: id, label: `${type} · ${id}` })),
    seats: entityOptions(office, 'sit'),
    screens: entityOptions(office, 'screen'),
  };
}

/** A chosen place that is no longer on offer stays in sight, so that it can be taken out. */
export function withChosen(options: readonly Option[], chosen: readonly string[]): Option[] {
  const gone = chosen.filter((id) => !options.some(({ value }) => value === id));
  return [...options, ...gone.map((id) => ({ value: id, label: id }))];
}

/** Furniture is named after its model: the id tells one "Task chair" from the next. */
function entityOptions({ entities }: WorldDocument, interaction: 'sit' | 'screen'): Option[] {
  const offered = entities.filter(({ interactions }) => interactions.includes(interaction));
  const counts = new Map<string, number>();
  for (const { name } of offered) counts.set(name, (counts.get(name) ?? 0) + 1);
  return offered.map(({ id, name }) => ({
    value: id,
    label: name && counts.get(name) !== 1 ? `${name} · ${id}` : name || id,
  }));
}
