/*
 * Holds the short words for meetings, calls, roles, admissions, connections, recordings and
 * replies to invitations. Each key has a pair of texts, English first and Arabic second, and that
 * order is what tells the languages apart. The tables in labels.ts refer to these words by key, so
 * a renamed key has to be changed there as well.
 */
import type { Words } from '#core/texts/text-table.ts';

/**
 * A placeholder such as {n} has to keep its exact spelling in a translation, or the number is not
 * filled in. The Arabic text for one connected person leaves it out, because the words already say
 * one. Some words serve several groups: cmStatusWaiting and cmStatusFailed are used for meetings
 * as well as for recordings and support sessions, so their wording must suit both.
 */
export const COMMS_LABEL_WORDS = {
  chatYou: ['You', 'أنت'],
  cmConnectedOne: ['{n} person connected', 'متصل واحد'],
  cmConnectedOther: ['{n} people connected', 'المتصلون: {n}'],

  cmStatusDraft: ['Draft', 'مسودة'],
  cmStatusScheduled: ['Scheduled', 'مجدول'],
  cmStatusWaiting: ['Waiting', 'في الانتظار'],
  cmStatusActive: ['In progress', 'جارٍ الآن'],
  cmStatusEnded: ['Ended', 'انتهى'],
  cmStatusCancelled: ['Cancelled', 'أُلغي'],
  cmStatusFailed: ['Failed', 'تعذّر'],

  cmCallRinging: ['Ringing', 'يرنّ'],
  cmCallAccepted: ['Answered', 'تم الرد'],
  cmCallActive: ['On the call', 'مكالمة جارية'],
  cmCallDeclined: ['Declined', 'مرفوضة'],
  cmCallMissed: ['Missed', 'فائتة'],

  cmTypeInstant: ['Instant meeting', 'اجتماع فوري'],
  cmTypeScheduled: ['Scheduled meeting', 'اجتماع مجدول'],
  cmTypeHuddle: ['Huddle', 'لقاء سريع'],
  cmTypeDirectCall: ['Call', 'مكالمة'],
  cmTypeTeam: ['Team meeting', 'اجتماع فريق'],
  cmTypeCustomer: ['Customer meeting', 'اجتماع مع عميل'],
  cmTypeSupport: ['Support session', 'جلسة دعم'],

  cmRoleHost: ['Host', 'المضيف'],
  cmRoleCoHost: ['Co-host', 'مضيف مشارك'],
  cmRolePresenter: ['Presenter', 'مقدّم'],
  cmRoleParticipant: ['Participant', 'مشارك'],
  cmRoleGuest: ['Guest', 'ضيف'],
  cmRoleObserver: ['Observer', 'مستمع'],

  cmAdmInvited: ['Invited', 'مدعو'],
  cmAdmWaiting: ['In the waiting room', 'في غرفة الانتظار'],
  cmAdmAdmitted: ['Admitted', 'سُمح له بالدخول'],
  cmAdmDenied: ['Not admitted', 'رُفض دخوله'],
  cmAdmRemoved: ['Removed', 'أُخرج'],

  cmConnIdle: ['Not connected', 'غير متصل'],
  cmConnConnecting: ['Connecting', 'جارٍ الاتصال'],
  cmConnConnected: ['Connected', 'متصل'],
  cmConnReconnecting: ['Reconnecting', 'جارٍ إعادة الاتصال'],
  cmConnFailed: ['Connection failed', 'تعذّر الاتصال'],

  cmStateRequested: ['Requested', 'مطلوب'],
  cmStateStarting: ['Starting', 'جارٍ البدء'],
  cmStateRecording: ['Recording', 'جارٍ التسجيل'],
  cmStateStopping: ['Stopping', 'جارٍ الإيقاف'],
  cmStateProcessing: ['Processing', 'قيد المعالجة'],
  cmStateReady: ['Ready', 'جاهز'],
  cmStateDeleted: ['Deleted', 'محذوف'],
  cmStateQueued: ['Queued', 'في قائمة الانتظار'],
  cmStateAssigned: ['Assigned', 'تم الإسناد'],

  cmRsvpAccepted: ['Going', 'سيحضر'],
  cmRsvpTentative: ['Maybe', 'قد يحضر'],
  cmRsvpDeclined: ['Not going', 'لن يحضر'],
} as const satisfies Words;
