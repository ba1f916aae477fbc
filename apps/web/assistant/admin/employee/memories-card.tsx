/*
 * Lists what an AI employee remembers and lets an administrator forget one memory or all of them.
 * Both ways pass through the same steps: ask opens a dialog, confirming calls forget, and the
 * runner reloads the list. What is being asked is held in one state value, so at most one dialog
 * is open.
 */
import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiAction, useAiPermissions } from '#assistant/admin/ai-hooks.ts';
import { AiConfirmDialog, AiDate, AiNotice } from '#assistant/admin/kit/parts.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee, AiMemory } from '#contracts/assistant/ai-employees.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

export function MemoriesCard({ employee: { id, version } }: { employee: AiEmployee }) {
  const { tx, label } = useAiEmployeeText();
  const api = useAssistantApi();
  const { admin } = useAiPermissions();
  // A saved retention period moves the days on which they expire.
  const memories = useResource(() => api.memories(id), [api, id, version]);
  const { run, clear, busy, error, notice } = useAiAction({ reload: memories.reload });
  // null means no question, 'all' the whole list, and otherwise the memory itself. Keeping the
  // object rather than its id lets the dialog show the fact even if a reload has removed the row.
  const [asking, setAsking] = useState<AiMemory | 'all' | null>(null);
  // The word 'all' travels in place of a memory id, so both dialogs share this function, its
  // notice and its closing step.
  const forget = (memoryId: string) =>
    run(() => api.forget(id, memoryId), {
      notice: tx('forgotten'),
      onDone: () => setAsking(null),
    });

  // The error is shared by both questions, so it is cleared before a new one opens and an old
  // failure does not appear in the new dialog.
  function ask(what: AiMemory | 'all') {
    clear();
    setAsking(what);
  }

  const columns: TableColumn<AiMemory>[] = [
    {
      key: 'fact',
      label: tx('fact'),
      render: ({ fact }) => <bdi className="aie-fact">{fact}</bdi>,
    },
    { key: 'source', label: tx('source'), render: (row) => label('knowledgeType', row.sourceType) },
    {
      key: 'confirmed',
      label: tx('lastConfirmed'),
      render: (row) => <AiDate value={row.lastConfirmedAt} />,
    },
    { key: 'expires', label: tx('expires'), render: (row) => <AiDate value={row.expiresAt} /> },
  ];
  const forgetButton = (memory: AiMemory) => (
    <SecondaryButton size="sm" disabled={busy} onClick={() => ask(memory)}>
      {tx('forget')}
    </SecondaryButton>
  );
  // Hidden while the list is loading or empty. Boolean matters here: with 0 rows the bare length
  // would pass the number 0 to the card, and React renders a 0 as text.
  const forgetAll = admin && Boolean(memories.data?.length) && (
    <Button size="sm" variant="danger" icon={<Trash2 />} onClick={() => ask('all')}>
      {tx('forgetAll')}
    </Button>
  );
  // Shared by both dialogs. Closing resets the question but keeps the error, which then moves to
  // the inline message below the card until the next question clears it.
  const question = { busy, error, onClose: () => setAsking(null) };
  return (
    <>
      <Card flush title={tx('memoriesTitle')} lead={tx('memoriesLead')} action={forgetAll}>
        <ResourceView resource={memories} keep>
          {(rows) => (
            <DataTable
              label={tx('memoriesTitle')}
              rows={rows}
              columns={columns}
              rowActions={admin ? forgetButton : undefined}
              empty={<EmptyState title={tx('noMemories')} />}
            />
          )}
        </ResourceView>
      </Card>
      <AiNotice message={notice} />
      {asking === 'all' && (
        <AiConfirmDialog
          title={tx('forgetAllTitle')}
          lead={tx('forgetAllLead')}
          confirm={tx('forgetAll')}
          {...question}
          onConfirm={() => forget('all')}
        >
          <p className="app-note">{tx('memoriesErased', { count: memories.data?.length ?? 0 })}</p>
        </AiConfirmDialog>
      )}
      {asking && asking !== 'all' && (
        <AiConfirmDialog
          title={tx('forgetTitle')}
          lead={<bdi>{asking.fact}</bdi>}
          confirm={tx('forget')}
          {...question}
          onConfirm={() => forget(asking.id)}
        />
      )}
      {!asking && <InlineError error={error} />}
    </>
  );
}
