/*
 * Draws the cards of the admin overview: setup steps, points of attention, today's meetings and
 * approvals, and the offices. The cards load nothing themselves; they get their parts of the
 * overview as props and turn them into lists with links. Setup and attention links are built on
 * the given base, while the approvals link leads to the company's home.
 */
import { ArrowRight, Circle, CircleCheck, Clock, Globe, TriangleAlert } from 'lucide-react';
import { Link } from 'react-router';
import { NameCell } from '#admin/console/console-parts.tsx';
import { WorldStatusChip } from '#admin/console/offices/office-parts.tsx';
import { SETTINGS_TEXTS, useSettingsText } from '#admin/settings-texts.ts';
import { withReaderTitle } from '#communications/meetings/reader-title.ts';
import { isLeft } from '#communications/meetings/schedule-rules.ts';
import type { AdminOverview, AttentionPoint } from '#contracts/company/admin.ts';
import {
  labelOf,
  MEETING_STATUS_LABELS,
  MEETING_TYPE_LABELS,
} from '#core/administration/label-maps.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useWords } from '#core/texts/use-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import type { SetupItem } from './setup-rules.ts';

/**
 * The text key of a step is also its React key, so no two steps may share one. A step that is not
 * done leaves out data-done altogether, because React would write false as a value and a selector
 * for the bare attribute would still match it.
 */
export function SetupCard({ items, base }: { items: readonly SetupItem[]; base: string }) {
  const { s } = useSettingsText();
  const progress = { n: items.filter(({ done }) => done).length, total: items.length };
  // The card goes away once all steps are done, for example at 5 of 5. An empty list counts as
  // finished too, since 0 equals 0.
  if (progress.n === progress.total) return null;
  return (
    <Card
      flush
      title={s('adSetupTitle')}
      action={<Chip tone="primary">{s('adSetupProgress', progress)}</Chip>}
    >
      <ul className="app-list ad-setup">
        {items.map(({ text, done, link }) => (
          <li key={text} data-done={done || undefined}>
            <Link to={`${base}/${link}`}>
              {done ? <CircleCheck role="img" aria-label={s('adSetupDone')} /> : <Circle />}
              <span>{s(text)}</span>
              {!done && <ArrowRight className="ad-onward" />}
            </Link>
          </li>
        ))}
      </ul>
    </Card>
  );
}

/**
 * The code of a point is both its React key and the key of its text, so each code may occur once.
 * A count of 3 is shown as "(3)"; 0 or a missing count shows nothing. The links all read the same,
 * so each gets the meaning of its point as a description for screen readers.
 */
export function AttentionCard({ points, base }: { points: AttentionPoint[]; base: string }) {
  const { s } = useSettingsText();
  // The codes arrive as data, so they are looked up through useWords, with an empty prefix because
  // the code is the whole key.
  const meaningOf = useWords(SETTINGS_TEXTS);
  return (
    <Card flush title={s('attentionTitle')}>
      {points.length === 0 && <p className="app-note ad-card-note">{s('allClear')}</p>}
      <ul className="app-list ad-attention">
        {points.map(({ code, severity, count, link }) => (
          <li key={code}>
            <TriangleAlert data-tone={severity === 'critical' ? 'danger' : 'warning'} />
            <span>
              {meaningOf('', code)}
              {!!count && ` (${count})`}
            </span>
            <Link
              className="vk-btn vk-btn-secondary vk-btn-sm"
              to={`${base}/${link}`}
              aria-description={meaningOf('', code)}
            >
              {s('open')}
            </Link>
          </li>
        ))}
      </ul>
    </Card>
  );
}

/**
 * A meeting without a title is shown by the label of its type, and one without a start has no time
 * line.
 */
export function TodayCard({ pendingApprovals, upcomingMeetings }: AdminOverview['today']) {
  const { s, language } = useSettingsText();
  const home = companyHomePath(useWorkspace().organizationId);
  // Meetings that count as left are dropped first, so the note about no meetings also appears when
  // there were some but all of them were left.
  const meetings = upcomingMeetings.filter((meeting) => !isLeft(meeting)).map(withReaderTitle);
  // The comparison yields false at 0, so the card then has no action, rather than a button that
  // counts nothing.
  const approvals = pendingApprovals > 0 && (
    <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={`${home}/people?tab=approvals`}>
      {`${s('pendingApprovals')}: ${pendingApprovals}`}
    </Link>
  );
  return (
    <Card flush title={s('todayTitle')} action={approvals}>
      {meetings.length === 0 && <p className="app-note ad-card-note">{s('noMeetingsToday')}</p>}
      <ul className="app-list ad-lines" aria-label={s('upcomingMeetings')}>
        {meetings.map(({ id, title, type, startsAt, status }) => (
          <li key={id}>
            <Clock />
            <NameCell name={title || labelOf(s, MEETING_TYPE_LABELS, type)}>
              {startsAt && formatWorkDateTime(startsAt, language)}
            </NameCell>
            <Chip dot tone={status === 'active' ? 'success' : 'info'}>
              {labelOf(s, MEETING_STATUS_LABELS, status)}
            </Chip>
          </li>
        ))}
      </ul>
    </Card>
  );
}

/**
 * Gives a short view of the offices. An empty list shows a plain note here, without the button for
 * adding an office that the empty state of the offices page has.
 */
export function OfficesCard({ worlds }: AdminOverview['workspace']) {
  const { s } = useSettingsText();
  return (
    <Card flush title={s('workspaceTitle')}>
      {worlds.length === 0 && <p className="app-note ad-card-note">{s('noWorlds')}</p>}
      <ul className="app-list ad-lines">
        {worlds.map(({ id, name, floors, rooms, status }) => (
          <li key={id}>
            <Globe />
            <NameCell name={name}>{`${s('floors')} ${floors} · ${s('rooms')} ${rooms}`}</NameCell>
            <WorldStatusChip status={status} />
          </li>
        ))}
      </ul>
    </Card>
  );
}
