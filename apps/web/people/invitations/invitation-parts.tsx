/*
 * Renders the parts of an invitation list that depend on its state: the result of the last action,
 * the e-mail's delivery and the menu of a row. The row and the actions come from useInvitations,
 * and the delivery wording from the delivery rules. Nothing is stored here, so busy items and
 * shown links follow the state of that hook.
 */
import { Ban, Copy, RefreshCw, Send } from 'lucide-react';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useText } from '#core/texts/dictionary.ts';
import {
  DELIVERY_REASON_LABELS,
  DELIVERY_STATUS_LABELS,
  deliveryTone,
  normalizeDeliveryStatus,
} from './delivery-rules.ts';
import { IssuedLinkBox } from './issued-link-box.tsx';
import type { InvitationRow, Invitations } from './use-invitations.ts';

/** What the last action has to show. */
export function InvitationOutcome({
  notice,
  shownLink,
}: Pick<Invitations, 'shownLink'> & { notice: string | null }) {
  const { t } = useText();
  // A notice takes precedence: while there is one, no link is shown.
  if (notice)
    return (
      <div role="status">
        <Callout tone="success">{notice}</Callout>
      </div>
    );
  if (!shownLink) return null;
  // The property name tells the two kinds of link apart. A renewed one brings its delivery along,
  // so its box can say what became of the e-mail.
  if ('renewed' in shownLink) return <IssuedLinkBox issued={shownLink.renewed} />;
  return <CopyLinkBox link={shownLink.copied} note={t('invitationLinkCopied')} />;
}

/**
 * An invitation without a delivery counts as manual and gets the warning tone along with the note
 * on passing the link on by hand.
 */
export function DeliveryCell({ row: { status, delivery } }: { row: InvitationRow }) {
  const { t } = useText();
  const reached = normalizeDeliveryStatus(delivery?.status);
  const reason = DELIVERY_REASON_LABELS[delivery?.reason ?? ''];
  // A known reason and the manual note can both apply and are then joined with a space. An expired
  // invitation shows its expiry note instead of either.
  const pendingNotes = [reason && t(reason), reached === 'manual' && t('deliveryManualNote')];
  const note =
    status === 'expired' ? t('expiredInviteNote') : pendingNotes.filter(Boolean).join(' ');
  return (
    <span>
      <Chip tone={deliveryTone(reached)}>{t(DELIVERY_STATUS_LABELS[reached])}</Chip>
      {note && <small className="app-note">{note}</small>}
    </span>
  );
}

interface InvitationMenuProps {
  row: InvitationRow;
  invitations: Invitations;
  onRevoke(id: string): void;
}

export function InvitationMenu({
  row: { id, status },
  invitations,
  onRevoke,
}: InvitationMenuProps) {
  const { t } = useText();
  const isPending = status === 'pending';
  // Has to match the key that useInvitations gives its runner, such as "resend:" followed by the
  // id. The keys in the table below are therefore the action names used there.
  const isRunning = (key: string) => invitations.busyKey === `${key}:${id}`;
  // Copying a link needs a pending invitation and a list that allows manual links, and resending
  // needs only the former. Renewing and revoking have no isHidden, so they are offered for each
  // row that gets this menu.
  const actions = [
    {
      key: 'link',
      label: t('copyInvitationLink'),
      icon: <Copy />,
      run: invitations.copyLink,
      isHidden: !isPending || !invitations.manualLinks,
    },
    {
      key: 'resend',
      label: t(isRunning('resend') ? 'resending' : 'resendEmail'),
      icon: <Send />,
      run: invitations.resend,
      isHidden: !isPending,
    },
    { key: 'renew', label: t('renew'), icon: <RefreshCw />, run: invitations.renew },
    { key: 'revoke', label: t('revoke'), icon: <Ban />, run: onRevoke, tone: 'danger' as const },
  ];
  const items = actions
    .filter(({ isHidden }) => !isHidden)
    .map(
      ({ run, ...item }): MenuItem => ({
        ...item,
        disabled: isRunning(item.key),
        // The actions take an id, so the row's is bound here.
        onSelect: () => run(id),
      }),
    );
  return <OverflowMenu label={t('moreActions')} items={items} />;
}
