/*
 * Lists the files of a message, each with a download link and, for members with the files ability,
 * a button that saves it to Files. Downloading is left to the browser, while saving goes through
 * one action runner for the whole list. Its notice and error therefore stand once, below all rows.
 * Parts that isFile turns down are not listed.
 */
import { Download } from 'lucide-react';
import type { MailAttachment } from '#contracts/mailbox/mail.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { isFile } from '#mailbox/kit/attachment-rules.ts';
import { formatSize } from '#mailbox/kit/formats.ts';
import { MailboxErrorLine, MailboxNotice } from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxAbilities } from '#mailbox/kit/use-mailbox-abilities.ts';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { spellOutDirections } from '#rules/texts/bidi.ts';

interface AttachmentListProps {
  mailboxId: string;
  messageId: string;
  attachments: MailAttachment[];
}

export function AttachmentList({ mailboxId, messageId, attachments }: AttachmentListProps) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const abilities = useMailboxAbilities();
  const { run, busyKey, notice, error } = useMailboxAction();
  // Parts of a delivery report, above all, have no name.
  const listed = attachments
    .filter(isFile)
    .map((one) => ({ ...one, name: one.filename || e('noFileName') }));
  // Without files the notice and error lines go too. The return has to stay below the hooks.
  if (listed.length === 0) return null;

  // The id doubles as the key of the action, so that only the button of the file being saved is
  // disabled and the other rows stay usable.
  const save = (id: string) =>
    run(() => api.saveAttachment(mailboxId, messageId, id), { key: id, notice: e('savedToFiles') });

  // The link hands the browser the filename from the message, while the fallback text for a
  // nameless file is only shown and read out. The bdi keeps a name written right to left from
  // reordering the size beside it.
  return (
    <>
      <ul className="mb-attachments" aria-label={e('attachments')}>
        {listed.map(({ id, filename, name, sizeBytes }) => (
          <li key={id}>
            <a
              href={api.attachmentUrl(mailboxId, messageId, id)}
              download={filename}
              aria-label={`${e('download', { name })} ${formatSize(sizeBytes)}`}
            >
              <Download />
              <bdi>{spellOutDirections(name)}</bdi> <small dir="ltr">{formatSize(sizeBytes)}</small>
            </a>
            {abilities.files && (
              <Button
                variant="tertiary"
                size="sm"
                disabled={busyKey === id}
                onClick={() => save(id)}
              >
                {e('saveToFiles')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      <MailboxNotice message={notice} />
      <MailboxErrorLine error={error} />
    </>
  );
}
