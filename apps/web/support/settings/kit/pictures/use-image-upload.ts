import { useState } from 'react';
import { SUPPORT_PICTURE_TYPES } from '#contracts/support/support.ts';
import { readAsBase64 } from '#core/browser/files.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { checkImageFile } from '#support/settings/field-rules.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { type SettingsTextKey, useSupportAdminText } from '#support/settings/settings-texts.ts';

const PROBLEM_TEXTS = { type: 'imageBadType', empty: 'imageEmpty', size: 'imageTooLarge' } as const;

export type ImageUpload = (body: { mimeType: string; contentBase64: string }) => Promise<unknown>;

/** Draw `input` somewhere and call `open`. A refused file never reaches the service. */
export function useImageUpload(upload: ImageUpload, savedNotice: string) {
  const { sa } = useSupportAdminText();
  const action = useSettingsAction();
  const [problem, setProblem] = useState<SettingsTextKey | null>(null);
  const picker = useFilePicker({
    accept: SUPPORT_PICTURE_TYPES.join(),
    onFiles: ([file]) => send(file),
  });

  async function send(file: File) {
    const refusal = checkImageFile(file);
    action.clear();
    setProblem(refusal && PROBLEM_TEXTS[refusal]);
    if (refusal) return;
    const contentBase64 = await readAsBase64(file).catch(() => null);
    if (contentBase64 === null) return setProblem('imageUnreadable');
    await action.run(() => upload({ mimeType: file.type, contentBase64 }), {
      key: 'upload',
      notice: savedNotice,
    });
  }

  function open() {
    setProblem(null);
    picker.open();
  }

  return { input: picker.input, open, problem: problem && sa(problem), action };
}
