/*
 * Shows who the chat is with, the open thread's name and the voice button. The name can be swapped
 * for a small form, which hands the trimmed title to the caller and closes only once the caller
 * reports it as saved.
 */
import { Pencil } from 'lucide-react';
import { useState } from 'react';
import { AssistantAvatar } from '#assistant/assistant-avatar.tsx';
import { useAssistantText } from '#assistant/assistant-texts.ts';
import { threadTitle } from '#assistant/threads/use-thread-list.ts';
import type { AssistantThread } from '#contracts/assistant/assistant.ts';
import { MAX_THREAD_TITLE_LENGTH } from '#contracts/assistant/assistant-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { rescueFocus } from '#core/kit/layers/use-focus-rescue.ts';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AgentVoiceButton } from './agent-voice-button.tsx';

/** True when the title was saved. */
type Rename = (threadId: string, title: string) => Promise<boolean>;

interface ChatHeadProps {
  compact: boolean;
  partner: string | undefined;
  partnerId: string | undefined;
  /**
   * Undefined leaves out the name line, as happens in the compact chat and while no thread is
   * known.
   */
  thread: AssistantThread | undefined;
  hasVoice: boolean;
  onRename: Rename;
}

export function ChatHead({
  compact,
  partner,
  partnerId,
  thread,
  hasVoice,
  onRename,
}: ChatHeadProps) {
  const { z } = useAssistantText();
  const { organizationId } = useWorkspace();
  return (
    // A call's buttons take each other's place.
    <header ref={rescueFocus} className="ai-chat-head">
      <AssistantAvatar size={compact ? 32 : 36} employee={partner} />
      <div className="ai-chat-title">
        <h1>
          <bdi data-page-title="">{partner ?? z('ailune')}</bdi>{' '}
          <Chip tone="purple">{z('aiBadge')}</Chip>
        </h1>
        {partner && (
          <p className="app-note">
            {z('talkingTo', { name: partner })} · {z('employeeChat')}
          </p>
        )}
        {thread && <ThreadName key={thread.id} thread={thread} onRename={onRename} />}
      </div>
      <AgentVoiceButton organizationId={organizationId} agentId={partnerId} available={hasVoice} />
    </header>
  );
}

/**
 * The head keys this by thread id, so switching threads remounts it: a half-done rename is dropped
 * instead of being saved to the next thread.
 */
function ThreadName({ thread, onRename }: { thread: AssistantThread; onRename: Rename }) {
  const { z } = useAssistantText();
  const [isRenaming, setRenaming] = useState(false);
  if (isRenaming)
    return <RenameForm thread={thread} onRename={onRename} onClose={() => setRenaming(false)} />;
  // A thread with a slot gets no pencil, and thereby no way into the form.
  return (
    <div className="ai-thread-name">
      <bdi>{threadTitle(thread, z)}</bdi>
      {!thread.slot && (
        <IconButton
          size="sm"
          label={z('rename')}
          icon={<Pencil />}
          onClick={() => setRenaming(true)}
        />
      )}
    </div>
  );
}

function RenameForm({
  thread,
  onRename,
  onClose,
}: {
  thread: AssistantThread;
  onRename: Rename;
  onClose(): void;
}) {
  const { z } = useAssistantText();
  // Starts from the stored title, not from what threadTitle displays. That one is given the
  // translator, and a translated wording must not end up saved as a title.
  const [title, setTitle] = useState(thread.title);
  const [isSaving, setSaving] = useState(false);
  // Compared untrimmed, so "Oak " against "Oak" already counts as a change, although saving would
  // trim it away.
  useQuestionBeforeClosing(title !== thread.title);
  useEscape(onClose, 'menu');
  return (
    <form
      className="ai-thread-name"
      onSubmit={async (event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        // Set before the wait: the field turns read-only and the submit button is disabled, which
        // also stops Enter from submitting a second time.
        setSaving(true);
        // False unlocks the form with the typed title still in it. onRename has to resolve on
        // failure, since a rejection would skip both branches and leave the form locked.
        if (await onRename(thread.id, title.trim())) onClose();
        else setSaving(false);
      }}
    >
      <TextInput
        autoFocus
        className="app-input-sm"
        dir="auto"
        aria-label={z('rename')}
        maxLength={MAX_THREAD_TITLE_LENGTH}
        readOnly={isSaving}
        value={title}
        onChange={setTitle}
      />
      <SecondaryButton size="sm" type="submit" disabled={isSaving || !title.trim()}>
        {z('renameSave')}
      </SecondaryButton>
      <Button size="sm" variant="ghost" onClick={onClose}>
        {z('cancel')}
      </Button>
    </form>
  );
}
