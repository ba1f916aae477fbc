/*
 * Shows the window in which a mail is written, from a seed that says what it starts from. If the
 * text of the answered mail is still loading, a small window stands in until it arrives; then a
 * draft session is made from seed and text, and the window follows that session's store. Fields,
 * notes and footer all get the same session and state. The window itself keeps just its size,
 * polls while a mail is on its way out and reports when it has been sent.
 */
import { Maximize2, Minimize2, Minus, X } from 'lucide-react';
import { Suspense, use, useEffect, useEffectEvent, useState } from 'react';
import { useStore } from 'zustand';
import type { DraftKind, MessageBody } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { useInterval } from '#core/async/use-interval.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import type { ComposeSeed } from '#mailbox/compose/compose-seed.ts';
import { forwardedFiles } from '#mailbox/kit/attachment-rules.ts';
import { subjectDirection } from '#mailbox/kit/text-rules.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { ComposerFields } from './composer-fields.tsx';
import { ComposerFooter, ComposerNotes } from './composer-footer.tsx';
import { type DraftSession, isUnderWay, OUTBOUND_POLL_MS } from './draft/draft-session.ts';
import { useDraftSession } from './use-draft-session.ts';
import './composer.css';

/**
 * Both kinds of reply share a title. The type check makes a new draft kind without a title fail to
 * compile.
 */
const TITLES = {
  new: 'newMessage',
  reply: 'replyTitle',
  reply_all: 'replyTitle',
  forward: 'forwardTitle',
} as const satisfies Record<DraftKind, string>;

export interface ComposerProps {
  seed: ComposeSeed;
  mailboxes: readonly Mailbox[];
  onClose(): void;
  onSent(): void;
}

export function Composer(props: ComposerProps) {
  // Another mail's window closes at once, and saves, however long the text of this one takes.
  return (
    <Suspense key={props.seed.source?.id} fallback={<LoadingWindow onClose={props.onClose} />}>
      <BegunMail {...props} />
    </Suspense>
  );
}

/**
 * Stands in while the text loads. It can be closed, so that a slow text does not hold anybody up.
 */
function LoadingWindow({ onClose }: Pick<ComposerProps, 'onClose'>) {
  const { e } = useMailboxText();
  useFocusReturn();
  return (
    <section className="mb-composer" data-mode="min">
      <div className="mb-composer-bar">
        <OverlayLoading label={e('bodyLoading')} />
        <IconButton size="sm" label={e('close')} icon={<X />} onClick={() => onClose()} />
      </div>
    </section>
  );
}

function BegunMail(props: ComposerProps) {
  const { sourceBody } = props.seed;
  // Suspends until the text is there. The promise has to be the same one on each render, which
  // holds because it comes from the seed; one created here would suspend again and again.
  const body = sourceBody instanceof Promise ? use(sourceBody) : sourceBody;
  const session = useDraftSession(props.seed, body, props.mailboxes);
  const missing = missingOf(props.seed, body);
  return <ComposerWindow key={session.id} session={session} missing={missing} {...props} />;
}

/** What the original has and this mail lacks. */
function missingOf({ kind }: ComposeSeed, body: MessageBody | null | undefined) {
  // null means the text could not be loaded, undefined that there is none to load. Only null is
  // worth a warning, so the two must not be treated alike.
  if (body === null) return 'sourceNotLoaded';
  // Files matter only when forwarding; a reply has an empty list here and so lacks nothing. If an
  // original has three attachments and forwardedFiles returns two, the comparison 2 < 3 gives the
  // notice.
  const files = (kind === 'forward' && body?.attachments) || [];
  return forwardedFiles(files).length < files.length ? 'picturesLeftOut' : undefined;
}

function ComposerWindow({
  session,
  missing,
  seed,
  mailboxes,
  onClose,
  onSent,
}: ComposerProps & { session: DraftSession; missing: ReturnType<typeof missingOf> }) {
  const { e } = useMailboxText();
  useFocusReturn();
  const state = useStore(session.store);
  const [mode, setMode] = useState<'normal' | 'min' | 'max'>('normal');
  // Whoever continues a mail that is open already wants to see it.
  const [shownSeed, setShownSeed] = useState(seed);
  // Compares during render instead of in an effect, so the window opens before anything is shown
  // minimized. The seed is stored first, which ends the repetition. A maximized window stays as it
  // is.
  if (shownSeed !== seed) {
    setShownSeed(seed);
    if (mode === 'min') setMode('normal');
  }
  // Pressing the button of the present mode leads back to normal, so a window that was maximized
  // before it was minimized returns at normal size.
  const toggle = (other: typeof mode) => setMode(mode === other ? 'normal' : other);
  const { kind, subject } = state.fields;
  const title = e(TITLES[kind]);

  // The interval is set only while the outgoing mail is under way; null stands for no polling.
  useInterval(
    () => void session.pollOutbound(),
    isUnderWay(state.outbound) ? OUTBOUND_POLL_MS : null,
  );
  const isSent = state.outbound?.state === 'sent';
  const reportSent = useEffectEvent(onSent);
  // Depends on the plain true or false, so further store updates after sending do not report it
  // again.
  useEffect(() => {
    if (isSent) reportSent();
  }, [isSent]);

  // Minimizing hides the content but keeps it mounted. The editor would otherwise be built anew
  // and lose its cursor.
  return (
    <section className="mb-composer" role="dialog" aria-label={title} data-mode={mode}>
      <div className="mb-composer-bar">
        <button type="button" className="mb-composer-title" onClick={() => toggle('min')}>
          <bdi dir={subjectDirection(subject)}>{subject.trim() || title}</bdi>
        </button>
        <IconButton
          size="sm"
          label={mode === 'min' ? title : e('minimize')}
          icon={<Minus />}
          onClick={() => toggle('min')}
        />
        <IconButton
          size="sm"
          label={e(mode === 'max' ? 'restoreSize' : 'maximize')}
          icon={mode === 'max' ? <Minimize2 /> : <Maximize2 />}
          onClick={() => toggle('max')}
        />
        <IconButton size="sm" label={e('close')} icon={<X />} onClick={() => onClose()} />
      </div>
      <div className="mb-composer-content" hidden={mode === 'min'}>
        <ComposerFields {...{ session, state, mailboxes }} />
        <ComposerNotes {...{ session, state, missing }} isFound={!!seed.draft && !!seed.source} />
        <ComposerFooter {...{ session, state, onClose }} />
      </div>
    </section>
  );
}
