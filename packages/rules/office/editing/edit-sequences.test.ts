/*
 * Runs random sequences of edits, undos and redos against an office and compares it after each
 * step with a simple model, a list of the states so far and a position in it. Random dice are
 * turned into commands that suit what the office holds at that moment. A refused command must
 * leave the state as it was, and an accepted one adds a state. At the end the document must be
 * valid, and undoing and redoing everything must lead to the first and the last state.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { ZodError } from 'zod';
import { validateWorld } from '#rules/office/format/world-validation.ts';
import { createTestOffice } from '#rules/office/test-office.ts';
import {
  at,
  bareOffice,
  GROUND,
  posed,
  ROOM_OPTIONS,
  startBuilding,
  TEST_FURNITURE,
} from '#rules/office/testing/fixtures.ts';
import { FLOOR_EDGES, type Vec3, type WorldDocument } from '#rules/office/world-document.ts';
import { OffFloorError } from './floor-edits.ts';
import type { OfficeCommands } from './office-commands.ts';

/** Raw material for a command. `pick` chooses among whatever the office holds at that moment. */
interface Dice {
  a: Vec3;
  b: Vec3;
  pick: number;
}

type Command = (commands: OfficeCommands, dice: Dice, world: WorldDocument) => unknown;

/**
 * The remainder keeps any pick in range: 999 among 7 items gives index 5. With no items the index
 * is NaN, and the plain Error counts as a refusal, so the step is passed over.
 */
function oneOf<Item>(items: readonly Item[], pick: number): Item {
  const item = items[pick % items.length];
  if (item === undefined) throw new Error('Nothing to choose from');
  return item;
}

/**
 * Coordinates reach 11 either way, so a scale of 0.05 stays within 0.55 m of the point along each
 * axis and 0.1 within 1.1 m.
 */
const beside = (point: Vec3, by: Vec3, scale: number) =>
  at(point.x + by.x * scale, point.z + by.z * scale);
const wallMiddle = (world: WorldDocument, pick: number) => {
  const { start, end } = oneOf(world.walls, pick);
  return at((start.x + end.x) / 2, (start.z + end.z) / 2);
};

const COMMANDS: Record<string, Command> = {
  place: (commands, { a, b, pick }) =>
    commands.place(oneOf(TEST_FURNITURE, pick).id, a, GROUND, b.x * 40),
  stack(commands, { pick }, { entities }) {
    const { id, transform } = oneOf(entities, pick);
    commands.place('mug', transform.position, GROUND, 0, id);
  },
  hang: (commands, { a, pick }, world) =>
    commands.place('picture', beside(wallMiddle(world, pick), a, 0.05), GROUND),
  // The scale along x ranges from about -0.2 to 2.2, so it can also be zero or negative.
  move: (commands, { a, b, pick }, { entities }) =>
    commands.transform(
      oneOf(entities, pick).id,
      posed(a, b.x * 40, { x: 1 + b.z / 9, y: 1, z: 1 }),
    ),
  copyObject: (commands, { pick }, { entities }) =>
    commands.duplicate({ kind: 'entity', id: oneOf(entities, pick).id }),
  copyWall: (commands, { pick }, { walls }) =>
    commands.duplicate({ kind: 'wall', id: oneOf(walls, pick).id }),
  removeObject: (commands, { pick }, { entities }) =>
    commands.remove({ kind: 'entity', id: oneOf(entities, pick).id }),
  removeWall: (commands, { pick }, { walls }) =>
    commands.remove({ kind: 'wall', id: oneOf(walls, pick).id }),
  removeRoom: (commands, { pick }, { rooms }) =>
    commands.remove({ kind: 'room', id: oneOf(rooms, pick).id }),
  wall: (commands, { a, b }) => commands.wall(a, b, GROUND, 'plaster'),
  door: (commands, { a, pick }, world) =>
    commands.door(beside(wallMiddle(world, pick), a, 0.1), GROUND),
  stretchWall: (commands, { a, pick }, { walls }) =>
    commands.updateWall(oneOf(walls, pick).id, { end: a }),
  room: (commands, { a, b }) => commands.room(a, beside(a, b, 0.6), GROUND, ROOM_OPTIONS),
  resizeRoom(commands, { a, pick }, { rooms }) {
    const { id, bounds } = oneOf(rooms, pick);
    commands.updateRoom(id, {
      bounds: { ...bounds, z: bounds.z + a.z / 5, width: bounds.width + a.x / 9 },
    });
  },
  addFloor: (commands, { a, b }) => commands.editFloorShape(GROUND, 'add', a, beside(a, b, 1)),
  eraseFloor: (commands, { a, b }) =>
    commands.editFloorShape(GROUND, 'erase', a, beside(a, b, 0.3)),
  floorEdge: (commands, { pick }) => commands.setFloorEdge(GROUND, oneOf(FLOOR_EDGES, pick)),
  plainFloor: (commands) => commands.resetFloorShape(GROUND),
};

