/*
 * Lists the files attached to a task and lets members download, remove or add them, according to
 * their permissions. A picked file is checked for size, then hashed, uploaded and attached within
 * a single write, so one busy state and one error cover the whole chain. The idempotency key for
 * the upload comes from useStepKeys and is dropped when the write has succeeded. Links to outside
 * drives are added below when integrations are on.
 */
import { Download, FileText, Paperclip, X } from 'lucide-react';
import { useState } from 'react';
import { fitsSizeLimit, MAX_ATTACHMENT_BYTES } from '#contracts/uploads.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { uploadBodyOf } from '#core/browser/files.ts';
import { sha256Hex } from '#core/browser/sha256.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton } from '#core/kit/overlay/buttons.tsx';
import { formatByteSize } from '#rules/texts/formats.ts';
import { showFailureToast } from '#work/actions/work-toast.tsx';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { type TaskPartProps, useTaskWriter } from '#work/panel/use-task-writer.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskDriveLinks } from './task-integrations.tsx';
import { TaskSection } from './task-section.tsx';

export function TaskFiles({ integrations, ...part }: TaskPartProps & { integrations: boolean }) {
  const { id: taskId, attachments } = part.task;
  const { w, language } = useWorkText();
  const { updateTask, uploadFiles, files } = useWorkPermissions();
  const { api, write, busy, error } = useTaskWriter(part);
  // Keys are kept per task, so the same file added to another task gets a key of its own.
  const { keyFor, forget } = useStepKeys(`task/${taskId}/files`);
  const [isRefused, setRefused] = useState(false);
  // One file at a time: of the files handed over, the first is taken.
  const picker = useFilePicker({ onFiles: ([file]) => attach(file) });
  const canUpload = updateTask && uploadFiles;

  function attach(file: File) {
    const fits = fitsSizeLimit(file, MAX_ATTACHMENT_BYTES);
    // Set on each attempt, so a file that fits also clears the refusal left by an earlier one. A
    // file that is too large never reaches the writer.
    setRefused(!fits);
    if (!fits) return;
    void write(async () => {
      // Kept until the file is attached too: a second try must not store it twice.
      const key = keyFor(file.name, await sha256Hex(file));
      const body = await uploadBodyOf(file);
      const { id } = await api.uploadFile({ ...body, classification: 'internal' }, { key });
      // Uploading only stores the file; this second call ties it to the task. If it fails, trying
      // the same name and content again finds the same key.
      await api.attach(taskId, id);
    }, forget);
  }

  // An empty section is still shown to a member who can upload or when drive links are on, as
  // there is something to do in it.
  if (attachments.length === 0 && !canUpload && !integrations) return null;
  const action = canUpload && (
    <Button size="sm" variant="ghost" icon={<Paperclip />} disabled={busy} onClick={picker.open}>
      {w('wkAttach')}
    </Button>
  );

  // A size refusal takes precedence over the writer's error, since it concerns the latest file
  // chosen. Downloading depends on the right to files and removing on the right to update the
  // task, so either button can appear without the other.
  return (
    <TaskSection title={w('wkFiles')} count={attachments.length} action={action}>
      {picker.input}
      <ul ref={keepFocusInList} className="wk-items">
        {attachments.map(({ id, file_id, name, size_bytes }) => (
          <li key={id}>
            <FileText />
            <span className="wk-item-name">
              <bdi>{name}</bdi>
            </span>
            <small dir="ltr">{formatByteSize(size_bytes, language)}</small>
            {files && (
              <IconButton
                size="sm"
                label={`${w('download')}: ${name}`}
                icon={<Download />}
                onClick={() => api.download(file_id, name).catch(showFailureToast)}
              />
            )}
            {updateTask && (
              <IconButton
                size="sm"
                label={`${w('remove')}: ${name}`}
                icon={<X />}
                disabled={busy}
                onClick={() => write(() => api.detach(taskId, id))}
              />
            )}
          </li>
        ))}
      </ul>
      <InlineError error={isRefused ? { message: w('fileTooLarge') } : error} />
      {integrations && <TaskDriveLinks taskId={taskId} />}
    </TaskSection>
  );
}
