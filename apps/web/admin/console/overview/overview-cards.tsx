import { ArrowRight, Circle, CircleCheck, Clock, Globe, TriangleAlert } from 'lucide-react';
import { Link } from 'react-router';
import { NameCell } from '#admin/console/console-parts.tsx';
import { CONSOLE_TEXTS, useConsoleText } from '#admin/console/console-texts.ts';
import { WorldStatusChip } from '#admin/console/offices/office-parts.tsx';
import type { AdminOverview, AttentionPoint } from '#contracts/company/admin.ts';
import {
  labelOf,
  MEETING_STATUS_LABELS,
  MEETING_TYPE_LABELS,
} from '#core/administration/label-maps.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useWords } from '#core/texts/use-texts.ts';
import { formatWorkDateTime } from '#rules/texts/work-formats.ts';
import type { SetupItem } from './setup-rules.ts';

export function SetupCard({ items, base }: { items: readonly SetupItem[]; base: string }) {
  const { ta } = useConsoleText();
  const progress = { n: items.filter(({ done }) => done).length, total: items.length };
  if (progress.n === progress.total) return null;
  return (
    <Card
      flush
      title={ta('adSetupTitle')}
      action={<Chip tone="primary">{ta('adSetupProgress', progress)}</Chip>}
    >
      <ul className="app-list ad-setup">
        {items.map(({ text, done, link }) => (
          <li key={text} data-done={done || undefined}>
            <Link to={`${base}/${link}`}>
              {done ? <CircleCheck role="img" aria-label={ta('adSetupDone')} /> : <Circle />}
              <span>{ta(text)}</span>
              {!done && <ArrowRight className="ad-onward" />}
            </Link>
          </li>
        ))}
      </ul>
    </Card>
  );
}

export function AttentionCard({ points, base }: { points: AttentionPoint[]; base: string }) {
  const { ta } = useConsoleText();
  const meaningOf = useWords(CONSOLE_TEXTS);
  return (
    <Card flush title={ta('attentionTitle')}>
      {points.length === 0 && <p className="app-note ad-card-note">{ta('allClear')}</p>}
      <ul className="app-list ad-attention">
        {points.map(({ code, severity, count, link }) => (
          <li key={code}>
            <TriangleAlert data-tone={severity === 'critical' ? 'danger' : 'warning'} />
            <span>
              {meaningOf('', code)}
              {!!count && ` (${count})`}
            </span>
            <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={`${base}/${link}`}>
              {ta('open')}
            </Link>
          </li>
        ))}
      </ul>
    </Card>
  );
}

export function TodayCard({ pendingApprovals, upcomingMeetings }: AdminOverview['today']) {
  const { ta, language } = useConsoleText();
  const approvals = pendingApprovals > 0 && (
    <Chip dot tone="warning">{`${ta('pendingApprovals')}: ${pendingApprovals}`}</Chip>
  );
  return (
    <Card flush title={ta('todayTitle')} action={approvals}>
      {upcomingMeetings.length === 0 && (
        <p className="app-note ad-card-note">{ta('noMeetingsToday')}</p>
      )}
      <ul className="app-list ad-lines" aria-label={ta('upcomingMeetings')}>
        {upcomingMeetings.map(({ id, title, type, startsAt, status }) => (
          <li key={id}>
            <Clock />
            <NameCell name={title || labelOf(ta, MEETING_TYPE_LABELS, type)}>
              {startsAt && formatWorkDateTime(startsAt, language)}
            </NameCell>
            <Chip dot tone={status === 'active' ? 'success' : 'info'}>
              {labelOf(ta, MEETING_STATUS_LABELS, status)}
            </Chip>
          </li>
        ))}
      </ul>
    </Card>
  );
}

export function OfficesCard({ worlds }: AdminOverview['workspace']) {
  const { ta } = useConsoleText();
  return (
    <Card flush title={ta('workspaceTitle')}>
      {worlds.length === 0 && <p className="app-note ad-card-note">{ta('noWorlds')}</p>}
      <ul className="app-list ad-lines">
        {worlds.map(({ id, name, floors, rooms, status }) => (
          <li key={id}>
            <Globe />
            <NameCell name={name}>{`${ta('floors')} ${floors} · ${ta('rooms')} ${rooms}`}</NameCell>
            <WorldStatusChip status={status} />
          </li>
        ))}
      </ul>
    </Card>
  );
}
