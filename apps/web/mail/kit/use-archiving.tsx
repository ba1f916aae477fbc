import { Archive } from 'lucide-react';
import { useNavigate } from 'react-router';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { useMailAction } from './use-mail-action.ts';

interface Archiving {
  question: string;
  archive(): Promise<unknown>;
  /** The list that the record leaves, where the member is taken afterwards. */
  to: string;
  onConflict?: (() => void) | undefined;
}

/** The button stands among a page's actions; `error` and `dialog` are drawn by the page. */
export function useArchiving({ question, archive, to, onConflict }: Archiving) {
  const { t } = useMailText();
  const mayArchive = useMay()('marketing.delete');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const { run, busy, error } = useMailAction({ ...(onConflict && { onConflict }) });
  const { ask, dialog } = useConfirm();
  const button = mayArchive && (
    <Button
      variant="danger"
      icon={<Archive />}
      disabled={busy}
      onClick={() =>
        ask(
          { title: question, confirm: t('archive'), danger: true },
          () => void run(archive, { onDone: () => navigate(mailPath(to)) }),
        )
      }
    >
      {t('archive')}
    </Button>
  );
  return { button, error, dialog };
}
