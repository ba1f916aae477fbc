/*
 * Lists the saved revisions of a template next to a preview of one of them, from which it can be
 * restored. The list is loaded once per template, and a click stores a revision number that picks
 * the entry to show. Whether an entry counts as current is worked out from the template passed in,
 * and that decides both its chip and whether its restore button is enabled.
 */
import { useState } from 'react';
import type { MailTemplate, TemplateRevision } from '#contracts/mail/design/templates.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { useDialogText } from './dialog-texts.ts';
import { useDialogsApi } from './dialogs-api.ts';
import { RevisionPreview } from './revision-preview.tsx';
import './dialogs.css';

interface RevisionHistoryDrawerProps {
  template: MailTemplate;
  /**
   * Turns off restoring, while looking through the revisions still works.
   */
  readOnly: boolean;
  onRestored(template: MailTemplate, revision: number): void;
  onClose(): void;
}

export function RevisionHistoryDrawer(props: RevisionHistoryDrawerProps) {
  const { template, readOnly, onRestored, onClose } = props;
  const templateId = template.id;
  // Edits that saved themselves since stand in no revision: the last one can then be restored too.
  const isCurrent = ({ revision, createdAt }: TemplateRevision) =>
    revision === template.revision && Date.parse(createdAt) >= Date.parse(template.updatedAt);
  const { t } = useDialogText();
  const api = useDialogsApi();
  // Depends on the id and not on the template object, so a new object for the same template does
  // not load the list again.
  const history = useResource(() => api.revisions(templateId), [api, templateId]);
  // Undefined until the first click. Keeping the number, not the entry, lets the choice be found
  // again in a freshly loaded list.
  const [chosen, setChosen] = useState<number>();
  return (
    <Drawer
      size="xl"
      title={t('stHistoryTitle')}
      lead={t('stHistoryLead')}
      closeLabel={t('close')}
      onClose={onClose}
    >
      <ResourceView resource={history}>
        {({ items }) => {
          // Before any click nothing matches, so the first entry is shown. For an empty list that
          // is undefined as well, which leads to the line below.
          const shown = items.find(({ revision }) => revision === chosen) ?? items[0];
          if (!shown) return <p className="app-note">{t('stHistoryEmpty')}</p>;
          // The preview is keyed by revision, so choosing another one mounts it afresh and an open
          // restore question does not carry over. If the template is at revision 7, saved at
          // 10:00, but was updated at 10:05, entry 7 is not current and can be restored.
          return (
            <div className="mail-history">
              <ol>
                {items.map((item) => (
                  <li key={item.id}>
                    <button
                      type="button"
                      aria-current={item === shown || undefined}
                      onClick={() => setChosen(item.revision)}
                    >
                      <RevisionFacts item={item} isCurrent={isCurrent(item)} />
                    </button>
                  </li>
                ))}
              </ol>
              <RevisionPreview
                key={shown.revision}
                templateId={templateId}
                revision={shown.revision}
                isRestorable={!readOnly && !isCurrent(shown)}
                onRestored={onRestored}
              />
            </div>
          );
        }}
      </ResourceView>
    </Drawer>
  );
}

function RevisionFacts({ item, isCurrent }: { item: TemplateRevision; isCurrent: boolean }) {
  const { t, language } = useDialogText();
  const { revision, createdAt, savedBy, mode } = item;
  // A missing saver and an empty name are treated alike.
  const author = savedBy?.name ? t('stSavedBy', { name: savedBy.name }) : t('stSavedBySystem');
  return (
    <>
      <strong>{t('stRevision', { n: revision })}</strong>
      {isCurrent && <Chip tone="info">{t('stCurrent')}</Chip>}
      <span>{formatWorkDateTime(createdAt, language)}</span>
      <small>{mode === 'code' ? `${author} · ${t('stCodeRevision')}` : author}</small>
    </>
  );
}
