/*
 * Builds the PDFs for sample agreements and places the fields to be filled in on them.
 * `paperWithFields` has `paperPdf` draw a paper with empty signature lines, stores the bytes, and
 * returns one document with two fields for each signer. The drawing and the fields share no
 * coordinates, only the line constants, so the two must change together or the fields drift off
 * the printed rules.
 */
import { randomUUID } from 'node:crypto';
import type { SignField } from '#contracts/sign/sign.ts';
import type { StoredDocument } from '#service/areas/sign/envelopes.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';

/**
 * One page in points. Field positions are divided by these sizes, so they are stored as fractions
 * of the page.
 */
const A4 = { w: 595, h: 842, rotate: 0 };
/** In lines of `samplePdf`, whose first stands 122 points from the top and which are 20 apart. */
const FIRST_BLOCK_LINE = 14;
/**
 * Must equal the number of entries that `paperPdf` writes for each signer, since the field
 * positions step by it.
 */
const BLOCK_LINES = 5;
const RULES = `${'_'.repeat(32)}${' '.repeat(20)}${'_'.repeat(18)}`;

/** A title, then its lines. */
const PAPERS = {
  design: [
    'Design agreement',
    'Cedar & Palm designs the interior that the attached brief describes, for the client named below.',
    '1. The work has three stages: concept, drawings and hand-over.',
    '2. A third of the fee is due at the end of each stage, within 14 days of the invoice.',
    '3. Each stage includes two rounds of changes. Further rounds are agreed in writing.',
    '4. The drawings become the property of the client once the last invoice is paid.',
    '5. Either side may end this agreement with 30 days of notice.',
  ],
  change: [
    'Change order',
    'This order changes the design agreement between Cedar & Palm and the client named below.',
    '1. The lighting plan is extended to the terrace and the lift lobby.',
    '2. The fee rises by USD 6,400, due with the drawings.',
    '3. The hand-over moves by ten working days. All other terms stay as they are.',
  ],
  confidentiality: [
    'Confidentiality agreement',
    'Cedar & Palm and the party named below will share plans, prices and client details.',
    '1. Each side uses them only for the work that they do together.',
    '2. Neither passes them on without the written consent of the other.',
    '3. These duties last for three years from the last signature.',
  ],
  employment: [
    'Employment agreement',
    'Cedar & Palm employs the person named below, full time, at its studio in Dubai.',
    '1. The first three months are a trial period.',
    '2. Salary is paid on the last working day of each month.',
    '3. Paid leave follows the handbook, which is part of this agreement.',
    '4. After the trial period, either side gives 30 days of notice.',
  ],
} satisfies Record<string, [string, ...string[]]>;

/**
 * Follows the keys of `PAPERS`, so a new paper there can be named by stories and templates at
 * once.
 */
export type Paper = keyof typeof PAPERS;

/** One block for each signer: what they wrote, if anything, over a rule for name and date. */
export function paperPdf(paper: Paper, signatures: readonly string[]): Buffer {
  const [title, ...text] = PAPERS[paper];
  // Pads the text so that the first block starts at the same line on each paper. The design
  // agreement has 6 lines after its title and gets 8 empty ones. A text of more than 14 lines
  // would make the length negative, and `Array` throws.
  const gap = Array<string>(FIRST_BLOCK_LINE - text.length).fill('');
  const blocks = signatures.flatMap((written) => [
    written,
    RULES,
    `Signature${' '.repeat(69)}Date`,
    '',
    '',
  ]);
  return samplePdf(title, ...text, ...gap, ...blocks);
}

/** The document, and for each signer a signature and a date on the rules of their block. */
export function paperWithFields(
  company: CompanyContext,
  paper: Paper,
  signerIds: readonly string[],
): { documents: StoredDocument[]; fields: SignField[] } {
  const source = company.bytes.keep(
    paperPdf(
      paper,
      signerIds.map(() => ''),
    ),
  );
  const documentId = randomUUID();
  const fields = signerIds.flatMap((recipientId, block) => {
    // The extra line steps over the written one to the rule below it. The first block gives 122 +
    // 20 × 15 = 422 points from the top, the second 522. The label of a fifth block would stand at
    // 842, the very end of the page.
    const rule = 122 + 20 * (FIRST_BLOCK_LINE + 1 + block * BLOCK_LINES);
    const field = (
      type: SignField['type'],
      left: number,
      width: number,
      height: number,
    ): SignField => ({
      id: randomUUID(),
      documentId,
      recipientId,
      type,
      page: 0,
      x: left / A4.w,
      y: (rule - height) / A4.h,
      width: width / A4.w,
      height: height / A4.h,
      required: true,
      label: '',
      options: [],
      validation: {},
    });
    // Both boxes end on the rule and grow upwards: in the first block the signature starts at 422
    // - 44 = 378 points, the date at 422 - 20 = 402.
    return [field('signature', 72, 196, 44), field('date_signed', 329, 110, 20)];
  });
  return {
    documents: [
      { id: documentId, name: `${PAPERS[paper][0]}.pdf`, pages: [A4], source, final: null },
    ],
    fields,
  };
}
