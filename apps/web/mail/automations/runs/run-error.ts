import { AUTOMATION_TEXTS, useAutomationText } from '#mail/automations/automation-texts.ts';

/** The service tells why by a code. */
export function useRunError() {
  const { t } = useAutomationText();
  return (code: string) => {
    const keys = [`runError_${code}`, `undelivered_${code}`];
    return t(keys.find((key) => AUTOMATION_TEXTS.has(key)) ?? 'runError_STEP_FAILED');
  };
}
