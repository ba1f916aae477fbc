/*
 * Keeps the state of the general settings form and decides whether a save needs a question first.
 * Stored settings are flattened into form values, and saving turns them back into the shape the
 * API takes, together with a version. A submit validates first, then either saves directly or,
 * when a retention period gets shorter, asks with a count of the older records.
 */
import { useState } from 'react';
import type { SupportSettings } from '#contracts/support/desk-setup.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { useKeepingQuestion } from '#core/kit/forms/use-keeping-question.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { fieldsOf } from '#rules/records/fields-of.ts';
import { passOnRefusal } from '#support/settings/kit/settings-lookups.ts';
import { useFieldProblems } from '#support/settings/kit/use-field-problems.ts';
import { NOTICE_MS } from '#support/settings/kit/use-settings-action.ts';
import { describeSettingsFailure, useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';

/**
 * Fills the day field while no message limit is stored, so that turning the limit on starts from a
 * usable number.
 */
export const FIRST_RETENTION_DAYS = 365;

export type SettingsForm = ReturnType<typeof useSettingsForm>;

export function useSettingsForm(stored: SupportSettings, reload: () => void) {
  const { sa } = useSupportAdminText();
  const { inRange } = useFieldProblems();
  const api = useSupportApi();
  const [isTried, setTried] = useState(false);
  const [notice, setNotice] = useFleeting<string>(NOTICE_MS);
  const form = useVersionedForm({
    // Apart, since "no number" and "no limit" would both be written as null.
    values: {
      ...fieldsOf(stored, 'defaultInboxId', 'defaultQueueId', 'defaultSlaId'),
      ...fieldsOf(stored, 'autoCloseDays', 'csatEnabled', 'visitorRetentionDays'),
      keepMessages: !stored.messageRetentionDays,
      messageRetentionDays: stored.messageRetentionDays ?? FIRST_RETENTION_DAYS,
    },
    version: stored.version,
    keptAs: 'support-settings',
    isSettings: true,
    // The keepMessages switch exists only in the form. It is taken out here and turned back into
    // null, whatever number the day field still holds.
    async save({ keepMessages, ...values }, seen) {
      const messageRetentionDays = keepMessages ? null : values.messageRetentionDays;
      await api
        .saveSettings({ ...values, messageRetentionDays, version: seen })
        .catch(passOnRefusal);
      setNotice(sa('saved'));
    },
    reload,
    describe: describeSettingsFailure,
  });

  const { values } = form;
  const { keepMessages, messageRetentionDays, visitorRetentionDays } = values;
  // One string for the three retention inputs, such as "false,365,90", which differs as soon as
  // one of them does.
  const typed = [keepMessages, messageRetentionDays, visitorRetentionDays].join();
  const { askFirst, dialog } = useKeepingQuestion(typed, () => submit());
  // No stored limit counts as infinitely long, so setting a first limit of 365 days is a
  // shortening. From a stored 365, entering 30 is one too, but 400 is not.
  const keptBefore = stored.messageRetentionDays ?? Number.POSITIVE_INFINITY;
  const deletesMessages = !values.keepMessages && values.messageRetentionDays < keptBefore;
  const deletesVisits = values.visitorRetentionDays < stored.visitorRetentionDays;
  // messageDays is left out unless the message limit shrinks, whereas visitDays is sent even when
  // it is unchanged.
  const countOlder = () =>
    api
      .countOlder({
        ...(deletesMessages && { messageDays: String(values.messageRetentionDays) }),
        visitDays: String(values.visitorRetentionDays),
      })
      .then(({ count }) => count);
  // The message limit is not checked while messages are kept, because its number is not sent then.
  const problems = {
    autoCloseDays: inRange('autoCloseDays', values.autoCloseDays),
    messageRetentionDays:
      !values.keepMessages && inRange('messageRetentionDays', values.messageRetentionDays),
    visitorRetentionDays: inRange('visitorRetentionDays', values.visitorRetentionDays),
  };

  function submit() {
    // Set before the early return, since the problems stay hidden until a submit has been tried.
    setTried(true);
    setNotice(null);
    if (form.busy || Object.values(problems).some(Boolean)) return;
    if (deletesMessages || deletesVisits) void askFirst(countOlder, form.save);
    else void form.save();
  }

  return {
    ...form,
    notice,
    dialog,
    error: form.hasConflict ? { message: sa('settingsChangedMeanwhile') } : form.error,
    days: (key: keyof typeof problems) => ({
      label: sa(key),
      value: values[key],
      onChange: (days: number) => form.change({ [key]: days }),
      problem: isTried && problems[key],
    }),
    submit,
  };
}
