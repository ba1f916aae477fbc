/*
 * Answers the assistant's questions about meetings and offers lookups that check the reader's
 * rights. listMeetings takes a day, today if none was asked for, and turns the result of
 * meetingsOn into lines of time and title. describeMeeting loads one record through readMeeting
 * and adds the opening of its transcript if the asker may read it. Both cite meetings through
 * citeMeeting.
 */
import { isoToZonedLocal } from '#contracts/time-zones.ts';
import { titleIn } from '#rules/communications/withheld-title.ts';
import { zoneName } from '#rules/texts/formats.ts';
import { ownWorkingDays } from '#service/areas/hr/personal-calendar.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { demand, may } from '#service/frame/route.ts';
import {
  type AssistantHelp,
  type AssistantSkill,
  paragraphs,
  plainName,
  replyList,
} from '#service/records/assistant-help.ts';
import { OWN, words } from '#service/records/wish.ts';
import { meetingsFor } from './meeting-views.ts';
import { mayFollow, meetingsOf, type StoredMeeting } from './meetings.ts';
import { transcriptsOf } from './recordings/transcripts.ts';

/**
 * Spread into both skills and also used by readMeeting, so the right that is declared and the one
 * that is checked stay the same.
 */
const READING = { needs: 'communications.read', source: 'meetings' } as const;
const QUOTED_LINES = 12;

/** Those that the member takes part in on that day of that zone, the earliest first. */
export function meetingsOn(member: MemberContext, day: string, zone: string) {
  // Without the right the list is empty instead of refused. The day is matched in the given zone:
  // a start at 22:30 UTC is 00:30 in a zone two hours ahead, and so belongs to the next day.
  // Meetings without a start drop out.
  return (may(member, 'communications.read') ? meetingsFor(member) : [])
    .filter(({ self, type, status }) => self && type !== 'direct_call' && status !== 'cancelled')
    .flatMap(({ id, title, titleWithheld, startsAt }) =>
      startsAt && isoToZonedLocal(startsAt, zone).startsWith(day)
        ? { id, title, titleWithheld, startsAt }
        : [],
    )
    .sort((one, other) => one.startsAt.localeCompare(other.startsAt));
}

/** One that the asker may follow. */
export function readMeeting(asker: MemberContext, id: string): StoredMeeting {
  demand(asker, READING.needs);
  const meeting = meetingsOf(asker).get(id);
  // Refused as not found rather than as forbidden, so the answer does not reveal that the meeting
  // exists.
  if (!mayFollow(meeting, asker.account.id)) throw notFound();
  return meeting;
}

export function citeMeeting({ id, title }: { id: string; title: string }) {
  return { type: 'meeting', id, label: title, href: `meetings?meeting=${id}` };
}

const listMeetings: AssistantSkill = {
  ...READING,
  tool: 'get_my_calendar',
  subject: words('calendar meeting schedule تقويم تقويمي اجتماع اجتماعات اجتماعاتي'),
  knows: words('we our لدينا عندنا', OWN),
  hearsDay: true,
  answer(asker, { language, say, date, day: asked }) {
    // The asker's own calendar gives both today and the zone; the same zone selects the meetings
    // and prints their times, so the two agree.
    const { today, timezone } = ownWorkingDays(asker);
    const day = asked ?? today;
    const zone = zoneName(timezone);
    const on = date(day);
    // titleIn receives the titleWithheld flag with the title, so meetingsOn has to keep passing it
    // on. The lines and the citations both show the resulting title.
    const meetings = meetingsOn(asker, day, timezone).map((meeting) => ({
      ...meeting,
      title: titleIn(language, meeting),
    }));
    if (meetings.length === 0)
      return { text: say(`You have no meetings on ${on}.`, `لا اجتماعات لديك في ${on}.`) };
    // Cutting 11 characters removes the date and its separator and leaves the local time.
    const lines = meetings.map(
      ({ title, startsAt }) =>
        `**${isoToZonedLocal(startsAt, timezone).slice(11)}** ${plainName(title)}`,
    );
    const lead = say(`Your meetings on ${on} (${zone}):`, `اجتماعاتك في ${on} (${zone}):`);
    return { text: paragraphs(lead, replyList(lines)), citations: meetings.map(citeMeeting) };
  },
};

const describeMeeting: AssistantSkill = {
  ...READING,
  tool: 'get_meeting',
  about: 'meeting',
  knows: words(
    'meeting we did was were decision decide decided action item open question اجتماع قرارات مهام أسئلة مفتوح مفتوحة',
  ),
  answer(asker, { recordId, say }) {
    const meeting = readMeeting(asker, recordId);
    // Without the right to transcripts the list stays empty, and the answer reads as it does for a
    // meeting that has none.
    const transcripts = may(asker, 'communications.transcript.read')
      ? transcriptsOf(asker).where({ meetingId: meeting.id, status: 'ready' })
      : [];
    // The limit covers all transcripts together: with 8 segments in the first and 10 in the
    // second, all 8 and then 4 more are quoted.
    const said = transcripts.flatMap(({ segments }) => segments).slice(0, QUOTED_LINES);
    return {
      text: paragraphs(
        `**${plainName(meeting.title)}**`,
        meeting.description,
        meeting.agenda,
        said.length > 0
          ? say(
              'I cannot tell decisions from talk. Its transcript begins:',
              'لا أميّز القرارات من الحديث. هكذا يبدأ النص المكتوب للاجتماع:',
            )
          : say(
              'I have no transcript of it, so I do not know what was decided.',
              'ليس لدي نص له، فلا أعرف ما تقرّر فيه.',
            ),
        replyList(said.map(({ text }) => plainName(text))),
      ),
      citations: [citeMeeting(meeting)],
    };
  },
};

export const meetingHelp: AssistantHelp = { skills: [listMeetings, describeMeeting] };
