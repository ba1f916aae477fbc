import { useState } from 'react';
import { useResource } from '#core/resources/use-resource.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import type { SettingsRecord } from './record-saver.ts';
import type { FormOutcomes } from './use-record-form.ts';

interface ListCalls<Row> {
  list(): Promise<Row[]>;
  archive(id: string): Promise<unknown>;
}

/** A form without a record makes a new one. */
type Layer<Row> = { kind: 'form'; record: Row | null } | { kind: 'archive'; record: Row };

export type RecordList<Row extends SettingsRecord> = ReturnType<typeof useRecordList<Row>>;

/** The state of a `RecordPage`. `onChanged` follows every reload that a change causes. */
export function useRecordList<Row extends SettingsRecord>(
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

  function finish() {
    // A late answer leaves alone what was opened since.
    setLayer((shown) => (shown === layer ? null : shown));
    resource.reload();
    onChanged?.();
  }

  /** Its form may be opened again before the list has been loaded, and no colleague has changed it. */
  function showSaved(saved?: object) {
    const id = layer?.kind === 'form' && layer.record?.id;
    resource.set((rows) => rows.map((row) => (row.id === id ? { ...row, ...saved } : row)));
    finish();
  }

  async function archive({ id }: Row) {
    if (await action.run('archive', () => calls.archive(id), sa('archived'))) finish();
  }

  const outcomes: FormOutcomes = {
    // A form has no error here: one that stands came late, from an earlier form.
    onClose: () => (layer?.kind === 'form' ? setLayer(null) : show(null)),
    onLateFailure(failure) {
      action.reportLate(failure);
      resource.reload();
    },
    onSaved: showSaved,
    onConflict() {
      action.setError({ message: codeText('VERSION_CONFLICT') });
      finish();
    },
  };

  return {
    resource,
    action,
    layer,
    outcomes,
    archive,
    edit: (record: Row | null) => show({ kind: 'form', record }),
    askToArchive: (record: Row) => show({ kind: 'archive', record }),
  };
}
