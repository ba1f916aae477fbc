/*
 * Holds the wording for the meeting tabs and gives components a hook to read it. The table mixes
 * pairs written here with entries borrowed from the messenger and the notices, so those words are
 * kept in one place. Components such as PickForm and SupportSessions call useTabText and look
 * words up by key, which makes the keys the contract between this table and its callers.
 */
import { CHAT_WORDS } from '#communications/messenger/messenger-texts.ts';
import { COMMS_LABEL_WORDS } from '#communications/notices/label-words.ts';
import { useTextsAndLanguage } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/**
 * Picked by name and put into the table below under the same names, so renaming a key in
 * CHAT_WORDS has to be followed both here and there.
 */
const { addMembersLead, attachment, deletedMessage, joinCall, poll, readOnly, voiceNote } =
  CHAT_WORDS;
/**
 * These two join the table in the same way, and callers cannot tell them from the entries written
 * out below.
 */
const { leaveConfirm, leaveTitle } = CHAT_WORDS;

/**
 * Each pair written here has English first and Arabic second; swapping them would show the wrong
 * language. Keys stay separate even where the words agree, as with chatChannelLead and
 * chatChannelLabel, so one can change without the other. Some wording leans on behaviour:
 * chatPeopleFailed says to close and try again because PickForm has no retry button and requests
 * the people when it mounts. cmLoading serves both PickForm and SupportSessions, so it should not
 * name what is being loaded.
 */
const TAB_TEXTS = defineTexts({
  cmCaptureTitle: ['Recordings and transcripts', 'التسجيلات والنصوص'],
  cmCaptureLead: ['Tell everybody before you record.', 'أخبر الجميع قبل أن تبدأ التسجيل.'],
  cmRecordingNotConfigured: ['Recording is not set up.', 'التسجيل غير مهيأ.'],
  cmRecordingUnavailable: [
    'Recording is switched off, or your role may not record. Ask an administrator.',
    'التسجيل معطّل أو أن دورك لا يسمح به. راجع أحد المسؤولين.',
  ],
  cmStartRecording: ['Start recording', 'بدء التسجيل'],
  cmStopRecording: ['Stop recording', 'إيقاف التسجيل'],
  cmDownloadRecording: ['Download', 'تنزيل'],
  cmTranscribe: ['Transcribe', 'تفريغ نصي'],
  cmDeleteRecording: ['Delete recording', 'حذف التسجيل'],
  cmDeletionRequested: ['Being deleted', 'قيد الحذف'],
  cmCaptureFailed: ['This could not be completed.', 'تعذّر إكمال العملية.'],
  cmTranscriptionNotConfigured: ['Transcription is not set up.', 'التفريغ النصي غير مهيأ.'],
  cmTranscript: ['Transcript', 'النص المكتوب'],
  cmReadTranscript: ['Read', 'قراءة'],
  cmDeleteForGood: [
    'It is gone for everybody, and cannot be brought back.',
    'سيُحذف لدى الجميع، ولا يمكن استعادته.',
  ],
  cmDeleteTranscript: ['Delete transcript', 'حذف النص'],
  cmUnknownSpeaker: ['Unknown speaker', 'صوت غير معروف'],

  cmLoading: ['Loading…', 'جارٍ التحميل…'],
  cmSupportLead: [
    'Open a meeting for a customer and send them its link.',
    'افتح اجتماعًا لأحد العملاء وأرسل إليه رابطه.',
  ],
  cmSupportSubject: ['Subject', 'الموضوع'],
  cmSupportDefault: ['Customer support', 'دعم العملاء'],
  cmCreateSupport: ['Open a support session', 'فتح جلسة دعم'],
  cmCustomerLink: ['Link for the customer', 'رابط العميل'],
  cmSupportEmpty: ['No support session yet.', 'لا جلسات دعم بعد.'],
  cmTicket: ['Ticket', 'التذكرة'],
  cmTakeSession: ['Take session', 'تولّي الجلسة'],
  cmEndSupport: ['End session', 'إنهاء الجلسة'],

  addMembersLead,
  attachment,
  deletedMessage,
  joinCall,
  leaveConfirm,
  leaveTitle,
  poll,
  readOnly,
  voiceNote,
  chatYou: COMMS_LABEL_WORDS.chatYou,
  chatChannelGeneral: ['General', 'عام'],
  chatChannelLead: ['Channel', 'قناة'],
  chatChannelLabel: ['Channel', 'قناة'],
  chatGroupLabel: ['Group', 'مجموعة'],
  chatDirectLabel: ['Direct chat', 'محادثة فردية'],
  chatNewGroup: ['New group', 'مجموعة جديدة'],
  chatGroupTitle: ['Name of the group', 'اسم المجموعة'],
  chatPickMembers: ['People', 'الأشخاص'],
  chatNoMembers: ['There is nobody to add.', 'لا يوجد من يمكن إضافته.'],
  chatPeopleFailed: [
    'Your colleagues could not be loaded. Close this and try again.',
    'تعذّر تحميل الزملاء. أغلق النموذج وحاول مجددًا.',
  ],
  chatCreateGroup: ['Create group', 'إنشاء المجموعة'],
  chatAddMembers: ['Add people', 'إضافة أشخاص'],
  chatAdd: ['Add', 'إضافة'],
  chatCancel: ['Cancel', 'إلغاء'],
  chatLeave: ['Leave group', 'مغادرة المجموعة'],
  chatBack: ['Back to the chats', 'العودة إلى المحادثات'],
  chatLoading: ['Loading chats…', 'جارٍ تحميل المحادثات…'],
  chatLoadFailed: ['The chats could not be loaded.', 'تعذّر تحميل المحادثات.'],
  chatUnavailable: ['Chat is not available to you.', 'المحادثات غير متاحة لك.'],
  chatNoConversations: ['No chats yet', 'لا محادثات بعد'],
  chatLoadEarlier: ['Show earlier messages', 'عرض الرسائل الأقدم'],
  chatEmptyThread: ['No messages yet. Write the first.', 'لا رسائل بعد. اكتب الأولى.'],
  chatSending: ['Sending…', 'جارٍ الإرسال…'],
  chatFailed: ['Not sent. Press to try again.', 'لم تُرسل. اضغط لإعادة المحاولة.'],
  chatMessagePlaceholder: ['Write a message', 'اكتب رسالة'],
  chatSend: ['Send', 'إرسال'],
});

/**
 * Gives back the lookup t together with the language. Most callers need t alone, but SessionRow
 * passes the language on to communicationsLabel, whose words are not in this table.
 */
export function useTabText() {
  return useTextsAndLanguage(TAB_TEXTS);
}
