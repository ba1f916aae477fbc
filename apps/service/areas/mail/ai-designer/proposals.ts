/*
 * Keeps proposals for a day in a collection of each company, and applies or forgets them.
 * keepProposal stores one, noteAnswer then attaches the reply to the first of its answer, and
 * earlierAnswer finds that reply by the question's digest. Old entries are cleared when an answer
 * is looked up or a proposal applied, not by a timer.
 */
import { randomUUID } from 'node:crypto';
import type { DesignProposal } from '#contracts/mail/design/ai-designer.ts';
import { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { protectedItems } from '#rules/mail/design/document-rules.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { carryOut, type Operation, stillFits } from './operations.ts';

interface StoredProposal {
  id: string;
  /** Of everything that was asked. */
  question: string;
  createdAt: string;
  /**
   * The design as it was when asked, against which a later state is compared.
   */
  base: EmailDocument;
  operations: Operation[];
  /** Whether links to unsubscribe must outlast it. */
  isMarketing: boolean;
  subject?: string | undefined;
  preheader?: string | undefined;
  /** What was answered, with the first proposal of an answer. */
  answer?: DesignProposal | undefined;
}

/**
 * Lookups go by question for answers and rejections, and by createdAt for clearing.
 */
const proposalsOf = companyCollection<StoredProposal>('mail/ai-proposals', {
  indexes: [['question'], ['createdAt']],
});

export function keepProposal(
  company: CompanyContext,
  proposal: Omit<StoredProposal, 'id' | 'createdAt'>,
): string {
  const made = { id: randomUUID(), createdAt: timestamp(company.clock) };
  return proposalsOf(company).save({ ...proposal, ...made }).id;
}

export function noteAnswer(company: CompanyContext, answer: DesignProposal): DesignProposal {
  // The proposal must have been kept before this, because it is found by its id.
  proposalsOf(company).update(answer.proposalId, { answer });
  return answer;
}

export function earlierAnswer(
  company: CompanyContext,
  question: string,
): DesignProposal | undefined {
  // Clearing first keeps an answer from being replayed once its day is over.
  forgetOld(company);
  // Three variations share one question, but only the first carries the answer, so the others are
  // skipped.
  return proposalsOf(company)
    .where({ question })
    .find(({ answer }) => answer)?.answer;
}

/** With its variations: the same question gets a fresh answer next time. */
export function rejectProposal(company: CompanyContext, id: string): void {
  const rejected = proposalsOf(company).find(id);
  if (!rejected) return;
  const { question } = rejected;
  for (const one of proposalsOf(company).where({ question })) proposalsOf(company).remove(one.id);
}

/** May be repeated, over a design that was edited meanwhile in other places. */
export function applyProposal(company: CompanyContext, id: string, present: EmailDocument) {
  forgetOld(company);
  const proposal = proposalsOf(company).find(id);
  if (!proposal) throw new Refusal(410, 'PROPOSAL_EXPIRED', 'This proposal is no longer kept.');
  const { base, operations, isMarketing, subject, preheader } = proposal;
  // Checked before anything is carried out, since operations on a changed design could hit the
  // wrong place.
  if (!stillFits(base, present, operations))
    throw conflict('PROPOSAL_STALE', 'What it changes has been edited since.');
  const { success, data: document } = EmailDocument.safeParse(carryOut(present, operations));
  // Taken from the present design, so protected blocks that were added after the proposal count as
  // well.
  const mustKeep = isMarketing ? protectedItems(present).blocks : new Set<string>();
  const kept = success ? protectedItems(document).blocks : new Set<string>();
  if (!success || ![...mustKeep].every((block) => kept.has(block)))
    throw new Refusal(422, 'AI_INVALID_OUTPUT', 'The result would be no valid design.');
  // The result is only returned and not stored. Subject and preheader are undefined unless the
  // proposal was for a new mail.
  return { document, subject, preheader };
}

function forgetOld(company: CompanyContext): void {
  // Measured from the company's clock, which lets the tests move time.
  const old = { createdAt: { below: timestamp(company.clock, -DAY_MS) } };
  for (const { id } of proposalsOf(company).where(old)) proposalsOf(company).remove(id);
}
