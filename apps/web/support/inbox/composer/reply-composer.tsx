/*
 * Frames the editor of a conversation with the switch between reply and note, the route of the
 * reply, warnings and errors. useComposer turns the conversation's detail into the state that
 * these parts share. The abilities in the detail decide which modes are offered and whether a
 * blocked reply comes with a panel for WhatsApp templates; without any right to write, one line of
 * text replaces it all.
 */
import type { ComponentProps, MouseEvent } from 'react';
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { useNow } from '#core/async/use-now.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useStays } from '#core/resources/use-stays.ts';
import type { LoadedConversation } from '#support/inbox/data/use-conversation.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { ComposerEditor } from './reply-and-note-box.tsx';
import { WhatsAppTemplatePanel } from './template-panel.tsx';
import { useComposer } from './use-composer.ts';
import './composer.css';

/**
 * Two hours: 2 × 60 × 60 × 1000. With exactly that much left the chip is still muted, one
 * millisecond later it warns.
 */
const WINDOW_WARNS_BELOW_MS = 7_200_000;

/**
 * Reasons without an entry, and a missing reason, fall back to the generic text.
 */
const BLOCKED_TEXTS: Partial<Record<string, SupportTextKey>> = {
  window_closed: 'ibBlockedWindow',
  channel_unavailable: 'ibBlockedChannel',
  identity_blocked: 'ibBlockedIdentity',
};

/** Once the text loses it, a turned phone shows the header whole: the button would move away. */
function keepFocusInText(event: MouseEvent): void {
  // The press may hit an icon within the button, hence closest. Stopping the mousedown keeps the
  // focus but not the click from happening. Only a focused text area is held: single-line inputs
  // still lose the focus, which LabelAdder needs in order to add what was typed.
  const isOnButton = event.target instanceof Element && event.target.closest('button');
  if (isOnButton && document.activeElement instanceof HTMLTextAreaElement) event.preventDefault();
}

interface ReplyComposerProps {
  conversation: LoadedConversation;
  compact?: boolean;
  onSent(isFinished?: boolean): void;
}

export function ReplyComposer({ conversation: { detail }, compact, onSent }: ReplyComposerProps) {
  const { s } = useSupportText();
  const composer = useComposer(detail, onSent);
  const { abilities, conversation } = detail;
  const mayWrite = useStays(abilities.reply || abilities.note);
  if (!mayWrite) return <p className="sup-composer app-note">{s('ibReadOnly')}</p>;

  // Who was erased cannot be reached, through no fault of the channel.
  const reason = detail.customer.erased ? null : abilities.replyBlockedReason;
  // The values double as names of abilities, so a further mode needs an ability of the same name.
  const modes = [
    { value: 'reply' as const, label: s('ibModeReply') },
    { value: 'note' as const, label: s('ibModeNote') },
  ].filter(({ value }) => abilities[value]);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a press only leaves the focus where it is
    <div className="sup-composer" data-mode={composer.mode} onMouseDown={keepFocusInText}>
      <div className="sup-line">
        <SegmentedControl
          label={s('ibComposerMode')}
          value={composer.mode}
          items={modes}
          onChange={composer.switchMode}
        />
        {composer.mode === 'note' ? (
          <small className="app-note">{s('ibNoteHint')}</small>
        ) : (
          <ReplyRoute conversation={conversation} />
        )}
      </div>
      {composer.isBlocked && (
        <>
          <Callout tone="warning">{s(BLOCKED_TEXTS[reason ?? ''] ?? 'ibBlockedGeneric')}</Callout>
          {abilities.templatesRequired && conversation.channelType === 'whatsapp' && (
            <WhatsAppTemplatePanel detail={detail} onSent={onSent} />
          )}
        </>
      )}
      <OpenEditor key={composer.mode} composer={composer} detail={detail} compact={compact} />
      {composer.files.errors.map((error, index) => (
        <SupportError key={index} error={error} />
      ))}
      <SupportError error={composer.error} />
    </div>
  );
}

/**
 * Keyed by mode, so a switch also starts the hook's state afresh, and a blocked reply does not
 * carry over to the note.
 */
function OpenEditor(editor: ComponentProps<typeof ComposerEditor>) {
  return useStays(!editor.composer.isBlocked) && <ComposerEditor {...editor} />;
}

function ReplyRoute({ conversation }: { conversation: SupportConversation }) {
  const { s } = useSupportText();
  // A time that cannot be parsed gives NaN, which fails the comparison below, so no chip appears,
  // just as after the window has closed.
  const leftMs = Date.parse(conversation.customerWindowExpiresAt ?? '') - useNow();
  const minutes = Math.floor(leftMs / 60_000);
  // With 5,430,000 ms left, 90.5 is floored to 90 minutes, which reads as 1 hour and 30 minutes.
  const time = `${s('ixHours', { n: Math.floor(minutes / 60) })} ${s('ixMinutes', { n: minutes % 60 })}`;
  return (
    <>
      <small className="app-note">
        {s('ixReplyVia')} {s(`ch_${conversation.channelType}`)}
      </small>
      {leftMs > 0 && (
        <Chip tone={leftMs < WINDOW_WARNS_BELOW_MS ? 'warning' : 'muted'}>
          {s('ixWindowLeft', { time })}
        </Chip>
      )}
    </>
  );
}
