/*
 * Drives the one shared store through its public operations and checks what each leaves in the
 * design, the history, the selection and the refusal. The store lives as long as the module, so
 * each test begins by resetting it to the same small document. The helpers read the state anew at
 * each call, because a commit replaces the document and does not change it in place.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument, EmailSection } from '#contracts/mail/design/email-document.ts';
import { newSection } from '#rules/mail/design/column-rules.ts';
import { findBlock, newEmailDocument, walkBlocks } from '#rules/mail/design/document-rules.ts';
import { mailBuilderStore } from './mail-builder-store.ts';

const COPY = { heading: 'Heading', paragraph: 'Text', button: 'More', unsubscribe: 'Leave' };
const META = mailBuilderStore.getInitialState().meta;
const store = () => mailBuilderStore.getState();
const design = () => store().document as EmailDocument;
const blockIds = () => [...walkBlocks(design())].map(({ block }) => block.id);

const heading = (id: string): EmailBlock => ({ id, type: 'heading', level: 1, text: id });
/**
 * The first column takes what the others leave of 100: three columns get 40, 30 and 30. Column ids
 * are the section's id and the position, so "t" has the columns t0, t1 and t2.
 */
const section = (id: string, ...columns: string[][]): EmailSection => ({
  id,
  type: 'section',
  columns: columns.map((ids, at) => ({
    id: `${id}${at}`,
    width: at === 0 ? 100 - (columns.length - 1) * 30 : 30,
    blocks: ids.map(heading),
  })),
});

/** Sections "s" with blocks a, b and "t" with c | d | none, above the footer. */
beforeEach(() => {
  // Unshift puts both sections before what the new document already holds, so its footer stays
  // last and footerIds can find it there.
  const document = newEmailDocument();
  document.sections.unshift(section('s', ['a', 'b']), section('t', ['c'], ['d'], []));
  store().reset(document, META);
});

/**
 * Expects the link to unsubscribe as the second block in the first column of the last section. An
 * empty string stands in when nothing is there.
 */
const footerIds = () => {
  const compliance = design().sections.at(-1);
  return { section: compliance?.id ?? '', link: compliance?.columns[0]?.blocks[1]?.id ?? '' };
};

test('a run of typing is one step of undo, until something else is chosen', () => {
  // The three edits share one merge key and follow each other within the pause, so only the first
  // adds the old design to the past. Each still counts as a change, and so does the undo, which
  // makes four.
  for (const text of ['N', 'Ne', 'New']) store().updateBlock('a', { text }, true);
  expect(store().changes).toBe(3);
  store().undo();
  expect(findBlock(design(), 'a')?.block).toMatchObject({ text: 'a' });
  expect(store().changes).toBe(4);

  // Redo clears the merge key, so the next typing starts a step of its own and undo stops at
  // "New", not at "a". The edit after that undo then empties the future, since what was undone no
  // longer follows from the design.
  store().redo();
  store().select({ kind: 'block', id: 'b' });
  store().updateBlock('a', { text: 'Newer' }, true);
  store().undo();
  expect(findBlock(design(), 'a')?.block).toMatchObject({ text: 'New' });
  store().updateBlock('a', { color: '#000' });
  expect(store().future).toEqual([]);
});

test('the history holds a hundred steps, and none for an edit without effect', () => {
  const before = design();
  // Gaps 0 and 1 lie on either side of the first section, and gap 1 of s0 lies right behind block
  // a, so none of these three moves changes the order.
  store().moveSection('s', 0);
  store().moveSection('s', 1);
  store().moveBlock('a', { columnId: 's0', index: 1 });
  // A colour given as undefined equals one that is absent, and the copied button settings are
  // equal by content. Both edits must give back the very same document, because commit compares by
  // identity.
  store().updateBlock('a', { text: 'a', color: undefined });
  store().updateSettings({ button: { ...before.settings.button } });
  expect(store()).toMatchObject({ document: before, past: [], refusal: null, changes: 0 });
  // Without the third argument the edits do not merge, so 101 edits make 101 steps. The oldest,
  // which is the design from before the loop, drops out at the limit of 100.
  for (let step = 0; step < 101; step++) store().updateBlock('a', { text: `${step}` });
  expect(store().past).toHaveLength(100);
  expect(store().past).not.toContain(before);
});

