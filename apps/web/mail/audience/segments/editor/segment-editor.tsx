import { type FormEvent, useState } from 'react';
import { useNavigate } from 'react-router';
import {
  isRuleGroup,
  isRuleGroupComplete,
  newRuleGroup,
  SEGMENT_LENGTHS,
  type Segment,
  type SegmentFields,
} from '#contracts/mail/segments.ts';
import { useAction } from '#core/async/use-action.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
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
import { useMailPath } from '#mail/mail-links.ts';
import { PreviewCard } from './preview-card.tsx';
import { SegmentContactsPanel } from './segment-contacts-panel.tsx';
import '#mail/audience/audience.css';

interface SegmentEditorProps {
  segment?: Segment;
  fields: ResourceState<SegmentFields>;
  onSaved?(): void;
}

/** Who may not save can still try rules and see whom they find. */
export function SegmentEditor({ segment, fields, onSaved }: SegmentEditorProps) {
  const { t } = useSegmentText();
  const api = useSegmentsApi();
  const maySave = useMay()(segment ? 'marketing.update' : 'marketing.create');
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const preview = useAction();
  const saving = useAction();
  const { once } = useRetryKeys();
  const [name, setName] = useState(segment?.name ?? '');
  const [description, setDescription] = useState(segment?.description ?? '');
  const [definition, setDefinition] = useState(() =>
    isRuleGroup(segment?.definition) ? segment.definition : newRuleGroup(),
  );
  const [found, setFound] = useState<Awaited<ReturnType<typeof api.preview>> | null>(null);
  const isComplete = isRuleGroupComplete(definition);
  const archiving = useArchiving({
    question: t('archiveSegmentConfirm', { name: segment?.name }),
    record: segment,
    archive: api.archive,
    to: 'segments',
  });

  function save(event: FormEvent) {
    event.preventDefault();
    const values = { name: name.trim(), description: description.trim(), definition };
    if (segment) {
      const changed = { ...values, version: segment.version };
      const update = () => once([changed], (key) => api.save(segment.id, changed, { key }));
      return void saving.run(update, { onDone: onSaved });
    }
    void saving.run(() => once([values], (key) => api.create(values, { key })), {
      onDone: ({ id }) =>
        navigate(mailPath(`segments/${encodeURIComponent(id)}`), { replace: true }),
    });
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
                value={name}
                onChange={setName}
              />
            </Field>
            <Field label={t('description')}>
              <TextArea
                rows={2}
                readOnly={!maySave}
                maxLength={SEGMENT_LENGTHS.description}
                value={description}
                onChange={setDescription}
              />
            </Field>
            <ResourceView resource={fields} keep>
              {(loaded) => (
                <RuleGroupEditor group={definition} fields={loaded} onChange={setDefinition} />
              )}
            </ResourceView>
            {!isComplete && (
              <p className="app-note" role="status">
                {t('segmentIncomplete')}
              </p>
            )}
            <InlineError error={saving.error} />
            <div className="mail-buttons">
              <SecondaryButton
                disabled={preview.busy || !isComplete}
                onClick={() => preview.run(() => api.preview({ definition }), { onDone: setFound })}
              >
                {t(preview.busy ? 'loading' : 'previewCount')}
              </SecondaryButton>
              {maySave && (
                <PrimaryButton type="submit" disabled={saving.busy || !isComplete}>
                  {t(saving.busy ? 'saving' : 'save')}
                </PrimaryButton>
              )}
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
