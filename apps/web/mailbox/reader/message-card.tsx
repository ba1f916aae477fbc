/*
 * Shows one message of a thread as a card: a head that is also the button to open and close it
 * and, when expanded, the recipients, the body and the commands. The card keeps no state of its
 * own. The parent decides whether it is expanded and whether it can be answered, and gets back
 * toggles, the loaded body and the chosen command. The command types are derived from the two
 * tables at the top, so a new entry there widens what the parent has to handle.
 */
import { Forward, Paperclip, Reply, ReplyAll } from 'lucide-react';
import type { MailMessage, MessageBody } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { MessageBodyView } from '#mailbox/body/message-body-view.tsx';
import { addressLabel } from '#mailbox/kit/address-rules.ts';
import { AddressText } from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxAbilities } from '#mailbox/kit/use-mailbox-abilities.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { textDirection } from '#rules/mailbox/line-direction.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { RecipientsLine } from './recipients-line.tsx';

/**
 * Each entry holds the command, its text key and its icon. Without `as const` the commands would
 * widen to plain strings and `CardCommand` would lose its exact values.
 */
const ANSWERS = [
  ['reply', 'reply', Reply],
  ['reply_all', 'replyAll', ReplyAll],
  ['forward', 'forward', Forward],
] as const;
/**
 * `needs` is the key of the ability that must be truthy for the entry to appear. The abilities are
 * looked up by it, so it has to match a key of what `useMailboxAbilities` returns.
 */
const HAND_OFFS = [
  { kind: 'task', label: 'createTask', needs: 'tasks' },
  { kind: 'ticket', label: 'createTicket', needs: 'support' },
  { kind: 'crm', label: 'crm', needs: 'crmRead' },
] as const;

export type HandOffKind = (typeof HAND_OFFS)[number]['kind'];
export type CardCommand = (typeof ANSWERS)[number][0] | HandOffKind;

interface MessageCardProps {
  mailbox: Mailbox;
  message: MailMessage;
  expanded: boolean;
  /**
   * Governs only the answer buttons; the hand-off menu goes by the abilities and can stay when
   * this is false.
   */
  canAnswer: boolean;
  onBody(messageId: string, body: MessageBody): void;
  onToggle(): void;
  onCommand(kind: CardCommand, message: MailMessage): void;
}

export function MessageCard(props: MessageCardProps) {
  const { mailbox, message, expanded, onToggle, onCommand } = props;
  const { e, language } = useMailboxText();
  const abilities = useMailboxAbilities();
  const { from } = message;
  // `||` rather than `??`, so that an empty label also falls back to the text for an unknown
  // sender.
  const name = addressLabel(from) || e('unknownSender');
  // The sending time comes first; the time of receipt stands in only where there is none.
  const time = formatDateTime(message.sentAt ?? message.receivedAt, language);
  // Without any matching ability the array is empty, and the menu further down is left out
  // altogether.
  const handOffs = HAND_OFFS.filter(({ needs }) => abilities[needs]).map(({ kind, label }) => ({
    key: kind,
    label: e(label),
    onSelect: () => onCommand(kind, message),
  }));
  return (
    <article
      id={message.id}
      className="mb-card"
      data-expanded={expanded || undefined}
      data-unread={message.unread || undefined}
    >
      <button type="button" className="mb-card-head" aria-expanded={expanded} onClick={onToggle}>
        {!expanded && <span className="vk-visually-hidden">{e('expandMessage', { name })}</span>}
        <Avatar size="sm" name={name} seed={from.address} />
        <b dir="auto">{name}</b>
        {from.name && <AddressText address={from.address} />}
        {message.hasAttachments && <Paperclip />}
        <time title={time}>{time}</time>
        {!expanded && (
          <span className="mb-card-snippet" dir={textDirection(message.snippet)}>
            {message.snippet}
          </span>
        )}
      </button>
      {expanded && (
        <div className="mb-card-body">
          <RecipientsLine mailboxAddress={mailbox.address} message={message} />
          <MessageBodyView mailbox={mailbox} message={message} onBody={props.onBody} />
          <div className="mb-buttons">
            {props.canAnswer &&
              ANSWERS.map(([kind, label, Icon]) => (
                <SecondaryButton
                  key={kind}
                  size="sm"
                  icon={<Icon className="vk-mirror" />}
                  onClick={() => onCommand(kind, message)}
                >
                  {e(label)}
                </SecondaryButton>
              ))}
            {handOffs.length > 0 && <OverflowMenu label={e('moreActions')} items={handOffs} />}
          </div>
        </div>
      )}
    </article>
  );
}
