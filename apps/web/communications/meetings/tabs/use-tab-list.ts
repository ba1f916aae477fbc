import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useFollowed } from '#communications/meetings/session/use-followed.ts';
import { describeCommunicationsError } from '#communications/notices/notices.ts';
import { useAction } from '#core/async/use-action.ts';
import { useLanguage } from '#core/preferences/preferences.ts';

/** A tab's list and what is done to it. */
export function useTabList<List>(
  subject: string,
  load: (subject: string) => Promise<List>,
  everyMs: number,
) {
  const language = useLanguage();
  const followed = useFollowed(subject, load, everyMs);
  const { tellLate } = usePanel();
  const { reload } = followed;
  const { run, busy, failure: refusal } = useAction({ reload, onLateFailure: tellLate });
  const list = followed.data;
  // What is shown already is worth more than the news that it could not be refreshed.
  const failure = refusal ?? (list ? null : followed.failure);
  const notice = failure ? describeCommunicationsError(failure, 'member', language) : null;
  const act = (request: () => Promise<unknown>) => {
    tellLate(null);
    void run(request);
  };
  return { list, act, busy, failure, notice };
}
