/*
 * Asks the service about an organization's members and then hands out a copy of `knownMarks()`.
 * The member list is tried first; where that is not permitted, the assignees and the directory are
 * asked instead, and a mark held under a `userId` is entered under the `memberId` too.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { classifyApiError } from '#core/errors/errors.tsx';
import { knownMarks, listMembers } from '#core/service/known-marks.ts';
import { productApi } from '#core/service/product-api.ts';
import { fetchDirectory } from '#people/directory/presence-rules.ts';

/** By either id of a member. */
export async function marksOfMembers(organizationId: string): Promise<Map<string, string>> {
  if (!(await ifPermitted(listMembers(organizationId)))) {
    const assigneesPath = encoded`organizations/${organizationId}/company/tasks/assignees`;
    // The directory's answer is not read here, only waited for.
    const [assignees] = await Promise.all([
      ifPermitted(productApi.request<AssigneeScope>(assigneesPath)),
      ifPermitted(fetchDirectory((path) => productApi.request(path), organizationId)),
    ]);
    const marks = knownMarks();
    for (const { memberId, userId } of assignees?.items ?? []) {
      const job = marks.get(userId);
      if (job) marks.set(memberId, job);
    }
  }
  return new Map(knownMarks());
}

/**
 * A failure classed as 'error' goes on to the caller. Another kind becomes undefined, so one
 * closed source does not stop the rest.
 */
async function ifPermitted<Answer>(asked: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await asked;
  } catch (failure) {
    if (classifyApiError(failure) === 'error') throw failure;
    return undefined;
  }
}
