/*
 * Assembles counter equipment, from an espresso machine to a sink and a pastry case, out of boxes,
 * turned profiles and tubes. The heights are plain numbers that depend on one another: a part
 * usually starts where the one below ends, or slightly inside it to hide the joint, so changing
 * one height means following the stack upwards. Fronts face −z, and details there stand slightly
 * proud of the face behind them.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { type Finish, GLASS, paint } from '#content/furniture/kit/materials.ts';
import { circle, rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import {
  BARK,
  BLUSH,
  BRASS,
  CLAY,
  GREY,
  INK,
  OAK,
  PINE,
  PLASTER,
  SLATE,
  STEEL,
  WALNUT,
} from '#content/furniture/kit/palette.ts';
import { decal, inlay, panel } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { frontPath, hoop, rod, sidePath, tube } from '#content/furniture/kit/tubes.ts';
import { ball, cylinder, profile, turned } from '#content/furniture/kit/turned.ts';
import { cup } from './accessories.ts';
import { frame, knob } from './joinery.ts';
import { squareLegs } from './legs.ts';

/**
 * The brewing group is modelled once round its own axis and then mirrored to x ±0.1. Its cup
 * stands on the 0.06 high base and ends at 0.135, clear of the spout at 0.185. The tray on top
 * ends at 0.368 + 0.012 = 0.38, which is the height of the row of cups.
 */
export const espressoMachine = (shell: Finish): Solid =>
  group(
    box(STEEL, 0.5, 0.06, 0.42, 0.012),
    box(shell, 0.5, 0.3, 0.26, 0.02).at(0, 0.05, 0.08),
    box(shell, 0.5, 0.13, 0.38, 0.025).at(0, 0.24, 0.02),
    box(STEEL, 0.44, 0.012, 0.3).at(0, 0.368, 0.03),
    group(
      cylinder(STEEL, 0.034, 0.06, 10).up(0.185),
      rod(WALNUT, [0, 0.2, -0.03], [0.02, 0.19, -0.15], 0.009, 0.013),
      cup(PLASTER).up(0.06),
      knob(STEEL).at(0, 0.305, -0.06),
    )
      .at(0.1, 0, -0.11)
      .bothSides(),
    tube(
      STEEL,
      [
        [0.21, 0.25, -0.12],
        [0.24, 0.2, -0.17],
        [0.24, 0.1, -0.18],
      ],
      0.005,
      { sides: 4 },
    ).fine(),
    row(4, 0.1, (index) => cup(index === 1 ? CLAY : PLASTER)).at(0, 0.38, 0.04),
  );

/**
 * The hopper starts at 0.26, on top of the body, and its lid is 0.003 wider in radius so that it
 * covers the edge.
 */
export const grinder = (): Solid =>
  group(
    box(INK, 0.14, 0.26, 0.18, 0.02),
    box(STEEL, 0.05, 0.05, 0.05).at(0, 0.14, -0.1),
    turned(BARK, profile([0.03, 0.07, 0.07, 0], [0.26, 0.33, 0.4]), 12),
    cylinder(INK, 0.073, 0.015, 12).up(0.4),
  );

/**
 * Spout and handle begin inside the body, so their open ends don't show. The handle's lower end
 * hangs free at x 0.135, and the knob dips into the lid, which closes at 0.184.
 */
export const kettle = (finish: Finish): Solid =>
  group(
    cylinder(INK, 0.085, 0.018),
    turned(finish, profile([0.08, 0.078, 0.058, 0.045, 0], [0.018, 0.06, 0.17, 0.18, 0.184])),
    ball(WALNUT, 0.014, 8).up(0.195),
    tube(finish, frontPath(0, [-0.07, -0.115, -0.11, -0.15], [0.05, 0.07, 0.16, 0.17]), 0.008, {
      bend: 0.03,
      sides: 6,
    }),
    tube(WALNUT, frontPath(0, [0.055, 0.125, 0.135], [0.16, 0.17, 0.06]), 0.011, {
      bend: 0.03,
      sides: 6,
    }),
  );

/**
 * The door is shifted to −x and ends at x 0.115, leaving a strip up to 0.24 for the knobs and the
 * display.
 */
export const microwave = (): Solid =>
  group(
    box(PLASTER, 0.48, 0.28, 0.36, 0.014),
    panel(INK, roundedRectangle(0.33, 0.21, 0.015, 2), 0.008).at(-0.05, 0.14, -0.18),
    box(STEEL, 0.012, 0.17, 0.02).at(0.095, 0.055, -0.195),
    [0.07, 0.14].map((y) => knob(STEEL).at(0.18, y, -0.18)),
    decal(PINE, rectangle(0.07, 0.03)).at(0.18, 0.215, -0.182),
  );

/** Lies on a worktop at y 0. */
export const sink = (): Solid =>
  group(
    hoop(STEEL, roundedRectangle(0.46, 0.36, 0.05, 3), 0.008),
    inlay(GREY, roundedRectangle(0.46, 0.36, 0.05, 3)).up(0.002),
    inlay(SLATE, circle(0.06, 10)).up(0.004),
    tube(BRASS, sidePath(0, [0.22, 0.22, 0.04, 0.04], [0, 0.32, 0.32, 0.22]), 0.011, {
      bend: 0.09,
    }),
    cylinder(BRASS, 0.014, 0.06, 8).at(0.09, 0, 0.22),
  );

const PASTRY = paint('#c08f52');

/**
 * Even places hold a stretched ball and odd ones a ring, with the ring's colour alternating: five
 * give ball, BLUSH ring, ball, BARK ring, ball. The ball is stretched before it is turned, so its
 * long axis lies askew.
 */
const pastries = (count: number): Solid =>
  row(count, 0.11, (index) =>
    index % 2
      ? hoop(index % 4 === 1 ? BLUSH : BARK, circle(0.056, 8), 0.017).up(0.017)
      : ball(PASTRY, 0.028, 8).sized(1.1, 0.9, 2).yaw(25).up(0.022),
  ).fine();

/**
 * Plinth and glass add up to 0.39, the height of the corner posts. The upper row of pastries
 * stands 0.08 further back than the lower one, 0.03 from its shelf and 0.05 from its place on it.
 */
export const pastryCase = (): Solid =>
  group(
    box(OAK, 0.7, 0.05, 0.38),
    box(GLASS, 0.68, 0.34, 0.36, 0).up(0.05),
    squareLegs(BRASS, 0.338, 0.178, 0.39, 0.012),
    frame(BRASS, 0.69, 0.37, 0.012, 0.012).pitch(90).at(0, 0.385, -0.185),
    [0.05, 0.21].map((y, level) =>
      group(box(PLASTER, 0.66, 0.008, 0.26, 0), pastries(5).at(0, 0.008, level * 0.05 - 0.05)).at(
        0,
        y,
        level * 0.03,
      ),
    ),
  );
