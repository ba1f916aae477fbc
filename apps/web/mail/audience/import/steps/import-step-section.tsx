import { type ReactNode, useEffect, useRef } from 'react';
import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';

interface ImportStepSectionProps {
  number: number;
  title: string;
  standing: 'done' | 'active' | 'locked';
  /** What was decided, once the step is done. */
  summary?: ReactNode;
  onChange?(): void;
  children: ReactNode;
}

export function ImportStepSection(props: ImportStepSectionProps) {
  const { number, title, standing, summary, onChange, children } = props;
  const { t } = useImportText();
  const section = useRef<HTMLElement>(null);
  // The button that led here has gone, and the focus with it.
  useEffect(() => {
    if (standing === 'active' && isFocusLost()) focusHeading(section.current);
  }, [standing]);
  return (
    <section
      ref={section}
      className="app-card mail-stack mail-import-step"
      data-standing={standing}
      aria-current={standing === 'active' ? 'step' : undefined}
    >
      <header>
        <span className="mail-import-number" aria-hidden="true">
          {number}
        </span>
        <h2>{title}</h2>
        {standing === 'done' && (
          <>
            <span className="app-note">{summary}</span>
            <SecondaryButton size="sm" aria-label={`${t('change')}: ${title}`} onClick={onChange}>
              {t('change')}
            </SecondaryButton>
          </>
        )}
      </header>
      {standing === 'active' && children}
    </section>
  );
}
