/*
 * Offers the actions at the end of the details: archiving for oneself, exporting, leaving and
 * archiving for all. Archiving for oneself and exporting run at once, whereas the other two first
 * set a question, which opens a dialog, and act when it is confirmed. An export keeps its own busy
 * state and error, apart from the engine's.
 */
import { Archive, ArchiveRestore, ArchiveX, Download, LogOut } from 'lucide-react';
import { useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { isGeneral } from '#communications/messenger/conversation-rules.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { useAction } from '#core/async/use-action.ts';
import { saveFile } from '#core/browser/files.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';

/**
 * The keys serve three times: as the pending question, as the choice of action in `confirm`, and
 * as the text key of the dialog's button.
 */
const QUESTIONS = {
  leave: { title: 'leaveTitle', lead: 'leaveConfirm' },
  archive: { title: 'archiveForAll', lead: 'archiveConfirm' },
} as const;

interface LastActionsProps {
  engine: ChatEngine;
  conversation: Conversation;
  canExport: boolean;
}

export function LastActions({ engine, conversation, canExport }: LastActionsProps) {
  const t = useMessengerText();
  const { id, kind, archivedAt, canManage } = conversation;
  const [question, setQuestion] = useState<keyof typeof QUESTIONS | null>(null);
  const exporting = useAction();
  // Nobody can leave or close a direct chat or the general channel from here.
  const canEnd = kind !== 'direct' && !isGeneral(conversation);

  async function saveExport(): Promise<void> {
    // The file is saved only after the whole export has arrived, so a failed one leaves no partial
    // file; its error is shown below the button.
    const text = JSON.stringify(await engine.exportConversation(id), null, 2);
    saveFile(`chat-${id}.json`, new Blob([text], { type: 'application/json' }));
  }

  async function confirm(): Promise<void> {
    // `leave` takes no id, so the engine itself settles which chat is left. The panel passes its
    // selected conversation here, which keeps the two in step.
    await (question === 'leave'
      ? engine.leave()
      : engine.updateConversation(id, { archived: true }));
    // Runs after the engine has finished, so the dialog stays open and can show that it is busy.
    setQuestion(null);
  }

  // The first button toggles the archive through `setPreferences`, for this user; the last one
  // goes through `updateConversation`, for everybody.
  return (
    <div className="app-chat-block app-chat-last-actions">
      <Button
        icon={archivedAt ? <ArchiveRestore /> : <Archive />}
        onClick={() => engine.setPreferences(id, { archived: !archivedAt })}
      >
        {t(archivedAt ? 'unarchiveForMe' : 'archiveForMe')}
      </Button>
      {canExport && (
        <Button
          icon={<Download />}
          disabled={exporting.busy}
          onClick={() => exporting.run(saveExport)}
        >
          {t('export')}
        </Button>
      )}
      <InlineError error={exporting.error} />
      {canEnd && (
        <Button data-tone="danger" icon={<LogOut />} onClick={() => setQuestion('leave')}>
          {t(kind === 'channel' ? 'leaveChannel' : 'leaveGroup')}
        </Button>
      )}
      {canEnd && canManage && (
        <Button data-tone="danger" icon={<ArchiveX />} onClick={() => setQuestion('archive')}>
          {t('archiveForAll')}
        </Button>
      )}
      {question && (
        <ConfirmDialog
          danger
          title={t(QUESTIONS[question].title)}
          lead={t(QUESTIONS[question].lead)}
          confirm={t(question)}
          busy={engine.busy}
          onConfirm={confirm}
          onClose={() => setQuestion(null)}
        />
      )}
    </div>
  );
}
