import { Check } from 'lucide-react';
import { joinNames, useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { choiceAfter } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';
import './poll-card.css';

export function PollCard({ message, context }: MessageProps) {
  const t = useMessengerText();
  const { poll } = message;
  if (!poll) return null;
  const total = Math.max(
    1,
    poll.options.reduce((sum, { votes }) => sum + votes, 0),
  );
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
      {poll.options.map(({ text, votes, mine, voters }, index) => (
        <button
          key={index}
          type="button"
          className="app-chat-poll-option"
          aria-pressed={mine}
          data-tip={joinNames(voters) || undefined}
          onClick={() => context.engine.vote(message, choiceAfter(poll, index))}
        >
          <span
            className="app-chat-poll-bar"
            style={{ width: `${Math.round((votes / total) * 100)}%` }}
          />
          <span className="app-chat-poll-text">
            {mine && <Check />}
            <bdi>{text}</bdi>
          </span>
          <span className="app-chat-poll-count">{votes}</span>
        </button>
      ))}
      <small className="app-note">{t('pollVoters', { n: poll.voters })}</small>
    </fieldset>
  );
}
