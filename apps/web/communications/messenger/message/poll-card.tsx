/*
 * Draws a poll as a group of toggle buttons with result bars, and keeps a member's presses visible
 * until the engine has taken them. A press goes through choiceAfter to get the whole new choice,
 * which is shown at once and sent as a full list of option indexes, not as a change.
 */
import { Check } from 'lucide-react';
import { useState } from 'react';
import { joinNames, useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { MessagePoll } from '#contracts/communications/chat.ts';
import { choiceAfter } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';
import './poll-card.css';

/**
 * Poll is a component of its own so that its hooks run only when the message has a poll.
 */
export function PollCard(props: MessageProps) {
  const { poll } = props.message;
  return poll && <Poll {...props} poll={poll} />;
}

function Poll({ message, context, poll }: MessageProps & { poll: MessagePoll }) {
  const t = useMessengerText();
  const { chosen, press } = useChoice(poll, (options) => context.engine.vote(message, options));
  // Bars are shares of all votes, not of voters: 3 and 1 votes give 75% and 25%. The minimum of 1
  // avoids 0 / 0, whose NaN would be no valid width.
  const total = Math.max(
    1,
    poll.options.reduce((sum, { votes }) => sum + votes, 0),
  );
  // While the message is pending or failed, the fieldset natively disables every option. Read-only
  // mode leaves them focusable for their tips, so the click checks it.
  return (
    <fieldset
      className="app-chat-poll"
      aria-label={poll.question}
      disabled={message.pending || message.failed}
    >
      <div>
        <b>
          📊 <bdi>{poll.question}</bdi>
        </b>
        <small className="app-note">
          {t(poll.multiple ? 'pollMany' : 'pollOne')}
          {poll.anonymous && ` · ${t('pollAnonymous')}`}
        </small>
      </div>
      {poll.options.map(({ text, votes, voters }, index) => (
        <button
          key={index}
          type="button"
          className="app-chat-poll-option"
          aria-pressed={chosen.includes(index)}
          data-tip={joinNames(voters) || undefined}
          aria-disabled={context.engine.isReadOnly}
          onClick={() => context.engine.isReadOnly || press(index)}
        >
          <span
            className="app-chat-poll-bar"
            style={{ width: `${Math.round((votes / total) * 100)}%` }}
          />
          <span className="app-chat-poll-text">
            {chosen.includes(index) && <Check />}
            <bdi>{text}</bdi>
          </span>
          <span className="app-chat-poll-count">{votes}</span>
        </button>
      ))}
      <small className="app-note">{t('pollVoters', { n: poll.voters })}</small>
    </fieldset>
  );
}

/** A second answer adds to the first, also while the service has not confirmed that one. */
function useChoice(poll: MessagePoll, vote: (options: number[]) => Promise<unknown>) {
  // Null means the poll's own `mine` flags apply. An empty array is different: the member has just
  // withdrawn every answer.
  const [unconfirmed, setUnconfirmed] = useState<readonly number[] | null>(null);
  const chosen = unconfirmed ?? poll.options.flatMap(({ mine }, index) => (mine ? [index] : []));

  async function press(index: number): Promise<void> {
    const wanted = choiceAfter(chosen, index, poll);
    setUnconfirmed(wanted);
    await vote([...wanted]);
    // Compares by identity: if a newer press has replaced the array, an older vote that resolves
    // must not clear it.
    setUnconfirmed((latest) => (latest === wanted ? null : latest));
  }
  return { chosen, press };
}
