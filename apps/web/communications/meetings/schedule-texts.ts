/*
 * Holds the words of the meeting schedule in English and Arabic, combined with the shared words
 * into one exported table.
 */
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each pair is English first, then Arabic. Only the position tells the languages apart, so a
 * swapped pair would still compile and show the wrong one to both groups of readers.
 */
export const SCHEDULE_TEXTS = defineTexts(
  gatherWords(SHARED_WORDS).and({
    meetingsLead: [
      'Join what is running, and see what is next.',
      'انضم إلى ما يجري الآن واطّلع على القادم.',
    ],
    openMeetings: ['Start or plan a meeting', 'ابدأ اجتماعًا أو جدوِله'],
    upcomingMeetings: ['Upcoming meetings', 'الاجتماعات القادمة'],
    noUpcomingMeetingsTitle: ['No meeting is planned', 'لا اجتماعات مجدولة'],
    recentMeetings: ['Recent meetings', 'الاجتماعات الأخيرة'],
    noRecentMeetings: ['No meeting has been held yet', 'لم يُعقد أي اجتماع بعد'],
    meetingNow: ['Now', 'الآن'],
    roomLabel: ['In a room of the office', 'في إحدى غرف المكتب'],
    meetingLive: ['Live', 'جارٍ الآن'],
    meetingScheduled: ['Planned', 'مجدول'],
    meetingEnded: ['Ended', 'انتهى'],
    meetingLeft: ['Nobody there', 'لا أحد هناك'],
    joinMeeting: ['Join', 'انضمام'],
  }).words,
);
