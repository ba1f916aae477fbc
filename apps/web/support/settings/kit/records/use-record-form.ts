import { useEffect, useEffectEvent, useState } from 'react';
import { useLocation } from 'react-router';
import type { Unread } from '#contracts/calls.ts';
import { findAdded, type VersionedRecord } from '#core/kit/forms/new-record.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import type { Problem } from '#support/settings/kit/lines.tsx';
import { passOnRefusal } from '#support/settings/kit/settings-lookups.ts';
import { describeSettingsFailure } from '#support/settings/settings-texts.ts';

export interface FormOutcomes {
  reload(): void;
  onClose(): void;
  /** With what the record now says, as far as that is known. */
  onSaved(saved?: object): void;
  onConflict(): void;
  /** The save failed after the form was closed. */
  onLateFailure(failure: unknown): void;
}

export interface RecordFormProps<Row> extends FormOutcomes {
  /** Null for a new one. */
  record: Row | null;
  listed: readonly Row[];
}

type Problems<Values> = Partial<Record<keyof Values, Problem>>;

interface FormRules<Values, Body> {
  /** What a new record is made for, where its form begins in several ways. */
  about?: string;
  calls: {
    create(body: NoInfer<Body>): Promise<Unread>;
    update(id: string, body: NoInfer<Body> & { version: number }): Promise<Unread>;
    list(): Promise<VersionedRecord[]>;
  };
  initial: Values;
  problemsOf(values: NoInfer<Values>): Problems<NoInfer<Values>>;
  bodyOf(values: NoInfer<Values>): Body;
}

/** Problems show from the first attempt to save, and nothing is sent while there is one. */
export function useRecordForm<Values extends object, Body extends object>(
  { record, listed, reload, onLateFailure, ...outcomes }: RecordFormProps<VersionedRecord>,
  { about, calls, initial, problemsOf, bodyOf }: FormRules<Values, Body>,
) {
  const { pathname } = useLocation();
  const [isTried, setTried] = useState(false);
  const form = useVersionedForm({
    values: initial,
    version: record?.version ?? 0,
    loaded: record ?? undefined,
    keptAs: `settings/${record?.id ?? about ?? pathname}`,
    async save(values, version, id = record?.id) {
      const body = bodyOf(values);
      await (id ? calls.update(id, { ...body, version }) : calls.create(body)).catch(passOnRefusal);
      return body;
    },
    findMade: findAdded(listed, calls.list),
    reload,
    onLateFailure,
    describe: describeSettingsFailure,
  });
  const { values, hasConflict } = form;
  const problems: Problems<Values> = isTried ? problemsOf(values) : {};

  /** Opened again, the form shows the newest version, and what was typed can be put back. */
  const leaveToColleague = useEffectEvent(() => {
    form.reload();
    outcomes.onConflict();
  });
  useEffect(() => {
    if (hasConflict) leaveToColleague();
  }, [hasConflict]);

  async function submit() {
    setTried(true);
    if (form.busy || Object.values(problemsOf(values)).some(Boolean)) return;
    const saved = await form.save();
    if (saved) outcomes.onSaved(saved);
  }

  return {
    ...form,
    problems,
    /** To be spread on the field that edits this value. */
    field: <Key extends keyof Values>(key: Key) => ({ ...form.field(key), problem: problems[key] }),
    submit,
    onClose() {
      form.discard();
      // What seemed to fail may have been saved, too: the list has to show it, or it is made again.
      if (form.error) reload();
      outcomes.onClose();
    },
  };
}

/** Of a record only the fields that its form has: counts and ids are not sent back. */
export function startingValues<Values extends object>(
  blank: Values,
  record: NoInfer<Values> | null,
): Values {
  const keys = Object.keys(blank) as (keyof Values)[];
  return Object.fromEntries(keys.map((key) => [key, (record ?? blank)[key]])) as Values;
}
