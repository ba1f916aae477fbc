/*
 * Lets the member choose how much a conversation notifies them and mute it for a while. Both
 * choices are saved through the engine's participantSettings, and the controls draw the values
 * that come back on the conversation.
 */
import { BellOff } from 'lucide-react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { type Conversation, NOTIFY_LEVELS } from '#contracts/communications/chat.ts';
import { SegmentedControl, ToggleButton } from '#core/kit/page/tabs.tsx';

const HOUR_MS = 3_600_000;

/**
 * Hours from now: 168 is 7 times 24. Muting for good is also a date, merely one decades away, so
 * it needs no separate flag.
 */
const MUTES = [
  { label: 'mute1h', hours: 1 },
  { label: 'mute8h', hours: 8 },
  { label: 'mute1w', hours: 168 },
  { label: 'muteAlways', hours: 438_000 },
] as const;

export function NotificationChoices(props: { engine: ChatEngine; conversation: Conversation }) {
  const t = useMessengerText();
  const { participantSettings } = props.engine;
  const { id, notifyLevel, mutedUntil } = props.conversation;
  // Stores the moment the mute ends, not its length. For 8 hours it adds 28,800,000 ms to the
  // current time and sends the result as a UTC string.
  const muteFor = (hours: number) =>
    participantSettings(id, { mutedUntil: new Date(Date.now() + hours * HOUR_MS).toISOString() });
  // While an end is set, a single pressed toggle replaces the four durations, and it sends null to
  // clear the mute. A different duration therefore takes unmuting first.
  return (
    <div className="app-chat-block app-chat-notifying">
      <h3 className="app-chat-heading">{t('notifications')}</h3>
      <SegmentedControl
        label={t('notifications')}
        value={notifyLevel}
        onChange={(level) => participantSettings(id, { notifyLevel: level })}
        items={NOTIFY_LEVELS.map((value) => ({ value, label: t(`notify_${value}`) }))}
      />
      <fieldset className="app-chat-filters" aria-label={t('mute')} data-outlined>
        {mutedUntil ? (
          <ToggleButton pressed onChange={() => participantSettings(id, { mutedUntil: null })}>
            <BellOff />
            {t('unmute')}
          </ToggleButton>
        ) : (
          MUTES.map(({ label, hours }) => (
            <button key={label} type="button" onClick={() => muteFor(hours)}>
              {t(label)}
            </button>
          ))
        )}
      </fieldset>
    </div>
  );
}
