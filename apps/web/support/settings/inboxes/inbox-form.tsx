import type { SupportInbox } from '#contracts/support/desk-setup.ts';
import type { InboxValues } from '#contracts/support/setup-calls.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { MemberPicker, SettingsSwitch } from '#support/settings/kit/fields.tsx';
import {
  BrandField,
  DescriptionField,
  NameField,
} from '#support/settings/kit/records/name-fields.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  startingValues,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import { type Named, useCompanyPeople } from '#support/settings/kit/settings-lookups.ts';
import { useFieldProblems } from '#support/settings/kit/use-field-problems.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';

const NEW_INBOX: InboxValues = {
  name: '',
  description: '',
  brand: '',
  defaultQueueId: null,
  isDefault: false,
  memberUserIds: [],
};

export function InboxForm(props: RecordFormProps<SupportInbox> & { queues: readonly Named[] }) {
  const { sa } = useSupportAdminText();
  const { required } = useFieldProblems();
  const people = useCompanyPeople().data ?? [];
  const form = useRecordForm(props, {
    calls: useSupportApi().inboxes,
    initial: startingValues(NEW_INBOX, props.record),
    problemsOf: ({ name }) => ({ name: required(name) }),
    bodyOf: (values): InboxValues => ({
      ...values,
      name: values.name.trim(),
      brand: values.brand.trim(),
    }),
  });
  const { values, field, change } = form;
  return (
    <RecordDrawer title={sa(props.record ? 'editInbox' : 'newInbox')} form={form}>
      <NameField {...field('name')} />
      <DescriptionField {...field('description')} />
      <BrandField {...field('brand')} />
      <RecordSelect
        label={sa('defaultQueue')}
        options={props.queues}
        placeholder={sa('none')}
        {...field('defaultQueueId')}
      />
      <SettingsSwitch
        label={sa('isDefaultInbox')}
        hint={sa('isDefaultInboxHint')}
        checked={values.isDefault}
        onChange={(isDefault) => change({ isDefault })}
      />
      <MemberPicker
        label={sa('members')}
        hint={sa('inboxMembersHint')}
        members={people}
        selected={values.memberUserIds}
        onChange={(memberUserIds) => change({ memberUserIds })}
      />
    </RecordDrawer>
  );
}
