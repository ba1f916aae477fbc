/*
 * Looks up the default texts for blocks through `t` and returns the same object between renders
 * until `t` changes.
 */
import { useMemo } from 'react';
import type { DefaultCopy } from '#rules/mail/design/block-rules.ts';
import { useEditorText } from './editor-texts.ts';

export function useDefaultCopy(): DefaultCopy {
  const { t } = useEditorText();
  return useMemo(
    () => ({
      heading: t('bDefaultHeading'),
      paragraph: t('bDefaultParagraph'),
      button: t('bDefaultButton'),
      unsubscribe: t('bDefaultUnsubscribe'),
    }),
    [t],
  );
}
