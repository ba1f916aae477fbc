import { hasCode } from '#core/service/api-error.ts';

/**
 * For what travels whole: `save` loads it, changes its part and names the version. Where somebody was
 * quicker in between, it does so once more, so that theirs stays.
 */
export async function overColleagues<Answer>(save: () => Promise<Answer>): Promise<Answer> {
  try {
    return await save();
  } catch (failure) {
    if (!hasCode(failure, 'VERSION_CONFLICT')) throw failure;
    return save();
  }
}
