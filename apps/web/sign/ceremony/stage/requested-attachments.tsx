/*
 * Lists the files a session asks for and lets the signer upload, replace or remove each. Changes
 * go through `act`, and whether a file is there is read from the session state in the props, so a
 * row shows it only after that state has changed. The row itself keeps no more than a mark for an
 * upload under way or a file that is too large.
 */
import { Check, Paperclip, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { RequestedFile } from '#contracts/sign/ceremony.ts';
import { IDENTITY_LIMITS } from '#contracts/sign/sign-limits.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ACCEPTED_TYPES } from '#rules/sign/field-rules.ts';
import type { StepProps } from '#sign/ceremony/use-ceremony.ts';
import { IconHeading, PublicCard } from '#sign/public/public-parts.tsx';
import { signPublicClient } from '#sign/public/public-sign-api.ts';
import { signUploadOf } from '#sign/sign-api.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';

export function RequestedAttachments(props: StepProps) {
  const { s } = useSignText();
  return (
    <PublicCard>
      <IconHeading icon={<Paperclip />}>{s('c_attachmentsTitle')}</IconHeading>
      <p className="app-note">{s('c_attachmentsLead')}</p>
      {props.state.identity.attachments.map((request) => (
        <RequestRow key={request.id} {...props} request={request} />
      ))}
    </PublicCard>
  );
}

function RequestRow({ request, busy, act }: StepProps & { request: RequestedFile }) {
  const { s } = useSignText();
  // An upload is addressed by the request's `id`, a removal by the id of the uploaded file.
  const { id, label, required, accept, uploaded } = request;
  const [mark, setMark] = useState<'uploading' | 'tooLarge' | null>(null);

  async function upload([file]: [File, ...File[]]) {
    // Checked before `act`, so an oversized file is not sent. The message stays until another file
    // is tried.
    if (file.size > IDENTITY_LIMITS.maxAttachmentBytes) return setMark('tooLarge');
    setMark('uploading');
    // The file is prepared inside the operation, so a failure there reaches `act` just as a failed
    // request does. The answer is not looked at: the mark goes whether or not the file was saved.
    await act(async (token) =>
      signPublicClient.uploadAttachment(token, id, await signUploadOf(file)),
    );
    setMark(null);
  }

  // The same `accept` key selects the types for the picker and the hint in the row, which keeps
  // the two in step.
  const picker = useFilePicker({ accept: ACCEPTED_TYPES[accept].join(), label, onFiles: upload });
  const offer = uploaded ? 'c_attachReplace' : 'c_attachUpload';
  // Sizes are in units of 1024 bytes and at least 1: 300 bytes reads as 1 KB, 2560 bytes as 3 KB.
  return (
    <div ref={keepFocusInList} className="sign-requested">
      <div>
        <b>
          <bdi>{label}</bdi>
        </b>
        <p className="app-note">
          {s(required ? 'c_attachRequired' : 'c_attachOptional')} · {s(`c_attachAccept_${accept}`)}
        </p>
        {uploaded && (
          <p>
            <Check /> <bdi>{uploaded.name}</bdi> ·{' '}
            <bdi dir="ltr">{Math.max(1, Math.round(uploaded.size / 1024))} KB</bdi>
          </p>
        )}
        {mark === 'tooLarge' && <InlineError error={{ message: s('c_attachTooLarge') }} />}
      </div>
      {picker.input}
      <SecondaryButton size="sm" disabled={busy} onClick={picker.open}>
        {s(mark === 'uploading' ? 'c_attachUploading' : offer)}
      </SecondaryButton>
      {uploaded && (
        <Button
          size="sm"
          icon={<Trash2 />}
          disabled={busy}
          onClick={() => act((token) => signPublicClient.removeAttachment(token, uploaded.id))}
        >
          {s('c_attachRemove')}
        </Button>
      )}
    </div>
  );
}
