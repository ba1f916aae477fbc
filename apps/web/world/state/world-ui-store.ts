import { create } from 'zustand';
import type { WorldDocument, WorldEntity } from '#world/model/world-document.ts';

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

export type UserStatus = 'available' | 'busy' | 'away';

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
  /** What the search was opened over. It stays in place, with all that was typed in it. */
  underSearch: WorldModal | null;
  /** The subject of the open overlay: an entity, a task, a path inside an area. */
  detailId: string | null;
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
  setModal(modal: WorldModal | null, detailId?: string | null): void;
  endSearch(): void;
  openArea(area: string, detailId?: string | null): void;
  notify(text: string): void;
}

/** The modal that is in place, also beneath the search. */
export const modalInPlace = ({ modal, underSearch }: WorldUiState) => underSearch ?? modal;

/** The office as the interface sees it. The engine writes most of it. */
export const worldUiStore = create<WorldUiState>((set, get) => {
  let noticeTimer: ReturnType<typeof setTimeout> | undefined;
  return {
    world: null,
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
    underSearch: null,
    detailId: null,
    minimap: true,
    tutorial: true,
    toast: null,
    userStatus: 'available',
    companyBrand: null,
    area: 'home',
    areaOpenings: 0,
    shownArea: null,
    setModal(modal, detailId = null) {
      const { modal: open, underSearch } = get();
      if (modal !== 'search' || !open) set({ modal, detailId, underSearch: null });
      else set({ modal, underSearch: open === 'search' ? underSearch : open });
    },
    endSearch: () => set(({ underSearch }) => ({ modal: underSearch, underSearch: null })),
    openArea(area, detailId = null) {
      const areaOpenings = get().areaOpenings + 1;
      set({ modal: 'os', area, detailId, areaOpenings, underSearch: null });
    },
    notify(text) {
      clearTimeout(noticeTimer);
      noticeTimer = setTimeout(() => set({ toast: null }), NOTICE_MS);
      set({ toast: text });
    },
  };
});
