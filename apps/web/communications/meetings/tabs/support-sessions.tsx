/*
 * Lets a member open support meetings for customers, copy the guest link, and take over or end
 * sessions in the list. SupportSessions sends its requests through act from useSessions, which
 * shares one busy flag and one notice between the form and the rows. useSessions builds on
 * useTabList and turns an access refusal into a call to onUnavailable when the host passed one.
 * Creating takes two requests in order, first the session and then its guest invitation, and the
 * link appears only after both have succeeded.
 */
import { type SubmitEvent, useEffect, useEffectEvent, useState } from 'react';
import { communicationsApi } from '#communications/meetings/communications-api.ts';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { guestLinkFor } from '#communications/meetings/meeting-links.ts';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { communicationsLabel } from '#communications/notices/labels.ts';
import { isCommunicationsAccessError } from '#communications/notices/notices.ts';
import { MAX_MEETING_TITLE } from '#contracts/communications/meeting-limits.ts';
import type { SupportSession } from '#contracts/communications/meetings.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { ReadOnlyInput, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Button, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { openMeetingInPanel } from '#world/state/communications-panel-store.ts';
import { useTabText } from './tab-texts.ts';
import { useTabList } from './use-tab-list.ts';
import './tabs.css';

/**
 * Thirty seconds, handed to useTabList as the interval for following the list.
 */
const RELOAD_EVERY_MS = 30_000;

interface SupportSessionsProps {
  org: string;
  worldId: string;
  roomId?: string | undefined;
  /**
   * Called when access is refused; without it the refusal is shown as an ordinary notice.
   */
  onUnavailable?(): void;
}

export function SupportSessions({ org, worldId, roomId, onUnavailable }: SupportSessionsProps) {
  const { t } = useTabText();
  const text = useMeetingText();
  const api = communicationsApi(org);
  const { list, act, busy, notice } = useSessions(org, onUnavailable);
  const { ask, dialog } = useConfirm();
  // The default is read once as the initial state, so a later change of language leaves the
  // subject as it stands.
  const [subject, setSubject] = useState(t('cmSupportDefault'));
  const [link, setLink] = useState<string | null>(null);
  const keys = useStepKeys('support-session');

  function create(event: SubmitEvent): void {
    event.preventDefault();
    // Trimmed before it becomes part of the key, so spaces around the subject do not make it a
    // different request.
    const session = { title: subject.trim(), worldId, roomId };
    // The earlier link goes first; if this attempt fails, the customer of the last session's link
    // is not mixed up with the new one.
    setLink(null);
    // One key for both steps: when only the link failed, the next press finds the same session.
    act(() =>
      keys.once([session], async (key) => {
        const { meetingId } = await api.createSupport(session, { key });
        setLink(guestLinkFor((await meetingApi(org).inviteGuest(meetingId)).token));
      }),
    );
  }

  // The panel opens only after the session has been accepted; a rejected request skips it and is
  // left to act.
  const take = ({ id, meetingId }: SupportSession) =>
    act(() => api.acceptSupport(id).then(() => openMeetingInPanel(meetingId)));

  const askToEnd = ({ id }: SupportSession) => {
    const title = t('cmEndSupport');
    const question = { title, lead: text('cmEndLead'), confirm: title, danger: true };
    // Nothing is sent until the question is confirmed, as the request sits in the callback.
    ask(question, () => act(() => api.endSupport(id)));
  };

  // A notice or a fresh link is reason enough to show the page without a list. After a refusal
  // that goes to the host, all three can be empty, so the loading state stays until the host takes
  // the tab away.
  if (!list && !notice && !link) return <OverlayLoading label={t('cmLoading')} />;
  return (
    <section className="cm-tab-body">
      <p className="vk-lead">{t('cmSupportLead')}</p>
      <form onSubmit={create}>
        <Field label={t('cmSupportSubject')}>
          <TextInput value={subject} maxLength={MAX_MEETING_TITLE} onChange={setSubject} />
        </Field>
        <PrimaryButton type="submit" disabled={busy || !subject.trim()}>
          {t('cmCreateSupport')}
        </PrimaryButton>
      </form>
      {link && (
        <Field label={t('cmCustomerLink')}>
          <ReadOnlyInput value={link} />
        </Field>
      )}
      {notice && <NoticeBanner notice={notice} />}
      {list?.length === 0 && <p className="vk-note">{t('cmSupportEmpty')}</p>}
      <ul className="cm-tab-rows">
        {list?.map((session) => (
          <SessionRow
            key={session.id}
            session={session}
            busy={busy}
            onTake={() => take(session)}
            onEnd={() => askToEnd(session)}
          />
        ))}
      </ul>
      {dialog}
    </section>
  );
}

/** A refusal is no failure to show where the host can take the tab away instead. */
function useSessions(org: string, onUnavailable?: () => void) {
  const sessions = useTabList(org, () => communicationsApi(org).supportSessions(), RELOAD_EVERY_MS);
  // The failure may come from an action as well as from loading. A refused refresh does not count
  // while a list is shown, because useTabList then holds that failure back.
  const isRefused = Boolean(onUnavailable) && isCommunicationsAccessError(sessions.failure);
  // Reads the newest onUnavailable without making it a dependency, so a host that passes a new
  // function on each render is not called again for the same refusal.
  const giveUp = useEffectEvent(() => onUnavailable?.());
  useEffect(() => {
    if (isRefused) giveUp();
  }, [isRefused]);
  // The notice must follow the spread, or the one from useTabList would win.
  return { ...sessions, notice: isRefused ? null : sessions.notice };
}

interface SessionRowProps {
  session: SupportSession;
  busy: boolean;
  onTake(): void;
  onEnd(): void;
}

/**
 * Ended and cancelled sessions stay listed but lose both buttons; any other status can be taken or
 * ended. The bdi elements keep a name or ticket in the other writing direction from reordering the
 * text around it.
 */
function SessionRow({ session: { name, status, ticketId }, busy, onTake, onEnd }: SessionRowProps) {
  const { t, language } = useTabText();
  return (
    <li>
      <b>
        <bdi>{name}</bdi> · {communicationsLabel('state', status, language)}
      </b>
      {ticketId && (
        <small className="vk-note">
          {t('cmTicket')} <bdi>{ticketId}</bdi>
        </small>
      )}
      {status !== 'ended' && status !== 'cancelled' && (
        <div className="cm-tab-actions">
          <SecondaryButton size="sm" disabled={busy} onClick={onTake}>
            {t('cmTakeSession')}
          </SecondaryButton>
          <Button size="sm" variant="danger" disabled={busy} onClick={onEnd}>
            {t('cmEndSupport')}
          </Button>
        </div>
      )}
    </li>
  );
}
