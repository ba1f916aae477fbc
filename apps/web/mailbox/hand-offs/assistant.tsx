/*
 * Runs assistant actions on a mail thread and shows the answer. The state lives in
 * useMailAssistantAction alone: the component that uses it passes run and isWorking to the menu,
 * and the state and clear to the card. It is null until an action runs, and each run replaces what
 * the one before it left.
 */
import { Sparkles, X } from 'lucide-react';
import { useState } from 'react';
import type { MailAssistantAnswer } from '#contracts/mailbox/hand-off-calls.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailboxErrorMessage, useMailboxText } from '#mailbox/mailbox-texts.ts';
import './hand-offs.css';

/**
 * The order is that of the menu. Each value is sent as it stands and also picks its text, so a new
 * one such as 'shorten' would need a text ai_shorten.
 */
const MAIL_ASSISTANT_ACTIONS = [
  'summarize',
  'explain',
  'draft_reply',
  'translate',
  'action_items',
  'follow_up',
] as const;
type AssistantAction = (typeof MAIL_ASSISTANT_ACTIONS)[number];

/**
 * These codes all lead to the one text ailuneUnavailable; any other failure gets its message from
 * mailboxErrorMessage.
 */
const ASSISTANT_UNAVAILABLE_CODES = [
  'MODULE_UNAVAILABLE',
  'FOUNDATION_DISABLED',
  'AI_DISABLED',
  'AI_NOT_ENABLED',
  'AI_UNAVAILABLE',
  'AILUNE_DISABLED',
  'AILUNE_UNAVAILABLE',
  'PROVIDER_NOT_CONFIGURED',
];

/**
 * With neither result nor error, the answer is still awaited. No call of setState here sets both.
 */
interface AssistantState {
  action: AssistantAction;
  result?: MailAssistantAnswer;
  error?: string;
}

/**
 * The state isn't bound to threadId: an answer stays until clear, another run or unmounting.
 * Whoever shows another thread in the same component has to clear it.
 */
export function useMailAssistantAction(mailbox: Mailbox, threadId: string) {
  const { e, language } = useMailboxText();
  const api = useMailboxApi();
  const latest = useLatest();
  const [state, setState] = useState<AssistantState | null>(null);

  async function run(action: AssistantAction) {
    // Taken before the request, so that this run can tell afterwards whether it still counts. The
    // signal isn't handed to the request, which goes on; only its late answer is left out of the
    // state.
    const signal = latest.begin();
    // Drops the former answer at once, which would otherwise stand below the title of the new
    // action.
    setState({ action });
    try {
      // The reader's language goes with every action. For translate it is the target as well: with
      // 'de', both fields are 'de'; for summarize, targetLanguage is undefined.
      const targetLanguage = action === 'translate' ? language : undefined;
      const result = await api.ai(mailbox.id, { action, threadId, language, targetLanguage });
      if (!signal.aborted) setState({ action, result });
    } catch (failure) {
      const isUnavailable = hasCode(failure, ...ASSISTANT_UNAVAILABLE_CODES);
      const error = isUnavailable
        ? e('ailuneUnavailable')
        : mailboxErrorMessage(failure, language).message;
      // A failure that comes late must not replace a newer state either.
      if (!signal.aborted) setState({ action, error });
    }
  }

  // Cancels first, so that a run still waiting doesn't bring the dismissed card back with its
  // answer.
  function clear() {
    latest.cancel();
    setState(null);
  }

  // isWorking is derived, so it can't disagree with the state: null gives false, an action alone
  // true, an action with a result or an error false.
  return { state, isWorking: !!state && !state.result && !state.error, run, clear };
}

/**
 * While busy, the entries are disabled but the button still opens the menu. The trigger takes open
 * out of its props, so that only the rest reaches the button.
 */
export function AssistantActionMenu({
  busy,
  onRun,
}: {
  busy: boolean;
  onRun(action: AssistantAction): void;
}) {
  const { e } = useMailboxText();
  return (
    <PopupMenu
      label={e('ailuneMenu')}
      items={MAIL_ASSISTANT_ACTIONS.map((key) => ({
        key,
        label: e(`ai_${key}`),
        disabled: busy,
        onSelect: () => onRun(key),
      }))}
      trigger={({ open: _open, toggle, ...aria }) => (
        <SecondaryButton size="sm" icon={<Sparkles />} onClick={toggle} {...aria}>
          {e('ailune')}
        </SecondaryButton>
      )}
    />
  );
}

interface AssistantResultCardProps {
  state: AssistantState;
  onDismiss(): void;
  /** Absent for whoever may not send. */
  onUseAsReply?: ((text: string) => void) | undefined;
}

/**
 * Needs a state, so it is rendered only once an action has run. The reply button needs both
 * draft_reply and onUseAsReply, and hands over an empty string if the answer has no text. Items
 * may be keyed by their place, as an answer is replaced as a whole and its list never reordered.
 */
export function AssistantResultCard({
  state: { action, result, error },
  onDismiss,
  onUseAsReply,
}: AssistantResultCardProps) {
  const { e } = useMailboxText();
  return (
    <Card
      aria-live="polite"
      title={`${e('ailune')} · ${e(`ai_${action}`)}`}
      action={<IconButton size="sm" label={e('dismiss')} icon={<X />} onClick={onDismiss} />}
    >
      {!result && !error && <OverlayLoading label={e('ailuneWorking')} />}
      {error && <Callout tone="warning">{error}</Callout>}
      {result && (
        <div className="mb-assistant-result">
          <p dir="auto">{result.text}</p>
          {!!result.items?.length && (
            <ul>
              {result.items.map(({ title, dueHint }, place) => (
                <li key={place} dir="auto">
                  {title}
                  {dueHint && ` · ${e('dueHint', { hint: dueHint })}`}
                </li>
              ))}
            </ul>
          )}
          {action === 'draft_reply' && onUseAsReply && (
            <PrimaryButton size="sm" onClick={() => onUseAsReply(result.text ?? '')}>
              {e('useAsReply')}
            </PrimaryButton>
          )}
          <small className="app-note">{e('ailuneNeverSends')}</small>
        </div>
      )}
    </Card>
  );
}
