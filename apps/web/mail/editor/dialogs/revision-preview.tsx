/*
 * Shows one revision with its subject and a rendered picture, and restores it after a
 * confirmation. Two loads follow each other: the revision's content comes first, then that content
 * is sent to be rendered. The restore dialog is independent of the picture, so a picture that
 * fails does not block restoring. After a restore the caller receives the template from the
 * answer.
 */
import { useState } from 'react';
import type { MailTemplate, TemplateRevisionDetail } from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { previewDesign } from '#mail/kit/preview/design-preview.ts';
import { DesignPreviewFrame } from './design-preview-frame.tsx';
import { useDialogText } from './dialog-texts.ts';
import { useDialogsApi } from './dialogs-api.ts';

interface RevisionPreviewProps {
  templateId: string;
  revision: number;
  isRestorable: boolean;
  onRestored(template: MailTemplate, revision: number): void;
}

/**
 * isRestorable is taken out here because the rest of the props is spread into RestoreDialog, which
 * does not accept it.
 */
export function RevisionPreview({ isRestorable, ...props }: RevisionPreviewProps) {
  const { t } = useDialogText();
  const api = useDialogsApi();
  const { templateId, revision } = props;
  const [isAsking, setAsking] = useState(false);
  // The number is turned into a string because it becomes part of the call's path.
  const detail = useResource(
    () => api.revision(templateId, String(revision)),
    [api, templateId, revision],
  );
  return (
    <section aria-label={t('stHistoryPreview')}>
      <ResourceView resource={detail}>
        {(loaded) => (
          <>
            <div className="mail-history-subject">
              <span>
                {t('bSubject')}: <bdi>{loaded.subject || '—'}</bdi>
              </span>
              <PrimaryButton size="sm" disabled={!isRestorable} onClick={() => setAsking(true)}>
                {t('stRestore')}
              </PrimaryButton>
            </div>
            <RevisionPicture revision={loaded} />
          </>
        )}
      </ResourceView>
      {isAsking && <RestoreDialog {...props} onClose={() => setAsking(false)} />}
    </section>
  );
}

function RevisionPicture({ revision }: { revision: TemplateRevisionDetail }) {
  const { t } = useDialogText();
  const { organizationId } = useWorkspace();
  // Runs again when another revision object arrives, since everything that is rendered comes from
  // that object.
  const picture = useResource(() => {
    // The default covers a revision that has no html at all.
    const { mode, document, html = '', subject, preheader } = revision;
    // Direction is a setting of the document, so a revision without a document is drawn left to
    // right.
    const direction = document?.settings.direction ?? 'ltr';
    return previewDesign(organizationId, {
      mode,
      document,
      html,
      subject,
      preheader,
      direction,
    });
  }, [organizationId, revision]);
  // Handled ahead of ResourceView so that the wait has its own rendering message; the other states
  // go on to it.
  if (picture.state === 'loading') return <p role="status">{t('bPreviewLoading')}</p>;
  return (
    <ResourceView resource={picture}>
      {({ html }) => (
        <DesignPreviewFrame html={html} device="desktop" title={t('stHistoryPreview')} />
      )}
    </ResourceView>
  );
}

/**
 * The same props without isRestorable: once the question is open, the button has already settled
 * that.
 */
type RestoreDialogProps = Omit<RevisionPreviewProps, 'isRestorable'> & { onClose(): void };

function RestoreDialog({ templateId, revision, onRestored, onClose }: RestoreDialogProps) {
  const { t } = useDialogText();
  const api = useDialogsApi();
  const { run, busy, error } = useAction();

  // Called with the template that the restore call answers with. Until then the dialog stays open,
  // so an error can be shown in it.
  function close(template: MailTemplate) {
    onClose();
    // The number is that of the revision that was restored from, not the one the template has now.
    onRestored(template, revision);
  }

  return (
    <ConfirmDialog
      title={t('stRestore')}
      lead={t('stRestoreConfirm', { n: revision })}
      confirm={t('stRestore')}
      onConfirm={() => void run(() => api.restore(templateId, String(revision)), { onDone: close })}
      {...{ busy, error, onClose }}
    />
  );
}
