/*
 * Chooses which meetings can be joined, puts them in order and draws them as rows with a join
 * button. The choice and the drawing are separate: drawMeetings shows the list it is given and
 * does not filter it, so the caller runs joinableMeetings first. Both ask ringsFor about the same
 * user, which keeps the order and the label in agreement. The join itself belongs to the caller.
 */
import { groupMeetings } from '#communications/meetings/meeting-rules.ts';
import { type Meeting, ringsFor } from '#contracts/communications/meetings.ts';
import { joinParts } from '#world/page/labels.ts';
import { drawRows } from '#xr/apps/parts/rows.ts';
import { roomNameOf } from '#xr/apps/people/room-names.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import type { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { drawChip } from '#xr/panels/widgets/badges.ts';

const ROW_HEIGHT = 108;
const TEXT_START = 84;
export const JOIN_BUTTON = { w: 170, h: 64 };

export function isJoinable({ status }: { status: string }): boolean {
  return ['active', 'waiting', 'scheduled'].includes(status);
}

/** A call that rings for the wearer comes first; what is over, though nobody came, is left out. */
export function joinableMeetings(meetings: readonly Meeting[], userId: string): Meeting[] {
  const { live, planned } = groupMeetings(meetings);
  const ringing = live.filter((meeting) => ringsFor(userId, meeting));
  // A ringing call is in the live group too. A Set keeps the first place of a repeated entry, so
  // ringing [c], live [a, c] and planned [s] give c, a, s.
  return [...new Set([...ringing, ...live, ...planned])].filter(isJoinable);
}

export function drawMeetings(
  painter: PanelPainter,
  { t, time, me }: PanelContext,
  panel: XrPanel,
  area: Rect,
  meetings: readonly Meeting[],
  { disabled, join }: { disabled: boolean; join(meetingId: string): void },
): void {
  const { success, muted } = panelColours;
  drawRows(painter, panel, area, meetings, ROW_HEIGHT, (meeting, row) => {
    const { id, title, status, startsAt, roomId } = meeting;
    const middle = row.y + row.h / 2;
    // Without a known user the id is an empty string, and the row is still drawn.
    const isRinging = ringsFor(me?.userId ?? '', meeting);
    // Ringing counts as live even if the meeting's status is not yet active.
    const isLive = isRinging || status === 'active';
    drawGlyph(painter, 'meeting', row.x + 40, middle, 44, isLive ? success : muted);
    const x = row.x + TEXT_START;
    const button = { x: row.x + row.w - JOIN_BUTTON.w - 12, y: middle - 32, ...JOIN_BUTTON };
    // Comes to row.w - 290: 84 before the text, 182 for the button and its margin, and a gap of
    // 24.
    const maxWidth = button.x - x - 24;
    painter.text(title, x, middle - 22, { size: TYPE_SCALE.item, weight: 600, maxWidth });

    // A meeting that is "waiting" but does not ring for this user is labelled as scheduled.
    const label = t(isRinging ? 'ringing' : isLive ? 'live' : 'scheduled');
    // The chip's width depends on its translated label, so the detail starts after the measured
    // width plus 14 and has that much less room.
    const chip = drawChip(painter, x, middle + 22, label, isLive ? success : muted) + 14;
    const detail = joinParts(startsAt && time(startsAt), roomNameOf(roomId));
    painter.text(detail, x + chip, middle + 22, {
      size: TYPE_SCALE.caption,
      color: muted,
      maxWidth: maxWidth - chip,
    });
    // The key holds the meeting's id to tell the rows apart. The disabled flag holds for all rows
    // at once, as one join blocks the others.
    painter.button(`join:${id}`, button, t('join'), () => join(id), {
      variant: 'primary',
      size: 24,
      disabled,
    });
  });
}
