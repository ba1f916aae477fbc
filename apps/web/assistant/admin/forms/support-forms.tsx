/*
 * Renders where and when an employee answers, and when it hands a conversation to people. The
 * support part covers queues, channels, capacity and schedule; the escalation part covers the
 * target, keywords, reply limit and VIP rule. Both read and write the same draft and take their
 * queue choices from the same options. Business hours are the exception: they are fetched by a
 * hook, not passed in.
 */
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useBusinessHoursOptions } from '#assistant/admin/ai-hooks.ts';
import { AiCheckList, AiNumberField, ProblemLine } from '#assistant/admin/kit/fields.tsx';
import { AI_CHANNELS } from '#contracts/assistant/ai-employees.ts';
import { AI_LIMITS } from '#contracts/assistant/assistant-limits.ts';
import { CheckGroup } from '#core/kit/forms/field-groups.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import type { EmployeeFormProps } from './form-props.ts';

/**
 * An employee without a queue is allowed to exist at this point: an empty selection shows a note
 * beside the list, separate from the problem line, which depends on issues.support alone. The
 * draft's schedule mode decides whether the business hours select is rendered at all.
 */
export function EmployeeSupportForm({ draft, patch, options, issues }: EmployeeFormProps) {
  const { tx, label } = useAiEmployeeText();
  // Can be undefined while no list is available. The hint about missing hours therefore appears
  // only for a list that is there and empty, so nobody is told that none exist before that is
  // known.
  const hours = useBusinessHoursOptions();
  // Switching the schedule from hours back to always removes the business hours select but does
  // not clear businessHoursId. Switching to hours again shows the earlier choice. Code that reads
  // the id should look at scheduleMode first.
  return (
    <>
      <AiCheckList
        label={tx('fQueues')}
        empty={tx('noQueues')}
        items={options.queues}
        selected={draft.queueIds}
        onChange={(queueIds) => patch({ queueIds })}
      />
      {draft.queueIds.length === 0 && <p className="app-note">{tx('withoutQueue')}</p>}
      <CheckGroup
        inRow
        label={tx('fChannels')}
        options={AI_CHANNELS.map((value) => ({ value, label: label('channel', value) }))}
        value={draft.channels}
        onChange={(channels) => patch({ channels })}
      />
      <div className="aie-columns">
        <AiNumberField
          label={tx('fCapacityText')}
          hint={tx('fCapacityTextHint')}
          {...AI_LIMITS.capacityText}
          value={draft.capacityText}
          onChange={(capacityText) => patch({ capacityText })}
        />
        <AiNumberField
          label={tx('fCapacityVoice')}
          hint={tx('fCapacityVoiceHint')}
          {...AI_LIMITS.capacityVoice}
          value={draft.capacityVoice}
          onChange={(capacityVoice) => patch({ capacityVoice })}
        />
      </div>
      <div className="aie-columns">
        <Field label={tx('fSchedule')}>
          <Select
            label={tx('fSchedule')}
            options={[
              { value: 'always', label: tx('scheduleAlways') },
              { value: 'hours', label: tx('scheduleHours') },
            ]}
            value={draft.scheduleMode}
            onChange={(scheduleMode) => patch({ scheduleMode })}
          />
        </Field>
        {draft.scheduleMode === 'hours' && (
          <RecordSelect
            label={tx('fBusinessHours')}
            hint={hours?.length === 0 ? tx('noHours') : undefined}
            options={hours}
            value={draft.businessHoursId}
            onChange={(id) => patch({ businessHoursId: id ?? '' })}
          />
        )}
      </div>
      <ProblemLine problem={issues.support} />
    </>
  );
}

/**
 * The placeholders tell what an empty choice means: no escalation queue reads as the same queue,
 * no user as none. Clearing either select stores an empty string. Queue and user are patched
 * separately, so both can be set together.
 */
export function EmployeeEscalationForm({ draft, patch, options, issues }: EmployeeFormProps) {
  const { tx } = useAiEmployeeText();
  // Members are identified by userId, while the select works with id and name, so each is mapped
  // first and escalationUserId holds a user id. Keywords stay one plain string exactly as typed;
  // nothing here splits them. The problem line sits right under these fields, above the reply
  // limit.
  return (
    <>
      <div className="aie-columns">
        <RecordSelect
          label={tx('fEscalationQueue')}
          placeholder={tx('sameQueue')}
          options={options.queues}
          value={draft.escalationQueueId}
          onChange={(id) => patch({ escalationQueueId: id ?? '' })}
        />
        <RecordSelect
          label={tx('fEscalationUser')}
          placeholder={tx('none')}
          options={options.members.map(({ userId, name }) => ({ id: userId, name }))}
          value={draft.escalationUserId}
          onChange={(id) => patch({ escalationUserId: id ?? '' })}
        />
      </div>
      <Field label={tx('fKeywords')} hint={tx('fKeywordsHint')}>
        <TextInput value={draft.keywords} onChange={(keywords) => patch({ keywords })} />
      </Field>
      <ProblemLine problem={issues.escalation} />
      <AiNumberField
        label={tx('fMaxAiReplies')}
        hint={tx('fMaxAiRepliesHint')}
        {...AI_LIMITS.replies}
        value={draft.maxAiReplies}
        onChange={(maxAiReplies) => patch({ maxAiReplies })}
      />
      <Toggle
        label={tx('fVipEscalate')}
        hint={tx('fVipEscalateHint')}
        checked={draft.vipEscalate}
        onChange={(vipEscalate) => patch({ vipEscalate })}
      />
    </>
  );
}
