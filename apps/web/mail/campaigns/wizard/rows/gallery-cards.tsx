/*
 * Shows the gallery's ready-made designs as cards and creates a template from the one chosen. The
 * new template goes to `onCreated`, and what happens to the campaign is left to the caller.
 * Loading the gallery and creating a template fail separately: the first is shown by the resource
 * view, the second below the cards.
 */
import type { GalleryTemplate, MailTemplate } from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useChoicesApi } from '#mail/campaigns/wizard/use-choices.ts';
import { GalleryThumbnail } from '#mail/kit/preview/mail-template-thumbnail.tsx';
import { useTemplateText } from '#mail/templates/template-texts.ts';

interface GalleryCardsProps {
  campaignName: string;
  onCreated(template: MailTemplate): void;
}

/** A ready-made design becomes a template of the company's own. */
export function GalleryCards({ campaignName, onCreated }: GalleryCardsProps) {
  const { t, language, galleryCategory } = useTemplateText();
  const { organizationId } = useWorkspace();
  const api = useChoicesApi();
  // Without this permission the designs can still be looked at, but the cards have no button.
  const mayCreate = useMay()('marketing.create');
  const gallery = useResource(() => api.gallery(), [api]);
  // One action serves the whole gallery, so while a template is being created the buttons on the
  // other cards are disabled too.
  const { run, busy, error } = useAction();

  function copy(item: GalleryTemplate) {
    // Names the copy after campaign and design: "Spring" and a design called "Welcome" give
    // "Spring — Welcome".
    const name = `${campaignName} — ${item.name[language]}`;
    // The language is the one the page is shown in, so the template's name and its language match.
    // `as const` keeps the kind a literal instead of any string.
    const wish = { fromGallery: item.key, name, kind: 'marketing', language } as const;
    // `onCreated` runs with the created template only after success; a failure leaves the draft as
    // it was and shows up as `error`.
    void run(() => api.createTemplate(wish), { onDone: onCreated });
  }

  return (
    <>
      <ResourceView resource={gallery}>
        {({ items }) =>
          items.length === 0 ? (
            <p className="app-note">{t('galleryEmpty')}</p>
          ) : (
            <ul className="mail-campaign-gallery" aria-label={t('templatesGallery')}>
              {items.map((item) => (
                <li key={item.key} className="app-card">
                  <GalleryThumbnail organizationId={organizationId} design={item} />
                  <strong>{item.name[language]}</strong>
                  <span>{item.description[language]}</span>
                  <small className="app-note">{galleryCategory(item)}</small>
                  {mayCreate && (
                    <SecondaryButton
                      size="sm"
                      aria-label={`${t('useTemplate')}: ${item.name[language]}`}
                      disabled={busy}
                      onClick={() => copy(item)}
                    >
                      {t('useTemplate')}
                    </SecondaryButton>
                  )}
                </li>
              ))}
            </ul>
          )
        }
      </ResourceView>
      <InlineError error={error} />
    </>
  );
}
