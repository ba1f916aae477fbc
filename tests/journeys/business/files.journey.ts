/*
 * Exercises the files area in the browser: choosing, dropping, searching, linking to and
 * downloading files, and what happens when an answer is lost or a right is withdrawn. Files reach
 * the page in three ways: through the file chooser or input, through drop with a DataTransfer
 * built inside the page, and through the browser's own drag for a real folder. Most results are
 * read from the list of names with expectNames, while store access prepares data, finds ids and
 * counts what was really made.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import type { Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { files, folders } from '#service/areas/files/files.ts';
import { membersOf } from '#service/directory/members.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, company } = prepareVisits({ strictness: 'specified' });

const FILES = '/app/sample/files';

/**
 * Returns an unfinished poll: the caller adds the matcher and must await it. The names come in
 * page order, so toEqual checks the sorting too, newest upload first.
 */
const expectNames = (page: Page) =>
  expect.poll(() => page.locator('.fl-file-name').allTextContents());
/**
 * The text defaults to the name, so a file is not empty by accident. An explicit empty string
 * stays empty, as a default replaces undefined alone.
 */
const textFile = (name: string, text = name) => ({
  name,
  mimeType: 'text/plain',
  buffer: Buffer.from(text),
});

/** Files of a fixed age, as the same files picked twice from a disk have; "name: text" has its own text. */
async function drop(page: Page, ...files: string[]) {
  // A DataTransfer exists only in the browser, so it is built there and passed to the events by
  // its handle.
  const dataTransfer = await page.evaluateHandle((files) => {
    const carried = new DataTransfer();
    for (const file of files) {
      // "plan: north" becomes a file named plan that holds "north", while "first" becomes a file
      // whose name and text are both "first".
      const [name = '', text = name] = file.split(': ');
      carried.items.add(new File([text], name, { lastModified: 1 }));
    }
    return carried;
  }, files);
  await page.locator('.fl-drop-card').dispatchEvent('dragover', { dataTransfer });
  // dispatchEvent waits for its element, so the drop goes out once the hint is there to receive
  // it.
  await page.locator('.fl-drop-hint').dispatchEvent('drop', { dataTransfer });
}

test('a member makes a folder, uploads into it, finds a file and downloads it', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`${FILES}?tab=folders`));
  await button(page, 'New folder').click();
  // No field is clicked first: the name goes wherever the focus is, so the form has to put it in
  // the name field by itself.
  await page.keyboard.type('Tenders');
  await page.keyboard.press('Enter');
  await page.getByText('This folder is empty').waitFor();

  // Awaited from before the click, since the chooser may open before a later wait would start.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Upload').first().click();
  await (await chooser).setFiles([textFile('terms.txt'), textFile('<b>عرض.txt', 'مرحبًا')]);
  await expectNames(page).toEqual(['<b>عرض.txt', 'terms.txt']);

  await page.getByRole('searchbox', { name: 'Search files' }).fill('عرض');
  await expectNames(page).toEqual(['<b>عرض.txt']);
  await button(page, /^Open the details of .<b>عرض.txt.$/).click();
  // The open panel has to come back after a reload.
  await page.reload();
  const panel = page.getByRole('complementary', { name: 'File: <b>عرض.txt' });
  await panel.getByText('Uploaded').waitFor();
  await panel.getByRole('definition').getByText('Tenders').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const saving = page.waitForEvent('download');
  await button(panel, 'Download').click();
  const saved = await saving;
  // Compares just the end of the name, as a browser may replace characters such as the angle
  // brackets when it suggests a file name.
  expect(saved.suggestedFilename()).toContain('عرض.txt');
  expect(await readFile(await saved.path(), 'utf8')).toBe('مرحبًا');
});