test('marketing mail keeps its footer, a service message need not', () => {
  const before = design();
  const { section: sectionId, link } = footerIds();
  // Hiding counts as a loss like deleting, on phones alone as well as everywhere, and the section
  // is guarded for the sake of the link inside it.
  const losses = [
    () => store().deleteBlock(link),
    () => store().updateBlock(link, { hidden: true }),
    () => store().updateBlock(link, { mobile: { hidden: true } }),
    () => store().deleteSection(sectionId),
    () => store().updateSection(sectionId, { hidden: true }),
  ];
  for (const lose of losses) {
    // Cleared before each attempt, so that a refusal left by the one before cannot pass for a new
    // one.
    store().clearRefusal();
    lose();
    expect(store().refusal?.code).toBe('protected');
  }
  expect(design()).toBe(before);
  // Other fields of a protected block stay open to edits, and a successful commit clears the last
  // refusal.
  store().updateBlock(link, { text: 'Goodbye' });
  expect(store().refusal).toBeNull();

  // The guard asks for the kind in the facts, not for anything in the design, so the same document
  // loses its link without refusal once the mail is transactional.
  store().reset(before, { ...META, kind: 'transactional' });
  store().deleteBlock(link);
  expect(blockIds()).not.toContain(link);
});

test('a new block stands after the selected one, else above the footer, else in a new section', () => {
  store().select({ kind: 'block', id: 'a' });
  const beside = store().addBlock('text', COPY);
  expect(blockIds().slice(0, 3)).toEqual(['a', beside, 'b']);
  expect(store().selection).toEqual({ kind: 'block', id: beside });

  // With nothing selected the divider gets a section of its own between "t" and the footer, and
  // becomes the first block of its first column.
  store().select(null);
  const below = store().addBlock('divider', COPY);
  expect(design().sections.map(({ columns }) => columns[0]?.blocks[0]?.id)).toEqual([
    'a',
    'c',
    below,
    expect.any(String),
  ]);

  // Sixty blocks fill a column. A block added beside a selected one then stands alone in another
  // column, while a duplicate, which has to stay beside its source, is refused.
  const full = section('f', [...Array(60).keys()].map(String));
  store().insertSavedSection(full, 0);
  // The saved section goes in as a clone, so the id of its first block is read from the design and
  // not from the section that was passed.
  const [first] = design().sections[0]?.columns[0]?.blocks ?? [];
  store().select({ kind: 'block', id: first?.id ?? '' });
  const own = store().addBlock('spacer', COPY) ?? '';
  expect(findBlock(design(), own)?.column.blocks).toHaveLength(1);
  store().duplicateBlock(first?.id ?? '');
  expect(store().refusal?.code).toBe('invalid_target');
});

test('what a palette adds goes where the selection was, and never below the footer', () => {
  const isFooterLast = () =>
    design()
      .sections.at(-1)
      ?.columns[0]?.blocks.some((one) => one.type === 'unsubscribe');
  // Leaving the selection keeps it as the place for new content, so the text lands in the empty
  // column t2 although the selection itself is given up.
  store().select({ kind: 'column', id: 't2' });
  store().leaveSelection();
  const inColumn = store().addBlock('text', COPY) ?? '';
  expect(findBlock(design(), inColumn)?.column.id).toBe('t2');

  store().select({ kind: 'block', id: 'a' });
  store().leaveSelection();
  // A section goes in after the whole section that holds the remembered block, so the layout
  // follows "s" and not block a.
  const layout = store().insertSection('1');
  expect(
    design()
      .sections.map(({ id }) => id)
      .slice(0, 3),
  ).toEqual(['s', layout, 't']);
  // Inserting a section selects it, so the image that is added next goes into one of its two
  // columns of 50.
  store().insertSection('2');
  const inLayout = store().addBlock('image', COPY) ?? '';
  expect(findBlock(design(), inLayout)?.column.width).toBe(50);

  store().select({ kind: 'block', id: footerIds().link });
  // The selected link lies in the last section, where "after the selection" would be below the
  // footer. Both ways of adding have to stop at the end of the content.
  for (const add of [() => store().addBlock('text', COPY), () => store().insertSection('2')]) {
    add();
    expect(isFooterLast()).toBe(true);
  }
});

test('typing after a pause is a step of undo of its own', () => {
  vi.useFakeTimers();
  store().updateBlock('a', { text: 'One.' }, true);
  // Four seconds exceed the pause of three, so the second edit starts a new step although its
  // merge key is the same.
  vi.advanceTimersByTime(4000);
  store().updateBlock('a', { text: 'One. Two.' }, true);
  store().undo();
  expect(findBlock(design(), 'a')?.block).toMatchObject({ text: 'One.' });
});

