/*
 * Loads a world's snapshot and offers its floors and rooms as the place a link leads to. An empty
 * string in the draft stands for any place, and `linkRequest` sends it as null. Until there is
 * data, a note takes the place of both selects.
 */
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useGuestText } from '#entry/visitors/guest-texts.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { localName } from '#rules/texts/local-name.ts';
import { floorName } from '#world/vocabulary/floor-names.ts';
import type { DraftProps } from './link-form-rules.ts';

/** The floor and the room to which a link leads. */
export function PlaceFields({ draft, change, worldId }: DraftProps & { worldId: string }) {
  const { g, language } = useGuestText();
  const { organizationId } = useWorkspace();
  const world = useResource(async () => {
    const { snapshot } = await productApi.worlds(organizationId).snapshot(worldId);
    // The cast names the two parts read here; it checks nothing at run time.
    return snapshot as Pick<WorldDocument, 'floors' | 'rooms'>;
  }, [organizationId, worldId]);

  // A refresh with data at hand keeps the selects on screen, while a first load or a missing world
  // shows the note.
  if (!world.data || (world.state === 'loading' && !world.isRefreshing)) {
    return (
      <p className="app-note">{g(world.state === 'loading' ? 'loading' : 'scopeUnavailable')}</p>
    );
  }
  const floors = world.data.floors.map((floor) => ({
    value: floor.id,
    label: floorName(floor, language),
  }));
  // Without a floor, rooms of all floors are offered.
  const rooms = world.data.rooms
    .filter(({ floorId }) => !draft.floorId || floorId === draft.floorId)
    .map((room) => ({ value: room.id, label: localName(language, room) }));
  // A new floor clears the room, since the earlier one may lie on another floor and would no
  // longer be among the options.
  return (
    <>
      <Field label={g('scopeFloor')}>
        <Select
          placeholder={g('scopeAny')}
          options={floors}
          value={draft.floorId}
          onChange={(floorId) => change({ floorId, roomId: '' })}
        />
      </Field>
      <Field label={g('scopeRoom')}>
        <Select
          placeholder={g('scopeAny')}
          options={rooms}
          value={draft.roomId}
          onChange={(roomId) => change({ roomId })}
        />
      </Field>
    </>
  );
}
