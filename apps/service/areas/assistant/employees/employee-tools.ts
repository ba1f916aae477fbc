/*
 * Holds the table of tools an AI employee can have, each with its risk and the permission it
 * needs, and derives the permissions for a chosen set from it. A tool added with a `needs` is
 * picked up by that function without further change.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { ActionRisk } from '#contracts/assistant/assistant.ts';

/** What a support employee may be given, and the right that comes with each. */
export const EMPLOYEE_TOOLS: readonly { key: string; risk: ActionRisk; needs?: Permission }[] = [
  { key: 'get_current_context', risk: 'read' },
  { key: 'search_knowledge', risk: 'read', needs: 'files.read' },
  { key: 'get_ticket', risk: 'read', needs: 'support.read' },
  { key: 'get_support_conversation', risk: 'read', needs: 'support.read' },
  { key: 'get_customer', risk: 'read', needs: 'crm.read' },
  { key: 'list_customer_tickets', risk: 'read', needs: 'support.read' },
  { key: 'get_canned_replies', risk: 'read', needs: 'support.read' },
  { key: 'create_internal_support_note', risk: 'low', needs: 'support.update' },
  { key: 'draft_support_reply', risk: 'low', needs: 'support.update' },
  { key: 'escalate_to_human', risk: 'low', needs: 'support.update' },
  { key: 'create_followup_task', risk: 'low', needs: 'tasks.create' },
  { key: 'remember_fact', risk: 'low' },
  { key: 'send_support_reply', risk: 'medium', needs: 'support.update' },
  { key: 'change_ticket_status', risk: 'medium', needs: 'support.update' },
];

export function permissionsFor(tools: readonly string[]): Permission[] {
  // Tools that are not chosen or need nothing add nothing, and unknown keys are ignored. For
  // get_ticket, send_support_reply and remember_fact the result is support.read and
  // support.update.
  const needed = EMPLOYEE_TOOLS.flatMap(({ key, needs }) => (tools.includes(key) && needs) || []);
  // Many tools share a permission, hence the set. Sorting makes the result independent of the
  // table's order.
  return [...new Set(needed)].sort();
}
