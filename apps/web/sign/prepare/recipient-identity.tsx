/*
 * Draws the small marks that tell how a recipient proves who they are, and the row for a file that
 * a recipient is asked to attach. Both only display what they are given; the row leaves its
 * buttons to the caller.
 */
import {
  Eye,
  KeyRound,
  MessageCircle,
  Paperclip,
  Smartphone,
  UserCheck,
  UserPlus,
} from 'lucide-react';
import type { ReactNode } from 'react';
import type { AttachmentRequest } from '#contracts/sign/identity.ts';
import type { Envelope, EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import './prepare-parts.css';

export function IdentityChips({ recipient: { identity } }: { recipient: EnvelopeRecipient }) {
  const { s } = useSignText();
  if (!identity) return null;
  const { accessCode, authMethod, linkChannel, inPerson, witnessFor, delegatedFrom } = identity;
  // One chip covers both uses of a channel: 'sms' matches the method sms_otp as well as the link
  // channel sms, so a recipient with both gets a single mark.
  const uses = (channel: string) => authMethod === `${channel}_otp` || linkChannel === channel;
  const chip = (tone: Tone, icon: ReactNode, text: string) => (
    <Chip key={text} tone={tone}>
      {icon}
      {text}
    </Chip>
  );
  // Conditions that do not hold leave a falsy entry, which the filter removes. The order here is
  // the order on screen.
  const chips = [
    accessCode && chip('info', <KeyRound />, s('id_chip_accessCode')),
    uses('sms') && chip('info', <Smartphone />, s('id_chip_sms')),
    uses('whatsapp') && chip('info', <MessageCircle />, s('id_chip_whatsapp')),
    inPerson && chip('purple', <UserCheck />, s('id_chip_inPerson')),
    witnessFor && chip('muted', <Eye />, s('id_chip_witnessFor', { name: witnessFor.name })),
    delegatedFrom &&
      chip('warning', <UserPlus />, s('id_chip_delegated', { name: delegatedFrom.name })),
  ].filter(Boolean);
  // Without any chip nothing is drawn, not even an empty wrapper that would take up space.
  return chips.length > 0 && <span className="sign-chips">{chips}</span>;
}

interface RequestedFileProps {
  detail: Envelope;
  request: AttachmentRequest;
  /** Follows the name of who is asked. */
  note: string;
  children: ReactNode;
}

export function RequestedFile({ detail, request, note, children }: RequestedFileProps) {
  // The request holds only an id. If no recipient matches, the name stays empty and the row is
  // still shown.
  const asked = detail.recipients.find(({ id }) => id === request.recipientId);
  return (
    <li className="sign-item">
      <Paperclip />
      <div>
        <b>
          <bdi>{request.label}</bdi>
        </b>
        <small className="app-note">
          <bdi>{asked?.name}</bdi> · <bdi>{note}</bdi>
        </small>
      </div>
      {children}
    </li>
  );
}
