/*
 * Shows the support figures for a period that is kept in the page address. On each render the
 * address filters go through periodInForce, and the resulting period, if there is one, goes to
 * Figures, which loads and lays out the data. Dates being picked are held apart in local state
 * until the form is submitted or the custom range is chosen, so a half-finished choice neither
 * changes the address nor starts a request.
 */
import { useState } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { Period } from '#contracts/support/analytics.ts';
import { DateSelect } from '#core/kit/dates/date-fields.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useAddressFilters } from '#core/routes/use-address-filters.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { SupportError, SupportResourceView } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { ChannelChart, DailyChart } from './charts.tsx';
import { formatDayLabel } from './figure-formats.ts';
import {
  periodInForce,
  presetRange,
  RANGE_PRESETS,
  type RangePreset,
  validRange,
} from './period.ts';
import { AnsweringCard, WidgetTable, WorkloadTables } from './tables.tsx';
import { Tiles } from './tiles.tsx';
import '#support/parts/parts.css';
import './analytics.css';

export function AnalyticsPage() {
  const { s, language } = useSupportText();
  const [address, setAddress] = useAddressFilters({ range: '', from: '', to: '' });
  const today = todayIso();
  const { preset, period } = periodInForce(address, today);
  // These are starting values only: a later change of the address does not flow back into the
  // fields. Without dates in the address they begin with the last 30 days, for example 2025-01-31
  // to 2025-03-01.
  const [entered, setEntered] = useState({
    from: address.from || presetRange('30', today).from,
    to: address.to || today,
  });
  const isValid = validRange(entered.from, entered.to);

  function choose(range: RangePreset): void {
    // Spreading false adds no keys, so invalid dates are not written to the address. A preset
    // blanks both dates, because its period is worked out from today.
    if (range === 'custom') setAddress({ range, ...(isValid && entered) });
    else setAddress({ range, from: '', to: '' });
  }

  const dayField = (end: keyof Period, label: string) => (
    <Field label={label}>
      <DateSelect
        label={label}
        max={today}
        value={entered[end]}
        onChange={(day) => setEntered({ ...entered, [end]: day })}
      />
    </Field>
  );
  // False for a preset, which hides the form and also keeps the invalid-range message below from
  // showing.
  const form = preset === 'custom' && (
    <form
      className="sup-period-form"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        if (isValid) choose('custom');
      }}
    >
      {dayField('from', s('rangeFrom'))}
      {dayField('to', s('rangeTo'))}
      <SecondaryButton type="submit" size="sm" disabled={!isValid}>
        {s('rangeApply')}
      </SecondaryButton>
    </form>
  );
  return (
    <div className="sup-stack sup-analytics">
      <Toolbar end={form}>
        <SegmentedControl
          label={s('rangeLabel')}
          items={RANGE_PRESETS.map((value) => ({ value, label: s(`range_${value}`) }))}
          value={preset}
          onChange={choose}
        />
        {period && (
          <span className="app-note">
            {formatDayLabel(period.from, language)} – {formatDayLabel(period.to, language)}
          </span>
        )}
      </Toolbar>
      {form && !isValid && <SupportError error={{ message: s('rangeInvalid') }} />}
      {period ? (
        <Figures {...period} />
      ) : (
        <Card>
          <p className="app-note">{s('rangeChoose')}</p>
        </Card>
      )}
    </div>
  );
}

/**
 * A component of its own, rendered only when a period exists. That way its loading hook can run
 * unconditionally and needs no case for a missing period.
 */
function Figures({ from, to }: Period) {
  const { s } = useSupportText();
  const api = useSupportApi();
  // Both ends of the period are dependencies, since the request closes over them and has to follow
  // a change of either.
  const resource = useSupportResource(() => api.analytics(from, to), [api, from, to]);
  return (
    <SupportResourceView resource={resource}>
      {(figures) => (
        <>
          <Tiles totals={figures.totals} loading={resource.state === 'loading'} />
          <div className="sup-analytics-charts">
            <DailyChart daily={figures.daily} />
            <ChannelChart channels={figures.byChannel} />
          </div>
          <WorkloadTables {...figures} />
          <WidgetTable widgets={figures.widgets ?? []} />
          {figures.answering && <AnsweringCard answering={figures.answering} />}
          <p className="app-note">{s('analyticsNote')}</p>
        </>
      )}
    </SupportResourceView>
  );
}
