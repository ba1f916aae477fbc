/*
 * Sums up the recipients of a message in one line that opens into the full lists. The wording
 * depends on whether the mailbox's own address is among them; the details show each group that has
 * entries under its own label.
 */
import { useState } from 'react';
import type { MailAddress, MailMessage } from '#contracts/mailbox/mail.ts';
import { addressLabel, sameAddress } from '#mailbox/kit/address-rules.ts';
import { AddressText } from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';

const GROUPS = ['to', 'cc', 'bcc'] as const;

export function RecipientsLine({
  mailboxAddress,
  message,
}: {
  mailboxAddress: string;
  message: MailMessage;
}) {
  const { e } = useMailboxText();
  const [isOpen, setOpen] = useState(false);
  // In the order of GROUPS, so the names in the short line come from "to" before "cc" and "bcc".
  const all = GROUPS.flatMap((group) => message[group]);
  if (all.length === 0) return null;
  // If this is shorter than `all`, the mailbox itself was addressed, which is how the button picks
  // its wording.
  const others = all.filter(({ address }) => !sameAddress(address, mailboxAddress));
  const withMe = others.length ? e('toMeAndOthers', { n: others.length }) : e('toMe');
  // With five others, two are named and " +3" follows; with two or fewer, nothing does.
  const rest = others.length > 2 ? ` +${others.length - 2}` : '';
  const named = others.slice(0, 2).map((one) => isolateText(addressLabel(one)));
  const withoutMe = `${e('to')}: ${named.join('، ')}${rest}`;
  return (
    <div className="mb-recipients">
      <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {others.length < all.length ? withMe : withoutMe} <span aria-hidden="true">▾</span>
      </button>
      {isOpen && (
        <dl>
          {GROUPS.map((group) => (
            <RecipientGroup key={group} label={e(group)} list={message[group]} />
          ))}
        </dl>
      )}
    </div>
  );
}

function RecipientGroup({ label, list }: { label: string; list: MailAddress[] }) {
  if (list.length === 0) return null;
  return (
    <>
      <dt>{label}</dt>
      {list.map((one, place) => (
        <dd key={place}>
          {one.name && <bdi>{addressLabel(one)}</bdi>} <AddressText address={one.address} />
        </dd>
      ))}
    </>
  );
}
