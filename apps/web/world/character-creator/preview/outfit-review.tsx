/*
 * Lets a person choose a model file, checks it and shows it with controls for its sides and
 * animations. Each choice makes a new run, which reads the file, checks its content, opens a stage
 * and loads the model. What the run finds is kept in state: the digest appears first, and the
 * model then enables the controls.
 */
import { useCallback, useState } from 'react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Stage } from '#world/character-creator/stage.ts';
import { checkSelfContained, readOutfitFile } from './outfit-file.ts';
import { type ReviewedModel, showForReview } from './review-scene.ts';
import { SIDE_ANGLES } from './thumbnail-shot.ts';
import { type PreviewRun, usePreviewRun } from './use-preview-run.ts';

const SIDES = [
  { label: 'أمام', alpha: SIDE_ANGLES.front },
  { label: 'خلف', alpha: SIDE_ANGLES.back },
  { label: 'يسار', alpha: SIDE_ANGLES.left },
  { label: 'يمين', alpha: SIDE_ANGLES.right },
];

/** For those who make outfits: checks a model file from their disk and shows it. Arabic only. */
export function LocalOutfitReview({ sha256 }: { sha256: string | null }) {
  const [file, setFile] = useState<File>();
  const { host, error, digest, model } = useReview(file, sha256);
  return (
    <section className="vk-app outfit-review" aria-label="معاينة الطقم" lang="ar" dir="rtl">
      <div className="outfit-review-controls">
        <h1>مراجعة الطقم الكامل — ملف محلي</h1>
        <label>
          اختر ملف GLB
          <input type="file" accept=".glb" onChange={({ target }) => setFile(target.files?.[0])} />
        </label>
        {digest && <p className="vk-note" dir="ltr">{`SHA256: ${digest}`}</p>}
        {error !== null && (
          <p className="avatar-preview-error" role="alert" dir="ltr" data-preview-error={error}>
            {error}
          </p>
        )}
        <ModelControls model={model} />
        <p className="vk-note">
          اسحب للدوران واستعمل عجلة الماوس للتقريب. اختر الحركة ثم أوقفها للمراجعة.
        </p>
      </div>
      <div ref={host} className="outfit-review-stage" />
    </section>
  );
}

/**
 * Joins the error and host of the run with what it found. Without a file there is no run, and the
 * findings of an earlier file are left out.
 */
function useReview(file: File | undefined, sha256: string | null) {
  const [found, setFound] = useState<{ digest?: string; model?: ReviewedModel }>({});
  const review = useCallback<PreviewRun>(
    async (host, signal) => {
      // Drops the former model at once, so the controls are disabled while the next file is read.
      setFound({});
      if (!file) return;
      const { bytes, digest } = await readOutfitFile(file, sha256);
      // Reading may outlast the run. An aborted one must neither overwrite the findings of its
      // successor nor open a stage.
      if (signal.aborted) return;
      // Set before the content check, so a file refused for its content still shows its digest. A
      // digest that differs from the expected one throws earlier and is not shown.
      setFound({ digest });
      checkSelfContained(bytes);
      const stage = new Stage(host);
      // Has to precede the loading, during which the run may be aborted.
      signal.addEventListener('abort', () => stage.dispose());
      stage.canvas.ariaLabel = file.name;
      const model = await showForReview(stage, bytes);
      if (!signal.aborted) setFound({ digest, model });
    },
    [file, sha256],
  );
  return { ...usePreviewRun(file ? review : null), ...(file && found) };
}

/**
 * A disabled fieldset disables all buttons in it, so none can be pressed before there is a model.
 * The animation buttons come from the model itself.
 */
function ModelControls({ model }: { model: ReviewedModel | undefined }) {
  return (
    <>
      <fieldset disabled={!model}>
        {SIDES.map(({ label, alpha }) => (
          <SecondaryButton key={label} onClick={() => model?.turnTo(alpha)}>
            {label}
          </SecondaryButton>
        ))}
      </fieldset>
      <fieldset disabled={!model}>
        <SecondaryButton onClick={model?.showBindPose}>وضعية الربط</SecondaryButton>
        <SecondaryButton onClick={model?.pause}>إيقاف الحركة</SecondaryButton>
        {model?.animations.map(({ id, label, play }) => (
          <SecondaryButton key={id} onClick={play}>
            {label}
          </SecondaryButton>
        ))}
      </fieldset>
    </>
  );
}
