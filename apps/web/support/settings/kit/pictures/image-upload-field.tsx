import { Image } from 'lucide-react';
import { useEffect, useState } from 'react';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useImageObjectUrl } from '#support/parts/image-urls.ts';
import { FieldProblem, SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { type ImageUpload, useImageUpload } from './use-image-upload.ts';

const PATIENCE_MS = 4000;

interface ImageUploadFieldProps {
  label: string;
  hint?: string;
  imageUrl: string | null;
  disabled?: boolean;
  onUpload: ImageUpload;
  onRemove(): Promise<unknown>;
}

export function ImageUploadField(props: ImageUploadFieldProps) {
  const { label, hint, imageUrl, onUpload, onRemove } = props;
  const { sa } = useSupportAdminText();
  const { input, open, problem, action } = useImageUpload(onUpload, sa('imageSaved'));
  const { picture, isOverdue, markBroken } = useThumbnail(imageUrl);
  const disabled = props.disabled || action.busy !== null;
  const choose = sa(imageUrl ? 'imageReplace' : 'imageUpload');
  return (
    <div className="sups-image-field">
      <span className="sups-thumbnail">
        {picture ? <img src={picture} alt="" onError={markBroken} /> : <Image />}
      </span>
      <div className="sups-field">
        <b>{label}</b>
        {hint && <small className="app-note">{hint}</small>}
        {!imageUrl && <small className="app-note">{sa('imageNone')}</small>}
        {isOverdue && <small className="app-note">{sa('imageNotShown')}</small>}
        <div className="sups-inline">
          <SecondaryButton
            size="sm"
            disabled={disabled}
            aria-label={sa('itemAction', { action: choose, name: label })}
            onClick={open}
          >
            {action.busy === 'upload' ? sa('imageUploading') : choose}
          </SecondaryButton>
          {imageUrl && (
            <Button
              size="sm"
              disabled={disabled}
              aria-label={sa('itemAction', { action: sa('remove'), name: label })}
              onClick={() => action.run('remove', onRemove, sa('imageRemoved'))}
            >
              {sa(action.busy === 'remove' ? 'working' : 'remove')}
            </Button>
          )}
        </div>
        <FieldProblem message={problem} />
        <SettingsErrorLine error={action.error} />
        <SettingsNotice message={action.notice} />
        {input}
      </div>
    </div>
  );
}

function useThumbnail(imageUrl: string | null) {
  const objectUrl = useImageObjectUrl(imageUrl);
  const [broken, setBroken] = useState<string | null>(null);
  const [awaitedUrl, setAwaitedUrl] = useState<string | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setAwaitedUrl(imageUrl), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [imageUrl]);
  const picture = objectUrl === broken ? null : objectUrl;
  const isOverdue = imageUrl !== null && awaitedUrl === imageUrl && !picture;
  return { picture, isOverdue, markBroken: () => setBroken(objectUrl) };
}
