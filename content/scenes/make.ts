import sharp from 'sharp';
import { writePublicFile } from '#content/shared/public-folder.ts';
import type { Standpoint } from '#tests/pages/office-pictures.ts';
import { withPeopledOffice } from './peopled-office.ts';

/** Drawn larger than they are kept, which smooths thin legs and leaves. */
const DRAWN = { width: 1680, height: 1500 };
const KEPT_WIDTH = 1400;

const SCENES: Record<string, Standpoint> = {
  hq: { camera: 'isometric', x: 3, z: 2.2, heading: 225 },
  presence: { camera: 'third-person', x: 6.3, z: 3.9, heading: 38 },
  builder: { camera: 'isometric', x: -7, z: 1.8, heading: 225 },
};

/** The pictures beside the steps of the trial. */
export function make(): Promise<void> {
  return withPeopledOffice(DRAWN, async (shoot, headquarters) => {
    for (const [name, standpoint] of Object.entries(SCENES)) {
      const still = sharp(await shoot(headquarters, standpoint));
      const picture = await still.resize(KEPT_WIDTH).webp({ quality: 80 }).toBuffer();
      await writePublicFile(`/brand/scenes/${name}.webp`, picture);
    }
  });
}
