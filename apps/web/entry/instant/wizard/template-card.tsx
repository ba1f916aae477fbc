/*
 * Draws the cards from which a visitor picks an office: one for a template, with picture,
 * category, description and facts, and a plain one for starting empty. The cards hold no state.
 * They report a choice or a wish for a preview to the parent, which saves the one and opens the
 * dialog for the other.
 */
import type { InstantTemplate } from '#contracts/accounts/instant.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { TemplatePicture } from '#entry/offices/template-picture.tsx';
import { descriptionIn } from '#entry/offices/template-rules.ts';
import { localName } from '#rules/texts/local-name.ts';
import { TEMPLATE_CATEGORY_LABELS } from './instant-labels.ts';

interface CardProps {
  busy: boolean;
  onChoose(): void;
}

/**
 * Preview is kept apart from choosing, since the empty office has nothing to preview and needs
 * only the shared props.
 */
interface TemplateCardProps extends CardProps {
  template: InstantTemplate;
  isChosen: boolean;
  isRecommended: boolean;
  onPreview(): void;
}

export function TemplateCard({
  template,
  isChosen,
  isRecommended,
  busy,
  onChoose,
  onPreview,
}: TemplateCardProps) {
  const { t, language } = useFirstStepsText();
  const name = localName(language, template);
  // Only a chosen card gets aria-current; undefined leaves the attribute out, where false would be
  // written as "false". Previews stay open to the visitor while a choice is being saved, as busy
  // disables only the choose button.
  return (
    <li className="app-office-card" aria-current={isChosen || undefined}>
      <button type="button" aria-label={`${t('previewImage')}: ${name}`} onClick={onPreview}>
        <TemplatePicture template={template} placeholder={t('previewImage')} />
      </button>
      <h2>{name}</h2>
      <p className="app-office-tags">
        <span>{t(TEMPLATE_CATEGORY_LABELS[template.category] ?? 'catModern')}</span>
        {isRecommended && <span className="is-accent">{t('recommended')}</span>}
      </p>
      <p className="app-lead">{descriptionIn(language, template)}</p>
      <Facts template={template} />
      <div className="app-office-actions">
        <PrimaryButton disabled={busy} onClick={onChoose}>
          {t('chooseThis')}
        </PrimaryButton>
        <SecondaryButton onClick={onPreview}>{t('previewImage')}</SecondaryButton>
      </div>
    </li>
  );
}

function Facts({ template }: { template: InstantTemplate }) {
  const { t } = useFirstStepsText();
  // The numbers are turned into strings first, so that the filter below drops only a missing team
  // size: rooms of 0 become "0", which is truthy and stays. The capacity row is there in any case,
  // because its text includes the unit.
  const facts = [
    ['teamSizeLabel', template.recommendedTeamSize],
    ['capacityLabel', `${template.capacity} ${t('peopleUnit')}`],
    ['roomsLabel', String(template.rooms)],
    ['floorsLabel', String(template.floors)],
  ] as const;
  // The bdi element keeps a value such as "2-10" in its own order when the text around it runs
  // from right to left.
  return (
    <dl>
      {facts
        .filter(([, value]) => value)
        .map(([label, value]) => (
          <div key={label}>
            <dt>{t(label)}</dt>
            <dd>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
    </dl>
  );
}

export function EmptyOfficeCard({ busy, onChoose }: CardProps) {
  const { t } = useFirstStepsText();
  return (
    <li className="app-office-card is-empty">
      <h2>{t('startEmpty')}</h2>
      <p className="app-lead">{t('startEmptyLead')}</p>
      <SecondaryButton disabled={busy} onClick={onChoose}>
        {t('startEmpty')}
      </SecondaryButton>
    </li>
  );
}
