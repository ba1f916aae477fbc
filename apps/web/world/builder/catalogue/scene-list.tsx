/*
 * Lists the office's entities by room, with a search, and lets each be called up, hidden or shown
 * again. The world comes from the UI store and is grouped anew at each render. A press on a row
 * goes to the engine and changes nothing here directly; the row follows once the store holds the
 * changed world. Only the search text is kept locally.
 */
import { Eye, EyeOff } from 'lucide-react';
import { memo, useState } from 'react';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { OverlaySearch } from '#core/kit/overlay/fields.tsx';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { entityLabel } from '#world/page/labels.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { groupByRoom } from './catalogue-rules.ts';
import './scene-list.css';

export function SceneList() {
  const { b, language } = useBuilderText();
  const world = worldUiStore((ui) => ui.world);
  const [search, setSearch] = useState('');
  // Stands below the hooks, which React needs in the same order at each render, with or without a
  // world.
  if (!world) return null;
  // Counted over the whole world, like the total beside it, so neither number changes with the
  // search.
  const hidden = world.entities.filter(({ visible }) => !visible).length;
  const find = b('findObject');

  // At most one group has a null `roomId`, so a single fixed key is enough for it beside the room
  // ids.
  return (
    <>
      <div className="builder-scene-head">
        <h3>
          {b('scene')}{' '}
          <span className="vk-note">
            {world.entities.length} · {b('hidden')} {hidden}
          </span>
        </h3>
        <OverlaySearch
          size="sm"
          label={find}
          placeholder={find}
          value={search}
          onChange={setSearch}
        />
      </div>
      <div className="builder-scene builder-scroll">
        {groupByRoom(world, search, language).map(({ roomId, title, entities }) => (
          <CollapsibleGroup
            key={roomId ?? ''}
            title={<bdi>{title}</bdi>}
            trailing={entities.length}
          >
            <ul ref={keepFocusInList}>
              {entities.map((entity) => (
                <SceneRow
                  key={entity.id}
                  id={entity.id}
                  name={entityLabel(entity, language)}
                  visible={entity.visible}
                />
              ))}
            </ul>
          </CollapsibleGroup>
        ))}
      </div>
    </>
  );
}

interface SceneRowProps {
  id: string;
  name: string;
  visible: boolean;
}

/** Takes plain values: every edit makes all entities new objects, and there may be thousands. */
const SceneRow = memo(function SceneRow({ id, name, visible }: SceneRowProps) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // Yields a boolean, so a new selection renders only the row that loses it and the row that gains
  // it. The kind is compared as well, since an id alone does not say that an entity is meant.
  const isSelected = builderToolStore(
    ({ selection }) => selection?.kind === 'entity' && selection.id === id,
  );
  // Names what a press will do, not the present state: a visible entity offers to be hidden.
  const label = visible ? b('hide') : b('showAgain');
  // A hidden entity cannot be called up by its name; its eye button stays usable and brings it
  // back. `|| undefined` leaves `aria-current` off rows that are not selected.
  return (
    <li aria-current={isSelected || undefined}>
      <button type="button" disabled={!visible} onClick={() => engine.showObject(id)}>
        <bdi>{name}</bdi>
      </button>
      <IconButton
        size="sm"
        label={label}
        aria-label={`${label}: ${name}`}
        icon={visible ? <Eye /> : <EyeOff />}
        active={!visible}
        onClick={() => engine.updateEntity(id, { visible: !visible })}
      />
    </li>
  );
});
