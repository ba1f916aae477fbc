import { type ReactNode, useEffect, useRef } from 'react';
import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useImportText } from '#mail/audience/import/import-texts.ts';

interface ImportStepSectionProps {
  number: number;
  /** The number of the step at which the member is. */
  current: number;
  title: string;
  /** What was decided, once the step is done. */
  summary?: ReactNode;
  onChange?(): void;
  children: ReactNode;
}

export function ImportStepSection(props: ImportStepSectionProps) {
  const { number, current, title, summary, onChange, children } = props;
  const { t } = useImportText();
  const section = useRef<HTMLElement>(null);
  const isActive = number === current;
  // The button that led here has gone, and the focus with it.
  useEffect(() => {
    if (isActive && isFocusLost()) focusHeading(section.current);
  }, [isActive]);
  return (
    <section
      ref={section}
      className="app-card mail-stack mail-import-step"
      data-locked={number > current || undefined}
      aria-current={isActive ? 'step' : undefined}
    >
      <header>
        <span className="mail-import-number" aria-hidden="true">
          {number}
        </span>
        <h2>{title}</h2>
        {number < current && (
          <>
            <span className="app-note">{summary}</span>
            <SecondaryButton size="sm" aria-label={`${t('change')}: ${title}`} onClick={onChange}>
              {t('change')}
            </SecondaryButton>
          </>
        )}
      </header>
      {isActive && children}
    </section>
  );
}
