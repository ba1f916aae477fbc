/*
 * Lets a member pick a template and a name and creates an office from them. The state and the
 * requests live in useOfficeCreation; this component only shows them and passes input back. The
 * template and name fields appear once the templates are ready, while the status part is rendered
 * throughout, so that it can speak for the other states too.
 */
import { Form } from '#core/kit/forms/form.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { localName } from '#rules/texts/local-name.ts';
import { CreationStatus, OfficeNameField, SHORTEST_OFFICE_NAME } from './creation-parts.tsx';
import { TemplatePreview } from './template-picture.tsx';
import { useOfficeCreation } from './use-office-creation.ts';

/**
 * Ties the submit button to the form: the button sits in the dialog's footer, outside the form
 * element, and would not submit it without this id.
 */
const FORM_ID = 'add-office-form';

export interface AddOfficeDialogProps {
  organizationId: string;
  defaultName: string;
  onClose(): void;
  onCreated(worldId: string): void;
}

export function AddOfficeDialog({ onClose, onCreated, ...company }: AddOfficeDialogProps) {
  const { t, language } = useFirstStepsText();
  // The hook reports the whole new office, the parent wants just its id.
  const creation = useOfficeCreation({ ...company, onCreated: ({ id }) => onCreated(id) });
  const { state, template, templates, busy } = creation;
  // Spaces around the name do not count towards the shortest length. Until the templates are
  // ready, even a long enough name does not enable the button.
  const isComplete = state === 'ready' && creation.name.trim().length >= SHORTEST_OFFICE_NAME;

  const footer = (
    <>
      <SecondaryButton onClick={onClose}>{t('cancel')}</SecondaryButton>
      <PrimaryButton type="submit" form={FORM_ID} disabled={busy || !isComplete}>
        {t(busy ? 'creatingWorld' : 'createWorld')}
      </PrimaryButton>
    </>
  );
  return (
    <Dialog
      title={t('addOffice')}
      lead={t('addOfficeLead')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={footer}
    >
      <Form busy={busy} id={FORM_ID} className="app-form" onSend={creation.submit}>
        {state === 'ready' && template && (
          <>
            <TemplatePreview template={template} name={localName(language, template)} />
            <Field label={t('stepWorld')} hint={t('chooseTemplateLead')}>
              <Select
                value={template.id}
                onChange={creation.choose}
                options={templates.map((each) => ({
                  value: each.id,
                  label: localName(language, each),
                }))}
              />
            </Field>
            <OfficeNameField creation={creation} />
          </>
        )}
        <CreationStatus creation={creation} />
      </Form>
    </Dialog>
  );
}
