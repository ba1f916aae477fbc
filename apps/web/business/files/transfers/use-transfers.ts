import { useState } from 'react';
import {
  findUploadProblem,
  MAX_FILES_PER_UPLOAD,
  type UploadProblem,
  unfitFiles,
} from '#business/files/file-rules.ts';
import { filesApi } from '#business/files/files-api.ts';
import { useFilesText } from '#business/files/files-texts.ts';
import type { CompanyFile } from '#contracts/files/files.ts';
import { useAction } from '#core/async/use-action.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { UnreadableFile } from '#core/browser/file-bytes.ts';
import { saveAnswer, uploadBodyOf } from '#core/browser/files.ts';
import { sha256Hex } from '#core/browser/sha256.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { isolateText } from '#rules/texts/bidi.ts';

export type Transfers = ReturnType<typeof useTransfers>;

/** Uploads into the open folder, and downloads, with one line for what went wrong. */
export function useTransfers(folderId: string | undefined, onUploaded: () => void) {
  const { organizationId, membership } = useWorkspace();
  const api = filesApi(organizationId);
  const runner = useAction();
  const stepKeys = useStepKeys('files/upload');
  const [problem, setProblem] = useState<UploadProblem | null>(null);
  const [unfit, setUnfit] = useState<string[]>([]);
  const [progress, setProgress] = useState<{ done: number; total: number } | null>(null);
  const picker = useFilePicker({ multiple: true, onFiles: upload });

  async function upload(files: File[]) {
    const found = findUploadProblem(files);
    runner.clear();
    setProblem(found);
    // Of a single one everybody knows which it is.
    setUnfit(files.length > 1 ? unfitFiles(files).map(({ name }) => isolateText(name)) : []);
    if (found || files.length === 0) return;
    await runner.run(() => sendInTurn(files), { onDone: stepKeys.forget });
    setProgress(null);
    // Also after a failure: the files before it have arrived.
    onUploaded();
  }

  async function sendInTurn(files: File[]) {
    let unreadable: UnreadableFile | undefined;
    for (const [index, file] of files.entries()) {
      setProgress({ done: index + 1, total: files.length });
      try {
        await send(file);
      } catch (failure) {
        // A folder among them keeps no other file from arriving.
        if (!(failure instanceof UnreadableFile)) throw failure;
        unreadable ??= failure;
      }
    }
    if (unreadable) throw unreadable;
  }

  async function send(file: File) {
    // Kept until all have arrived: after a failure the same files are chosen again. By content:
    // two files from different folders can share name, size and date.
    const key = stepKeys.keyFor(file.name, await sha256Hex(file), folderId);
    await api.upload({ ...(await uploadBodyOf(file)), folderId }, { key });
  }

  function download({ id, name }: CompanyFile) {
    setProblem(null);
    void runner.run(async () => saveAnswer(await api.download(id), name));
  }

  return {
    mayCreate: membership.permissions.includes('files.create'),
    busy: runner.busy || progress !== null,
    error: useWordedProblem(problem, unfit) ?? runner.error,
    progress,
    picker,
    upload,
    download,
  };
}

function useWordedProblem(problem: UploadProblem | null, unfit: readonly string[]) {
  const f = useFilesText();
  const messages = {
    tooMany: f('flTooMany', { n: MAX_FILES_PER_UPLOAD }),
    wrongSize: [f('fileTooLarge'), unfit.join(' · ')].join(' ').trim(),
  };
  return problem && { message: messages[problem] };
}
