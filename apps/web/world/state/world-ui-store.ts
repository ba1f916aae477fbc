import { create } from 'zustand';
import type { Presence } from '#rules/office/presence.ts';
import type { WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import type { OfficeStay } from './office-stay.ts';

const NOTICE_MS = 4500;

export type WorldModal =
  | 'search'
  | 'settings'
  | 'screen'
  | 'os'
  | 'character'
  | 'work-task'
  | 'people'
  | 'profile'
  | 'create-office'
  | 'notifications'
  | 'project-room'
  | 'scratchpad'
  | 'worlds';

export interface OpenModal {
  modal: WorldModal;
  /** The subject: an entity, a task, a path inside an area. */
  detailId: string | null;
}

export type UserStatus = Presence['choice'];

interface PlayerLocation {
  position: { x: number; y: number; z: number };
  /** The heading, in radians. */
  rotation: number;
  floorId: string;
  roomId: string | null;
  zoneId: string | null;
  moving: boolean;
  seated: boolean;
}

export interface RenderStatistics {
  fps: number;
  drawCalls: number;
  meshes: number;
  triangles: number;
  textures: number;
  memoryMB: number | null;
  quality: 'low' | 'medium' | 'high' | 'ultra';
  frameMs?: number;
  textureMemoryMB?: number;
  loadedObjects?: number;
  assetCache?: number;
}

export interface WorldUiState {
  world: WorldDocument | null;
  /** Null where no company's office is involved, as in the trial. */
  stay: OfficeStay | null;
  /** Percent; at 100 the office is revealed. */
  loading: number;
  loadingText: string;
  /** Why the start failed. */
  error: string | null;
  /** What was thrown then: the advice depends on it. */
  errorCause: unknown;
  location: PlayerLocation;
  performance: RenderStatistics;
  /** What the player faces: an entity's id, or "door:" and a door's id. */
  interactionId: string | null;
  /** A copy of the entity selected in build mode. */
  selected: WorldEntity | null;
  builder: boolean;
  navigating: boolean;
  fading: boolean;
  modal: WorldModal | null;
  detailId: string | null;
  /** What the modal was opened over. It stays in place, with all that was typed in it. */
  beneath: OpenModal | null;
  minimap: boolean;
  tutorial: boolean;
  toast: string | null;
  userStatus: UserStatus;
  companyBrand: { name: string; logoUrl: string | null } | null;
  /** The area that the workspace sheet, which is the overlay "os", was last opened on. */
  area: string;
  /** Counts the calls of `openArea`. */
  areaOpenings: number;
  /** Where the member has gone inside the sheet since; null while it is not drawn. */
  shownArea: string | null;
  /** With null nothing stays open. */
  setModal(modal: WorldModal | null, detailId?: string | null): void;
  /** Back to what it lies over, if anything. */
  closeTopModal(): void;
  openArea(area: string, detailId?: string | null): void;
  notify(text: string): void;
}

export function hasSheet({ modal, beneath }: WorldUiState): boolean {
  return modal === 'os' || beneath?.modal === 'os';
}

/** The sheet beneath every dialog, and whatever is open beneath the search. */
function stayingBeneath(next: WorldModal, { modal, detailId, beneath }: WorldUiState) {
  if (modal === null || modal === next) return beneath;
  if (beneath) return beneath.modal === next ? null : beneath;
  return modal === 'os' || next === 'search' ? { modal, detailId } : null;
}

/** The office as the interface sees it. The engine writes most of it. */
export const worldUiStore = create<WorldUiState>((set) => {
  let noticeTimer: ReturnType<typeof setTimeout> | undefined;
  return {
    world: null,
    stay: null,
    loading: 0,
    loadingText: 'Opening your workplace',
    error: null,
    errorCause: null,
    location: {
      position: { x: 0, y: 0, z: -22 },
      rotation: 0,
      floorId: 'floor-01',
      roomId: 'reception',
      zoneId: 'zone-reception',
      moving: false,
      seated: false,
    },
    performance: {
      fps: 0,
      drawCalls: 0,
      meshes: 0,
      triangles: 0,
      textures: 0,
      memoryMB: null,
      quality: 'high',
    },
    interactionId: null,
    selected: null,
    builder: false,
    navigating: false,
    fading: false,
    modal: null,
    detailId: null,
    beneath: null,
    minimap: true,
    tutorial: true,
    toast: null,
    userStatus: 'available',
    companyBrand: null,
    area: 'home',
    areaOpenings: 0,
    shownArea: null,
    setModal: (modal, detailId = null) =>
      set((ui) => ({ modal, detailId, beneath: modal && stayingBeneath(modal, ui) })),
    closeTopModal: () =>
      set(({ beneath }) => ({ modal: null, detailId: null, ...beneath, beneath: null })),
    openArea: (area, detailId = null) =>
      set(({ areaOpenings }) => ({
        modal: 'os',
        area,
        detailId,
        beneath: null,
        areaOpenings: areaOpenings + 1,
      })),
    notify(text) {
      clearTimeout(noticeTimer);
      noticeTimer = setTimeout(() => set({ toast: null }), NOTICE_MS);
      // Who follows the store hears of the same words a second time, too.
      set({ toast: null });
      set({ toast: text });
    },
  };
});

/** The sheet stays, with all that was typed in it. */
export function leaveDialog(): void {
  const ui = worldUiStore.getState();
  if (!hasSheet(ui)) ui.setModal(null);
  else if (ui.modal !== 'os') ui.closeTopModal();
}
