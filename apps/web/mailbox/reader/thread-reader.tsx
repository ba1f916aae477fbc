/*
 * Loads one thread and shows it with its toolbar, its cards and the forms that pass a message on
 * to other areas. `ThreadReader` owns the resource and the open form; `OpenThread` works on the
 * loaded detail and joins the hooks for seen messages, drafts, expanded cards and actions. Their
 * order matters: which messages were seen decides what the actions refer to, and the draft check
 * decides what can be answered. Commands from the toolbar, the assistant's result and the cards
 * all meet in `command`, which either opens a form or starts an answer.
 */
import { ArrowDown, ArrowLeft, PenLine, Reply } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import type {
  MailAction,
  MailFolder,
  MailMessage,
  MailThreadDetail,
  MessageBody,
} from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { PHONE_QUERY, useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { useNews } from '#core/live/use-news.ts';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import {
  AssistantActionMenu,
  AssistantResultCard,
  useMailAssistantAction,
} from '#mailbox/hand-offs/assistant.tsx';
import { CustomerMatchPanel } from '#mailbox/hand-offs/customer-match-panel.tsx';
import { TaskFromMailDialog, TicketFromMailDialog } from '#mailbox/hand-offs/record-dialogs.tsx';
import {
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { subjectDirection } from '#mailbox/kit/text-rules.ts';
import { useMailboxAbilities } from '#mailbox/kit/use-mailbox-abilities.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { ActionButton } from '#mailbox/list/action-button.tsx';
import { hiddenIn, primaryActions } from '#mailbox/list/list-rules.ts';
import { fetchBody, useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { withoutDirections } from '#rules/texts/bidi.ts';
import { type CardCommand, type HandOffKind, MessageCard } from './message-card.tsx';
import { focusOpenRow, isOnOpenRow } from './open-row.ts';
import { useDrafts } from './use-drafts.ts';
import { useExpandedMessages } from './use-expanded-messages.ts';
import { useReaderActions } from './use-reader-actions.ts';
import { useSeenMessages } from './use-seen-messages.ts';
import { useStartAtNews } from './use-start-at-news.ts';
import './thread-reader.css';

/**
 * Keyed by the hand-off kinds of the cards. All three are rendered through one element, so each
 * has to accept `mailbox`, `message` and `onClose`.
 */
const HAND_OFFS = {
  task: TaskFromMailDialog,
  ticket: TicketFromMailDialog,
  crm: CustomerMatchPanel,
};

interface HandOff {
  kind: HandOffKind;
  message: MailMessage;
}

export interface ThreadReaderProps {
  mailbox: Mailbox;
  threadId: string;
  folders: MailFolder[];
  /** Counts how often somebody sent a mail, or pressed the row of this thread again. */
  lookCount: number;
  /**
   * Called by the back button, and also once an action other than starring has succeeded or a
   * draft is being continued.
   */
  onBack(): void;
  /**
   * Gets the seed of a new answer, of one already begun or of a continued draft.
   */
  onCompose(seed: ComposeSeed): void;
  /** What was done to the thread, so that the list shows it at once. */
  onChanged(action: MailAction): void;
}

export function ThreadReader(props: ThreadReaderProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const { mailbox, threadId, lookCount } = props;
  // The loader depends on the mailbox and the thread, so both ids stand in the list beside the
  // api.
  const resource = useMailboxResource(
    () => api.thread(mailbox.id, threadId),
    [api, mailbox.id, threadId],
  );
  useReloadOn(lookCount, resource);
  useNews(resource.reload);
  // Patches the star into the detail already loaded, so the toolbar switches between "star" and
  // "unstar" without waiting for a reload.
  const setStarred = (starred: boolean) =>
    resource.set((was) => ({ ...was, thread: { ...was.thread, starred } }));
  // Stands beside the thread: what is typed there outlasts a thread that a colleague removes.
  const [handOff, setHandOff] = useState<HandOff | null>(null);
  // The capital letter is needed: JSX takes a lowercase name for an HTML element. It is null as
  // long as no hand-off is open.
  const HandOffForm = handOff && HAND_OFFS[handOff.kind];
  return (
    <>
      {!resource.data && (
        <div className="mb-reader-bar mb-narrow-only">
          <BackButton label={e('backToList')} onBack={props.onBack} />
        </div>
      )}
      <MailboxResourceView resource={resource} loading={<SkeletonLines rows={8} />}>
        {(detail) => (
          <OpenThread {...props} detail={detail} onStarred={setStarred} onHandOff={setHandOff} />
        )}
      </MailboxResourceView>
      {HandOffForm && (
        <HandOffForm mailbox={mailbox} message={handOff.message} onClose={() => setHandOff(null)} />
      )}
    </>
  );
}

/**
 * Used twice: above the resource while there is no data, so that the way back exists during
 * loading and after an error, and in the toolbar once the thread is there.
 */
function BackButton({ label, onBack }: { label: string; onBack(): void }) {
  return (
    <IconButton
      className="mb-narrow-only"
      label={label}
      icon={<ArrowLeft className="vk-mirror" />}
      onClick={onBack}
    />
  );
}

/** Whoever opened the mail from its row reads on here, and Escape leads back to the row. */
function Subject({ text, lookCount }: { text: string; lookCount: number }) {
  const { e } = useMailboxText();
  const heading = useRef<HTMLHeadingElement>(null);
  // Tracked by the focus and blur handlers on the heading, and passed to `useEscape` as its last
  // argument.
  const [hasFocus, setFocus] = useState(false);
  // Runs on mount and whenever `lookCount` changes. The focus moves only if it is on the open row
  // at that moment, so somebody typing elsewhere on the page is not pulled away. The heading can
  // take it because of its `tabIndex` of -1.
  useEffect(() => {
    if (isOnOpenRow()) heading.current?.focus({ preventScroll: true });
  }, [lookCount]);
  useEscape(focusOpenRow, 'panel', hasFocus);
  // On a phone the list is hidden, and its heading with it.
  const Heading = useMediaQuery(PHONE_QUERY) ? 'h1' : 'h2';
  return (
    <Heading
      ref={heading}
      tabIndex={-1}
      dir={subjectDirection(text)}
      title={text}
      onFocus={() => setFocus(true)}
      onBlur={() => setFocus(false)}
    >
      {text || e('noSubject')}
    </Heading>
  );
}

/**
 * Expects the detail to be loaded: the hooks for seen and expanded messages take their first state
 * from its messages.
 */
function OpenThread(
  props: ThreadReaderProps & {
    detail: MailThreadDetail;
    /**
     * Called only after a star or unstar has succeeded.
     */
    onStarred(starred: boolean): void;
    onHandOff(handOff: HandOff): void;
  },
) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  // The toolbar goes by this `mailbox` from the props, while the cards get `detail.mailbox`, which
  // came with the thread.
  const { mailbox, threadId, detail, folders } = props;
  const { thread, messages } = detail;
  const subject = withoutDirections(thread.subject);
  const abilities = useMailboxAbilities();
  const column = useStartAtNews();
  // Both lists keep the order of `messages`, so the last entry of `seen` is the newest one seen as
  // far as `messages` runs from old to new.
  const { seen, unseen } = useSeenMessages(column, messages);
  // Gets the last message seen, not the last one there is. Its `receivedAt` goes along with each
  // action, and a change of its id is what triggers marking as read. With A and B seen and C still
  // below the fold, B is passed.
  const { act, answer, continueDraft, busy, notice, error } = useReaderActions(
    props,
    thread,
    seen.at(-1),
    props.onStarred,
  );
  const assistant = useMailAssistantAction(mailbox, threadId);
  // Unlike the message given to the actions, this is the last of all messages, whether seen or
  // not.
  const last = messages.at(-1);
  const { isDraft, ownDraft } = useDrafts(mailbox, last, folders);
  // While this holds, the toolbar offers neither a reply nor archiving.
  const endsWithDraft = last !== undefined && isDraft(last);
  // The message that the toolbar and the assistant's draft reply to. Drafts are skipped from the
  // end: for a seen list of mail, mail, draft it is the second mail. It is undefined if only
  // drafts were seen.
  const answered = seen.findLast((one) => !isDraft(one));
  // Also narrows `answered` to a message, so the handlers in the toolbar can use it without a
  // further check.
  const canReply = mailbox.access.send && answered !== undefined && !endsWithDraft;
  // The first incoming message not yet seen. The button at the foot scrolls to the element with
  // its id, which the card sets; outgoing messages do not bring the button up.
  const news = unseen.find(({ outgoing }) => !outgoing);
  const { expanded, toggle } = useExpandedMessages(messages);
  // Bodies reported by the cards, kept by message id so that an answer can quote without another
  // request. An entry is missing until its card has reported one, hence `Partial`.
  const [bodies, setBodies] = useState<Partial<Record<string, MessageBody>>>({});
  const keepBody = useSteadyCallback((id: string, body: MessageBody) =>
    setBodies((was) => ({ ...was, [id]: body })),
  );
  const hidingPlace = hiddenIn(messages, folders);
  // Folders of kind "label" with the use "custom" that hold at least one message of the thread.
  // One labelled message is enough to show the chip for the whole thread.
  const labels = folders.filter(
    ({ id, kind, specialUse }) =>
      kind === 'label' &&
      specialUse === 'custom' &&
      messages.some(({ folderIds }) => folderIds.includes(id)),
  );

  function command(kind: CardCommand, message: MailMessage, draftText?: string) {
    // Passing a message on needs no body from here, so this returns before one is fetched.
    if (kind === 'task' || kind === 'ticket' || kind === 'crm')
      return props.onHandOff({ kind, message });
    // Either the body itself or a promise of it, handed over without waiting. If the request fails
    // the promise gives null, so a missing body does not reject and stop the answer.
    const sourceBody =
      bodies[message.id] ?? fetchBody(api, mailbox.id, message.id).catch(() => null);
    void answer({ kind, mailboxId: mailbox.id, source: message, draftText, sourceBody });
  }

  return (
    <>
      <div className="mb-reader-bar" role="toolbar" aria-label={e('moreActions')}>
        <BackButton label={e('backToList')} onBack={props.onBack} />
        {ownDraft && (
          <PrimaryButton
            size="sm"
            icon={<PenLine />}
            disabled={busy}
            onClick={() => continueDraft(ownDraft.id)}
          >
            {e('continueDraft')}
          </PrimaryButton>
        )}
        {canReply && (
          <>
            <PrimaryButton size="sm" icon={<Reply />} onClick={() => command('reply', answered)}>
              {e('reply')}
            </PrimaryButton>
            <SecondaryButton
              size="sm"
              className="mb-wide-only"
              onClick={() => command('reply_all', answered)}
            >
              {e('replyAll')}
            </SecondaryButton>
            <i className="mb-separator mb-wide-only" />
          </>
        )}
        {mailbox.access.organize &&
          (
            [
              thread.starred ? 'unstar' : 'star',
              ...primaryActions(hidingPlace),
              ...(hidingPlace === 'spam' ? (['trash'] as const) : []),
            ] as const
          )
            .filter((action) => action !== 'archive' || !endsWithDraft)
            .map((action, place) => <ActionButton key={place} action={action} onRun={act} />)}
        {abilities.ai && <AssistantActionMenu busy={assistant.isWorking} onRun={assistant.run} />}
      </div>
      <div className="mb-thread" ref={column}>
        <Subject text={subject} lookCount={props.lookCount} />
        {(hidingPlace || labels.length > 0) && (
          <div className="mb-buttons">
            {hidingPlace && <Chip>{e(`v_${hidingPlace}`)}</Chip>}
            {labels.map(({ id, name }) => (
              <Chip key={id} tone="outline">
                {name}
              </Chip>
            ))}
          </div>
        )}
        <MailboxNotice message={notice} />
        <MailboxErrorLine error={error} />
        {assistant.state && (
          <AssistantResultCard
            state={assistant.state}
            onDismiss={assistant.clear}
            onUseAsReply={
              canReply ? (draftText) => command('reply', answered, draftText) : undefined
            }
          />
        )}
        {messages.map((message) => (
          <MessageCard
            key={message.id}
            mailbox={detail.mailbox}
            message={message}
            expanded={expanded.includes(message.id)}
            canAnswer={detail.mailbox.access.send && !isDraft(message)}
            onBody={keepBody}
            onToggle={() => toggle(message.id)}
            onCommand={command}
          />
        ))}
        <div className="mb-news-below" role="status">
          {news && (
            <SecondaryButton
              size="sm"
              icon={<ArrowDown />}
              onClick={() => document.getElementById(news.id)?.scrollIntoView()}
            >
              {e('newMessageBelow')}
            </SecondaryButton>
          )}
        </div>
      </div>
    </>
  );
}