/**
 * Reaches one metre beyond the rim at 10, so some edits fall off the floor. Without `noBias`
 * fast-check would favour small and extreme values.
 */
const coordinate = fc
  .noBias(fc.integer({ min: -110_000, max: 110_000 }))
  .map((value) => value / 10_000);
const point = fc.tuple(coordinate, coordinate).map(([x, z]) => at(x, z));
/**
 * Repeated names are drawn more often: `place` has three chances in 23, `undo` and `redo` together
 * five.
 */
const step = fc.record({
  name: fc.noBias(
    fc.constantFrom(...Object.keys(COMMANDS), 'place', 'place', 'undo', 'undo', 'redo'),
  ),
  dice: fc.record({ a: point, b: point, pick: fc.nat(999) }),
});

/** A rule's own refusal; a TypeError or the like is a fault. */
function isRefusal(failure: unknown): boolean {
  // Comparing the constructor leaves out subclasses such as TypeError, which `instanceof` alone
  // would let pass.
  const isSentence = failure instanceof Error && failure.constructor === Error;
  return isSentence || failure instanceof ZodError || failure instanceof OffFloorError;
}

test('any hundred edits, undos and redos keep the office valid and can be taken back exactly', () => {
  const accepted = new Set<string>();
  // At most 100 steps, as many as the history holds, so none is pushed out and undoing can reach
  // the first state. `size` is needed for arrays that long.
  const property = fc.property(fc.array(step, { maxLength: 100, size: 'max' }), (steps) => {
    const { office, commands } = startBuilding(createTestOffice({ floors: bareOffice().floors }));
    const { history } = office;
    const text = () => JSON.stringify(office.current);
    // The model to agree with: every state so far, and the place in that list.
    const states = [text()];
    let place = 0;

    for (const { name, dice } of steps) {
      if (name === 'undo' || name === 'redo') {
        history[name]();
        // An undo at the start or a redo at the end does nothing, so the place stops at either end
        // of the list.
        place = name === 'undo' ? Math.max(0, place - 1) : Math.min(states.length - 1, place + 1);
      } else {
        try {
          COMMANDS[name]?.(commands, dice, office.current);
          // Cuts off the undone states as well: at place 2 of five states, the new one goes to
          // index 3 and the old 3 and 4 vanish.
          states.splice(++place, Infinity, text());
          accepted.add(name);
        } catch (failure) {
          if (!isRefusal(failure)) throw failure;
        }
      }
      expect(text()).toBe(states[place]);
    }

    expect(validateWorld(JSON.parse(text()))).toMatchObject({ ok: true });
    while (history.canUndo) history.undo();
    expect(text()).toBe(states[0]);
    while (history.canRedo) history.redo();
    expect(text()).toBe(states.at(-1));
  });
  // The fixed seed repeats the same sequences on each run, so the check on accepted commands does
  // not depend on luck.
  fc.assert(property, { seed: 210, numRuns: 60 });
  // Otherwise the sequences would prove nothing about some command.
  expect(accepted).toEqual(new Set(Object.keys(COMMANDS)));
}, 120_000);
