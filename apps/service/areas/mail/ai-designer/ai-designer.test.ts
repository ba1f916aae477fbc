/*
 * Exercises the designer through its calls against a started test service, signed in as the owner.
 * Each test sends a design made in memory, takes the proposal id from the reply and applies it to
 * that design or to an edited one. The design is never saved between calls, so every expectation
 * is about what the replies contain. Later calls in a test depend on the proposals and answers
 * that earlier ones left in the service.
 */
import { expect, test } from 'vitest';
import type { AiDesignerCalls, DesignRequest } from '#contracts/mail/design/ai-designer-calls.ts';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import type { BrandCalls } from '#contracts/mail/settings/brand-calls.ts';
import { newEmailDocument, walkBlocks } from '#rules/mail/design/document-rules.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import { startTestService } from '#service/testing/test-service.ts';

/**
 * The ids are fixed by hand so that the expectations below can look up a block by name after a
 * change.
 */
const WORDS: EmailBlock[] = [
  { id: 'title', type: 'heading', level: 1, text: 'Spring' },
  { id: 'words', type: 'text', html: '<p>One lamp. Two chairs &amp; a rug.</p>' },
  { id: 'picture', type: 'image', src: '/old.jpg', alt: '', width: 400 },
];
const BUTTON: EmailBlock = { id: 'buy', type: 'button', text: 'Buy', url: 'https://a.example' };

/** Two sections over the footer that marketing mail must keep. */
function design(): EmailDocument {
  const empty = newEmailDocument();
  // Column ids come from the section's id and the position, so 'offer' has the columns offer0 and
  // offer1.
  const section = (id: string, columns: { width: number; blocks: EmailBlock[] }[]) => ({
    id,
    type: 'section' as const,
    columns: columns.map((column, index) => ({ id: `${id}${index}`, ...column })),
  });
  // The sections of the empty document come last, which keeps its footer at the end where the
  // third test looks for it.
  return {
    ...empty,
    sections: [
      section('top', [{ width: 100, blocks: WORDS }]),
      section('offer', [
        { width: 50, blocks: [BUTTON] },
        { width: 50, blocks: [] },
      ]),
      ...empty.sections,
    ],
  };
}

/**
 * The template is created because proposing looks up its kind by documentId; its own stored design
 * plays no part.
 */
async function startDesigner() {
  const service = await startTestService();
  const call = (await service.signIn('owner')).calls<
    AiDesignerCalls & BrandCalls & TemplateCalls
  >();
  const { id: documentId } = await call('POST mail/templates')({ name: 'Spring' });
  // Whatever a test asks overrides these defaults. The requestId is new on each call, yet equal
  // questions still count as the same, because it is left out of the digest.
  const ask = (document: EmailDocument, asked: Partial<DesignRequest>) =>
    call('POST mail/ai/propose')({
      documentId,
      document,
      baseVersion: 0,
      requestId: crypto.randomUUID(),
      selectedNodeIds: [],
      intent: '',
      language: 'auto',
      mode: 'edit',
      subject: '',
      preheader: '',
      ...asked,
    });
  const apply = (id: string, document: EmailDocument) =>
    call('POST mail/ai/proposals/:id/apply')(id, { baseVersion: 0, document });
  return { service, call, ask, apply };
}

