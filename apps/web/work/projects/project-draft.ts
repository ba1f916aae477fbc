import type { WorkProjectDetail } from '#contracts/work/work.ts';

export type ProjectDraft = ReturnType<typeof draftOf>;

/** What hangs together is one value, so that halves of two people's choices are never joined. */
export function draftOf(project: WorkProjectDetail) {
  return {
    name: project.name,
    description: project.description ?? '',
    startsOn: project.starts_on ?? '',
    dueOn: project.due_on ?? '',
    business: { customerId: project.customer_id ?? '', dealId: project.deal_id ?? '' },
    place: { worldId: project.world_id ?? '', roomId: project.room_id ?? '' },
  };
}

/** A link that the member may not see is left out, so that the service keeps it. */
export function changeOf(draft: ProjectDraft, rights: { crm: boolean; sales: boolean }) {
  const { customerId, dealId } = draft.business;
  const { worldId, roomId } = draft.place;
  return {
    name: draft.name.trim(),
    description: draft.description,
    startsOn: draft.startsOn || null,
    dueOn: draft.dueOn || null,
    ...(rights.crm && { customerId: customerId || null }),
    ...(rights.sales && { dealId: dealId || null }),
    worldId: worldId || null,
    roomId: (worldId && roomId) || null,
  };
}
