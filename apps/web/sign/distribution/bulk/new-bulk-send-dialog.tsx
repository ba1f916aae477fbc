/*
 * Gathers what a bulk send needs: a template with its roles, a name, and recipients from either a
 * pasted or loaded list or the members. Confirming does not send anything; the service checks the
 * input and answers with a batch, whose id goes to the caller. Confirming stays disabled until the
 * fixed recipients, the name and the chosen source are all filled.
 */
import { useState } from 'react';
import { MAX_TITLE_LENGTH } from '#contracts/sign/sign-limits.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useDistributionApi } from '#sign/distribution/distribution-api.ts';
import {
  TemplateFields,
  useTemplateChoice,
  WithTemplates,
} from '#sign/distribution/template-choice.tsx';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { ListSource, PeopleSource } from './recipient-sources.tsx';

export function NewBulkSendDialog(props: { onCreated(batchId: string): void; onClose(): void }) {
  const { t } = useSignEnterpriseText();
  const api = useDistributionApi();
  const { run, busy, error } = useSignEnterpriseAction();
  const [name, setName] = useState('');
  // Each source keeps its own state below, so switching back and forth loses no input. Only the
  // selected one counts and is submitted.
  const [kind, setKind] = useState<'csv' | 'people'>('csv');
  const [csv, setCsv] = useState('');
  const [userIds, setUserIds] = useState<string[]>([]);
  const [allowEdits, setAllowEdits] = useState(false);
  // The template's name fills in only for a blank name: "  " becomes "Lease", while "Spring round"
  // stays. A name filled in this way then counts as entered, so a later template does not replace
  // it.
  const choice = useTemplateChoice((template) => setName(name.trim() ? name : template.name));
  const { templateId, roleId: bulkRoleId, fixedRecipients } = choice;
  // A list of nothing but spaces or line breaks counts as empty. The text itself is submitted
  // untrimmed.
  const hasRecipients = kind === 'csv' ? csv.trim() !== '' : userIds.length > 0;

  function check() {
    if (!fixedRecipients) return;
    // Holds just the fields of the selected kind, so a list typed before switching to people is
    // not sent along.
    const source = kind === 'csv' ? { kind, csv } : { kind, userIds };
    const input = {
      templateId,
      name: name.trim(),
      bulkRoleId,
      fixedRecipients,
      allowEdits,
      source,
    };
    // The promise is not awaited, since progress and failure reach the dialog through busy and
    // error. Closing is left to the caller's onCreated.
    void run(() => api.checkList(input), {
      onDone: ({ batch }) => props.onCreated(batch.id),
    });
  }

  return (
    <ConfirmDialog
      noValidate
      size="lg"
      title={t('newBulk')}
      lead={t('bulkLead')}
      confirm={t(busy ? 'checking' : 'check')}
      closeLabel={t('back')}
      disabled={!fixedRecipients || !name.trim() || !hasRecipients}
      onConfirm={check}
      onClose={props.onClose}
      {...{ busy, error }}
    >
      <WithTemplates choice={choice}>
        <Field label={t('bulkName')}>
          <TextInput maxLength={MAX_TITLE_LENGTH} value={name} onChange={setName} />
        </Field>
        <TemplateFields choice={choice} />
        <div>
          <SegmentedControl
            label={t('source')}
            value={kind}
            onChange={setKind}
            items={[
              { value: 'csv', label: t('sourceCsv') },
              { value: 'people', label: t('sourcePeople') },
            ]}
          />
        </div>
        {kind === 'csv' ? (
          <ListSource csv={csv} onChange={setCsv} hasTemplate={templateId !== ''} />
        ) : (
          <PeopleSource members={choice.members} userIds={userIds} onChange={setUserIds} />
        )}
        <Toggle
          label={t('allowEdits')}
          hint={t('allowEditsHint')}
          checked={allowEdits}
          onChange={setAllowEdits}
        />
      </WithTemplates>
    </ConfirmDialog>
  );
}
