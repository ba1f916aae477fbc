import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { FieldProblem, SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import type { useImageUpload } from './use-image-upload.ts';

interface PictureButtonsProps {
  upload: ReturnType<typeof useImageUpload>;
  hasPicture: boolean;
  disabled?: boolean;
  title?: string;
  /** Each names the thing whose picture it is, for those who hear the page. */
  chooseLabel: string;
  removeLabel: string;
  removedText: string;
  onRemove(): Promise<unknown>;
}

/** Choose or replace a picture, remove it, and below it what came of that. */
export function PictureButtons(props: PictureButtonsProps) {
  const { upload, hasPicture, title } = props;
  const { input, open, problem, action } = upload;
  const { sa } = useSupportAdminText();
  const disabled = props.disabled || action.busy;
  const choose = hasPicture ? 'imageReplace' : 'imageUpload';
  return (
    <>
      <div className="sups-inline">
        <SecondaryButton
          {...{ title, disabled }}
          size="sm"
          aria-label={props.chooseLabel}
          onClick={open}
        >
          {sa(action.busyKey === 'upload' ? 'imageUploading' : choose)}
        </SecondaryButton>
        {hasPicture && (
          <Button
            size="sm"
            disabled={disabled}
            aria-label={props.removeLabel}
            onClick={() => action.run(props.onRemove, { key: 'remove', notice: props.removedText })}
          >
            {sa(action.busyKey === 'remove' ? 'working' : 'remove')}
          </Button>
        )}
      </div>
      <FieldProblem message={problem} />
      <SettingsErrorLine error={action.error} />
      <SettingsNotice message={action.notice} />
      {input}
    </>
  );
}
