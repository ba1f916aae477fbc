/*
 * Edits or creates a canned reply in a drawer, with a live preview and optional changes to the
 * conversation's status, priority and tags. The record is turned into form values by cannedToForm,
 * and useRecordForm keeps them, checks them through problemsOf and builds the request with
 * cannedInput. The fields get their bindings from the form by name, so each key in problemsOf must
 * match a field.
 */
import type { CannedReply } from '#contracts/support/desk-setup.ts';
import { KNOWLEDGE_LENGTHS } from '#contracts/support/support-limits.ts';
import { areTagsValid, isShortcut } from '#support/settings/field-rules.ts';
import {
  ChoiceField,
  ContentLanguageField,
  directionOf,
  PriorityChangeField,
} from '#support/settings/kit/choice-fields.tsx';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { LongTextField, TextField } from '#support/settings/kit/fields.tsx';
import { NameField } from '#support/settings/kit/records/name-fields.tsx';
import { RecordDrawer } from '#support/settings/kit/records/record-drawer.tsx';
import {
  type RecordFormProps,
  useRecordForm,
} from '#support/settings/kit/records/use-record-form.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { cannedInput, cannedToForm } from './canned-forms.ts';

export function CannedReplyEditor(props: RecordFormProps<CannedReply>) {
  const { sa } = useSupportAdminText();
  const form = useRecordForm(props, {
    calls: useSupportApi().cannedReplies,
    initial: cannedToForm(props.record),
    // Each entry is either a message or a falsy value for a field that is fine.
    problemsOf(values) {
      // Checks the values as they will be sent. A name of spaces is therefore missing, and
      // "/Refund" passes or fails as "refund".
      const { name, body, shortcut } = cannedInput(values);
      // An empty shortcut becomes null and is accepted, since the field is optional. Tags are
      // checked as typed, because cannedInput has already turned them into an action.
      return {
        name: !name && sa('required'),
        body: (!body || body.length > KNOWLEDGE_LENGTHS.reply) && sa('required'),
        shortcut: shortcut && !isShortcut(shortcut) && sa('shortcutInvalid'),
        tags: !areTagsValid(values.tags) && sa('tagsInvalid'),
      };
    },
    bodyOf: cannedInput,
  });
  const { values, field } = form;
  // Trimmed as it will be saved, so a body of only spaces shows the empty note instead of a blank
  // bubble. The length in the hint still counts the untrimmed text.
  const body = values.body.trim();
  return (
    <RecordDrawer title={sa(props.record ? 'editCanned' : 'newCanned')} size="lg" form={form}>
      <div className="sups-field-row">
        <NameField {...field('name')} />
        <TextField
          label={sa('shortcut')}
          hint={sa('shortcutHint')}
          dir="ltr"
          maxLength={41}
          placeholder="refund"
          {...field('shortcut')}
        />
        <ContentLanguageField {...field('language')} />
      </div>
      <LongTextField
        label={sa('body')}
        hint={sa('bodyHint', { n: values.body.length })}
        rows={6}
        maxLength={KNOWLEDGE_LENGTHS.reply}
        dir={directionOf(values.language)}
        {...field('body')}
      />
      <FieldGroup title={sa('preview')} note={body ? undefined : sa('previewEmpty')}>
        {body && (
          <p className="sups-bubble" dir="auto">
            {body}
          </p>
        )}
      </FieldGroup>
      <FieldGroup title={sa('safeActions')} note={sa('safeActionsHint')}>
        <div className="sups-field-row">
          <ChoiceField
            label={sa('setStatus')}
            choices={['', 'in_progress', 'waiting', 'resolved']}
            nameOf={(status) => (status ? sa(`st_${status}`) : sa('noChange'))}
            {...field('status')}
          />
          <PriorityChangeField {...field('priority')} />
          <TextField label={sa('addTags')} hint={sa('tagsHint')} {...field('tags')} />
        </div>
      </FieldGroup>
    </RecordDrawer>
  );
}
