/*
 * Uploads a picture to the library together with its alt text. Unlike ImageDrop, choosing a file
 * sends nothing yet: file and text wait here until the form is sent, and the parent is told
 * through onStored once the picture is in.
 */
import { Upload } from 'lucide-react';
import { MAX_ALT_TEXT_LENGTH } from '#contracts/mail/mail-limits.ts';
import { ACCEPTED_IMAGE_TYPES } from '#contracts/mail/settings/media.ts';
import { useFilePicker } from '#core/kit/files/use-file-picker.tsx';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useMailText } from '#mail/mail-texts.ts';
import { MEDIA_TEXTS } from './media-texts.ts';
import { useMediaUpload } from './use-media-upload.ts';

export function MediaUploadForm({ onStored }: { onStored(): void }) {
  const { t } = useMailText(MEDIA_TEXTS);
  // Undefined means that no file is chosen, which also turns off the upload button.
  const [file, setFile] = useKeptState<File>('mail-media/file');
  const [altText, setAltText] = useKeptText('mail-media/alt');
  // Depends on the file alone; alt text typed without a file raises no question.
  useQuestionBeforeClosing(file !== undefined, 'mail-media/file');
  const { upload, busy, error } = useMediaUpload();
  const picker = useFilePicker({
    accept: ACCEPTED_IMAGE_TYPES.join(),
    label: t('imageFile'),
    onFiles: ([chosen]) => setFile(chosen),
  });

  // The fields are emptied after the upload has given a result, so a failed one leaves the file
  // and the text in place for another try. onStored comes last and lets the library reload its
  // list. The check for a file also narrows the type for upload.
  async function submit() {
    if (!file || !(await upload(file, altText))) return;
    setFile(undefined);
    setAltText(undefined);
    onStored();
  }

  // The file name sits in a bdi element, so a Latin name does not upset the order of an Arabic
  // line.
  return (
    <Form busy={busy} className="mail-media-upload" onSend={submit}>
      <FieldGroup label={t('imageFile')}>
        <span className="mail-media-choice">
          {picker.input}
          <SecondaryButton onClick={picker.open}>{t('chooseImage')}</SecondaryButton>
          <bdi>{file?.name ?? t('noFileChosen')}</bdi>
        </span>
      </FieldGroup>
      <Field label={t('altText')}>
        <TextInput
          dir="auto"
          maxLength={MAX_ALT_TEXT_LENGTH}
          placeholder={t('altTextPlaceholder')}
          value={altText}
          onChange={setAltText}
        />
      </Field>
      <SecondaryButton type="submit" icon={<Upload />} disabled={!file || busy}>
        {t(busy ? 'uploading' : 'uploadImage')}
      </SecondaryButton>
      <InlineError error={error} />
    </Form>
  );
}
