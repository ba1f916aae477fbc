import { Image } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useImageObjectUrl } from '#support/parts/image-urls.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { PictureButtons } from './picture-buttons.tsx';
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
  const { label, hint, onUpload, onRemove } = props;
  const imageUrl = props.imageUrl ?? null;
  const { sa } = useSupportAdminText();
  const upload = useImageUpload(onUpload, sa('imageSaved'));
  const { picture, isOverdue, markBroken } = useThumbnail(imageUrl);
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
        <PictureButtons
          upload={upload}
          hasPicture={imageUrl !== null}
          disabled={props.disabled}
          chooseLabel={sa('itemAction', { action: choose, name: label })}
          removeLabel={sa('itemAction', { action: sa('remove'), name: label })}
          removedText={sa('imageRemoved')}
          onRemove={onRemove}
        />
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
