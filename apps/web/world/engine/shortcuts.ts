/*
 * Turns a key press into an action of the office or its builder. `runShortcut` tries search, undo
 * and Escape first, then hands the key to the builder's and the office's own tables if no modal is
 * open. What is open or active is read from the stores at the moment of the press, so nothing is
 * remembered here between keys.
 */
import { isSearchShortcut } from '#core/dashboard/search/search-shortcut.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { BuildMode } from '#world/engine/building/build-mode.ts';
import type { Drafts } from '#world/engine/building/drafts.ts';
import type { SelectionEdits } from '#world/engine/building/selection-edits.ts';
import { notifyFailure, safe } from '#world/engine/notices.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { communicationsPanelStore, isInMeeting } from '#world/state/communications-panel-store.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { changeCamera } from './movement/camera-modes.ts';
import type { Interactions } from './movement/interactions.ts';
import type { Movement } from './movement/movement.ts';

interface Parts extends Systems<'player' | 'builder'> {
  document: Pick<OfficeDocument, 'history'>;
  movement: Pick<Movement, 'stop'>;
  interactions: Pick<Interactions, 'current'>;
  buildMode: Pick<BuildMode, 'switch'>;
  selection: Pick<SelectionEdits, 'remove' | 'rotate' | 'duplicate'>;
  drafts: Pick<Drafts, 'save'>;
}

/** `key` is the key's name in lower case. */
export function runShortcut(key: string, event: KeyboardEvent, parts: Parts): void {
  const { modal, builder: isBuilding, setModal, closeTopModal } = worldUiStore.getState();
  const isChord = event.ctrlKey || event.metaKey;

  if (isSearchShortcut(event)) {
    if (modal === 'search') closeTopModal();
    else setModal('search');
  } else if (isChord && key === 'z' && isBuilding) {
    // Decided before the test for a modal, so undo and redo work in the builder even while one is
    // open.
    if (event.shiftKey) parts.document.history.redo();
    else parts.document.history.undo();
  } else if (key === 'escape') {
    // Also ahead of that test, because closing the modal is the first thing Escape does.
    stepBack(parts);
  } else if (!modal) {
    // Both tables see a plain key while building, so `v` still changes the camera there. A key
    // bound in both would act twice.
    if (isBuilding) safe(() => runBuilderKey(key, isChord, parts));
    if (!isChord) runOfficeKey(key, parts);
  }
}

/** One layer at a time; with nothing left to leave, the settings open. */
function stepBack({ player, builder, buildMode, movement }: Parts): void {
  // With the panel open outside a meeting and another tool than `select` in hand, the first Escape
  // closes the panel, the second returns to `select` and the third leaves the builder.
  const { modal, builder: isBuilding, setModal, closeTopModal } = worldUiStore.getState();
  const panel = communicationsPanelStore.getState();
  const isSelecting = builderToolStore.getState().tool === 'select';

  // The order of these branches is the order of the layers. A panel that is in a meeting is passed
  // over, so Escape acts on the layer below it.
  if (modal) closeTopModal();
  else if (panel.open && !isInMeeting(panel)) communicationsPanelStore.setState({ open: false });
  else if (isBuilding && isSelecting) buildMode.switch(false, 'desktop').catch(notifyFailure);
  else if (isBuilding) builder.setTool('select');
  else if (player.navigating) movement.stop();
  else setModal('settings');
}

/**
 * `r` needs to come without Ctrl or Meta, so that the browser's reload does not also rotate the
 * selection; `d` and `s` need the chord.
 */
function runBuilderKey(key: string, isChord: boolean, { selection, drafts }: Parts): void {
  if (key === 'delete' || key === 'backspace') selection.remove();
  else if (key === 'r' && !isChord) selection.rotate();
  else if (isChord && key === 'd') selection.duplicate();
  else if (isChord && key === 's') drafts.save(false).catch(notifyFailure);
}

/**
 * Reached only without a chord and without an open modal, so Ctrl+V or typing in a modal does not
 * switch the camera.
 */
function runOfficeKey(key: string, { interactions }: Parts): void {
  const { debug, setSetting } = usePreferences.getState();
  if (key === 'v') changeCamera();
  else if (key === 'e') interactions.current.interact();
  else if (key === 'm') worldUiStore.setState(({ minimap }) => ({ minimap: !minimap }));
  else if (key === 'f3') setSetting('debug', !debug);
}
