/*
 * Shows business reports in up to two sections, work and finance, and offers just those the user's
 * permissions allow. The chosen section is read from and written to the address filters, while the
 * period is plain component state that starts at the month. The period goes down to the finance
 * section, where the metric cards receive it; the work section has no period and its toolbar stays
 * off.
 */
import { BriefcaseBusiness, ChartColumn, Landmark } from 'lucide-react';
import { useState } from 'react';
import { useCurrencySettings, useFinancePermissions } from '#business/finance/finance-hooks.ts';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import { METRIC_PERMISSIONS, type PeriodKind } from '#contracts/finance/finance.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Page, PageHeader, Toolbar } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { LoadingLine, NotPermitted } from '#core/resources/resource-view.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { WorkReports } from '#work/work-pages.tsx';
import { METRICS, MetricCard } from './metric-card.tsx';

export function Reports() {
  const { f } = useFinanceText();
  const { has, financeRead, salesRead } = useFinancePermissions();
  const [address, setAddress] = useAddressFilters({ tab: '' });
  const [period, setPeriod] = useState<PeriodKind>('month');

  const work = { value: 'work', label: f('navWork'), icon: <BriefcaseBusiness /> };
  const finance = { value: 'finance', label: f('navFinance'), icon: <Landmark /> };
  // Work needs both read rights, finance needs either one. With tasks.read but no projects.read,
  // and with sales read, the list holds finance alone.
  const tabs = [
    ...(has('tasks.read') && has('projects.read') ? [work] : []),
    ...(financeRead || salesRead ? [finance] : []),
  ];
  // The address may name a tab that is unknown or not permitted, so it is looked up among the
  // permitted ones and otherwise falls back to the first. With no permitted tab the work entry
  // stands in: `tab` is never undefined, and WorkReports is rendered although the list is empty.
  // The checks against `finance` below compare object identity, which holds because the list
  // contains this render's own objects.
  const tab = tabs.find(({ value }) => value === address.tab) ?? tabs[0] ?? work;

  const periodChoice = (
    <Select<PeriodKind>
      size="sm"
      label={f('period')}
      value={period}
      onChange={setPeriod}
      options={[
        { value: 'month', label: f('thisMonth') },
        { value: 'quarter', label: f('thisQuarter') },
        { value: 'year', label: f('thisYear') },
      ]}
    />
  );
  return (
    <Page>
      <PageHeader service icon={<ChartColumn />} title={f('navReports')} lead={f('reportsLead')} />
      <PageSections
        label={f('navReports')}
        title={f('navReports')}
        items={tabs}
        value={tab.value}
        onChange={(chosen) => setAddress({ tab: chosen })}
        toolbar={tab === finance && <Toolbar>{periodChoice}</Toolbar>}
      >
        {tab === finance ? (
          <FinanceReports period={period} />
        ) : (
          <PageBoundary loading={<LoadingLine />}>
            <WorkReports />
          </PageBoundary>
        )}
      </PageSections>
    </Page>
  );
}

function FinanceReports({ period }: { period: PeriodKind }) {
  const { f } = useFinanceText();
  const { has, analytics } = useFinancePermissions();
  const { exponents } = useCurrencySettings();
  // Reading sales or finance opens the tab, but a metric also needs the analytics flag and its own
  // permission. A user can therefore reach this section and have no metric left, which gives the
  // NotPermitted card rather than an empty grid.
  const metrics = METRICS.filter(({ key }) => analytics && has(METRIC_PERMISSIONS[key]));
  return (
    <>
      <p className="app-note">{f('financeReportsLead')}</p>
      {metrics.length === 0 ? (
        <Card>
          <NotPermitted />
        </Card>
      ) : (
        <div className="app-stats fn-metrics">
          {metrics.map((metric) => (
            <MetricCard key={metric.key} {...{ metric, period, exponents }} />
          ))}
        </div>
      )}
    </>
  );
}
