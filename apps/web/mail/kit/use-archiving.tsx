import { Archive } from 'lucide-react';
import { useNavigate } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';

interface Archiving {
  question: string;
  /** Unless nothing brings it back. */
  lead?: string;
  /** Nothing for a new record, which has no button yet. */
  record: { id: string; version: number } | undefined;
  archive(id: string, seen: { version: number }): Promise<unknown>;
  /** The list that the record leaves, where the member is taken afterwards. */
  to: string;
  onConflict?: (() => void) | undefined;
}

/** The button stands among a page's actions; `error` and `dialog` are drawn by the page. */
export function useArchiving({ question, lead, record, archive, to, onConflict }: Archiving) {
  const { t } = useMailText();
  const mayArchive = useMay()('marketing.delete');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { run, busy, error } = useAction({ onConflict });
  const { ask, dialog } = useConfirm();
  const send = ({ id, version }: NonNullable<typeof record>) =>
    run(() => archive(id, { version }), {
      onDone: () => navigate(mailPath(to)),
    });
  const button = mayArchive && record && (
    <Button
      variant="danger"
      icon={<Archive />}
      disabled={busy}
      onClick={() =>
        ask(
          {
            title: question,
            lead: lead ?? t('archivedForGood'),
            confirm: t('archive'),
            danger: true,
          },
          () => void send(record),
        )
      }
    >
      {t('archive')}
    </Button>
  );
  return { button, error, dialog };
}
