/*
 * Shows the hint for the tool in hand, with the buttons that go with it. HintOfTool chooses the
 * content from the tool first and the selection second, and the drawing and placing hints pass
 * through Sentence, where a refusal can take their place. ToolHint puts a focusable section around
 * this, named after the piece concerned. Most buttons call the engine, which works on its own idea
 * of the selection, so no id is passed along.
 */
import { Copy, RotateCw, SlidersHorizontal, Trash2 } from 'lucide-react';
import { type RefObject, useEffect, useRef } from 'react';
import { useFocusRescue } from '#core/kit/layers/use-focus-rescue.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { findById, isWallMounted } from '#rules/office/editing/entities.ts';
import type { OfficeSelection } from '#rules/office/editing/office-commands.ts';
import { localName } from '#rules/texts/local-name.ts';
import { findFreeSpot } from '#world/builder/catalogue/free-spot.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import { notifyFailure } from '#world/engine/notices.ts';
import { entityLabel, roomName } from '#world/page/labels.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { translateRefusal } from '#world/vocabulary/refusals.ts';

/**
 * Holds the tools that need no more than a sentence; glass is drawn like a wall and shares its
 * hint. HintOfTool looks up here whatever is left after 'place', 'floor' and 'select', so a new
 * drawing tool needs an entry.
 */
const DRAWING_HINTS = {
  wall: 'drawWall',
  glass: 'drawWall',
  door: 'insertDoor',
  room: 'drawRoom',
} as const;

/** What to do with the tool in hand. `onDetails` opens the inspector where that is a drawer. */
export function ToolHint({ onDetails }: { onDetails: (() => void) | undefined }) {
  const { b } = useBuilderText();
  // The room tool counts even with nothing selected, because it has options of its own in the
  // inspector.
  const hasDetails = builderToolStore(({ tool, selection }) => !!selection || tool === 'room');
  const tool = builderToolStore((tools) => tools.tool);
  // The section has a tabIndex of -1: code can focus it, but the Tab key does not stop there.
  const hint = useRef<HTMLElement>(null);
  // Undefined when no piece can be named; the label then falls back to the tool's name.
  const piece = usePieceName();
  useFocusRescue(hint);
  useFocusOfPicked(hint);
  return (
    <section
      ref={hint}
      className="vk-glass builder-hint"
      aria-label={piece ?? b(tool === 'floor' ? 'floorTool' : tool)}
      tabIndex={-1}
    >
      <HintOfTool />
      {onDetails && hasDetails && (
        <Button size="sm" icon={<SlidersHorizontal />} onClick={onDetails}>
          {b('inspector')}
        </Button>
      )}
    </section>
  );
}

/** What the buttons here turn, place or delete. */
function usePieceName(): string | undefined {
  const { language } = useBuilderText();
  const world = worldUiStore((ui) => ui.world);
  // The empty object lets this be taken apart when nothing is selected: `kind` is then undefined.
  const { kind, id = '' } = builderToolStore(({ selection }) => selection) ?? {};
  // Looked up before the selection, because with a piece in hand that is the one the rotate button
  // turns.
  const asset = assetRegistry.get(useAssetInHand() ?? '');
  if (asset) return localName(language, asset);
  if (!world || !kind) return undefined;
  if (kind === 'wall') return findById(world.walls, id)?.name;
  // Both lists are searched whatever the kind, and the return picks the result that fits. An id
  // that is no longer in the document gives undefined, not an error.
  const room = findById(world.rooms, id);
  const entity = findById(world.entities, id);
  return kind === 'room'
    ? room && roomName(room, language)
    : entity && entityLabel(entity, language);
}

/**
 * The asset id counts only while the tool is 'place'. Under any other tool this is null, so an id
 * left in the store names nothing.
 */
function useAssetInHand(): string | null {
  return builderToolStore(({ tool, assetId }) => (tool === 'place' ? assetId : null));
}

/** Whoever picks a piece by key goes on here, past the rest of the catalogue, and back by Escape. */
function useFocusOfPicked(hint: RefObject<HTMLElement | null>): void {
  const assetId = useAssetInHand();
  useEffect(() => {
    const section = hint.current;
    // Read before the focus moves: at this point it is still on what was pressed in the catalogue,
    // and the cleanup needs that element to go back to.
    const tile = document.activeElement;
    // `:focus-visible` tells keys from pointer: a button clicked with the mouse does not normally
    // match it, so the focus of someone using the mouse stays where it is.
    const isPickedByKey =
      tile instanceof HTMLElement && tile.matches('.builder-tile :focus-visible');
    if (!assetId || !section || !isPickedByKey) return;
    section.focus();
    // Runs when the asset changes or the hint goes away. The focus returns to the tile only if the
    // section itself still has it; someone who has moved on, even to a button inside the hint, is
    // not pulled back.
    return () => {
      if (document.activeElement === section) tile.focus();
    };
  }, [hint, assetId]);
}

