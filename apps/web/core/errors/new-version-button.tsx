import { FAILURE_TEXTS } from '#core/routes/failure-texts.ts';
import { openNewVersion } from '#core/routes/new-version.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import '#core/kit/overlay/buttons.css';

/** Beside a failure that only the new version puts right. */
export function NewVersionButton() {
  const t = useTexts(FAILURE_TEXTS);
  // Plain: the office's engine takes its words for failures from here, and no components.
  return (
    <button type="button" className="vk-btn vk-btn-secondary vk-btn-sm" onClick={openNewVersion}>
      {t('openNewVersion')}
    </button>
  );
}
