/*
 * Shows the recordings and transcripts of one meeting and lets its hosts start, stop, transcribe
 * and delete them. One request tells what the organization has set up, and a list loaded for the
 * meeting tells what exists. The actions of the rows go through act, which shares its busy flag
 * and notice with the whole section. A deletion first passes through the confirm dialog. A
 * transcript that was read stays in local state and is shown below the lists.
 */
import { CircleDot } from 'lucide-react';
import { useState } from 'react';
import { communicationsApi } from '#communications/meetings/communications-api.ts';
import { NoticeBanner } from '#communications/meetings/notice-banner.tsx';
import { useTabText } from '#communications/meetings/tabs/tab-texts.ts';
import { useTabList } from '#communications/meetings/tabs/use-tab-list.ts';
import type { TranscriptSegment } from '#contracts/communications/meeting-captures.ts';
import { isOver, type Meeting } from '#contracts/communications/meetings.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { RecordingRow, recordingFacts, TranscriptRow, TranscriptText } from './capture-rows.tsx';
import '#communications/meetings/tabs/tabs.css';

/**
 * The interval, 4 seconds, handed to useTabList for the list of captures.
 */
const RELOAD_EVERY_MS = 4000;

/**
 * Stands in until the status has arrived, and when it has no data: nothing can be started, and the
 * notes say that nothing is configured.
 */
const NOTHING_SET_UP = {
  recordingConfigured: false,
  transcriptionConfigured: false,
  capabilities: { recording: false, transcription: false },
};

export function MeetingCaptures({ org, meeting }: { org: string; meeting: Meeting }) {
  const { t, language } = useTabText();
  const { id, self } = meeting;
  const api = communicationsApi(org);
  const status = useResource(() => api.status(), [org, id]).data ?? NOTHING_SET_UP;
  const { list, act, busy, notice } = useTabList(id, api.captures, RELOAD_EVERY_MS);
  // The id is kept beside the segments so that the text can be matched against the current list on
  // each render.
  const [read, setRead] = useState<{ id: string; segments: TranscriptSegment[] } | null>(null);

  const { ask, dialog } = useConfirm();
  // The title doubles as the label of the confirm button. Facts, when there are any, come before
  // the warning that the deletion is final; send runs once the question is confirmed.
  const askToDelete = (title: string, send: () => Promise<unknown>, facts?: string) => {
    const lead = facts ? `${facts}. ${t('cmDeleteForGood')}` : t('cmDeleteForGood');
    ask({ title, lead, confirm: title, danger: true }, () => act(send));
  };

  // A co-host has the same rights here as the host; a meeting without self gives none.
  const isHost = self?.role === 'host' || self?.role === 'co_host';
  const { recording: mayRecord, transcription: mayTranscribe } = status.capabilities;
  // Three things must hold: the capability, an active meeting, and no recording state on it yet.
  // The button stays visible to hosts but is disabled otherwise.
  const canStart = mayRecord && meeting.status === 'active' && !meeting.recordingState;
  // Takes an opened text off the screen once its transcript leaves the list or is no longer ready,
  // for example after it was deleted.
  const isReadable = list?.transcripts.some((one) => one.id === read?.id && one.status === 'ready');
  const isPast = isOver(meeting);
  // Also true while the list is still loading, so a past meeting shows nothing until a capture or
  // a notice turns up.
  const hasNone = !list?.recordings.length && !list?.transcripts.length;
  // This return must stay below the hooks above, since React needs them to run in the same order
  // on each render.
  if (isPast && hasNone && !notice) return null;
  return (
    <section className="cm-tab-body">
      <header>
        <h3>{t('cmCaptureTitle')}</h3>
        {!isPast && <p className="vk-note">{t('cmCaptureLead')}</p>}
      </header>
      {!status.recordingConfigured && <p className="vk-note">{t('cmRecordingNotConfigured')}</p>}
      {isHost && !isPast && status.recordingConfigured && !mayRecord && (
        <p className="vk-note">{t('cmRecordingUnavailable')}</p>
      )}
      {isHost && !isPast && (
        <SecondaryButton
          icon={<CircleDot />}
          disabled={busy || !canStart}
          onClick={() => act(() => api.startRecording(id))}
        >
          {t('cmStartRecording')}
        </SecondaryButton>
      )}
      {notice && <NoticeBanner notice={notice} />}
      <ul className="cm-tab-rows">
        {list?.recordings.map((recording) => (
          <RecordingRow
            key={recording.id}
            {...{ org, recording, isHost, busy, mayTranscribe }}
            onAction={(action) => {
              // The action is the name of the API method itself, called with the meeting first and
              // the recording second.
              const send = () => api[action](id, recording.id);
              if (action === 'deleteRecording')
                askToDelete(t('cmDeleteRecording'), send, recordingFacts(recording, language));
              else act(send);
            }}
          />
        ))}
      </ul>
      {!status.transcriptionConfigured && (
        <p className="vk-note">{t('cmTranscriptionNotConfigured')}</p>
      )}
      <ul className="cm-tab-rows">
        {list?.transcripts.map((transcript) => (
          <TranscriptRow
            key={transcript.id}
            {...{ transcript, isHost, busy }}
            onRead={() =>
              act(async () =>
                setRead({ ...(await api.transcript(id, transcript.id)), id: transcript.id }),
              )
            }
            onDelete={() =>
              askToDelete(t('cmDeleteTranscript'), () => api.deleteTranscript(id, transcript.id))
            }
          />
        ))}
      </ul>
      {dialog}
      {read && isReadable && <TranscriptText segments={read.segments} />}
    </section>
  );
}
