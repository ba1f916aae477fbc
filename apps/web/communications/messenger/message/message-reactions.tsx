/*
 * Shows the reactions to a message as toggle buttons with counts, and sends a press to the engine.
 */
import { joinNames } from '#communications/messenger/messenger-texts.ts';
import { spokenMessage } from './message-rules.ts';
import type { MessageProps } from './row-context.ts';
import './message-reactions.css';

export function Reactions({ message, context }: MessageProps) {
  if (message.reactions.length === 0) return null;
  // In read-only mode the buttons use aria-disabled rather than disabled, so they stay focusable
  // and keep their tip of names. The click handler must therefore check the mode itself.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div className="app-chat-reactions" role="group" aria-label={spokenMessage(message)}>
      {message.reactions.map(({ emoji, count, mine, names }) => (
        <button
          key={emoji}
          type="button"
          className="app-chat-reaction"
          aria-pressed={mine}
          data-tip={joinNames(names)}
          aria-disabled={context.engine.isReadOnly}
          onClick={() => context.engine.isReadOnly || context.engine.react(message, emoji)}
        >
          <span>{emoji}</span> {count}
        </button>
      ))}
    </div>
  );
}
