/*
 * Joins the invitations of a member list with their invitees and latest deliveries, and wraps the
 * requests for one invitation as ready-made actions. Pending invitations are polled for delivery
 * news, which overrides the list's unless the list has something newer. All actions go through the
 * caller's runner and share one place for the link to show.
 */
import { useMemo, useState } from 'react';
import type {
  CompanyMember,
  Delivery,
  IssuedInvitation,
  MemberInvitation,
  MemberList,
} from '#contracts/people/members.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { copyToClipboard } from '#core/browser/clipboard.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useInviteDeliveryPolling } from './use-invite-delivery-polling.ts';

export interface InvitationRow extends MemberInvitation {
  invitee: CompanyMember | undefined;
  delivery: Delivery | undefined;
}

/**
 * At most one link is shown at a time, and the property name says which action produced it.
 */
type ShownLink = { renewed: IssuedInvitation } | { copied: string };

export type Invitations = ReturnType<typeof useInvitations>;

/** The invitations of a list with their newest deliveries, and what can be done with one. */
export function useInvitations(list: MemberList | null, { run, busyKey }: ActionRunner) {
  const { t } = useText();
  const { organizationId } = useWorkspace();
  const api = productApi.members(organizationId);
  const [shownLink, setShownLink] = useState<ShownLink | null>(null);
  const invitations = list?.invitations ?? [];
  const polling = useInviteDeliveryPolling(
    organizationId,
    invitations.filter(({ status }) => status === 'pending'),
  );
  // A list that is not there yet gives an empty map, so lookups simply find nothing.
  const invitees = useMemo(
    () => new Map(list?.members.map((member) => [member.membershipId, member])),
    [list],
  );

  // Builds a handler that takes only the id. The name and id form the busy key, for example
  // "renew:" plus the id, by which the menu recognizes its running item.
  const action =
    (name: string, perform: (id: string) => Promise<unknown>, notice?: string) => (id: string) => {
      // The action may be the end of that link.
      setShownLink(null);
      void run(() => perform(id), { key: `${name}:${id}`, notice });
    };

  return {
    rows: invitations.map(
      (invitation): InvitationRow => ({
        ...invitation,
        invitee: invitees.get(invitation.membershipId),
        delivery:
          invitation.status === 'pending' ? polling.current(invitation) : invitation.delivery,
      }),
    ),
    manualLinks: list?.manualLinks ?? false,
    shownLink,
    busyKey,
    copyLink: action('link', async (id) => {
      const { link } = await api.link(id);
      // Set before the clipboard is tried, so the link is on screen even if copying fails.
      setShownLink({ copied: link });
      await copyToClipboard(link);
    }),
    resend: action(
      'resend',
      async (id) => {
        await api.retryEmail(id);
        // Forgets the polled deliveries, since an earlier failure seen there would otherwise keep
        // winning over the list until a newer stamp came. A failed request throws before this and
        // leaves them alone.
        polling.reset();
      },
      t('emailResent'),
    ),
    renew: action('renew', async (id) => setShownLink({ renewed: await api.regenerate(id) })),
    revoke: action('revoke', api.revoke),
  };
}
