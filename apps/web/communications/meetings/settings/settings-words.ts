/*
 * Holds the words of the meeting administration pages as pairs, English first and Arabic second.
 * Components ask for them by key. Some keys are also the names of policy fields, since
 * PolicySwitch and PolicyNumber use one name both to read the policy and to find the label:
 * renaming such a key here, or the field in the contract, breaks the other side.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * "satisfies" checks every entry against Words while "as const" keeps the exact keys and texts in
 * the type; a plain annotation with Words would lose them. Placeholders such as {min} and {max}
 * are filled by name from what the caller passes, so both languages of a pair have to spell them
 * alike. With 2 and 50, wholeNumberBetween reads "A whole number from 2 to 50".
 */
export const MEETING_ADMIN_WORDS = {
  meetingsLead: ['The company’s meetings, planned and past.', 'اجتماعات الشركة المجدولة والسابقة.'],
  recordingLead: [
    'Whether meetings may be recorded and transcribed.',
    'هل يُسمح بتسجيل الاجتماعات وتفريغها نصيًا.',
  ],
  guestMeetingLead: [
    'What people from outside may do in a meeting.',
    'ما يُسمح به للقادمين من خارج الشركة في الاجتماع.',
  ],
  settingsLead: ['What holds for every meeting.', 'ما يسري على كل الاجتماعات.'],
  meetingRulesByAdmins: [
    'Recording, guests and limits are set by the administrators of your company.',
    'يحدد مسؤولو شركتك قواعد التسجيل والضيوف والحدود.',
  ],
  noMeetings: ['No meeting has been planned or held yet', 'لم يُجدوَل أي اجتماع ولم يُعقد بعد'],
  type: ['Type', 'النوع'],
  companyStatus: ['Status', 'الحالة'],
  when: ['When', 'الوقت'],
  providerStatus: ['Meeting service', 'خدمة الاجتماعات'],
  enabled: ['Switched on', 'مفعّل'],
  disabled: ['Switched off', 'معطّل'],
  recordingConfigured: [
    'The meeting service is set up for recording.',
    'خدمة الاجتماعات مهيأة للتسجيل.',
  ],
  recordingNotConfigured: [
    'The meeting service is not set up for recording yet.',
    'خدمة الاجتماعات غير مهيأة للتسجيل بعد.',
  ],
  recordingPolicy: ['Recording meetings', 'تسجيل الاجتماعات'],
  hostOnly: ['Hosts only', 'للمضيفين فقط'],
  transcription: ['Hosts may have recordings transcribed', 'يمكن للمضيفين تفريغ التسجيلات نصيًا'],
  externalGuests: [
    'Guests from outside may join by link, including customers who have booked a video meeting',
    'يمكن للضيوف من خارج الشركة الانضمام برابط، ومنهم العملاء الذين حجزوا اجتماعًا مرئيًا',
  ],
  waitingRoom: ['Guests wait until they are let in', 'ينتظر الضيوف حتى يُسمح لهم بالدخول'],
  guestUpload: ['Guests may share files', 'يمكن للضيوف مشاركة الملفات'],
  guestRestrictedFiles: ['Guests may open restricted files', 'يمكن للضيوف فتح الملفات المقيّدة'],
  video: ['Allow cameras', 'السماح بالكاميرات'],
  screenSharing: ['Allow screen sharing', 'السماح بمشاركة الشاشة'],
  policyOvertaken: [
    'This was changed elsewhere in the meantime. What stands here now was saved there.',
    'تغيّر هذا في مكان آخر في الأثناء. ما يظهر هنا الآن هو ما حُفظ هناك.',
  ],
  maxParticipants: ['Maximum number of participants', 'أقصى عدد للمشاركين في الاجتماع'],
  retentionDays: [
    'Days to keep recordings and transcripts',
    'مدة الاحتفاظ بالتسجيلات والنصوص بالأيام',
  ],
  wholeNumberBetween: ['A whole number from {min} to {max}', 'عدد صحيح من {min} إلى {max}'],
  encryption: ['Encryption', 'التشفير'],
  transport: ['In transit', 'أثناء النقل'],
  e2eeRequired: ['End to end required', 'اشتراط التشفير التام بين الأطراف'],
} as const satisfies Words;
