import { AUTOMATION_TEXTS, useAutomationText } from '#mail/automations/automation-texts.ts';

/** The service tells why by a code. */
export function useRunError() {
  const { t } = useAutomationText();
  return (code: string) => {
    const key = `runError_${code}`;
    return AUTOMATION_TEXTS.has(key) ? t(key) : t('runError_STEP_FAILED');
  };
}
