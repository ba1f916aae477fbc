/*
 * Lets somebody call off the planned closure of their account. It loads the privacy data, shows
 * the closing date with a button, and puts a confirmation in their place once `cancelClosure` has
 * succeeded. Cancelling also reloads the data.
 */
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { formatMediumDate } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

const TEXTS = defineTexts({
  accountCloses: ['Your account will be closed on {date}.', 'سيُغلق حسابك في {date}.'],
  keepAccount: ['Keep my account', 'الإبقاء على حسابي'],
  accountKept: ['Your account stays open.', 'سيبقى حسابك مفتوحًا.'],
});

/** Without a company there are no settings in which somebody could still keep their account. */
export function ClosingAccount() {
  const { t, language } = useTextsAndLanguage(TEXTS);
  const { data, reload } = useResource(() => productApi.auth.privacy(), []);
  const { run, busy, error, notice } = useAction({ afterSuccess: reload });
  const closure = data?.closure;
  // Has to come before the check of `closure`: after the reload there may be nothing left to
  // cancel, and the confirmation would vanish. Only the presence of `notice` counts, its text is
  // not shown.
  if (notice) {
    return (
      <div role="status">
        <Callout>{t('accountKept')}</Callout>
      </div>
    );
  }
  // Also covers the time before the data has arrived, when `closure` is undefined.
  if (!closure?.cancellable || closure.onHold) return null;
  return (
    <>
      <Callout tone="warning">
        {t('accountCloses', { date: formatMediumDate(closure.scheduledAt, language) })}
      </Callout>
      <ErrorLine error={error} />
      <SecondaryButton
        disabled={Boolean(busy)}
        onClick={() => run(productApi.auth.cancelClosure, { notice: 'kept' })}
      >
        {t('keepAccount')}
      </SecondaryButton>
    </>
  );
}
