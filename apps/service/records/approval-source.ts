import type { Decision } from '#contracts/people/hr.ts';
import type { MemberContext } from '#service/frame/context.ts';

interface WaitingApproval {
  /** Of the area's own record. */
  id: string;
  name: string;
  /** An account id; null when no person asked. */
  requestedBy: string | null;
  createdAt: string;
  version: number;
}

/**
 * Listed in an area's `approvals`, it brings that area's requests to the approvals inbox. The inbox
 * keeps no copy, and itself refuses a stale version, a missing reason and deciding one's own.
 */
export interface ApprovalSource {
  /** "expenses", "payroll_runs", "tasks" and "ai_agent_actions" have a label on the page. */
  entityType: string;
  /** What is undecided and this caller has the right to decide. */
  waitingFor(caller: MemberContext): WaitingApproval[];
  /** Changes the record, and tells whoever should hear of it. */
  decide(caller: MemberContext, id: string, verdict: { decision: Decision; reason: string }): void;
}
