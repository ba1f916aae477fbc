import {
  Download,
  Eye,
  KeyRound,
  MessageCircle,
  Paperclip,
  Smartphone,
  UserCheck,
  UserPlus,
} from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import type { AttachmentRequest } from '#contracts/sign/identity.ts';
import type { Envelope, EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import type { Tone } from '#core/kit/tone.ts';
import { encoded } from '#core/service/api-paths.ts';
import { keepSigningSession } from '#sign/member-session.ts';
import { downloadSignFile, useSignApi } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { useSignAction } from '#sign/use-sign-action.ts';
import './prepare-parts.css';

export function IdentityChips({ recipient: { identity } }: { recipient: EnvelopeRecipient }) {
  const { s } = useSignText();
  if (!identity) return null;
  const { accessCode, authMethod, linkChannel, inPerson, witnessFor, delegatedFrom } = identity;
  const uses = (channel: string) => authMethod === `${channel}_otp` || linkChannel === channel;
  const chip = (tone: Tone, icon: ReactNode, text: string) => (
    <Chip key={text} tone={tone}>
      {icon}
      {text}
    </Chip>
  );
  const chips = [
    accessCode && chip('info', <KeyRound />, s('id_chip_accessCode')),
    uses('sms') && chip('info', <Smartphone />, s('id_chip_sms')),
    uses('whatsapp') && chip('info', <MessageCircle />, s('id_chip_whatsapp')),
    inPerson && chip('purple', <UserCheck />, s('id_chip_inPerson')),
    witnessFor && chip('muted', <Eye />, s('id_chip_witnessFor', { name: witnessFor.name })),
    delegatedFrom &&
      chip('warning', <UserPlus />, s('id_chip_delegated', { name: delegatedFrom.name })),
  ].filter(Boolean);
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

interface AttachmentRequestsSectionProps {
  detail: Envelope;
  canDownload: boolean;
}

export function AttachmentRequestsSection({ detail, canDownload }: AttachmentRequestsSectionProps) {
  const { s } = useSignText();
  const api = useSignApi();
  const { run, busy, error } = useSignAction();
  if (detail.attachmentRequests.length === 0) return null;

  const download = ({ id, name }: { id: string; name: string }) =>
    run(() => downloadSignFile(api, encoded`envelopes/${detail.id}/attachments/${id}`, name));

  return (
    <PanelSection title={s('att_title')}>
      <InlineError error={error} />
      <ul>
        {detail.attachmentRequests.map((request) => {
          const { id, label, uploaded } = request;
          const note = uploaded ? uploaded.name || s('c_attachUpload') : s('att_notUploaded');
          return (
            <RequestedFile key={id} {...{ detail, request, note }}>
              {canDownload && uploaded?.sha256 && (
                <IconButton
                  size="sm"
                  label={`${s('att_download')}: ${label}`}
                  icon={<Download />}
                  disabled={busy}
                  onClick={() => download(uploaded)}
                />
              )}
            </RequestedFile>
          );
        })}
      </ul>
    </PanelSection>
  );
}

interface InPersonHostDialogProps {
  envelopeId: string;
  recipient: EnvelopeRecipient;
  hostName: string;
  onClose(): void;
}

export function InPersonHostDialog(props: InPersonHostDialogProps) {
  const { envelopeId, recipient, hostName, onClose } = props;
  const { s } = useSignText();
  const start = useSignApi().calls<DraftCalls>()(
    'POST sign/envelopes/:id/recipients/:recipientId/in-person',
  );
  const { run, busy, error } = useSignAction();
  const [password, setPassword] = useState('');

  const startInPersonSigning = () =>
    run(() => start(envelopeId, recipient.id, { password }), {
      onDone({ sessionToken }) {
        // The browser's way back could show this page as it was left, to the signer.
        setPassword('');
        keepSigningSession(sessionToken);
        location.assign('/sign');
      },
    });

  return (
    <ConfirmDialog
      title={s('host_title')}
      lead={s('host_lead', { name: recipient.name, host: hostName })}
      closeLabel={s('back')}
      cancel={s('back')}
      confirm={s('host_confirm')}
      confirmIcon={<UserCheck />}
      disabled={!password}
      {...{ busy, error, onClose }}
      onConfirm={startInPersonSigning}
    >
      <Field label={s('host_password')}>
        <TextInput
          type="password"
          autoComplete="current-password"
          data-autofocus
          value={password}
          onChange={setPassword}
        />
      </Field>
    </ConfirmDialog>
  );
}
