/*
 * Lays out the analytics figures that are shown as rows: workload by queue and by agent, website
 * widgets with their rates, and a card about answering. Source rows first get an id and any
 * derived fields, and column objects then tell DataTable how to render each cell. Counts pass
 * through Count, while a missing rate or time passes through NoValue, so that an absent figure
 * does not read as zero.
 */
import type {
  AnsweringFigures,
  SupportAnalytics,
  WidgetCounts,
  WidgetFigures,
  Workload,
} from '#contracts/support/analytics.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import {
  formatDuration,
  formatSeconds,
  formatSupportPercent,
  widgetRates,
} from './figure-formats.ts';

export function WorkloadTables({
  byQueue,
  byAgent,
}: Pick<SupportAnalytics, 'byQueue' | 'byAgent'>) {
  const { s } = useSupportText();
  // A row without a queue has no id to use, so 'none' stands in for it. Two such rows would share
  // that id.
  const queues = byQueue.map((row) => ({
    ...row,
    id: row.queueId ?? 'none',
    name: row.name || s('noQueue'),
  }));
  const agents = byAgent.map((row) => ({ ...row, id: row.userId, name: row.name || s('unknown') }));
  return (
    <div className="app-halves">
      <WorkloadTable
        title={s('tableQueues')}
        heading={s('colQueue')}
        empty={s('noQueueData')}
        rows={queues}
      />
      <WorkloadTable
        title={s('tableAgents')}
        heading={s('colAgent')}
        empty={s('noAgentData')}
        rows={agents}
      />
    </div>
  );
}

/**
 * Queues and agents name their ids differently; one common field lets a single table component
 * serve both.
 */
type WorkloadRow = Workload & { id: string };

function WorkloadTable({
  title,
  heading,
  empty,
  rows,
}: Record<'title' | 'heading' | 'empty', string> & { rows: WorkloadRow[] }) {
  const { s } = useSupportText();
  const columns: TableColumn<WorkloadRow>[] = [
    {
      key: 'name',
      label: heading,
      className: 'app-td-title',
      // The bdi element isolates the name, so one written in the other direction does not reorder
      // the text around it.
      render: ({ name }) => <bdi>{name}</bdi>,
    },
    {
      key: 'open',
      label: s('colOpenNow'),
      className: 'app-td-num',
      render: ({ open }) => <Count value={open} />,
    },
    {
      key: 'resolved',
      label: s('colResolvedInRange'),
      className: 'app-td-num',
      render: ({ resolved }) => <Count value={resolved} />,
    },
  ];
  return (
    <Card flush title={title}>
      <DataTable
        label={title}
        columns={columns}
        rows={rows}
        empty={<p className="app-note sup-card-note">{empty}</p>}
      />
    </Card>
  );
}

export function WidgetTable({ widgets }: { widgets: readonly WidgetFigures[] }) {
  const { s, language } = useSupportText();
  // The rates are worked out once per row here, so the columns can read them by key just as they
  // read the counts.
  const rows = widgets.map((widget) => ({
    ...widget,
    ...widgetRates(widget),
    id: widget.widgetId,
  }));
  // Derived from the rows, so a column is checked against the fields they really have, the added
  // rates included.
  type Column = TableColumn<(typeof rows)[number]>;
  // The key is limited to count fields, which is what makes row[key] a number that Count can take.
  const count = (key: keyof WidgetCounts | 'conversations', label: SupportTextKey): Column => ({
    key,
    label: s(label),
    className: 'app-td-num',
    render: (row) => <Count value={row[key]} />,
  });
  // A null rate had nothing to divide by: no loads for the open rate, or no opens for the
  // conversation rate. It gets a dash with a reason, while a true 0 is formatted as a percentage.
  const rate = (key: 'openRate' | 'conversationRate', label: SupportTextKey): Column => ({
    key,
    label: s(label),
    className: 'app-td-num',
    render: ({ [key]: value }) =>
      value === null ? (
        <NoValue why={s('rateUnavailable')} />
      ) : (
        formatSupportPercent(value, language)
      ),
  });
  // Each rate follows directly after the second of the two counts it is made from, so keep them
  // together when adding columns.
  const columns: Column[] = [
    {
      key: 'name',
      label: s('colWidget'),
      className: 'app-td-title',
      render: ({ name }) => <bdi>{name || s('unknown')}</bdi>,
    },
    count('loads', 'colLoads'),
    count('opens', 'colOpens'),
    rate('openRate', 'colOpenRate'),
    count('conversations', 'colStarted'),
    rate('conversationRate', 'colConversationRate'),
    count('starters', 'colStarters'),
    count('helpSearches', 'colHelpSearches'),
    count('helpEmpty', 'colHelpEmpty'),
    count('articleViews', 'colArticleViews'),
    count('quickReplies', 'colQuickReplies'),
  ];
  return (
    <Card flush title={s('chartWebsiteChat')} lead={s('chartWebsiteChatLead')}>
      <DataTable
        label={s('chartWebsiteChat')}
        columns={columns}
        rows={rows}
        footer={s('rateNote')}
        empty={<p className="app-note sup-card-note">{s('noWidgetData')}</p>}
      />
    </Card>
  );
}

export function AnsweringCard({ answering }: { answering: AnsweringFigures }) {
  const { s, language } = useSupportText();
  const count = (label: SupportTextKey, value: number) => ({
    label: s(label),
    value: <Count value={value} />,
  });
  // The default format expects minutes, so a value in seconds has to bring formatSeconds along, as
  // the first AI response does. Without it, 90 seconds would read as 1.5 hours.
  const time = (
    label: SupportTextKey,
    value: number | null,
    format: typeof formatSeconds = formatDuration,
  ) => ({
    label: s(label),
    value:
      typeof value === 'number' ? format(value, language, s) : <NoValue why={s('notEnoughData')} />,
  });
  const items = [
    count('ansAiConversations', answering.aiConversations),
    count('ansAiResolved', answering.aiResolved),
    count('ansHandoffs', answering.handoffs),
    time('ansAiFirst', answering.aiFirstResponseMedianSeconds, formatSeconds),
    time('ansHumanFirst', answering.humanFirstResponseMedianMinutes),
    time('ansHandoffMedian', answering.handoffWaitMedianMinutes),
    time('ansHandoffP95', answering.handoffWaitP95Minutes),
    count('ansUnassigned', answering.unassignedWithCandidate),
    count('ansGaps', answering.knowledgeGapsOpen),
  ];
  // One null among the answering values is enough to add the note under the list. It explains the
  // dashes that time puts in for those values.
  return (
    <Card className="sup-answering" title={s('answeringTitle')} lead={s('answeringLead')}>
      <KeyValueList items={items} />
      {Object.values(answering).includes(null) && (
        <p className="app-note">{s('answeringNoData')}</p>
      )}
    </Card>
  );
}

/**
 * The fixed direction keeps digits and separators in order inside right-to-left text.
 */
function Count({ value }: { value: number }) {
  return <span dir="ltr">{formatSupportNumber(value, useSupportText().language)}</span>;
}

/**
 * The dash is for the eye only. Screen readers skip it and get the reason as hidden text, which is
 * also the tooltip.
 */
function NoValue({ why }: { why: string }) {
  return (
    <span className="sup-no-value" title={why}>
      <span aria-hidden="true">—</span>
      <span className="vk-visually-hidden">{why}</span>
    </span>
  );
}
