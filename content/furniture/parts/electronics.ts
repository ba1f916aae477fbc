/*
 * Models screens, a keyboard with mouse and a laptop for a desk. Screens are built standing on
 * their lower edge with the back at z 0, so they can be tilted or turned first and then moved to
 * their stand. Flat details such as keys and pictures float a millimetre or two off the surface
 * behind them, since coinciding faces would flicker.
 */
import { box } from '#content/furniture/kit/boxes.ts';
import { times } from '#content/furniture/kit/lists.ts';
import { type Finish, LIVE_PICTURE } from '#content/furniture/kit/materials.ts';
import { rectangle, roundedRectangle } from '#content/furniture/kit/outlines.ts';
import { FOG, GREY, INK, PLASTER, SLATE } from '#content/furniture/kit/palette.ts';
import { display, inlay, panel, plate } from '#content/furniture/kit/plates.ts';
import { group, row, type Solid } from '#content/furniture/kit/solid.ts';
import { rod } from '#content/furniture/kit/tubes.ts';
import { ball } from '#content/furniture/kit/turned.ts';

/** A screen standing on its lower edge, the picture to the front and the back at z 0. */
export const flatScreen = (
  picture: Finish,
  width: number,
  height: number,
  shell = INK,
  thickness = 0.03,
): Solid =>
  group(
    panel(shell, roundedRectangle(width, height, 0.014, 2), thickness, { bevel: 0.004 }),
    display(picture, width - 0.022, height - 0.022).at(0, 0, -thickness - 0.002),
  ).up(height / 2);

/** One or more screens on a single foot, turned in towards whoever sits at −z. */
export function monitors(count: number, width = 0.6, height = 0.35, shell = FOG): Solid {
  const clearance = 0.16;
  const middle = clearance + height / 2;
  // Modelled once and used for every place in the row. The housing behind it is centred on the
  // screen's middle, where the column and the crossbar meet it.
  const screen = group(
    flatScreen(LIVE_PICTURE, width, height, shell, 0.016),
    box(shell, 0.2, 0.15, 0.03, 0.012)
      .at(0, height / 2 - 0.075, 0.005)
      .fine(),
  );
  // The column ends 0.03 above the screens' middle. A single screen needs no crossbar, and the
  // condition then yields false instead of a part.
  return group(
    plate(shell, roundedRectangle(0.22, 0.16, 0.03, 2), 0.01).at(0, 0, 0.03),
    box(shell, 0.06, middle + 0.03, 0.018).at(0, 0, 0.045),
    count > 1 && rod(shell, [-width / 2, middle, 0.022], [width / 2, middle, 0.022], 0.011),
    row(count, width + 0.004, (index) => {
      // Counts places from the middle: −0.5 and 0.5 for two screens, −1, 0 and 1 for three.
      const outwards = index - (count - 1) / 2;
      // Turned about its own middle before it is moved. Outer screens of three turn by 16 degrees,
      // which swings their inner edges back by 0.3 × sin 16° = 0.083; bringing them forward by
      // 0.085 lines those edges up with the middle screen.
      return screen
        .yaw(outwards * 16)
        .at(0, clearance, 0.016 - Math.abs(outwards) * (count > 2 ? 0.085 : 0.04));
    }),
  );
}

/**
 * Lines are spread evenly about z 0: four of them lie at ±0.012 and ±0.036. The pitch leaves gaps
 * of 0.005 both ways.
 */
const keys = (finish: Finish, columns: number, rows: number): Solid =>
  group(
    times(rows, (line) =>
      inlay(finish, rectangle(0.021, 0.019))
        .row(columns, 0.026)
        .at(0, 0, (line - (rows - 1) / 2) * 0.024),
    ),
  ).fine();

export const keyboardAndMouse = (): Solid =>
  group(
    box(GREY, 0.36, 0.011, 0.115, 0.004).at(-0.03, 0),
    keys(PLASTER, 13, 4).at(-0.03, 0.0125),
    ball(PLASTER, 0.03, 8).sized(1, 0.55, 1.7).at(0.24, 0.012).fine(),
  );

/**
 * The screen leans back about its lower edge because it is pitched before it moves to z 0.11, the
 * rear edge of the base.
 */
export const laptop = (): Solid =>
  group(
    plate(FOG, roundedRectangle(0.32, 0.22, 0.012, 2), 0.012),
    keys(SLATE, 11, 4).at(0, 0.0135, 0.035),
    inlay(GREY, rectangle(0.1, 0.06)).at(0, 0.0135, -0.065).fine(),
    flatScreen(LIVE_PICTURE, 0.32, 0.21, FOG, 0.007).pitch(16).at(0, 0.01, 0.11),
  );
