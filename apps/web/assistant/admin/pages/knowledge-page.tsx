/*
 * Shows which knowledge sources the assistant may use and what knowledge each AI employee holds.
 * The settings feed the source chips and the employee list feeds the table; each card waits on its
 * own ResourceView, so one can show its content while the other is still loading. Nothing is
 * edited here: the links lead to the settings page and to the knowledge tab of an employee.
 */
import { Link } from 'react-router';
import { useAiEmployeeText } from '#assistant/admin/ai-employee-texts.ts';
import { useAiEmployees, useAiPaths } from '#assistant/admin/ai-hooks.ts';
import { AiPersonChip } from '#assistant/admin/kit/ai-avatar.tsx';
import { PageLink } from '#assistant/admin/kit/parts.tsx';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import type { AiEmployee } from '#contracts/assistant/ai-employees.ts';
import { ASSISTANT_KNOWLEDGE_SOURCES } from '#contracts/assistant/assistant.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';

export function AiKnowledgePage() {
  const { tx, label } = useAiEmployeeText();
  const api = useAssistantApi();
  const settings = useResource(() => api.settings(), [api]);
  const employees = useAiEmployees();
  return (
    <AdminPageFrame path="ai/knowledge" title={tx('pKnowledge')} lead={tx('knowledgePageLead')}>
      <Card
        title={tx('sourcesTitle')}
        lead={tx('sourcesPermissionsNote')}
        action={<PageLink page="ailune">{tx('openSettings')}</PageLink>}
      >
        <ResourceView resource={settings}>
          {({ knowledgeSources }) => (
            <div className="aie-row">
              {ASSISTANT_KNOWLEDGE_SOURCES.map((source) => {
                // A source without a stored choice counts as on. Only null or undefined falls back
                // to true, so a stored false stays off; with || instead of ?? every source would
                // show as on.
                const isOn = knowledgeSources[source] ?? true;
                return (
                  <Chip key={source} dot tone={isOn ? 'success' : 'muted'}>
                    {label('source', source)} · {tx(isOn ? 'on' : 'off')}
                  </Chip>
                );
              })}
            </div>
          )}
        </ResourceView>
      </Card>
      <Card flush title={tx('employeeKnowledgeTitle')} lead={tx('employeeKnowledgeLead')}>
        <ResourceView resource={employees}>{(rows) => <KnowledgeTable rows={rows} />}</ResourceView>
      </Card>
    </AdminPageFrame>
  );
}

/**
 * Terminated employees are dropped before the table sees the rows, so a company whose employees
 * are all terminated gets the same empty state as one that never had any.
 */
function KnowledgeTable({ rows }: { rows: AiEmployee[] }) {
  const { tx } = useAiEmployeeText();
  const paths = useAiPaths();
  return (
    <DataTable
      label={tx('employeeKnowledgeTitle')}
      rows={rows.filter(({ employmentStatus }) => employmentStatus !== 'terminated')}
      columns={[
        {
          key: 'employee',
          label: tx('colEmployee'),
          className: 'app-td-title',
          // The query is appended to the path as plain text, which relies on the path having no
          // query of its own.
          render: ({ id, name, avatar }) => (
            <Link to={`${paths.employee(id)}?tab=knowledge`}>
              <AiPersonChip size="sm" name={name} avatar={avatar} />
            </Link>
          ),
        },
        {
          key: 'knowledge',
          label: tx('tabKnowledge'),
          render: ({ knowledge }) => <KnowledgeChips items={knowledge} />,
        },
      ]}
      empty={<EmptyState title={tx('rosterEmpty')} />}
    />
  );
}

/**
 * An item with an id is one particular file or folder; without an id it stands for its whole type
 * and is labelled by that type. A folder with id "f1" and an empty or null name reads as the
 * private folder text, since || also catches the empty string. Items without an id use their type
 * as key, so a type may occur only once among them.
 */
function KnowledgeChips({ items }: { items: AiEmployee['knowledge'] }) {
  const { tx, label } = useAiEmployeeText();
  if (items.length === 0) return <span className="aie-muted">{tx('noKnowledge')}</span>;
  return (
    <span className="aie-row aie-cell">
      {items.map(({ type, id, name }) => (
        <Chip key={id ?? type} tone="outline" title={label('knowledgeType', type)}>
          {id
            ? name || tx(type === 'folder' ? 'privateFolder' : 'privateFile')
            : label('knowledgeType', type)}
        </Chip>
      ))}
    </span>
  );
}