function HintOfTool() {
  const { b } = useBuilderText();
  const tool = builderToolStore((tools) => tools.tool);
  const selection = builderToolStore((tools) => tools.selection);
  if (tool === 'place') return <PlacingHint />;
  if (tool === 'floor') return <FloorHint />;
  // With 'place' and 'floor' handled above, the tool here is narrowed to the keys of
  // DRAWING_HINTS, so the order of these tests matters to the types as well.
  if (tool !== 'select') return <Sentence>{b(DRAWING_HINTS[tool])}</Sentence>;
  // A selection is looked at under the select tool alone; with another tool in hand, that tool's
  // hint wins.
  if (selection) return <SelectionActions kind={selection.kind} />;
  return <p className="vk-note">{b('shortcuts')}</p>;
}

/** Gives way to the reason why it would not work where the pointer is. */
function Sentence({ children }: { children: string }) {
  const { language } = useBuilderText();
  const reason = builderToolStore(({ placementReason }) => placementReason);
  if (!reason) return <p>{children}</p>;
  return <p data-refused>{translateRefusal(language, reason)}</p>;
}

function PlacingHint() {
  const { b } = useBuilderText();
  const engine = useWorldClient();

  /** For those who have no pointer to aim with. */
  async function placeBesideMe() {
    // Both stores are read at the press and not through hooks, so the hint need not render again
    // as the person walks about, and the position used is the current one.
    const { assetId, placementRotation: yaw } = builderToolStore.getState();
    const { world, location } = worldUiStore.getState();
    if (!assetId || !world) return;
    // The person's own floor and position are the starting point of the search for a free spot.
    const wish = { assetId, yaw, floorId: location.floorId, point: location.position };
    // Awaited so that the piece stays in hand until it stands. If placing fails, the next line is
    // not reached: the tool remains 'place' and the failure becomes a notice.
    await engine.placeAsset(assetId, findFreeSpot(world, wish), yaw);
    engine.setBuildTool('select');
  }

  return (
    <>
      <Sentence>{b('place')}</Sentence>
      <Button size="sm" icon={<RotateCw />} onClick={() => engine.rotateSelection()}>
        {b('rotate')}
      </Button>
      <SecondaryButton size="sm" onClick={() => placeBesideMe().catch(notifyFailure)}>
        {b('placeNearMe')}
      </SecondaryButton>
    </>
  );
}

function FloorHint() {
  const { b } = useBuilderText();
  // Lives in the store and not in this component, so the choice does not vanish with the hint. In
  // 'erase' the sentence below is `cutFloor`, in 'add' it is `drawFloor`.
  const mode = builderToolStore(({ floorMode }) => floorMode);
  return (
    <>
      <SegmentedControl
        label={b('floorShape')}
        value={mode}
        items={[
          { value: 'add', label: b('floorMode.add') },
          { value: 'erase', label: b('floorMode.erase') },
        ]}
        onChange={(floorMode) => builderToolStore.setState({ floorMode })}
      />
      <Sentence>{b(mode === 'add' ? 'drawFloor' : 'cutFloor')}</Sentence>
    </>
  );
}

/**
 * A room can just be deleted from here. A wall or a piece can also be duplicated and, unless it
 * hangs on a wall, turned; the note about arrows is for pieces.
 */
function SelectionActions({ kind }: Pick<OfficeSelection, 'kind'>) {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // Needs the selected piece itself, which worldUiStore holds; `kind` alone cannot tell a picture
  // on a wall from a chair. With nothing there, it counts as not hung.
  const isHung = worldUiStore(({ selected }) => selected !== null && isWallMounted(selected));
  return (
    <>
      {kind === 'entity' && <p className="vk-note">{b('dragArrows')}</p>}
      {kind !== 'room' && (
        <>
          {!isHung && (
            <Button size="sm" icon={<RotateCw />} onClick={() => engine.rotateSelection()}>
              {b('rotate')}
            </Button>
          )}
          <Button size="sm" icon={<Copy />} onClick={() => engine.duplicateSelection()}>
            {b('duplicate')}
          </Button>
        </>
      )}
      <Button size="sm" icon={<Trash2 />} onClick={() => engine.deleteSelection()}>
        {b('remove')}
      </Button>
    </>
  );
}
