import type { WorkProjectDetail } from '#contracts/work/work.ts';

export type ProjectDraft = ReturnType<typeof draftOf>;

export function draftOf(project: WorkProjectDetail) {
  return {
    name: project.name,
    description: project.description ?? '',
    startsOn: project.starts_on ?? '',
    dueOn: project.due_on ?? '',
    customerId: project.customer_id ?? '',
    dealId: project.deal_id ?? '',
    worldId: project.world_id ?? '',
    roomId: project.room_id ?? '',
  };
}

/** A link that the member may not see is left out, so that the service keeps it. */
export function changeOf(draft: ProjectDraft, rights: { crm: boolean; sales: boolean }) {
  return {
    name: draft.name.trim(),
    description: draft.description,
    startsOn: draft.startsOn || null,
    dueOn: draft.dueOn || null,
    ...(rights.crm && { customerId: draft.customerId || null }),
    ...(rights.sales && { dealId: draft.dealId || null }),
    worldId: draft.worldId || null,
    roomId: (draft.worldId && draft.roomId) || null,
  };
}
