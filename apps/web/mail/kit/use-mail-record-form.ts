/*
 * Gives the editors of automations, forms and segments one way to save. `useVersionedForm` holds
 * the typed values and calls back to create or save the record through `api`; the `save` returned
 * here wraps the form's own and takes the member to a new record's page.
 */
import { useNavigate } from 'react-router';
import type { useAction } from '#core/async/use-action.ts';
import { useLatest } from '#core/async/use-latest.ts';
import type { VersionedRecord } from '#core/kit/forms/new-record.ts';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { useMailPath } from '#mail/mail-links.ts';

interface MailRecordForm<Values, Sent> {
  /** Below its address, each record has a page. */
  list: 'automations' | 'forms' | 'segments';
  /** Nothing for a new one. */
  record: VersionedRecord | undefined;
  values: Values;
  trimmed(values: Values): Sent;
  api: {
    create(sent: Sent): Promise<VersionedRecord>;
    save(id: string, sent: Sent & { version: number }): Promise<unknown>;
  };
  reload(): void;
  describe?: NonNullable<Parameters<typeof useAction>[0]>['describe'];
}

/** A new record opens its own page once it is made. */
export function useMailRecordForm<Values extends object, Sent extends object>({
  list,
  record,
  values,
  trimmed,
  api,
  reload,
  describe,
}: MailRecordForm<Values, Sent>) {
  const mailPath = useMailPath();
  const navigate = useNavigate();
  const latest = useLatest();
  const form = useVersionedForm({
    values,
    version: record?.version ?? 0,
    keptAs: `${list}/${record?.id ?? 'new'}`,
    // An id that the form passes wins over the record's own. With neither, the record is created;
    // otherwise the version goes along with the values.
    async save(typed, version, id = record?.id) {
      const sent = trimmed(typed);
      if (!id) return api.create(sent);
      await api.save(id, { ...sent, version });
      return { id, version };
    },
    findMade: async (made) => made,
    reload,
    describe,
  });
  async function save() {
    const signal = latest.begin();
    const saved = await form.save();
    // Moves on only after a successful first save whose signal still stands. The new address
    // replaces the "new" page in the history, so going back does not lead to it.
    if (saved && !record && !signal.aborted) {
      navigate(mailPath(`${list}/${encodeURIComponent(saved.id)}`), { replace: true });
    }
    return saved;
  }
  return { ...form, save };
}
