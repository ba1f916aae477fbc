import { useParams } from 'react-router';
import { ZodError } from 'zod';
import { describeApiError } from '#core/errors/errors.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayErrorState, OverlayLoading } from '#core/kit/overlay/states.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { DesignEditor } from './design-editor.tsx';
import { useEditorText } from './editor-texts.ts';
import { useOpenedDesign } from './saving/use-opened-design.ts';

export function DesignEditorPage({ kind }: { kind: 'campaign' | 'template' }) {
  const { id = '' } = useParams();
  const { t } = useEditorText();
  const mailPath = useMailPath();
  const { opened, open, reload } = useOpenedDesign(kind, id);
  switch (opened.state) {
    case 'loading':
      return <OverlayLoading label={t('loading')} />;
    case 'failed':
      return <LoadFailure failure={opened.failure} onRetry={reload} />;
    case 'none':
      return <EmptyState title={t('empty')} lead={t('bReadOnly')} />;
    case 'open': {
      const back = kind === 'campaign' ? `campaigns/${encodeURIComponent(id)}` : 'templates';
      return (
        <DesignEditor kind={kind} saver={opened.saver} backPath={mailPath(back)} onOpen={open} />
      );
    }
  }
}

/** A stored design that cannot be read is never shown as an empty one: that would be saved. */
function LoadFailure({ failure, onRetry }: { failure: unknown; onRetry(): void }) {
  const { t, language } = useEditorText();
  const isUnreadable = failure instanceof ZodError;
  const { message, reference } = isUnreadable
    ? { message: t('bUnreadable') }
    : describeApiError(failure, language);
  return (
    <OverlayErrorState
      title={t('bLoadFailed')}
      lead={message}
      reference={reference}
      action={<PrimaryButton onClick={onRetry}>{t('retry')}</PrimaryButton>}
    />
  );
}
