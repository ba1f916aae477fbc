/*
 * Maps the kind of a notification to the key of its phrase, and tells which kinds count as urgent.
 * Both functions take any string: a kind without an entry of its own still gets a key, by its
 * prefix or a general one. NOTICE_WORDS is imported as a type alone, so its texts are not loaded
 * from here, yet a key that it lacks fails to compile.
 */
import type { NOTICE_WORDS } from './notice-words.ts';

type NoticeKey = keyof typeof NOTICE_WORDS;

/**
 * Some kinds share a phrase: those from a thread use that of their plain chat kind, and a muted
 * urgent message that of an urgent one. Being a Map, it finds nothing for a kind such as
 * "constructor", where a plain object would return an inherited member.
 */
const NOTIFICATION_TEXT_KEYS = new Map(
  Object.entries<NoticeKey>({
    task_assigned: 'nTaskAssigned',
    task_mentioned: 'nTaskMentioned',
    task_commented: 'nTaskCommented',
    task_completed: 'nTaskCompleted',
    task_ready: 'nTaskReady',
    task_due_soon: 'nTaskDueSoon',
    task_overdue: 'nTaskOverdue',
    task_blocked: 'nTaskBlocked',
    project_member_added: 'nProjectMemberAdded',
    approval_requested: 'nApprovalRequested',
    approval_decided: 'nApprovalDecided',
    taken_over: 'nTakenOver',
    support_assigned: 'nSupportAssigned',
    support_reply: 'nSupportReply',
    support_new: 'nSupportNew',
    support_sla_risk: 'nSupportSlaRisk',
    support_sla_breach: 'nSupportSlaBreach',
    support_transfer: 'nSupportTransfer',
    support_mention: 'nSupportMention',
    support_undelivered: 'nSupportUndelivered',
    mailbox_new_mail: 'nMailboxNewMail',
    mailbox_connect_request: 'nMailboxConnectRequest',
    mailbox_reconnect: 'nMailboxReconnect',
    meeting_invited: 'nMeetingInvited',
    meeting_rescheduled: 'nMeetingRescheduled',
    meeting_cancelled: 'nMeetingCancelled',
    meeting_reminder: 'nMeetingReminder',
    meeting_booking_new: 'nBookingNew',
    meeting_booking_confirmed: 'nBookingConfirmed',
    meeting_booking_cancelled: 'nBookingCancelled',
    meeting_booking_rescheduled: 'nBookingRescheduled',
    meeting_booking_reminder: 'nBookingReminder',
    chat_message: 'nChatMessage',
    chat_mention: 'nChatMention',
    chat_thread_mention: 'nChatMention',
    chat_keyword: 'nChatKeyword',
    chat_thread_keyword: 'nChatKeyword',
    chat_reply: 'nChatReply',
    chat_thread_reply: 'nChatReply',
    chat_urgent: 'nChatUrgent',
    chat_urgent_muted: 'nChatUrgent',
    chat_reminder: 'nChatReminder',
    chat_unsent: 'nChatUnsent',
    call_incoming: 'nCallIncoming',
    call_missed: 'nCallMissed',
    invoice_overdue: 'nInvoiceOverdue',
    mail_campaign_failed: 'nMailCampaignFailed',
    automation: 'nAutomation',
    visit_requested: 'nVisitRequested',
    leave_request: 'nLeaveRequest',
    leave_decided: 'nLeaveDecided',
    privacy_export_ready: 'nPrivacyExportReady',
    privacy_closure_scheduled: 'nPrivacyClosureScheduled',
    privacy_closure_canceled: 'nPrivacyClosureCanceled',
    privacy_closure_blocked: 'nPrivacyClosureBlocked',
    ailune_briefing: 'nAiluneBriefing',
    ailune_checkin: 'nAiluneCheckin',
    ailune_checkin_reminder: 'nAiluneCheckinReminder',
    ailune_team_update: 'nAiluneTeamUpdate',
    ailune_team_week: 'nAiluneTeamWeek',
    ailune_project_draft: 'nAiluneProjectDraft',
  }),
);

/** The phrase shown after the name of whoever caused a notification. */
export function notificationTextKey(kind: string): NoticeKey {
  // An exact entry wins over the prefix. The dot belongs to the prefix: "sign.done" gives
  // nSignNotice, but "signed" gives nGeneral. A new kind that is not entered above raises no error
  // and reads as nGeneral.
  return (
    NOTIFICATION_TEXT_KEYS.get(kind) ?? (kind.startsWith('sign.') ? 'nSignNotice' : 'nGeneral')
  );
}

/** Whoever wants quiet hears of nothing else. */
export function isUrgentNews(kind: string): boolean {
  // The prefix covers both chat_urgent and chat_urgent_muted, and would take in any later kind
  // that begins the same way.
  return kind.startsWith('chat_urgent');
}
