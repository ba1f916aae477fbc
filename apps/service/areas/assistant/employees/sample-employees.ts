/*
 * Fills a company with two sample AI employees, one active and one paused, and gives the first
 * some memories. It saves them through saveEmployee, so desks and events are handled as for real
 * hires, but it passes by checkJob, the draft stage and the audit log. The values here must
 * therefore fit the rules by themselves. Dates count back from the company's clock.
 */
import type { StoredAiEmployee } from '#service/areas/assistant/ai-employees.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { EMPLOYEE_TOOLS } from './employee-tools.ts';
import { DELEGATED_SCOPE, saveEmployee } from './employment.ts';
import { memoriesOf } from './memories.ts';

/**
 * Days since the fact was last confirmed, where it came from, and the fact. The days also form the
 * memory's id, so no two entries may share a number.
 */
const MEMORIES = [
  [2, 'support_conversation', 'Marina Bay takes deliveries before 10:00, at the service entrance.'],
  [6, 'manual', 'The showroom closes at 12:30 on Fridays.'],
  [11, 'support_conversation', 'مجموعة الواحة تفضّل التواصل عبر واتساب وبالعربية.'],
] as const;

export function addSampleEmployees(company: CompanyContext): void {
  const daysAgo = (days: number) => new Date(company.clock.now() - days * DAY_MS).toISOString();
  const noor = saveEmployee(company, sampleNoor(daysAgo(40)));
  // Starts from the other employee's data and overrides what differs. The id must be among the
  // overrides, or this save would use the first employee's id. Delegations are emptied because
  // draft_only grants none, the same rule that jobFrom keeps, and world is null because a desk
  // takes one employee.
  saveEmployee(company, {
    ...sampleNoor(daysAgo(12)),
    id: sampleId('ai salem'),
    name: 'Salem',
    title: 'AI Billing Assistant',
    employmentStatus: 'paused',
    autonomy: 'draft_only',
    delegations: [],
    queueIds: [sampleId('support queue billing')],
    channels: ['email'],
    schedule: { mode: 'hours', businessHoursId: sampleId('support hours studio') },
    knowledge: { ...noor.knowledge, folderIds: [sampleId('folder contracts')] },
    tools: noor.tools.filter((key) => key !== 'send_support_reply'),
    greeting: '',
    instructions: 'Quote the invoice number in every reply. Never promise a refund.',
    voice: { enabled: false, voice: 'cedar' },
    world: null,
    memory: { enabled: false, retentionDays: 30 },
  });
  for (const [days, sourceType, fact] of MEMORIES) {
    const id = sampleId(`ai memory ${days}`);
    const lastConfirmedAt = daysAgo(days);
    // All three belong to the employee with a 90-day retention period, so they are still live: the
    // oldest, at 11 days, has 79 left.
    memoriesOf(company).save({ id, employeeId: noor.id, fact, sourceType, lastConfirmedAt });
  }
}

/**
 * The one date serves as hire, creation and grant time, which keeps the record consistent whatever
 * day is passed in.
 */
function sampleNoor(hiredAt: string): StoredAiEmployee {
  // The same colleague is manager and the person to escalate to, so both fields name a member of
  // the sample company.
  const colleague = samplePerson('support').accountId;
  return {
    id: sampleId('ai noor'),
    role: 'support',
    name: 'Noor',
    title: 'AI Support Specialist',
    employmentStatus: 'active',
    languages: ['ar', 'en'],
    departmentId: sampleId('department خدمة العملاء'),
    teamId: null,
    managerEmployeeId: colleague,
    queueIds: [sampleId('support queue general')],
    channels: ['web', 'whatsapp', 'instagram'],
    capacity: { text: 10, voice: 1 },
    schedule: { mode: 'always' },
    knowledge: {
      spaceIds: [],
      folderIds: [sampleId('folder handbook')],
      fileIds: [],
      supportHistory: true,
      cannedReplies: true,
      crmContext: true,
    },
    autonomy: 'autonomous_low_risk',
    delegations: [
      { scope: DELEGATED_SCOPE, grantedBy: samplePerson('owner').name, grantedAt: hiredAt },
    ],
    tools: EMPLOYEE_TOOLS.map(({ key }) => key),
    escalation: {
      queueId: null,
      userId: colleague,
      keywords: ['refund', 'complaint', 'شكوى'],
      vipCustomerIds: [],
      vipEscalate: true,
      maxAiReplies: 12,
    },
    voice: { enabled: true, voice: 'marin' },
    world: { worldId: SAMPLE_OFFICE_ID, deskEntityId: 'customer-team-seat-2', posture: 'seated' },
    greeting: 'Hello, I am Noor, Cedar & Palm’s AI assistant.',
    tone: 'friendly',
    instructions: 'Answer in the customer’s language. Leave prices and delivery dates to the team.',
    memory: { enabled: true, retentionDays: 90 },
    hiredAt,
    createdAt: hiredAt,
    version: 1,
  };
}
