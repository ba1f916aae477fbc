/*
 * Photographs the contacts area: the list and its dialogs, one contact, the attributes and
 * suppressions, and an import carried through to its result. Most steps are pairs, a press and
 * then a show that names the picture and the element it needs; some shows also give an address to
 * open.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot, stepsOf } from '#tests/support/screens.ts';

export const draw = (folder: string) =>
  drawScreens(folder, '/app/sample/mail/contacts', walkThrough);

/**
 * The second contact has neither a company nor a note, so the mapping meets empty cells too.
 */
const CSV = `Name,E-mail,Company,Customer since,Notes
Amal Haddad,amal@noor.example,Noor Trading,2025-03-01,Met at the fair
Ben Costa,ben@costa.example,,2024-11-20,
`;

async function walkThrough(page: Page, shoot: Shoot): Promise<void> {
  const { show, press } = stepsOf(page, shoot);

  await show('list', 'tbody td');
  await press('tbody input[type=checkbox]');
  await show('bulk', '.mail-bulk');
  await press('.mail-tabbar-actions .vk-btn-primary');
  await show('add', '.app-dialog .mail-fields');
  // An open dialog would cover the link pressed next.
  await page.keyboard.press('Escape');
  await press('tbody a');
  await show('contact', '.mail-with-side dl');
  await press('.mail-buttons .vk-btn:last-child');
  await show('edit', '.mail-fields');
  await show('attributes', 'tbody td', 'mail/contacts/attributes');
  await show('suppressions', 'tbody td', 'mail/contacts/suppressions');
  await show('import', '.mail-import-choices', 'mail/contacts/import');
  await show('paste', 'textarea', 'mail/contacts/import?source=paste');
  await show('upload', '.mail-import-drop', 'mail/contacts/import?source=file');
  // Built in memory, so no file has to lie on the disk, and handed straight to the input without a
  // file chooser.
  const file = { name: 'fair.csv', mimeType: 'text/csv', buffer: Buffer.from(CSV) };
  await page.locator('input[type=file]').setInputFiles(file);
  await show('mapping', '.mail-import-step tbody td');
  await press('.mail-import-step .vk-btn-primary');
  await show('options', '.mail-import-step form');
  await page.locator('.mail-import-step input[type=radio]').first().check();
  await press('.mail-import-step form .vk-btn-primary');
  await show('imported', '.app-stats');
}
