import { type ReactNode, useState } from 'react';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';

interface MobileFoldProps {
  mobile: { hidden?: boolean | undefined } | undefined;
  isProtected: boolean;
  onHide(hidden: boolean): void;
  /** What else a phone may show differently. */
  children: ReactNode;
}

export function MobileFold({ mobile, isProtected, onHide, children }: MobileFoldProps) {
  const { t } = useEditorText();
  // Emptying the only entry must not fold away the field that is being typed in.
  const [startsOpen] = useState(mobile !== undefined);
  return (
    <details className="mail-more-fields" open={startsOpen}>
      <summary>{t('stMobile')}</summary>
      <small className="app-note">{t('stMobileHint')}</small>
      <CheckField
        label={t('stMobileHidden')}
        checked={mobile?.hidden === true}
        disabled={isProtected}
        onChange={onHide}
      />
      {isProtected && <small className="app-note">{t('stProtectedWhy')}</small>}
      {children}
    </details>
  );
}
