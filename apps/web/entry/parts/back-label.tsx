import { useFirstStepsText } from '#entry/first-steps-texts.ts';

export function BackLabel() {
  const { t, language } = useFirstStepsText();
  return (
    <>
      <span aria-hidden="true">{language === 'ar' ? '→ ' : '← '}</span>
      {t('back')}
    </>
  );
}
