import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { FAILURE_TEXTS } from './failure-texts.ts';
import { openNewVersion } from './new-version.ts';

/** Beside a failure that only the new version puts right. */
export function NewVersionButton() {
  const t = useTexts(FAILURE_TEXTS);
  return (
    <SecondaryButton size="sm" onClick={openNewVersion}>
      {t('openNewVersion')}
    </SecondaryButton>
  );
}
