/*
 * Holds the actions that an agent proposes in a conversation until somebody decides on them.
 * propose stores the tool with its input, approvalsFor lists what a caller may see, and decide
 * either rejects the action or runs it with that stored input. The tools themselves belong to the
 * areas and are found by name through deedOf. Risk divides them: high and critical ones need an
 * approver, the others are a private matter of the asker.
 */
import { randomUUID } from 'node:crypto';
import type {
  AssistantAgent,
  AssistantApproval,
  Citation,
  Decision,
} from '#contracts/assistant/assistant.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict, forbidden, notFound } from '#service/frame/refusals.ts';
import { demand, may } from '#service/frame/route.ts';
import type { Proposal } from '#service/records/assistant-help.ts';
import { logAudit } from '#service/records/audit.ts';
import { namedFor } from '#service/records/readable-records.ts';
import { companyCollection } from '#service/store/collection.ts';
import { refusalOf } from './on-behalf.ts';

const MOST_LISTED = 200;

/**
 * canDecide and canRetry are left out because they are worked out for each reader. The three
 * fields added here are taken off again before a list is returned.
 */
interface StoredApproval extends Omit<AssistantApproval, 'canDecide' | 'canRetry'> {
  askerId: string;
  conversationId: string;
  input: unknown;
}

export const approvalsOf = companyCollection<StoredApproval>('assistant-approvals', {
  indexes: [['status', 'createdAt']],
});

/**
 * The risk is copied from the tool now, so later checks go by the risk at the time of the
 * proposal. A tool that no area offers is refused before anything is saved.
 */
export function propose(
  asker: MemberContext,
  { tool, summary, input, reason }: Proposal,
  origin: { agent: AssistantAgent; conversationId: string; sources: Citation[] },
): StoredApproval {
  return approvalsOf(asker).save({
    id: randomUUID(),
    ...origin,
    askerId: asker.account.id,
    requestedBy: asker.account.name,
    tool,
    summary,
    input,
    risk: deedOf(asker, tool).risk,
    reason: reason ?? null,
    expectedEffect: null,
    status: 'pending',
    createdAt: timestamp(asker.clock),
    decidedAt: null,
    errorCode: null,
  });
}

/** The newest first. */
export function approvalsFor(
  caller: MemberContext,
  { status, conversationId }: { status: 'pending' | 'all'; conversationId?: string },
): AssistantApproval[] {
  // An undefined field does not narrow the search. Approvers therefore load everybody's proposals,
  // and maySee below takes out the low risks of others.
  const wanted = {
    status: status === 'all' ? undefined : status,
    askerId: may(caller, 'ai.approve') ? undefined : caller.account.id,
    conversationId,
  };
  const home = `/app/${caller.company.slug}`;
  return (
    approvalsOf(caller)
      .where(wanted, { orderBy: 'createdAt', descending: true })
      .filter((stored) => maySee(caller, stored) && !isMoot(caller, stored))
      // One's own name records too, which may have been closed to oneself since.
      .filter(({ tool }) => may(caller, deedOf(caller, tool).toRead))
      .slice(0, MOST_LISTED)
      .map((stored) => {
        const {
          askerId: _asker,
          conversationId: _conversation,
          input: _input,
          ...approval
        } = stored;
        // Sources are cut down for each reader: a cited record that cannot be named for the caller
        // is dropped. Links are stored without the company's home, so 'files/1' becomes
        // '/app/north/files/1' for the slug 'north'.
        return {
          ...approval,
          sources: stored.sources
            .filter(({ type, id }) => namedFor(caller, type, id))
            .map((one) => ({ ...one, href: one.href && `${home}/${one.href}` })),
          canDecide: stored.status === 'pending' && mayDecide(caller, stored),
          // Deciding and doing are one transaction here, so nothing is left half done.
          canRetry: false,
        };
      })
  );
}

