import { BriefcaseBusiness, ChartColumn, Landmark } from 'lucide-react';
import { Suspense, useState } from 'react';
import { useCurrencySettings, useFinancePermissions } from '#business/finance/finance-hooks.ts';
import { METRIC_PERMISSIONS, type PeriodKind } from '#contracts/finance/finance.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Page, PageHeader, Toolbar } from '#core/kit/page/page.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { LoadingLine, NotPermitted } from '#core/resources/resource-view.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useText } from '#core/texts/dictionary.ts';
import { WorkReports } from '#work/work-pages.tsx';
import { METRICS, MetricCard } from './metric-card.tsx';

export function Reports() {
  const { t } = useText();
  const { has, financeRead, salesRead } = useFinancePermissions();
  const [address, setAddress] = useAddressFilters({ tab: '' });
  const [period, setPeriod] = useState<PeriodKind>('month');

  const work = { value: 'work', label: t('navWork'), icon: <BriefcaseBusiness /> };
  const finance = { value: 'finance', label: t('navFinance'), icon: <Landmark /> };
  const tabs = [
    ...(has('tasks.read') && has('projects.read') ? [work] : []),
    ...(financeRead || salesRead ? [finance] : []),
  ];
  const tab = tabs.find(({ value }) => value === address.tab) ?? tabs[0] ?? work;

  const periodChoice = (
    <Select<PeriodKind>
      size="sm"
      label={t('period')}
      value={period}
      onChange={setPeriod}
      options={[
        { value: 'month', label: t('thisMonth') },
        { value: 'quarter', label: t('thisQuarter') },
        { value: 'year', label: t('thisYear') },
      ]}
    />
  );
  return (
    <Page>
      <PageHeader service icon={<ChartColumn />} title={t('navReports')} lead={t('reportsLead')} />
      <PageSections
        label={t('navReports')}
        title={t('navReports')}
        items={tabs}
        value={tab.value}
        onChange={(chosen) => setAddress({ tab: chosen })}
        toolbar={tab === finance && <Toolbar>{periodChoice}</Toolbar>}
      >
        {tab === finance ? (
          <FinanceReports period={period} />
        ) : (
          <Suspense fallback={<LoadingLine />}>
            <WorkReports />
          </Suspense>
        )}
      </PageSections>
    </Page>
  );
}

function FinanceReports({ period }: { period: PeriodKind }) {
  const { t } = useText();
  const { has, analytics } = useFinancePermissions();
  const { exponents } = useCurrencySettings();
  const metrics = METRICS.filter(({ key }) => analytics && has(METRIC_PERMISSIONS[key]));
  return (
    <>
      <p className="app-note">{t('financeReportsLead')}</p>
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