test('after lost answers, trying again makes nothing twice', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${FILES}?tab=folders`));
  await loseNextAnswer(page, '**/resources/folders');
  await button(page, 'New folder').click();
  await page.getByLabel('Folder name').fill('Permits');
  await button(page, 'Create').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Create').click();
  await page.getByRole('heading', { name: 'Permits' }).waitFor();
  // Counted in the store, so that a second folder is found even if the page does not show it.
  const made = folders.all(company());
  expect(made.filter(({ name }) => name === 'Permits')).toHaveLength(1);

  // One empty file holds back the whole pick: "fine" does not appear in the lists checked below
  // either.
  await page.locator('[type=file]').setInputFiles([textFile('fine'), textFile('empty', '')]);
  await page.getByRole('alert').getByText('not empty').waitFor();

  await loseNextAnswer(page, '**/company/files');
  await drop(page, 'first', 'second');
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  // The upload of "first" was carried out although its answer was lost, and "second" has not been
  // uploaded yet.
  await expectNames(page).toEqual(['first']);
  // Dropping the same two again must recognise "first" as already there and add just "second".
  await drop(page, 'first', 'second');
  await expectNames(page).toEqual(['second', 'first']);
  // These two agree in name, length and time, so their text alone tells them apart, and both must
  // be kept.
  await drop(page, 'plan: north', 'plan: south');
  await expectNames(page).toEqual(['plan', 'plan', 'second', 'first']);

  // Of the files and of the folders.
  await page.route('**/records/f*', (route) => route.abort(), { times: 2 });
  await page.goto(url(FILES));
  // The aborting route ends after two requests, so this press gets real answers.
  await button(page, 'Try again').click();
  await page.getByText('Permits').first().waitFor();
});

test('a link opens its file, with its folder, beyond the first page, or says that it cannot', async () => {
  const page = await newVisitor({ as: 'employee' });
  await company().store.transaction(() => {
    // Enough new folders to push Marina Bay off the first page, so the panel has to find the
    // file's folder by other means.
    for (let count = 1; count <= 30; count++) {
      folders.create(company(), { name: `Plot ${count}`, status: 'active' });
    }
  });
  const survey = files.all(company()).find(({ name }) => name === 'Site survey.pdf');
  // The search matches no file, yet the link must open the one that it names.
  await page.goto(url(`${FILES}?q=nothing&file=${survey?.id}`));
  const panel = page.getByRole('complementary', { name: 'File: Site survey.pdf' });
  await panel.getByRole('definition').getByText('Marina Bay').waitFor();
  const closed = files.all(company()).find((file) => file.classification === 'confidential');
  await page.goto(url(`${FILES}?file=${closed?.id}`));
  await page.getByText('This could not be found.').waitFor();
});

test('in Arabic on a phone, filters narrow the list and a reader cannot upload', async () => {
  const viewport = { width: 390, height: 844 };
  const page = await newVisitor({ as: 'restricted', language: 'ar', theme: 'dark', viewport });
  await page.goto(url(`${FILES}?tab=unknown`));
  await button(page, 'PDF').click();
  await expectNames(page).toEqual(['Saffron Café proposal.pdf', 'Site survey.pdf']);
  // Means something only after the names have been awaited: on a page still loading, the count
  // would be zero as well.
  expect(await button(page, 'رفع').count()).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.getByRole('searchbox').fill('Salary');
  await button(page, 'مسح البحث والتصفية').click();
  // This is a text file, so seeing it shows that the PDF filter was cleared along with the search.
  await expectNames(page).toContain('محضر اجتماع الانطلاق.txt');
});

test('in the office, "Upload a file" opens the chooser and the file appears in the sheet', async () => {
  const page = await newVisitor({ as: 'sales' });
  // The address itself asks for the chooser, so the wait must begin before the sheet is opened.
  const chooser = page.waitForEvent('filechooser');
  const sheet = await openInSheet(page, url(), 'files?upload=1');
  await (await chooser).setFiles(textFile('from the office.txt'));
  await button(sheet, 'Open the details of from the office.txt').click();
  await page.getByRole('dialog', { name: 'File: from the office.txt' }).waitFor();
  // Must close the file's dialog and leave the sheet, in which the next line looks for the
  // download button.
  await page.keyboard.press('Escape');
  await button(sheet, 'Download: from the office.txt').waitFor();
});

test('a name with direction marks is taken, and a withdrawn right is said plainly', async () => {
  const page = await newVisitor({ as: 'finance' });
  await page.goto(url(FILES));
  await page.locator('.fl-file').first().waitFor();
  // The escapes are invisible marks that begin and end a right-to-left passage. Each is replaced
  // by an underscore, and the file is still accepted.
  await drop(page, '\u202bنسخة\u202c.txt');
  await expectNames(page).toContain('_نسخة_.txt');

  // Changes the role behind the open page, which still lets the file be dropped, so the refusal
  // has to come from the service.
  await company().store.transaction(() =>
    membersOf(company()).update(samplePerson('finance').memberId, {
      role: samplePerson('restricted').role,
    }),
  );
  await drop(page, 'too late.txt');
  await page.getByRole('alert').getByText('permission').waitFor();
  // Checked after the alert, because the name is missing at first in either case and an earlier
  // look would prove nothing.
  await expectNames(page).not.toContain('too late.txt');
});

test('a folder dropped among files is named, and the files arrive', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(FILES));
  await page.locator('.fl-file').first().waitFor();
  const list = await page.locator('.fl-drop-card').boundingBox();
  const folder = await mkdtemp(join(tmpdir(), 'plans-'));
  // Registered as soon as the folder exists, so it is removed even if a later step fails.
  onTestFinished(() => rm(folder, { recursive: true }));
  const file = join(folder, 'beside-it.txt');
  await writeFile(file, 'Beside it');

  // Only the browser's own drag brings a folder.
  const browser = await page.context().newCDPSession(page);
  // The box and the drag event both count from the corner of the viewport, so 50 pixels further
  // lands inside the list.
  const at = { x: (list?.x ?? 0) + 50, y: (list?.y ?? 0) + 50 };
  const data = { items: [], files: [folder, file], dragOperationsMask: 1 };
  // The order is that of a real drag: the page has to see it enter and hover before it can take
  // the drop.
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
    await browser.send('Input.dispatchDragEvent', { type, ...at, data });
  }
  // The folder's name has a random ending from mkdtemp, so it is taken from the path. The alert
  // for the folder must not stop the file beside it from arriving.
  await page.getByRole('alert').getByText(basename(folder)).waitFor();
  await expectNames(page).toContain('beside-it.txt');
});
