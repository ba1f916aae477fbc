import type { Language } from '#contracts/language.ts';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { localName } from '#rules/texts/local-name.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';

export interface Place {
  id: string;
  name: string;
}

export type Places = ReturnType<typeof placeOptions>;

export function placeOptions(office: WorldDocument, language: Language) {
  return {
    floors: office.floors.map((floor) => ({ id: floor.id, name: floorName(floor, language) })),
    rooms: office.rooms.map((room) => ({
      id: room.id,
      name: localName(language, room),
      floorId: room.floorId,
    })),
    zones: office.zones.map(({ id, type }) => ({ id, name: `${type} · ${id}` })),
    seats: entityOptions(office, 'sit'),
    screens: entityOptions(office, 'screen'),
  };
}

/** A chosen place that is no longer on offer stays in sight, so that it can be taken out. */
export function withChosen(
  options: readonly SelectOption[],
  chosen: readonly string[],
): SelectOption[] {
  const gone = chosen.filter((id) => !options.some(({ value }) => value === id));
  return [...options, ...gone.map((id) => ({ value: id, label: id }))];
}

/** Furniture is named after its model: the id tells one "Task chair" from the next. */
function entityOptions({ entities }: WorldDocument, interaction: 'sit' | 'screen'): Place[] {
  const offered = entities.filter(({ interactions }) => interactions.includes(interaction));
  const counts = new Map<string, number>();
  for (const { name } of offered) counts.set(name, (counts.get(name) ?? 0) + 1);
  return offered.map(({ id, name }) => ({
    id,
    name: name && counts.get(name) !== 1 ? `${name} · ${id}` : name || id,
  }));
}
