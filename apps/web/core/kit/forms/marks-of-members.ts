import { encoded } from '#contracts/calling/api-paths.ts';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { classifyApiError } from '#core/errors/errors.tsx';
import { productApi } from '#core/service/product-api.ts';
import { fetchDirectory } from '#people/directory/presence-rules.ts';

/** By either id of a member. */
export async function marksOfMembers(organizationId: string): Promise<Map<string, string>> {
  const list = await ifPermitted(productApi.members(organizationId).list());
  if (list)
    return new Map(
      list.members.flatMap(({ userId, membershipId, email }) => [
        [userId, email],
        [membershipId, email],
      ]),
    );
  const assigneesPath = encoded`organizations/${organizationId}/company/tasks/assignees`;
  const [entries = [], assignees] = await Promise.all([
    ifPermitted(fetchDirectory((path) => productApi.request(path), organizationId)),
    ifPermitted(productApi.request<AssigneeScope>(assigneesPath)),
  ]);
  const jobs = new Map(
    entries.map(({ id, position, department }) => [
      id,
      [position, department].filter(Boolean).join(' · '),
    ]),
  );
  for (const { memberId, userId } of assignees?.items ?? [])
    jobs.set(memberId, jobs.get(userId) ?? '');
  return jobs;
}

async function ifPermitted<Answer>(asked: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await asked;
  } catch (failure) {
    if (classifyApiError(failure) === 'error') throw failure;
    return undefined;
  }
}
