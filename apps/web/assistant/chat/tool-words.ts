/*
 * Turns the key of an assistant tool into words for the chip shown while an answer is being
 * prepared. The table holds the English wording first and the Arabic second, and
 * assistantToolLabel picks one by language. The wording lands in the middle of a sentence, so an
 * entry is a lowercase phrase without a full stop, not a sentence of its own. A tool can be left
 * out of the table and still get a readable, though untranslated, label.
 */
import type { Language } from '#contracts/language.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** Each completes "Looking at …". */
const TOOL_LABELS = defineTexts({
  get_current_context: ['this page', 'هذه الصفحة'],
  search_company: ['company records', 'سجلات الشركة'],
  search_knowledge: ['company knowledge', 'معرفة الشركة'],
  get_person: ['the person', 'الشخص'],
  list_my_tasks: ['your tasks', 'مهامك'],
  get_my_calendar: ['your calendar', 'تقويمك'],
  list_waiting_for_me: ['what waits for you', 'ما ينتظرك'],
  get_task: ['the task', 'المهمة'],
  get_project: ['the project', 'المشروع'],
  find_colleagues: ['your colleagues', 'زملائك'],
  list_member_tasks: ['a colleague’s tasks', 'مهام الزملاء'],
  get_customer: ['the customer', 'العميل'],
  get_lead: ['the lead', 'العميل المحتمل'],
  get_deal: ['the deal', 'الصفقة'],
  get_ticket: ['the ticket', 'التذكرة'],
  get_support_conversation: ['the conversation', 'المحادثة'],
  list_customer_tickets: ['the customer’s tickets', 'تذاكر العميل'],
  get_canned_replies: ['saved replies', 'الردود الجاهزة'],
  get_file_metadata: ['the file', 'الملف'],
  read_permitted_file: ['the document', 'المستند'],
  get_meeting: ['the meeting', 'الاجتماع'],
  get_transcript: ['the transcript', 'النص المكتوب'],
  get_sign_envelope_status: ['the agreement', 'الاتفاقية'],
  get_invoice: ['the invoice', 'الفاتورة'],
  get_recent_company_activity: ['recent activity', 'آخر النشاطات'],
  create_task: ['a new task', 'مهمة جديدة'],
  create_project_plan: ['the project plan', 'خطة المشروع'],
  update_task: ['the task changes', 'تغييرات المهمة'],
  update_project: ['the project changes', 'تغييرات المشروع'],
  set_task_recurrence: ['the repeat', 'التكرار'],
  add_task_comment: ['a comment', 'تعليق'],
  set_task_status: ['the task status', 'حالة المهمة'],
  create_followup_task: ['a follow-up task', 'مهمة متابعة'],
  create_internal_support_note: ['an internal note', 'ملاحظة داخلية'],
  draft_support_reply: ['a reply draft', 'مسودة رد'],
  send_support_reply: ['the reply', 'الرد'],
  assign_support_ticket: ['assigning the ticket', 'إسناد التذكرة'],
  transfer_support_ticket: ['transferring the ticket', 'تحويل التذكرة'],
  change_ticket_status: ['the ticket status', 'حالة التذكرة'],
  escalate_to_human: ['a person', 'التحويل إلى موظف'],
  remember_fact: ['a note to remember', 'ملاحظة للتذكّر'],
  draft_mail: ['an email draft', 'مسودة بريد'],
  prepare_sign_request: ['a signature request', 'طلب توقيع'],
  assign_task: ['assigning the task', 'إسناد المهمة'],
  add_project_member: ['the project team', 'فريق المشروع'],
});

/** The service may know tools that this page does not. */
export function assistantToolLabel(key: string, language: Language): string {
  // Membership is tested first, so the table is asked only for keys it has. In English get_task
  // gives "the task", while a key without an entry, say get_weather_report, gives "get weather
  // report" in either language. replaceAll is needed because replace with a string would change
  // only the first underscore.
  return TOOL_LABELS.has(key) ? TOOL_LABELS.text(language, key) : key.replaceAll('_', ' ');
}
