/*
 * The page around the design editor: it opens the design whose id is in the route and shows a
 * loading, failed, empty or open state. `useOpenedDesign` owns that state; its `reload` serves the
 * retry button, and its `open` goes down to the editor, which can thereby put another state of the
 * template in its own place.
 */
import { ArrowLeft } from 'lucide-react';
import type { ReactNode } from 'react';
import { Link, useLocation, useParams } from 'react-router';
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
  // Comes with the navigation and is null where the link gave no state. The type is only declared
  // here, not checked.
  const chosen: { templateId?: string | null } | null = useLocation().state;
  const { t } = useEditorText();
  const mailPath = useMailPath();
  const { opened, open, reload } = useOpenedDesign(kind, id, chosen?.templateId);
  // The id is encoded to stay one segment of the path: `a/b` becomes `a%2Fb`.
  const backPath = mailPath(
    kind === 'campaign' ? `campaigns/${encodeURIComponent(id)}` : 'templates',
  );
  const wayBack = (
    <Link className="vk-btn vk-btn-secondary" to={backPath}>
      <ArrowLeft className="vk-mirror" />
      {t(kind === 'campaign' ? 'bBackToCampaign' : 'bBackToTemplates')}
    </Link>
  );
  // The state decides which fields exist: `failure` belongs to a failed one and `saver` to an open
  // one, so neither can be read too early.
  switch (opened.state) {
    case 'loading':
      return <OverlayLoading label={t('loading')} />;
    case 'failed':
      return <LoadFailure failure={opened.failure} onRetry={reload} wayBack={wayBack} />;
    case 'none':
      return <EmptyState title={t('empty')} lead={t('bReadOnly')} action={wayBack} />;
    case 'open':
      return <DesignEditor kind={kind} saver={opened.saver} backPath={backPath} onOpen={open} />;
  }
}

/** A stored design that cannot be read is never shown as an empty one: that would be saved. */
function LoadFailure(props: { failure: unknown; onRetry(): void; wayBack: ReactNode }) {
  const { failure, onRetry, wayBack } = props;
  const { t, language } = useEditorText();
  // A `ZodError` means that data did arrive but did not fit its schema. It gets a text of its own
  // and no reference; other failures are described by `describeApiError`.
  const isUnreadable = failure instanceof ZodError;
  const { message, reference } = isUnreadable
    ? { message: t('bUnreadable') }
    : describeApiError(failure, language);
  return (
    <OverlayErrorState
      title={t('bLoadFailed')}
      lead={message}
      reference={reference}
      action={
        <div className="app-ways-on">
          <PrimaryButton onClick={onRetry}>{t('retry')}</PrimaryButton>
          {wayBack}
        </div>
      }
    />
  );
}
