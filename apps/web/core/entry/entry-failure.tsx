import { describeApiError, ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { EntryLayout } from './entry-layout.tsx';
import { useEntryText } from './entry-texts.ts';

/** The whole page, when it has nothing to show without the answer that failed. */
export function EntryFailure({ failure }: { failure: unknown }) {
  const { t, language } = useEntryText();
  return (
    <EntryLayout title={t('appName')}>
      <ErrorLine error={describeApiError(failure, language)} />
      <PrimaryButton block onClick={() => location.reload()}>
        {t('retry')}
      </PrimaryButton>
    </EntryLayout>
  );
}
