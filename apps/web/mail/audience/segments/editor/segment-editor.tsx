/*
 * Edits a segment's name, description and rules, and tries the rules out before they are saved.
 * The form holds the values being edited; the preview sends its definition as it stands, while the
 * contacts panel at the side shows the segment as stored. Saving and previewing both wait until
 * the rule group is complete. Previewing needs no right to save, which is why the rules stay
 * editable when the name and description are read-only.
 */
import { type FormEvent, useState } from 'react';
import {
  isRuleGroup,
  isRuleGroupComplete,
  newRuleGroup,
  type Segment,
  type SegmentFields,
} from '#contracts/mail/audience/segments.ts';
import { SEGMENT_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { useAction } from '#core/async/use-action.ts';
import { leadsToProblem } from '#core/kit/forms/form.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SaveButton } from '#core/kit/forms/save-button.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { RuleGroupEditor } from '#mail/audience/segments/rules/rule-group-editor.tsx';
import { useSegmentText } from '#mail/audience/segments/segment-texts.ts';
import { useSegmentsApi } from '#mail/audience/segments/segments-api.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useArchiving } from '#mail/kit/use-archiving.tsx';
import { useMailRecordForm } from '#mail/kit/use-mail-record-form.ts';
import { PreviewCard } from './preview-card.tsx';
import { SegmentContactsPanel } from './segment-contacts-panel.tsx';
import '#mail/audience/audience.css';

interface SegmentEditorProps {
  /**
   * Missing for a new segment, which then has no contacts panel.
   */
  segment?: Segment;
  /**
   * Passed as a resource and not as loaded data, so that the name and description can be filled in
   * while the rule fields are still loading.
   */
  fields: ResourceState<SegmentFields>;
  /** Loads the stored segment again. */
  onChanged?(): void;
}

/**
 * Gives the form its starting values. A definition that isRuleGroup does not accept, including the
 * missing one of a new segment, is replaced by a fresh group, so the rule editor can rely on
 * getting a proper one.
 */
function valuesOf(segment: Segment | undefined) {
  const { name = '', description = '', definition } = segment ?? {};
  return {
    name,
    description,
    definition: isRuleGroup(definition) ? definition : newRuleGroup(),
  };
}

/** Who may not save can still try rules and see whom they find. */
export function SegmentEditor({ segment, fields, onChanged = () => {} }: SegmentEditorProps) {
  const { t } = useSegmentText();
  const api = useSegmentsApi();
  // The right that counts depends on the case: update for an existing segment, create for a new
  // one.
  const maySave = useMay()(segment ? 'marketing.update' : 'marketing.create');
  // Kept apart from the form's own saving, so each has its own busy state and error. The preview
  // button is not a submit, so its handler first runs leadsToProblem on the surrounding HTML form
  // and stops if that returns true. Inside that handler, form means this HTML element and not the
  // record form below.
  const preview = useAction();
  const form = useMailRecordForm({
    list: 'segments',
    record: segment,
    values: valuesOf(segment),
    // Trims what is sent, so " VIP " is saved as "VIP"; the definition goes through unchanged.
    trimmed: ({ name, description, definition }) => ({
      name: name.trim(),
      description: description.trim(),
      definition,
    }),
    api,
    reload: onChanged,
  });
  const { definition } = form.values;
  // The type is taken from the api call itself, so it follows when the answer of preview changes.
  const [found, setFound] = useState<Awaited<ReturnType<typeof api.preview>> | null>(null);
  // Works on the values being edited, so the note and both buttons respond with each change to a
  // rule.
  const isComplete = isRuleGroupComplete(definition);
  const archiving = useArchiving({
    question: t('archiveSegmentConfirm', { name: segment?.name }),
    record: segment,
    archive: api.archive,
    to: 'segments',
    onConflict: onChanged,
  });

  // Stops the browser from submitting and loading the page anew. The preview is cleared after a
  // successful save, as the rules it tried are now the stored ones; after a failed save it stays,
  // since the edit is still open.
  async function save(event: FormEvent) {
    event.preventDefault();
    if (await form.save()) setFound(null);
  }

  return (
    <MailPage
      title={segment ? <bdi>{segment.name}</bdi> : t('newSegment')}
      actions={
        <>
          <MailBackLink to="segments" />
          {archiving.button}
        </>
      }
    >
      <InlineError error={archiving.error} />
      {archiving.dialog}
      <div className="mail-with-side">
        <Card>
          <form className="app-form" aria-label={t('segmentForm')} onSubmit={save}>
            <Field label={t('name')}>
              <TextInput
                required
                readOnly={!maySave}
                maxLength={SEGMENT_LENGTHS.name}
                {...form.field('name')}
              />
            </Field>
            <Field label={t('description')}>
              <TextArea
                rows={2}
                readOnly={!maySave}
                maxLength={SEGMENT_LENGTHS.description}
                {...form.field('description')}
              />
            </Field>
            <ResourceView resource={fields} keep>
              {(loaded) => (
                <RuleGroupEditor
                  group={definition}
                  fields={loaded}
                  onChange={(changed) => form.change({ definition: changed })}
                />
              )}
            </ResourceView>
            {!isComplete && (
              <p className="app-note" role="status">
                {t('segmentIncomplete')}
              </p>
            )}
            <FormProblem form={form} />
            <div className="mail-buttons">
              <SecondaryButton
                disabled={preview.busy || !isComplete}
                onClick={({ currentTarget: { form } }) =>
                  form &&
                  !leadsToProblem(form) &&
                  preview.run(() => api.preview({ definition }), { onDone: setFound })
                }
              >
                {t(preview.busy ? 'loading' : 'previewCount')}
              </SecondaryButton>
              {maySave && <SaveButton busy={form.busy} disabled={!isComplete} />}
            </div>
          </form>
        </Card>
        <div>
          <PreviewCard found={found} error={preview.error} />
          {segment && <SegmentContactsPanel segment={segment} />}
        </div>
      </div>
    </MailPage>
  );
}
