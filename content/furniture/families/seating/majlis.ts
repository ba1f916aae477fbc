/*
 * Builds the low majlis seats from a wooden base, one long cushion, a back cushion for each place
 * and a bolster at either end. Their length follows from the number of places, and `saduBand`
 * supplies the woven strips. Those strips are flat decals, so they float 2 to 3 mm in front of the
 * surface behind them.
 */
import { box, softBox } from '#content/furniture/kit/boxes.ts';
import { felt, upholstery } from '#content/furniture/kit/materials.ts';
import { polygon, rectangle } from '#content/furniture/kit/outlines.ts';
import { HUE, TEAK, WALNUT } from '#content/furniture/kit/palette.ts';
import { decal } from '#content/furniture/kit/plates.ts';
import { group, type Solid } from '#content/furniture/kit/solid.ts';
import { slats } from '#content/furniture/parts/joinery.ts';
import { type Design, family } from '#content/furniture/piece.ts';
import { SOFA } from './sofas.ts';

/** A band of Sadu weaving, centred and facing the front. */
const saduBand = (width: number): Solid =>
  group(
    decal(felt(HUE.ink), rectangle(width, 0.1)),
    decal(felt(HUE.boucle), polygon(0.036, 4))
      .row(Math.floor(width / 0.08), 0.08)
      .at(0, 0, -0.002),
    [-0.068, 0.068].map((y) => decal(felt(HUE.ochre), rectangle(width, 0.012)).up(y)),
  );

function majlisSofa(places: number, hue: string): Design {
  const cloth = upholstery(hue);
  const width = places * 0.8;
  // The band is narrowed first, then tipped to face upwards and turned to run along the depth;
  // scaled after the turns, it would shrink along another axis.
  const bolster = group(
    softBox(cloth, 0.2, 0.22, 0.5, { radius: 0.03, steps: 1 }),
    saduBand(0.42).sized(1, 0.8, 1).pitch(90).yaw(90).up(0.223),
  );
  const solid = group(
    box(WALNUT, width + 0.04, 0.2, 0.78),
    slats(TEAK, width, 0.12, 0.012, 0.06).at(0, 0.04, -0.393),
    softBox(cloth, width, 0.23, 0.78, { radius: 0.04 }).up(0.2),
    saduBand(width - 0.1).at(0, 0.315, -0.393),
    group(softBox(cloth, 0.78, 0.44, 0.16, { radius: 0.04 }), saduBand(0.68).at(0, 0.24, -0.083))
      .pitch(7)
      .row(places, 0.8)
      .at(0, 0.42, 0.26),
    bolster.at(width / 2 - 0.11, 0.42, -0.08).bothSides(),
  );
  // With three places x 0 is the middle one. Two places are centred at ±0.4, so 0.3 avoids the
  // joint. The height is the cushion's top, 0.2 + 0.23.
  return { solid, seat: { height: 0.43, x: places % 2 ? 0 : 0.3, z: -0.12 } };
}

export const MAJLIS = family({ ...SOFA, subcategory: 'majlis', styles: ['gulf', 'majlis'] }, [
  ['LN-017', 'Majlis sofa with Sadu weave', 'جلسة مجلس بنقش السدو', majlisSofa(3, HUE.wine)],
  ['LN-018', 'Majlis seat for two', 'جلسة مجلس لشخصين', majlisSofa(2, HUE.sand)],
]);