test('each request becomes the change that it names', async () => {
  const { ask, apply } = await startDesigner();
  const document = design();
  // Null stands for a request that must yield no operation. The third entry gives, by block id,
  // the properties expected after applying.
  const cases: [intent: string, op: string | null, result?: object][] = [
    ['Make the button green', 'setBlockProps', { buy: { background: '#1f7a4d' } }],
    ['اجعلي الزر أخضر', 'setBlockProps', { buy: { background: '#1f7a4d' } }],
    ['Add a divider', 'insertBlock'],
    // The sample company has a brand kit.
    ['Use our brand colours', 'setDocumentStyle'],
    ['Change the heading to "Lamps < 100"', 'rewriteText', { title: { text: 'Lamps < 100' } }],
    ['Change the heading to “Don’t miss it”', 'rewriteText', { title: { text: 'Don’t miss it' } }],
    ['Write "Sale" in the heading', 'rewriteText', { title: { text: 'Sale' } }],
    ['Replace the heading with “Sale”', 'rewriteText', { title: { text: 'Sale' } }],
    ['استبدلي العنوان بـ«تخفيضات»', 'rewriteText', { title: { text: 'تخفيضات' } }],
    ['Replace the divider with a heading “Sale”', null],
    ['Replace the heading with a divider', null],
    ['استبدلي العنوان بفاصل', null],
    ['Change the button text to “Shop the sale”', null],
    ['Make the button blue', null],
    ['Remove the divider', null],
    ['Sing a song', null],
  ];
  for (const [intent, op, result = {}] of cases) {
    const proposal = await ask(document, { intent });
    // The intent stands on both sides only so that a failure shows which case broke.
    expect([intent, proposal.operations[0]?.op ?? null]).toEqual([intent, op]);
    // The summary is for people, so it may not show colour codes such as #1f7a4d.
    expect(proposal.summary).not.toMatch(/#[0-9a-f]{6}/);
    expect(proposal.preview.html).not.toContain('{{');
    // Without an operation the design would come back unchanged, and the next expectation would
    // fail.
    if (!op) continue;
    const applied = await apply(proposal.proposalId, document);
    expect(applied.document, intent).not.toEqual(document);
    const blocks = new Map([...walkBlocks(applied.document)].map(({ block }) => [block.id, block]));
    for (const [id, facts] of Object.entries(result)) expect(blocks.get(id)).toMatchObject(facts);
  }
});

test('what the page suggests also works in an empty mail', async () => {
  const { ask, apply } = await startDesigner();
  const document = newEmailDocument();
  // Neither a button nor a text exists here, so both requests end in a new section instead of a
  // change or a place below the text.
  const cases: [intent: string, block: object][] = [
    ['Make the button green', { type: 'button', background: '#1f7a4d' }],
    ['أضيفي فاصلًا تحت النص', { type: 'divider' }],
  ];
  for (const [intent, block] of cases) {
    const { proposalId } = await ask(document, { intent });
    const { sections } = (await apply(proposalId, document)).document;
    expect(sections[0]?.columns[0]?.blocks, intent).toMatchObject([block]);
    // The new section stands first and everything that was there follows it untouched.
    expect(sections.slice(1)).toEqual(document.sections);
  }
});

test('a new mail keeps the footer that it must, and variations keep the content', async () => {
  const { ask, apply } = await startDesigner();
  const document = design();
  const proposal = await ask(document, { intent: 'دعوة إلى ورشة', mode: 'create' });
  const created = await apply(proposal.proposalId, document);
  expect(created.document.settings).toMatchObject({ language: 'ar', direction: 'rtl' });
  expect(created.subject).toMatch(/\p{Script=Arabic}/u);
  // The footer must be the very one of the old design, not the one that the gallery's design
  // brings.
  expect(created.document.sections.at(-1)).toEqual(document.sections.at(-1));
  const links = [...walkBlocks(created.document)].filter(
    ({ block }) => block.type === 'unsubscribe',
  );
  // Two links would mean that both footers were inserted.
  expect(links).toHaveLength(1);

  const { variations = [] } = await ask(document, { intent: 'Surprise me', mode: 'variations' });
  // An answer without variations becomes an empty list and fails here with 0 instead of 3.
  expect(new Set(variations.map(({ proposalId }) => proposalId)).size).toBe(3);
  // A look changes settings alone, so the sections must come back equal.
  for (const { proposalId } of variations)
    expect((await apply(proposalId, document)).document.sections).toEqual(document.sections);
});

test('the same question gets a fresh answer after a new brand or a rejection', async () => {
  const { call, ask, apply } = await startDesigner();
  const document = design();
  const linkColour = async () => {
    const { proposalId } = await ask(document, { intent: 'Use our brand colours' });
    return (await apply(proposalId, document)).document.settings.linkColor;
  };
  // This first round stores an answer. Were the brand no part of the question, the round after the
  // change would replay it with the old colour.
  await linkColour();
  // The current version is read first because the update has to name it.
  const { version } = await call('GET mail/brand')();
  await call('PUT mail/brand')({ secondaryColor: '#123456', version });
  expect(await linkColour()).toBe('#123456');

  const asked = { intent: 'Surprise me', mode: 'variations' } as const;
  const { variations = [] } = await ask(document, asked);
  // The second variation is rejected on purpose: the answer is stored with the first, so only a
  // removal by question makes the next reply fresh.
  await call('POST mail/ai/proposals/:id/reject')(variations[1]?.proposalId ?? '');
  const again = await ask(document, asked);
  expect(again.replayed).toBe(false);
  // Each new variation must be applicable; one that had been removed would be refused as expired.
  for (const { proposalId } of again.variations ?? []) await apply(proposalId, document);
});

test('a proposal outlasts edits elsewhere, and no other', async () => {
  const { service, call, ask, apply } = await startDesigner();
  const document = design();
  const asked = { intent: 'Make the button green' };
  const { proposalId } = await ask(document, asked);
  // The same proposal comes back although this call has another requestId.
  expect(await ask(document, asked)).toMatchObject({ proposalId, replayed: true });

  // The font size is not among the things that a change to the button depends on.
  const elsewhere = { ...document, settings: { ...document.settings, fontSize: 20 } };
  const applied = await apply(proposalId, elsewhere);
  expect(applied.document.settings.fontSize).toBe(20);
  // The button in the applied design is already green and so differs from the button in the base.
  await expect(apply(proposalId, applied.document)).rejects.toMatchObject({
    code: 'PROPOSAL_STALE',
  });

  // The edited document makes this another question, so rejecting its proposal leaves the first
  // one alone.
  const { proposalId: rejected } = await ask(elsewhere, asked);
  await call('POST mail/ai/proposals/:id/reject')(rejected);
  // One millisecond beyond the day puts the first proposal's creation below the limit. The
  // rejected one was gone before that.
  await service.clock.advance(DAY_MS + 1);
  for (const gone of [proposalId, rejected])
    await expect(apply(gone, document)).rejects.toMatchObject({ code: 'PROPOSAL_EXPIRED' });
});
