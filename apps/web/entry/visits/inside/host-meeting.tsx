/*
 * Offers a button that opens the meeting in a new tab. The tab is opened empty within the click
 * and sent to the meeting once the link has arrived. If the browser blocks it, the link is shown
 * for the visitor to click instead. `useMeetingJoin` holds that link and the error, and hands both
 * back as one piece for its caller to place.
 */
import { Video } from 'lucide-react';
import { useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { guestLiveApi } from '#core/service/guest-requests.ts';
import { describeVisitError, isPassingFailure } from '#entry/visits/visit-failures.ts';
import { useVisitText, VISIT_TEXTS } from '#entry/visits/visit-texts.ts';

/** To be called inside a click: a tab opened after the answer would count as a pop-up. */
async function joinVisitMeeting(token: string, meetingId: string) {
  // Null when blocked. `noopener` cannot be asked for here, since `window.open` would then return
  // null even for an opened tab; hence the next line.
  const tab = window.open('', '_blank');
  // Cut before the tab goes anywhere, so that the meeting's page gets no hold on this one.
  if (tab) tab.opener = null;
  try {
    const { link } = await guestLiveApi.meeting(token, meetingId);
    // Replacing keeps the empty page out of the tab's history.
    tab?.location.replace(link);
    return { link, opened: tab !== null };
  } catch (failure) {
    // Otherwise an empty tab would be left behind. The failure goes on to `run`, which turns it
    // into the message.
    tab?.close();
    throw failure;
  }
}

/** `outcome` is the link for a blocked tab, or why it failed. */
export function useMeetingJoin(token: string) {
  const { v } = useVisitText();
  const [unopened, setUnopened] = useState<string | null>(null);
  const { run, busy, error } = useAction({
    describe: (failure, language) =>
      isPassingFailure(failure)
        ? describeVisitError(failure, language)
        : { message: VISIT_TEXTS.text(language, 'meetingFailed') },
  });

  function join(meetingId: string) {
    // A link left from an earlier try must not stand beside the new result.
    setUnopened(null);
    void run(() => joinVisitMeeting(token, meetingId), {
      onDone: ({ link, opened }) => setUnopened(opened ? null : link),
    });
  }

  const outcome = (
    <>
      {unopened && (
        <Callout>
          <a href={unopened} target="_blank" rel="noopener noreferrer">
            {v('meetingOpen')}
          </a>
        </Callout>
      )}
      {error && <Callout tone="error">{error.message}</Callout>}
    </>
  );
  return { join, busy, outcome };
}

interface HostMeetingProps {
  token: string;
  meetingId: string | null;
  /** Stands there until a meeting is known. */
  note: string;
}

export function HostMeeting({ token, meetingId, note }: HostMeetingProps) {
  const { v } = useVisitText();
  const { join, busy, outcome } = useMeetingJoin(token);
  return (
    <>
      {meetingId ? (
        <PrimaryButton block icon={<Video />} disabled={busy} onClick={() => join(meetingId)}>
          {v('joinMeeting')}
        </PrimaryButton>
      ) : (
        <p className="vk-note">{note}</p>
      )}
      {outcome}
    </>
  );
}
