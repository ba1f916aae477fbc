import { z } from 'zod';
import { create } from 'zustand';
import type { OfficeConflict } from '#contracts/office/worlds.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import type { FloorMode } from '#rules/office/editing/floor-edits.ts';
import type { OfficeSelection } from '#rules/office/editing/office-commands.ts';
import type { WallAxis } from '#rules/office/geometry/plane.ts';
import { numberOr } from '#rules/office/plain-data.ts';
import type { RoomOptions } from '#rules/office/space/room-layout.ts';

export type BuilderTool = 'select' | 'place' | 'floor' | 'room' | 'wall' | 'glass' | 'door';

export interface BuilderToolState {
  tool: BuilderTool;
  wallAxis: WallAxis;
  floorMode: FloorMode;
  /** What the "place" tool places. */
  assetId: string | null;
  selection: OfficeSelection | null;
  snap: boolean;
  gridSize: number;
  rotationStep: number;
  placementRotation: number;
  placementValid: boolean;
  /** An English sentence, translated for display. */
  placementReason: string;
  gridVisible: boolean;
  /** The draft holds changes that are not published. */
  dirty: boolean;
  /** What is in sight is the published version, without an edit. */
  isAsPublished: boolean;
  canUndo: boolean;
  canRedo: boolean;
  busy: boolean;
  roomOptions: RoomOptions;
  draftName: string;
  publishedVersion: number;
  /** Rises each time a change of the office has reached the scene. */
  revision: number;
  /** The engine runs in the template studio. */
  studio: boolean;
  officeConflicts: readonly OfficeConflict[] | null;
  /** The id under which My worlds keeps a draft that a newer version has overtaken. */
  overtakenDraft: string | null;
  /** The newest publication of the company's office that was heard of. */
  announcedVersion: number | null;
}

/** Shared by the engine's build tools and the builder's panels, which set its fields directly. */
export const builderToolStore = create<BuilderToolState>(() => ({
  tool: 'select',
  wallAxis: 'auto',
  floorMode: 'add',
  assetId: null,
  selection: null,
  snap: true,
  gridSize: 0.5,
  rotationStep: 90,
  placementRotation: 0,
  placementValid: true,
  placementReason: '',
  gridVisible: true,
  dirty: false,
  isAsPublished: false,
  canUndo: false,
  canRedo: false,
  busy: false,
  roomOptions: {
    name: 'Meeting Room',
    nameAr: 'قاعة اجتماعات',
    type: 'meeting',
    material: 'glass',
    color: '#233c40',
    capacity: 6,
  },
  draftName: '',
  publishedVersion: 1,
  revision: 0,
  studio: false,
  officeConflicts: null,
  overtakenDraft: null,
  announcedVersion: null,
}));

/** What was true of one office goes with it; how the person likes their tools stays. */
export function forgetBuildSession(): void {
  const { wallAxis, snap, gridSize, gridVisible, roomOptions } = builderToolStore.getState();
  const liked = { wallAxis, snap, gridSize, gridVisible, roomOptions };
  builderToolStore.setState({ ...builderToolStore.getInitialState(), ...liked });
}

const CATALOG_KEY = 'velkari.catalog';
const MAX_FAVORITES = 2000;
const MAX_RECENT = 30;

const catalogPrefsSchema = z.object({
  favorites: z.array(z.string()).max(MAX_FAVORITES),
  /** Most recent first. */
  recent: z.array(z.string()).max(MAX_RECENT),
  uses: z.record(z.string(), z.int().min(0)),
});

type CatalogPrefs = z.infer<typeof catalogPrefsSchema>;

interface CatalogPrefsState extends CatalogPrefs {
  toggleFavorite(id: string): void;
  placed(id: string): void;
}

/** The assets that this device's user marked and placed. */
export const catalogPrefsStore = create<CatalogPrefsState>((set, get) => {
  function save(change: Partial<CatalogPrefs>): void {
    set(change);
    const { favorites, recent, uses } = get();
    deviceStorage.setItem(CATALOG_KEY, JSON.stringify({ favorites, recent, uses }));
  }

  const stored = catalogPrefsSchema.safeParse(deviceStorage.getJson(CATALOG_KEY)).data;
  return {
    ...(stored ?? { favorites: [], recent: [], uses: {} }),
    toggleFavorite(id) {
      const { favorites } = get();
      const others = favorites.filter((favorite) => favorite !== id);
      save({ favorites: favorites.includes(id) ? others : [...others, id].slice(-MAX_FAVORITES) });
    },
    placed(id) {
      const { recent, uses } = get();
      save({
        recent: [id, ...recent.filter((earlier) => earlier !== id)].slice(0, MAX_RECENT),
        uses: { ...uses, [id]: numberOr(uses[id], 0) + 1 },
      });
    },
  };
});
