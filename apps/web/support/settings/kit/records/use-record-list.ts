import { useState } from 'react';
import type { VersionedRecord } from '#core/kit/forms/new-record.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import type { FormOutcomes } from './use-record-form.ts';

interface ListCalls<Row> {
  list(): Promise<Row[]>;
  archive(id: string): Promise<unknown>;
}

/** A form without a record makes a new one. */
type Layer<Row> = { kind: 'form'; record: Row | null } | { kind: 'archive'; record: Row };

export type RecordList<Row extends VersionedRecord> = ReturnType<typeof useRecordList<Row>>;

/** The state of a `RecordPage`. `onChanged` follows every reload that a change causes. */
export function useRecordList<Row extends VersionedRecord>(
  calls: ListCalls<Row>,
  onChanged?: () => void,
) {
  const { sa, codeText } = useSupportAdminText();
  const resource = useResource(() => calls.list(), [calls]);
  const action = useSettingsAction();
  const [layer, setLayer] = useState<Layer<Row> | null>(null);

  function show(next: Layer<Row> | null) {
    action.clear();
    setLayer(next);
  }

  function reload() {
    resource.reload();
    onChanged?.();
  }

  /** A late answer leaves alone what was opened since. */
  const close = () => setLayer((shown) => (shown === layer ? null : shown));

  async function archive({ id }: Row) {
    const options = { key: 'archive', notice: sa('archived') };
    if (!(await action.run(() => calls.archive(id), options))) return;
    close();
    reload();
  }

  const outcomes: FormOutcomes = {
    // A form has no error here: one that stands came late, from an earlier form.
    onClose: () => (layer?.kind === 'form' ? setLayer(null) : show(null)),
    reload,
    onLateFailure(failure) {
      action.reportLate(failure);
      resource.reload();
    },
    /** Its new name is listed at once. */
    onSaved(saved) {
      const id = layer?.record?.id;
      resource.set((rows) => rows.map((row) => (row.id === id ? { ...row, ...saved } : row)));
      close();
    },
    onConflict() {
      action.setError({ message: codeText('VERSION_CONFLICT') });
      close();
    },
  };
  const newest = resource.data?.find(({ id }) => id === layer?.record?.id);

  return {
    resource,
    action,
    /** With what colleagues have changed meanwhile. */
    layer: layer && newest ? { ...layer, record: newest } : layer,
    outcomes,
    archive,
    edit: (record: Row | null) => show({ kind: 'form', record }),
    askToArchive: (record: Row) => show({ kind: 'archive', record }),
  };
}
