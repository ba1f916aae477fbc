/*
 * Guards the gallery as a whole: it takes a copy of each design in each language, renders it with
 * the example values and checks what comes out. A new design is covered as soon as it is in the
 * gallery's list.
 */
import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { LANGUAGES } from '#contracts/language.ts';
import { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { GALLERY_CATEGORIES } from '#contracts/mail/design/templates.ts';
import { hasUnsubscribe, walkBlocks } from '#rules/mail/design/document-rules.ts';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import { exampleValues, galleryCopy, galleryTemplates } from './gallery.ts';

const PUBLIC = new URL('../../../../../web/public', import.meta.url);

test('every category has a design, and every design is whole in both languages', () => {
  const templates = galleryTemplates();
  expect(new Set(templates.map(({ category }) => category))).toEqual(new Set(GALLERY_CATEGORIES));
  for (const { key, kind } of templates)
    for (const language of LANGUAGES) {
      const { document } = galleryCopy(key, language) ?? {};
      // Parsing must change nothing, so a design has to be written exactly as the schema gives it
      // back.
      expect(EmailDocument.parse(document)).toEqual(document);
      if (!document) continue;
      const company = { name: 'A', address: 'B', footerText: '', poweredBy: false };
      const values = exampleValues(language);
      // Each design is rendered as marketing here, also the transactional ones; their own kind
      // matters only for the unsubscribe check below.
      const mail = { design: { mode: 'builder', document }, kind: 'marketing', company } as const;
      expect(renderMail({ ...mail, values }).missing, key).toEqual([]);
      expect(hasUnsubscribe(document), key).toBe(kind !== 'transactional');
      const blocks = [...walkBlocks(document)].map(({ block }) => block);
      // A repeated id would make the set smaller than the list.
      expect(new Set(blocks.map(({ id }) => id)).size).toBe(blocks.length);
      for (const block of blocks)
        if (block.type === 'image') expect(existsSync(`${PUBLIC.pathname}${block.src}`)).toBe(true);
    }
});
