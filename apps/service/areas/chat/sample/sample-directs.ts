/*
 * Holds four one-to-one conversations as plain script data. None sets `room`, which makes each a
 * direct talk between its two `people`. The hours count back from the moment the sample is made,
 * so the lines run from oldest to newest.
 */
import type { Script } from './sample-script.ts';

/**
 * The gap between `readHoursAgo` and the last line decides what is unread: 0.2 is newer than 0.3,
 * so the first talk ends unread, while 0 leaves nothing unread.
 */
export const SAMPLE_DIRECTS: Script[] = [
  {
    people: ['manager', 'owner'],
    readHoursAgo: 0.3,
    lines: [
      [24, 'manager', 'Do you have ten minutes tomorrow for the Marina budget?'],
      [23.8, 'owner', 'Of course. After the site review?'],
      [23.7, 'manager', 'Perfect.', { reactions: { '👍': ['owner'] } }],
      [0.2, 'manager', 'The hotel has approved the brass reception desk! 🎉'],
    ],
  },
  {
    people: ['owner', 'sales'],
    readHoursAgo: 0,
    lines: [
      [29, 'owner', 'صباح الخير يا نور، هل وصل رد مدارس الأفق؟'],
      [28.5, 'sales', 'صباح النور. نعم، طلبوا عرضًا لتجديد المكتبة.'],
      [28.4, 'owner', 'ممتاز، لنراجعه معًا قبل إرساله.'],
    ],
  },
  {
    people: ['employee', 'manager'],
    readHoursAgo: 1.5,
    seats: { employee: { draft: 'I will have the terrace plan ready by' } },
    lines: [
      [4, 'employee', 'Section B is redrawn. Could you check the ceiling heights?'],
      [1.2, 'manager', 'They are right. How is the terrace coming along?'],
    ],
  },
  {
    people: ['admin', 'owner'],
    readHoursAgo: 0,
    lines: [
      [77, 'admin', 'The new laptops have arrived. Yours is on your desk.'],
      [76, 'owner', '🙏'],
    ],
  },
];
