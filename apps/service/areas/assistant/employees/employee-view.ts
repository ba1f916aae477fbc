/*
 * Turns a stored AI employee into the view that administrators get, by looking up its ids among
 * today's departments, staff, queues, files and worlds. What can no longer be found becomes null
 * or drops out of its list. Usage figures come from a separate reader that is passed in, so a list
 * of employees can share one reading of the support desk.
 */
import {
  type AiEmployee,
  DEFAULT_AI_AVATAR,
  type Named,
} from '#contracts/assistant/ai-employees.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { presenceOf, type StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { files, folders } from '#service/areas/files/files.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { findEmployee } from '#service/areas/hr/staff.ts';
import { conversationsOf, messagesOf } from '#service/areas/support/desk-records.ts';
import { IN_USE, queuesOf } from '#service/areas/support/setup-records.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import { companyPeriods } from '#service/directory/company-day.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { namedFor } from '#service/records/readable-records.ts';
import type { RecordKind } from '#service/records/record-kind.ts';
import { permissionsFor } from './employee-tools.ts';
import { named } from './hiring-options.ts';

export function employeeView(
  caller: MemberContext,
  stored: StoredAiEmployee,
  usageOf = readUsage(caller),
): AiEmployee {
  // Takes these fields out of the spread below. Some return there in resolved form, and capacity
  // returns as concurrency; role and purpose are not sent.
  const { role, purpose, departmentId, teamId, managerEmployeeId, queueIds, capacity, ...shown } =
    stored;
  const { employmentStatus, world } = stored;
  const department = activeDepartments(caller).get(departmentId);
  const manager = findEmployee(caller, managerEmployeeId);
  const queues: Named[] = queuesOf(caller).where(IN_USE);
  // The spread has to come first: `knowledge` and `world` are still in it in stored form and are
  // overwritten further down. Queues keep the employee's order, and one no longer in use drops
  // out. A terminated employee shows no permissions, even though its tools stay listed.
  return {
    ...shown,
    avatar: DEFAULT_AI_AVATAR,
    pauseReason: employmentStatus === 'paused' ? 'owner' : null,
    presence: presenceOf(caller, stored),
    department: department ? named(department) : null,
    team: null,
    manager: manager ? { id: manager.userId, name: manager.name } : null,
    queues: queueIds.flatMap((id) => queues.filter((queue) => queue.id === id).map(named)),
    concurrency: capacity,
    knowledge: knowledgeOf(caller, stored),
    world: world && worldsOf(caller).find(world.worldId) ? world : null,
    permissions: employmentStatus === 'terminated' ? [] : permissionsFor(stored.tools),
    usage: usageOf(stored.id),
  };
}

/** What the caller may not read is listed without its name, so that their save keeps it. */
function knowledgeOf(caller: MemberContext, { knowledge }: StoredAiEmployee) {
  const records = (type: 'file' | 'folder', kind: RecordKind, ids: string[]) =>
    ids.flatMap((id) => {
      // A record that is gone drops out, unlike one the caller may not read, which keeps its id.
      if (!kind.find(caller, id)) return [];
      return { type, id, name: namedFor(caller, type, id)?.name ?? '' };
    });
  // The keys become the entry types. With just crmContext on, one entry follows, with
  // 'crm_context' as both type and name.
  const switches = {
    support_history: knowledge.supportHistory,
    canned_replies: knowledge.cannedReplies,
    crm_context: knowledge.crmContext,
  };
  return [
    ...records('folder', folders, knowledge.folderIds),
    ...records('file', files, knowledge.fileIds),
    ...Object.entries(switches).flatMap(([type, isOn]) => (isOn ? { type, name: type } : [])),
  ];
}

/** Reads the whole desk, so that any number of employees can then be asked for. */
export function readUsage(company: CompanyContext): (id: string) => AiEmployee['usage'] {
  const { month: monthStart } = companyPeriods(company);
  const conversations = conversationsOf(company).all();
  // Messages are needed from this month alone, but conversations are read in full, since an active
  // one may be older.
  const messages = messagesOf(company).where({ sentAt: { from: monthStart } });
  // Filters the lists read above, so the figures are as of the reading; changes made afterwards
  // need a new reader.
  return (id) => {
    // Goes by the present assignee, so a conversation handed on no longer counts for this
    // employee.
    const own = conversations.filter(({ assignee }) => assignee?.id === id);
    const finished = own.filter(isFinished);
    const written = messages.filter(({ author }) => author.agentId === id);
    // With five own conversations, three of them finished and two of those last written in this
    // month, active is 2 and outcomes is 2.
    return {
      activeConversations: own.length - finished.length,
      outcomesThisMonth: finished.filter(({ lastMessageAt }) => lastMessageAt >= monthStart).length,
      repliesThisMonth: written.filter(({ kind }) => kind === 'message').length,
      // An employee writes a note only when it hands a conversation over.
      escalationsThisMonth: written.filter(({ kind }) => kind === 'note').length,
    };
  };
}
