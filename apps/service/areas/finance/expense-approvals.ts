/*
 * Brings expenses into the common list of approvals: it offers those still submitted and carries
 * out the decision on one. The decision's own word serves as the change, the new status, the end
 * of the audit event and the title of the news.
 */
import { notify } from '#service/areas/notifications/notifications.ts';
import { may } from '#service/frame/route.ts';
import type { ApprovalSource } from '#service/records/approval-source.ts';
import { logAudit } from '#service/records/audit.ts';
import { openRecord } from '#service/records/readable-records.ts';
import { expenses } from './finance-records.ts';

export const expenseApprovals: ApprovalSource = {
  entityType: 'expenses',

  waitingFor(caller) {
    // Whoever may not approve has nothing waiting, which is no error.
    if (!may(caller, 'finance.approve')) return [];
    return expenses
      .all(caller)
      .filter(({ status }) => status === 'submitted')
      .map(({ id, name, version, created_at, submitted_by }) => ({
        id,
        name,
        version,
        createdAt: created_at,
        requestedBy: submitted_by,
      }));
  },

  decide(caller, id, { decision, reason }) {
    const expense = openRecord(caller, expenses, id);
    // Comes first, so that a change that throws is neither logged nor announced.
    expenses.change(caller, expense, decision, { status: decision });
    logAudit(caller, `expense.${decision}`, `expense:${id}`, expense.name, reason);
    const title = { says: decision, about: expense.name };
    const news = { kind: 'approval_decided', title, body: reason };
    if (expense.submitted_by) notify(caller, [expense.submitted_by], news);
  },
};