/** The same decision again changes nothing: its answer may have been lost. */
export async function decide(caller: MemberContext, id: string, decision: Decision, reason = '') {
  const approval = approvalsOf(caller).get(id);
  // Asked before the right to decide, so somebody else's private action looks as if it did not
  // exist.
  if (!maySee(caller, approval)) throw notFound();
  if (!mayDecide(caller, approval)) throw forbidden('This action needs an approver.');
  if (approval.status !== 'pending') {
    // Approving an action that has 'executed' or 'failed' returns that status and runs nothing
    // again. Rejecting it then is a conflict, as is approving one that was rejected.
    if ((approval.status === 'rejected') === (decision === 'rejected')) return approval.status;
    throw conflict('ALREADY_DECIDED', 'This action was already decided.');
  }
  // A rejection runs nothing and has no error. A refusal while carrying out comes back as a code,
  // so it is recorded as 'failed' with the decision instead of leaving the action pending.
  const errorCode =
    decision === 'approved' ? await refusalOf(caller, () => carryOut(caller, approval)) : null;
  const outcome = errorCode ? 'failed' : 'executed';
  const status = decision === 'rejected' ? decision : outcome;
  // The summary of an action that needs no approver stays out of the audit log, as it comes from a
  // private chat. The log then still tells who decided, and how.
  const told = needsApprover(approval) ? approval.summary : null;
  logAudit(caller, `ai.action.${decision}`, `ai_action:${id}`, told, reason);
  return approvalsOf(caller).update(id, { status, errorCode, decidedAt: timestamp(caller.clock) })
    .status;
}

/** With their conversation. What an approver has decided stays, as the company's record. */
export function forgetProposalsOf(company: CompanyContext, conversationId: string): void {
  // Removes whatever is pending, at any risk, and decided actions of low risk. A high risk that
  // was executed, failed or rejected remains.
  for (const approval of approvalsOf(company).where({ conversationId }))
    if (approval.status === 'pending' || !needsApprover(approval))
      approvalsOf(company).remove(approval.id);
}

/** Somebody has done it by hand, or can no longer. */
function isMoot(caller: MemberContext, { status, tool, input }: StoredApproval): boolean {
  // Applies to pending actions alone, so decided ones stay in the list. A tool without a check of
  // its own is not moot.
  return status === 'pending' && (deedOf(caller, tool).isMoot?.(caller, input) ?? false);
}

/** What the asker can decide alone is as private as the chat that it comes from. */
function maySee(caller: MemberContext, approval: StoredApproval): boolean {
  // The asker sees the action at any risk. Everybody else needs the right to approve, the right to
  // read what the tool deals with, and an action that needs an approver.
  if (approval.askerId === caller.account.id) return true;
  const isApprover = may(caller, 'ai.approve') && may(caller, deedOf(caller, approval.tool).toRead);
  return isApprover && needsApprover(approval);
}

/**
 * True for anyone when the risk is low, so it must follow maySee, which lets only the asker
 * through to such an action. Both callers here keep that order.
 */
function mayDecide(caller: MemberContext, approval: StoredApproval): boolean {
  return may(caller, 'ai.approve') || !needsApprover(approval);
}

function needsApprover({ risk }: StoredApproval): boolean {
  return risk === 'high' || risk === 'critical';
}

/** An approver lends the asker no rights. */
function carryOut(company: CompanyContext, { askerId, tool, input }: StoredApproval): void {
  // Rights are looked up at the moment of the decision, not of the proposal. An asker who has
  // since left, or may no longer use the assistant, makes the approval fail.
  const asker = onBehalfOf(company, askerId);
  if (!asker) throw forbidden();
  demand(asker, 'ai.read');
  deedOf(company, tool).run(asker, input);
}

/**
 * Searches the areas in their order and takes the first action with this name, so a tool's name
 * should be unique among them.
 */
function deedOf({ areas }: CompanyContext, tool: string) {
  const deed = areas
    .flatMap((area) => area.assistant?.actions ?? [])
    .find((one) => one.tool === tool);
  if (!deed) throw notFound();
  return deed;
}