test('a full design refuses further sections', () => {
  while (design().sections.length < 80) store().insertSection('2');
  const before = design();
  // An id comes back even when the section is refused, so only its absence from the design shows
  // the refusal. A saved section gives undefined instead.
  expect(before.sections.map(({ id }) => id)).not.toContain(store().insertSection('1'));
  expect(store()).toMatchObject({ document: before, refusal: { code: 'limit' } });
  expect(store().insertSavedSection(newSection('1'))).toBeUndefined();
  // Undo takes the design back to 79 sections, which leaves room for one more, and that commit
  // clears the refusal.
  store().undo();
  store().insertSection('1');
  expect(store().refusal).toBeNull();
});

// The first column gets the wished width and the others share the rest by their old proportions,
// with at least 10 for each. In the fourth row 32 remain: both columns of 11 are held at 10 and
// the last gets 12. A wish of 95 beside one other column stops at 90, and a single column stays at
// 100.
test.each([
  { widths: [33, 33, 34], to: 50, result: [50, 25, 25] },
  { widths: [10, 70, 10, 10], to: 70, result: [70, 10, 10, 10] },
  { widths: [50, 50], to: 95, result: [90, 10] },
  { widths: [40, 11, 11, 38], to: 68, result: [68, 10, 10, 12] },
  { widths: [100], to: 40, result: [100] },
])('columns $widths, the first set to $to, become $result', ({ widths, to, result }) => {
  const columns = widths.map((width, at) => ({ id: `w${at}`, width, blocks: [] }));
  store().replaceDocument({ ...design(), sections: [{ id: 'w', type: 'section', columns }] });
  store().setColumnWidth('w0', to);
  expect(design().sections[0]?.columns.map(({ width }) => width)).toEqual(result);
});

// The order reads the columns s0, t0, t1 and t2, parted by bars, and starts as "ab|c|d|". Up and
// down go on into the neighbouring section at the edge of a column, and left and right follow what
// is seen, so in a design from right to left "left" leads to the next column. Block a has no
// column beside it and stays.
test.each([
  { move: ['b', 'up'], order: 'ba|c|d|' },
  { move: ['b', 'down'], order: 'a|bc|d|' },
  { move: ['c', 'up'], order: 'abc||d|' },
  { move: ['d', 'right'], order: 'ab|c||d' },
  { move: ['d', 'left'], order: 'ab|dc||' },
  { move: ['d', 'left'], order: 'ab|c||d', direction: 'rtl' },
  { move: ['a', 'left'], order: 'ab|c|d|' },
] as const)('$move in $direction gives $order', ({ move: [id, way], order, direction }) => {
  if (direction) store().updateSettings({ direction });
  store().moveBlockDirection(id, way);
  const columns = design()
    .sections.slice(0, 2)
    .flatMap((one) => one.columns);
  expect(columns.map(({ blocks }) => blocks.map((block) => block.id).join('')).join('|')).toBe(
    order,
  );
});

test('code mode can be gone back to as it was', () => {
  store().updateBlock('a', { text: 'Changed' });
  store().setMeta({ mode: 'code', html: '<p>Code</p>' });
  // Taken before the return, since the design from code becomes a new step on top of this past.
  // The snapshot has to bring back all four, the history included.
  const { document, past, future, meta } = store();
  const snapshot = store().returnFromCode(newEmailDocument({ direction: 'rtl', language: 'ar' }));
  expect(store().meta).toMatchObject({ mode: 'builder', direction: 'rtl', language: 'ar' });
  expect(store().past.at(-1)).toBe(document);
  store().restoreCode(snapshot);
  expect(store()).toMatchObject({ document, past, future, meta });
});

test('direction and language of design and template stay together', () => {
  // Setting the fact changes the design too, but adds no step of undo. The later undo therefore
  // goes back to "rtl" and not to the "ltr" of the start.
  store().setMeta({ direction: 'rtl' });
  expect(design().settings.direction).toBe('rtl');
  expect(store().past).toEqual([]);
  store().updateSettings({ direction: 'ltr', language: 'ar' });
  expect(store().meta).toMatchObject({ direction: 'ltr', language: 'ar' });
  store().undo();
  expect(store().meta).toMatchObject({ direction: 'rtl', language: 'en' });
});
