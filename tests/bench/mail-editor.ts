/*
 * Measures typing into a heading of the mail editor, in a design of 5 blocks and then in one of
 * 150. For each size a template is created and filled through the service's calls, and the editor
 * is opened on it in the browser. The small design gives the baseline, so the gap between the
 * figures shows what the other blocks add to a keystroke.
 */
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { newEmailDocument } from '#rules/mail/design/document-rules.ts';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { medianMs } from '#tests/support/figures/page-time.ts';
import { clientOf, signInAs } from '#tests/support/sign-in.ts';

const LETTERS = 'the quick brown fox jumps'.split('');
const BLOCKS_IN_SECTION = 5;

/** The page's own processor time for one letter in a heading: of 150 blocks, beside 5. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser, { preferences: { reducedMotion: true } });
  await signInAs(page, app.origin, 'owner');
  const call = (await clientOf(app.origin, 'owner')).calls<TemplateCalls>();

  // Each size gets its own template, so the letters typed in one run are not in the other.
  const timeWriting = async (blocks: number) => {
    const { id, version } = await call('POST mail/templates')({ name: `${blocks} blocks` });
    // The version comes from the answer to the creation and goes back with the new document.
    await call('PUT mail/templates/:id')(id, { version, document: designOf(blocks) });
    await page.goto(`${app.origin}/app/sample/mail/templates/${id}/edit`);
    // The keys go to whatever has the focus, so the heading must be opened for writing first.
    await page.locator('.mail-heading').first().dblclick();
    return medianMs(page, LETTERS, (letter) => page.keyboard.type(letter));
  };
  const baseline = await timeWriting(5);
  return [{ name: 'mail.editor.keystroke', value: await timeWriting(150), unit: 'ms', baseline }];
}

/**
 * `blocks` should be a multiple of five: 150 gives 30 sections, but 7 would give just one, as a
 * fractional length is cut off.
 */
function designOf(blocks: number) {
  const sections = Array.from({ length: blocks / BLOCKS_IN_SECTION }, sectionAt);
  return { ...newEmailDocument({}, { withFooter: false }), sections };
}

/**
 * Called by `Array.from`, which passes the empty element first and then the index. The index is
 * part of each id, which keeps ids apart across sections.
 */
function sectionAt(_: unknown, at: number): EmailSection {
  const html = '<p>Move a lamp to eye level, and <strong>take one thing away</strong>.</p>';
  const column = {
    id: `c${at}`,
    width: 100,
    blocks: [
      { id: `h${at}`, type: 'heading' as const, level: 2 as const, text: 'One new room' },
      { id: `t${at}`, type: 'text' as const, html },
      { id: `u${at}`, type: 'text' as const, html },
      { id: `b${at}`, type: 'button' as const, text: 'See it', url: 'https://sample.example' },
      { id: `d${at}`, type: 'divider' as const },
    ],
  };
  return { id: `s${at}`, type: 'section', columns: [column] };
}
