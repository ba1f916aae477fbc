/*
 * Greets the user in an empty chat, either by given name with four suggested questions or, when
 * there is a partner, with that partner's name and no suggestions.
 */
import { AssistantAvatar } from '#assistant/assistant-avatar.tsx';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { givenName } from '#rules/texts/given-name.ts';

/**
 * These are text keys: the button's label, in the user's language, is also the question that is
 * sent.
 */
const SUGGESTIONS = ['s1', 's2', 's3', 's4'] as const;

interface WelcomeProps {
  compact: boolean;
  partner: string | undefined;
  canAsk: boolean;
  onAsk(text: string): void;
}

export function Welcome({ compact, partner, canAsk, onAsk }: WelcomeProps) {
  const { z } = useAssistantText();
  const { me } = useWorkspace();
  // One placeholder serves both headings, so it holds the partner when there is one and the user
  // otherwise.
  const name = partner ?? givenName(me.user.name);
  return (
    <div className="ai-welcome">
      <AssistantAvatar size={compact ? 56 : 72} employee={partner} />
      <h2>{z(partner ? 'talkingTo' : 'welcomeTitle', { name })}</h2>
      <p className="app-lead">{z(partner ? 'aiDisclosure' : 'ailuneLead', { name })}</p>
      {!partner && (
        <ul aria-label={z('suggestionsTitle')}>
          {SUGGESTIONS.map((key) => (
            <li key={key}>
              <button type="button" disabled={!canAsk} onClick={() => onAsk(z(key))}>
                {z(key)}
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}
