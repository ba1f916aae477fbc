/*
 * Lets an admin pick an existing article as the answer to a recorded question. The dialog keeps
 * only the current choice; the request itself, its busy state and its error belong to the action
 * passed in by the caller, which also decides when to close.
 */
import { useState } from 'react';
import type { HelpArticle } from '#contracts/support/knowledge.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { SettingsErrorLine } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';

interface GapAnswerDialogProps {
  question: string;
  articles: readonly HelpArticle[];
  /**
   * The caller's runner, read here for its busy state and error. onConfirm is expected to run
   * through it, or the button would not lock and a failure would not show.
   */
  action: ActionRunner;
  onConfirm(articleId: string): void;
  onClose(): void;
}

export function GapAnswerDialog({
  question,
  articles,
  action,
  onConfirm,
  onClose,
}: GapAnswerDialogProps) {
  const { sa } = useSupportAdminText();
  // Null until an article is picked, which keeps the confirm button disabled. With no articles the
  // select is not rendered, so the dialog can then only be cancelled.
  const [articleId, setArticleId] = useState<string | null>(null);
  const footer = (
    <>
      <SecondaryButton onClick={onClose}>{sa('cancel')}</SecondaryButton>
      <PrimaryButton
        disabled={action.busy || !articleId}
        onClick={() => articleId && onConfirm(articleId)}
      >
        {sa(action.busy ? 'working' : 'gapMarkAnswered')}
      </PrimaryButton>
    </>
  );
  return (
    <Dialog
      title={sa('gapChooseTitle')}
      size="sm"
      closeLabel={sa('cancel')}
      {...{ footer, onClose }}
    >
      <blockquote className="sups-bubble" dir="auto">
        {question}
      </blockquote>
      {articles.length === 0 ? (
        <p className="app-note">{sa('gapChooseNone')}</p>
      ) : (
        <RecordSelect
          label={sa('gapChooseArticle')}
          hint={sa('gapChooseHint')}
          options={articles.map(({ id, title }) => ({ id, name: title }))}
          value={articleId}
          onChange={setArticleId}
        />
      )}
      <SettingsErrorLine error={action.error} />
    </Dialog>
  );
}
