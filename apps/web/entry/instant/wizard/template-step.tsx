/*
 * Shows the templates as cards, saves the one that is chosen and then opens the world. The list
 * comes from the store and is fetched here only if it is still empty. The chosen template is
 * worked out from the saved sandbox, so a visitor who returns finds the earlier choice marked.
 * Both the cards and the preview dialog go through the same choose function.
 */
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { EMPTY_TEMPLATE_KEY, type InstantTemplate } from '#contracts/accounts/instant.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { sandboxStore } from '#entry/instant/sandbox-store.ts';
import { InstantScene, SceneFigure } from '#entry/parts/instant-scene.tsx';
import { localName } from '#rules/texts/local-name.ts';
import { InstantFrame } from './instant-frame.tsx';
import type { PreviewDialogProps } from './preview-dialog.tsx';
import { EmptyOfficeCard, TemplateCard } from './template-card.tsx';
import './template-step.css';

// Dialogs come with the whole kit, which the first page can do without.
const PreviewDialog = lazyPage<'PreviewDialog', PreviewDialogProps>(
  () => import('./preview-dialog.tsx'),
  'PreviewDialog',
);

export function TemplateStep({ teamSize }: { teamSize: string | null | undefined }) {
  const { t } = useFirstStepsText();
  const navigate = useNavigate();
  const { templates, sandbox, save, go } = sandboxStore();
  const { run, busy, error } = useAction({ afterSuccess: () => navigate('/start/world') });
  const [previewed, setPreviewed] = useState<InstantTemplate | null>(null);
  // Undefined while the templates are loading or nothing has been chosen yet.
  const chosen = templates.find(({ key }) => key === sandbox?.templateKey);
  // The empty office has a card of its own at the end, so it must not appear among the templates
  // as well.
  const offices = templates.filter(({ key }) => key !== EMPTY_TEMPLATE_KEY);

  function choose(templateKey: string) {
    // The dialog closes before the save starts, so that an error shows up on the page and is not
    // covered.
    setPreviewed(null);
    void run(() => save({ templateKey }));
  }

  // Comparing by identity works because chosen and the offices come from the same array. The check
  // for a team size comes first, so that two missing values do not count as a match. The empty
  // office can be chosen even while the templates are still loading.
  return (
    <InstantFrame
      step="template"
      title={t('chooseOffice')}
      lead={t('chooseOfficeLead')}
      preview={<OfficeScene template={chosen ?? templates[0]} />}
      onBack={() => go('questions')}
    >
      {error && (
        <div className="app-office-problem">
          <ErrorLine error={error} />
        </div>
      )}
      {templates.length === 0 && <TemplatesOnTheirWay />}
      <ul className="app-office-cards" aria-label={t('chooseOffice')}>
        {offices.map((template) => (
          <TemplateCard
            key={template.key}
            template={template}
            isChosen={template === chosen}
            isRecommended={!!teamSize && teamSize === template.recommendedTeamSize}
            busy={busy}
            onChoose={() => choose(template.key)}
            onPreview={() => setPreviewed(template)}
          />
        ))}
        <EmptyOfficeCard busy={busy} onChoose={() => choose(EMPTY_TEMPLATE_KEY)} />
      </ul>

      {previewed && (
        <PreviewDialog
          template={previewed}
          busy={busy}
          onChoose={() => choose(previewed.key)}
          onClose={() => setPreviewed(null)}
        />
      )}
    </InstantFrame>
  );
}

/**
 * Loads the templates on mount and offers a retry after a failure. It needs no success case: once
 * the store has templates, the parent stops rendering it.
 */
function TemplatesOnTheirWay() {
  const { t } = useFirstStepsText();
  const loadTemplates = sandboxStore((store) => store.loadTemplates);
  const { run, error } = useAction();
  // Both dependencies must keep their identity between renders, or the request would be repeated.
  // The void keeps the promise from being returned, as React takes what an effect returns for its
  // cleanup.
  useEffect(() => void run(loadTemplates), [run, loadTemplates]);
  if (!error)
    return (
      <p className="app-lead" role="status">
        {t('loading')}
      </p>
    );
  return (
    <>
      <ErrorLine error={error} />
      <SecondaryButton onClick={() => run(loadTemplates)}>{t('retry')}</SecondaryButton>
    </>
  );
}

function OfficeScene({ template }: { template: InstantTemplate | undefined }) {
  const { t, language } = useFirstStepsText();
  // Covers an empty list as well as a template without a picture.
  if (!template?.preview) return <InstantScene scene="hq" caption={t('chooseOfficeLead')} />;
  return <SceneFigure image={template.preview} caption={localName(language, template)} />;
}
