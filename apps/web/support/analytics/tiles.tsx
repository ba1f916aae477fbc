/*
 * Shows the analytics totals as a set of stat cards. Each entry in the tile list joins an icon, a
 * formatted value and a key that serves both as text key and as React key; the closing map turns
 * the entries into cards. Figures that can be missing show a dash, so the number of cards stays
 * the same whatever the data holds.
 */
import {
  CircleCheck,
  Hourglass,
  Layers,
  MailX,
  MessageSquare,
  Reply,
  RotateCcw,
  ShieldCheck,
  Star,
  Ticket,
  TriangleAlert,
  UserX,
} from 'lucide-react';
import type { AnalyticsTotals } from '#contracts/support/analytics.ts';
import { StatCard } from '#core/kit/page/card.tsx';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { useSupportText } from '#support/support-texts.ts';
import { formatDuration, formatSupportPercent } from './figure-formats.ts';

export function Tiles({ totals, loading }: { totals: AnalyticsTotals; loading: boolean }) {
  const { s, language } = useSupportText();
  // The defaults turn undefined into null, so the single null checks below cover an absent field
  // as well.
  const { slaCompliance = null, csatAverage = null } = totals;
  const count = (value: number) => formatSupportNumber(value, language);
  // formatDuration answers null with a dash, so the median tiles need no check of their own.
  const duration = (minutes: number | null) => formatDuration(minutes, language, s);
  // Shared by open tickets, backlog and unassigned. The label is the whole note, so its value
  // stays empty.
  const now = [{ label: s('kpiNowNote'), value: '' }];
  // The list ends in "as const" so that each key stays a literal type and s(key) can be checked
  // against the known texts. In the satisfaction tile, an average of 4.5 reads "4.5 / 5"; its
  // fixed direction keeps score and maximum from changing places in right-to-left text.
  const tiles = [
    { key: 'kpiNewConversations', Icon: MessageSquare, value: count(totals.newConversations) },
    {
      key: 'kpiOpenTickets',
      Icon: Ticket,
      value: count(totals.openTickets),
      tone: 'info',
      foot: now,
    },
    { key: 'kpiBacklog', Icon: Layers, value: count(totals.backlog), tone: 'purple', foot: now },
    {
      key: 'kpiUnassigned',
      Icon: UserX,
      value: count(totals.unassigned),
      tone: 'warning',
      foot: now,
    },
    {
      key: 'kpiFirstResponse',
      Icon: Reply,
      value: duration(totals.firstResponseMedianMinutes),
      tone: 'teal',
    },
    {
      key: 'kpiResolution',
      Icon: Hourglass,
      value: duration(totals.resolutionMedianMinutes),
      tone: 'teal',
    },
    {
      key: 'kpiSlaCompliance',
      Icon: ShieldCheck,
      value: slaCompliance === null ? '—' : formatSupportPercent(slaCompliance, language),
      tone: 'success',
      foot: slaCompliance === null ? [{ label: s('kpiNoSlaData'), value: '' }] : undefined,
    },
    { key: 'kpiBreaches', Icon: TriangleAlert, value: count(totals.slaBreaches), tone: 'danger' },
    { key: 'kpiResolved', Icon: CircleCheck, value: count(totals.resolved), tone: 'success' },
    { key: 'kpiReopened', Icon: RotateCcw, value: count(totals.reopened), tone: 'warning' },
    {
      key: 'kpiCsat',
      Icon: Star,
      value:
        csatAverage === null ? (
          '—'
        ) : (
          <span dir="ltr">
            {formatSupportNumber(csatAverage, language, 1)} / {count(5)}
          </span>
        ),
      tone: 'primary',
      foot: [{ label: s('kpiCsatResponses'), value: count(totals.csatResponses) }],
    },
    {
      key: 'kpiDeliveryFailures',
      Icon: MailX,
      value: count(totals.deliveryFailures),
      tone: 'danger',
    },
  ] as const;
  // Icon is a component and not an element, so it is taken out of the spread and rendered here.
  return (
    <div className="app-stats">
      {tiles.map(({ key, Icon, ...tile }) => (
        <StatCard key={key} {...tile} label={s(key)} icon={<Icon />} loading={loading} />
      ))}
    </div>
  );
}
