/*
 * Offers switches for reduced motion and automatic contrast, which read and write the preferences
 * by field name, and a closing hint.
 */
import { PreferenceToggle } from '#world/settings/settings-controls.tsx';
import { useWorldText } from '#world/vocabulary/world-texts.ts';

export function AccessibilitySection() {
  const { t } = useWorldText();
  return (
    <>
      <PreferenceToggle field="reducedMotion" label="reducedMotion" hint="reducedMotionHint" />
      <PreferenceToggle field="autoContrast" label="autoContrastLabel" hint="autoContrastHint" />
      <p className="vk-note">{t('accessibilityMoreHint')}</p>
    </>
  );
}
