import type { WorldTemplate } from '#contracts/office/worlds.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { Radios } from '#core/kit/forms/radios.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { countOf } from '#rules/texts/formats.ts';
import { localName } from '#rules/texts/local-name.ts';
import { CreationStatus, OfficeNameField } from './creation-parts.tsx';
import { TemplatePicture, TemplatePreview } from './template-picture.tsx';
import { descriptionIn } from './template-rules.ts';
import { type OfficeCreationOptions, useOfficeCreation } from './use-office-creation.ts';
import './office-template-picker.css';

interface OfficeTemplatePickerProps extends OfficeCreationOptions {
  showExisting?: boolean;
}

export function OfficeTemplatePicker({
  showExisting = false,
  ...options
}: OfficeTemplatePickerProps) {
  const { t, language } = useFirstStepsText();
  const creation = useOfficeCreation(options);
  const { state, offer, template: chosen, busy } = creation;
  const hasOffice = (offer.data?.worlds.used ?? 0) > 0;
  return (
    <>
      {showExisting && hasOffice && <p className="app-lead">{t('worldExists')}</p>}
      {state === 'ready' && chosen ? (
        <Form busy={busy} className="app-office-picker" onSend={creation.submit}>
          <div className="app-form">
            <p className="app-lead">{t('chooseTemplateLead')}</p>
            <Radios
              className="app-radios-drawn app-template-cards"
              label={t('stepWorld')}
              options={creation.templates.map((template) => ({
                value: template.id,
                label: (
                  <>
                    <TemplatePicture template={template} placeholder={t('previewTemplate')} />
                    <strong>{localName(language, template)}</strong>
                    <small>{descriptionIn(language, template)}</small>
                    <Facts template={template} />
                  </>
                ),
              }))}
              value={chosen.id}
              onChange={creation.choose}
            />
          </div>
          <div className="app-form">
            <TemplatePreview template={chosen} name={localName(language, chosen)} />
            <OfficeNameField creation={creation} />
            <PrimaryButton type="submit" block disabled={busy}>
              {t(busy ? 'creatingWorld' : 'createWorld')}
            </PrimaryButton>
            <CreationStatus creation={creation} />
          </div>
        </Form>
      ) : (
        <CreationStatus creation={creation} />
      )}
    </>
  );
}

function Facts({ template }: { template: WorldTemplate }) {
  const { t, language } = useFirstStepsText();
  const { recommendedTeamSize, capacity, rooms, floors } = template;
  const facts = [
    // After Arabic letters a range would be turned round.
    recommendedTeamSize && `${isolateText(recommendedTeamSize)} ${t('templateTeam')}`,
    capacity > 0 && `${capacity} ${t('templateCapacity')}`,
    rooms > 0 && countOf(rooms, t('templateRooms'), language),
    floors === 1 && t('templateOneFloor'),
    floors > 1 && countOf(floors, t('templateFloors'), language),
  ];
  // A line breaks between two facts, never between a number and its word.
  const unbroken = facts.flatMap((fact) => (fact ? fact.replaceAll(' ', '\u00a0') : []));
  return <small>{unbroken.join(' · ')}</small>;
}
