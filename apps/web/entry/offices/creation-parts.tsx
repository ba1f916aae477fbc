import { ErrorLine } from '#core/errors/errors.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { LONGEST_OFFICE_NAME } from './template-rules.ts';
import type { OfficeCreation } from './use-office-creation.ts';

export const SHORTEST_OFFICE_NAME = 2;

const STATE_LINES = {
  loading: 'loading',
  noTemplates: 'noTemplates',
  unavailable: 'worldCreateUnavailable',
} as const;

export function OfficeNameField({ creation }: { creation: OfficeCreation }) {
  const { t } = useFirstStepsText();
  return (
    <Field label={t('worldName')}>
      <TextInput
        required
        minLength={SHORTEST_OFFICE_NAME}
        maxLength={LONGEST_OFFICE_NAME}
        value={creation.name}
        onChange={creation.setName}
      />
    </Field>
  );
}

/** Why there is no form, or what went wrong with it. */
export function CreationStatus({
  creation: { state, offer, error },
}: {
  creation: OfficeCreation;
}) {
  const { t } = useFirstStepsText();
  if (state === 'ready') return <ErrorLine error={error} />;
  if (offer.error) {
    return (
      <>
        <ErrorLine error={offer.error} />
        <SecondaryButton block onClick={offer.reload}>
          {t('retry')}
        </SecondaryButton>
      </>
    );
  }
  return (
    <p className="app-lead" role="status">
      {t(STATE_LINES[state])}
    </p>
  );
}
