/*
 * Renders the ready-made designs to HTML files, one per design and language, and photographs each
 * file at two widths. No app is started: the browser opens the files from the disk, and they stay
 * in the folder beside their pictures.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { publicPath } from '#content/shared/public-folder.ts';
import { LANGUAGES } from '#contracts/language.ts';
import {
  exampleValues,
  galleryCopy,
  galleryTemplates,
} from '#service/areas/mail/design/gallery/gallery.ts';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import { launchBrowser } from '#tests/support/browser.ts';

const WIDTHS = { wide: 760, phone: 390 };
const COMPANY = {
  name: 'Nakhla Trading',
  address: '12 Palm Street, Riyadh 12211',
  footerText: '',
  poweredBy: true,
};

/** The ready-made mail designs, as they arrive. */
export async function draw(folder: string): Promise<void> {
  await using browser = await launchBrowser();
  const page = await browser.newPage();
  for (const { key, kind = 'marketing' } of galleryTemplates()) {
    for (const language of LANGUAGES) {
      const design = galleryCopy(key, language);
      // A design without a copy in this language is left out.
      if (!design) continue;
      const values = exampleValues(language);
      // Images are taken straight from the public folder. A slash at the end is cut off, so a path
      // that begins with one can follow.
      const origin = `file://${publicPath('')}`.replace(/\/$/, '');
      const { html } = renderMail({ design, kind, company: COMPANY, values, origin });
      const file = join(folder, `${key}-${language}.html`);
      await writeFile(file, html);
      for (const [name, width] of Object.entries(WIDTHS)) {
        await page.setViewportSize({ width, height: 900 });
        await page.goto(`file://${file}`);
        // A file ending in -en.html gives pictures ending in -en-wide.png and -en-phone.png.
        await page.screenshot({ path: file.replace('.html', `-${name}.png`), fullPage: true });
      }
    }
  }
}
