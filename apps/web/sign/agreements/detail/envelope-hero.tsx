/*
 * Shows the top of the envelope panel: status, title, a line of facts, the buttons for the next
 * step, and below them the state of the request. One main button is picked by priority, while
 * countersigning and reminding can stand beside it. The buttons call the panel's actions, whose
 * error or notice then comes back through the panel and appears in the state part. The same part
 * adds delivery problems, notes for special statuses and the progress bar.
 */
import { Bell, Download, Pencil, PenLine, UserCheck } from 'lucide-react';
import type { ReactNode } from 'react';
import { reveal } from '#core/browser/reveal.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isUnderWay, reviewTextKey } from '#rules/sign/agreement-rules.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { EnvelopeStatusBadge } from '#sign/kit/status-badges.tsx';
import { formatSignDate, type SignTextKey, useSignText } from '#sign/texts/sign-texts.ts';
import { DeliveryProblemBanner } from './delivery-problems.tsx';
import { canBeReminded, isAwaited } from './recipient-rules.ts';
import type { PanelPartProps } from './use-envelope-panel.ts';

export function EnvelopeHero({ envelope, panel }: PanelPartProps) {
  const { s, language } = useSignText();
  const { actions, expiresAt } = envelope;
  // This list both decides whether the reminder button shows and is what the button sends, so the
  // two can't disagree.
  const awaited = envelope.recipients.filter((one) => isAwaited(one) && canBeReminded(one));
  // Needs the resend action, at least one person to remind, and email that is not switched off. A
  // missing emailEnabled counts as on.
  const mayRemind =
    actions.includes('resend') && awaited.length > 0 && envelope.emailEnabled !== false;
  // The expiry date is shown only while the request is under way, as it says nothing useful about
  // a draft or a finished envelope. Facts that don't apply are dropped before the join.
  const facts = [
    `${s('sender')}: ${isolateText(envelope.sender.name)}`,
    `${s('updated')}: ${formatSignDate(envelope.updatedAt, language)}`,
    expiresAt &&
      isUnderWay(envelope) &&
      s('c_expiresOn', { date: formatSignDate(expiresAt, language) }),
  ];
  return (
    <PanelSection>
      <div className="sign-chips">
        <EnvelopeStatusBadge status={envelope.status} />
        <Chip tone="warning">{s(`cl_${envelope.classification}`)}</Chip>
      </div>
      <h2>
        <bdi>{envelope.title}</bdi>
      </h2>
      <p className="app-note">{facts.filter(Boolean).join(' · ')}</p>
      <div className="sign-buttons">
        <MainButton envelope={envelope} panel={panel} />
        {actions.includes('countersign') && (
          <SecondaryButton
            icon={<PenLine />}
            disabled={panel.busy}
            onClick={() => panel.open({ kind: 'countersign' })}
          >
            {s('countersign')}
          </SecondaryButton>
        )}
        {mayRemind && (
          <SecondaryButton
            icon={<Bell />}
            disabled={panel.busy}
            onClick={() => panel.remind(awaited, s('reminded'))}
          >
            {s('remindNow')}
          </SecondaryButton>
        )}
      </div>
    </PanelSection>
  );
}

function MainButton({ envelope, panel }: PanelPartProps) {
  const { s } = useSignText();
  const { me } = useWorkspace();
  const { actions, myAction, documents, recipients, status } = envelope;
  const button = (key: SignTextKey, icon: ReactNode, onClick: () => void) => (
    <PrimaryButton icon={icon} disabled={panel.busy} onClick={onClick}>
      {s(key)}
    </PrimaryButton>
  );
  // The recipient this user is to host: active, signing in person, and with the user's own id as
  // host. If several match, the first in the list is taken, and the next gets its turn once that
  // one is no longer active.
  const guest = recipients.find(
    ({ status, identity }) =>
      status === 'active' && identity?.inPerson && identity.host?.userId === me.user.id,
  );
  const [first] = documents;

  // The order of these checks is the priority, and the first match wins. Hosting comes before the
  // user's own signature, so someone who is both host and signer is first offered to start the
  // guest's signing.
  if (guest && actions.includes('host_in_person'))
    return button('host_start', <UserCheck />, () =>
      panel.open({ kind: 'host', recipient: guest }),
    );
  if (myAction)
    return button(reviewTextKey(myAction), <PenLine />, () => panel.sign(myAction.recipientId));
  // Reached only when the user has nothing to sign or approve.
  if (status === 'draft' && actions.includes('edit'))
    return button('editDraft', <Pencil />, panel.edit);
  // Offers the first document alone. An envelope without documents falls through to no button,
  // even if download is allowed.
  if (first && actions.includes('download'))
    return button('download', <Download />, () => panel.downloadDocument(first));
  return null;
}

/** How the last action went, what is wrong or unusual, and how far the request has come. */
export function EnvelopeState({ envelope, panel }: PanelPartProps) {
  const { s } = useSignText();
  const { status, voidReason, progress } = envelope;
  // An error code here does not end the finalizing status. It only turns the note into a warning
  // that names the code, and is ignored in other statuses.
  const code = envelope.finalization?.error;
  return (
    <>
      {panel.error && (
        <div ref={reveal}>
          <ErrorLine error={panel.error} />
        </div>
      )}
      {panel.notice && (
        <div ref={reveal} role="status">
          <Callout tone="success">{panel.notice}</Callout>
        </div>
      )}
      <DeliveryProblemBanner envelope={envelope} panel={panel} />
      {status === 'finalizing' && (
        <Callout tone={code ? 'warning' : 'info'}>
          {code ? s('finalizingFailed', { code }) : s('finalizingNote')}
        </Callout>
      )}
      {status === 'voided' && voidReason && (
        <Callout tone="muted">
          {s('voidReason')}: <bdi>{voidReason}</bdi>
        </Callout>
      )}
      {status !== 'draft' && progress.total > 0 && <Progress envelope={envelope} />}
    </>
  );
}

/**
 * Relies on the caller having checked that total is above zero, since the bar's value is a
 * division by it.
 */
function Progress({ envelope }: Pick<PanelPartProps, 'envelope'>) {
  const { s, language } = useSignText();
  const { completed, total, pending } = envelope.progress;
  // Those still pending are named only while the request is under way, so a voided envelope keeps
  // its count but announces nobody as next.
  const names = joinNames(pending, language);
  // With 2 of 4 completed the bar gets 0.5. Its own figure is switched off because the line below
  // already gives the count in words.
  return (
    <div className="sign-detail-progress">
      <ProgressBar value={completed / total} label={s('progressColumn')} showValue={false} />
      <p className="app-note">
        {s('progressOf', { done: completed, total })}
        {isUnderWay(envelope) && names && ` · ${s('nextUp', { names })}`}
      </p>
    </div>
  );
}
