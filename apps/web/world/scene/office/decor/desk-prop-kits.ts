/*
 * Decides which small things lie on a table and where. `DESK_PROP_KITS` matches an asset by the
 * end of its id and names a layout, and that layout places its props through the `PropKitBuilder`
 * it is given. Heights are relative to `h`, so a layout fits table tops of any height.
 */
import { CREAM, DEEP_GREEN, SAGE, SAND } from './decor-colours.ts';
import { hashId } from './hash-id.ts';
import type { PropKitBuilder } from './prop-kit-builder.ts';

/** What lies on a table top of height `h`, in the table's own frame. */
export const KIT_LAYOUTS = {
  'desk-a'(kit, h) {
    kit.mug([0.52, h, -0.2]);
    kit.notebook([-0.42, h, -0.17], 8);
  },
  'desk-b'(kit, h) {
    // Mug and notebook mirror those of "desk-a" from left to right.
    kit.mug([-0.52, h, -0.2], DEEP_GREEN);
    kit.notebook([0.42, h, -0.17], -8, SAND);
    kit.pot([0.66, h, 0.2]);
  },
  meeting(kit, h) {
    kit.laptop([0.32, h, 0.38], 215);
    kit.laptop([0.46, h, -0.08], 275);
    kit.notebook([-0.34, h, 0.38], 140, CREAM);
    kit.mug([0.15, h, 0.52], DEEP_GREEN);
    kit.mug([-0.12, h, -0.38]);
    kit.tablet([-0.2, h, 0], 30);
  },
  coffee(kit, h) {
    kit.mug([0.12, h, 0.1]);
    kit.mug([-0.18, h, -0.05], SAND);
    kit.notebook([0, h, -0.22], 70, SAGE);
    // Raised by 0.022 to lie on the notebook before it, turned a little.
    kit.notebook([0, h + 0.022, -0.22], 82);
  },
  planning(kit, h) {
    kit.paper([-0.5, h, -0.05], 12);
    kit.paper([-0.2, h, 0.1], -8);
    kit.paper([0.45, h, 0], 25);
    kit.tablet([0.1, h, -0.18], 0);
    kit.mug([0.8, h, 0.2], DEEP_GREEN);
  },
  reception(kit, h) {
    kit.tablet([0.4, h, 0.25], 180);
    kit.pot([-0.95, h + 0.33, -0.2]);
    kit.mug([0.75, h, 0.4]);
  },
} satisfies Record<string, (kit: PropKitBuilder, h: number) => void>;

/**
 * Follows the layouts above: `satisfies` checks them without widening their names to `string`.
 */
export type KitKey = keyof typeof KIT_LAYOUTS;

/**
 * Desks from 001 to 015 get one of two layouts by the hash of the entity's id, so neighbours can
 * differ while a desk keeps its own.
 */
export const DESK_PROP_KITS: readonly { asset: RegExp; key(entityId: string): KitKey }[] = [
  { asset: /VK-DK-0(0[1-9]|1[0-5])$/, key: (id) => (hashId(id) % 2 ? 'desk-a' : 'desk-b') },
  { asset: /VK-TB-006$/, key: () => 'meeting' },
  { asset: /VK-TB-011$/, key: () => 'coffee' },
  { asset: /VK-TB-010$/, key: () => 'planning' },
  { asset: /VK-RC-003$/, key: () => 'reception' },
];
