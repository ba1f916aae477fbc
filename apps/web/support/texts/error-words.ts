/**
 * Explains failed support actions to the user, as an English text followed by its Arabic one under
 * err_ plus an upper-case code. The codes are part of the key, so rewording a text is harmless
 * while renaming a key cuts it off from its code. Some texts tell the user what to do next, and a
 * few also state what the program has done: err_VERSION_CONFLICT says that the ticket has been
 * reloaded, which holds only while the screens really reload it. SubjectTitle reads that entry by
 * its full key and appends the subject as it now stands, so it must remain a complete sentence.
 */
export const SUPPORT_ERROR_WORDS = {
  err_FORBIDDEN: [
    'You do not have permission for this support action.',
    'ليست لديك صلاحية لهذا الإجراء في الدعم.',
  ],
  err_ALREADY_ASSIGNED: [
    'Another agent already took this conversation.',
    'أخذ وكيل آخر هذه المحادثة بالفعل.',
  ],
  err_INVALID_ASSIGNEE: [
    'This assignee cannot take the conversation: not an active member, or an AI Employee that does not work in its queue.',
    'لا يمكن إسناد المحادثة لهذا المسؤول: ليس عضواً نشطاً، أو موظف ذكاء اصطناعي لا يعمل في طابورها.',
  ],
  err_ASSIGNEE_NOT_PERMITTED: [
    'This member cannot work support conversations: they are not in the conversation’s queue and their role does not include support.',
    'لا يستطيع هذا العضو العمل على محادثات الدعم: ليس في طابور المحادثة ودوره لا يشمل الدعم.',
  ],
  err_AI_AGENT_OFFLINE: [
    'This AI Employee is not available right now. Choose someone else or try again later.',
    'موظف الذكاء الاصطناعي هذا غير متاح حالياً. اختر غيره أو حاول لاحقاً.',
  ],
  err_AI_AGENT_AT_CAPACITY: [
    'This AI Employee is already handling as many conversations as it can. Choose someone else or try again later.',
    'موظف الذكاء الاصطناعي هذا يتولى أقصى عدد ممكن من المحادثات. اختر غيره أو حاول لاحقاً.',
  ],
  err_VERSION_CONFLICT: [
    'Someone changed this ticket meanwhile. It has been reloaded; try again.',
    'غيّر شخص آخر هذه التذكرة في الأثناء. أعدنا تحميلها؛ حاول مرة أخرى.',
  ],
  err_CUSTOMER_WROTE: [
    'The customer waits for an answer in one of this ticket’s conversations. Read what is new, then decide.',
    'العميل ينتظر رداً في إحدى محادثات هذه التذكرة. اقرأ الجديد أولاً ثم قرّر.',
  ],
  err_WINDOW_CLOSED: [
    'The reply window for this customer has closed. On WhatsApp, send an approved template.',
    'انتهت نافذة الرد على هذا العميل. في واتساب أرسل قالباً معتمداً.',
  ],
  err_CHANNEL_UNAVAILABLE: [
    'This channel is not connected, so the reply cannot be delivered.',
    'هذه القناة غير متصلة، لذا لا يمكن تسليم الرد.',
  ],
  err_IDENTITY_BLOCKED: ['This customer is blocked.', 'هذا العميل محظور.'],
  err_CONVERSATION_CLOSED: ['This conversation is closed.', 'هذه المحادثة مغلقة.'],
  err_INVALID_TRANSITION: [
    'This status change is not possible from the ticket’s current state.',
    'لا يمكن تغيير الحالة هكذا من وضع التذكرة الحالي.',
  ],
  err_ATTACHMENTS_UNSUPPORTED: [
    'This channel cannot deliver attachments.',
    'هذه القناة لا تستطيع تسليم المرفقات.',
  ],
  err_FILE_TYPE_REJECTED: ['This file type is not accepted.', 'نوع الملف هذا غير مقبول.'],
  err_FILE_CONTENT_MISMATCH: [
    'The file content does not match its type.',
    'محتوى الملف لا يطابق نوعه.',
  ],
  err_INVALID_FILE_SIZE: ['The file is too large.', 'الملف كبير جداً.'],
  err_PROVIDER_NOT_CONFIGURED: [
    'Meta channels are not configured on this platform yet.',
    'قنوات Meta غير مهيأة على المنصة بعد.',
  ],
  err_NOT_RETRYABLE: [
    'This failure cannot be fixed by retrying.',
    'إعادة المحاولة لن تصلح هذا الخطأ.',
  ],
  err_TICKET_REQUIRED: ['This conversation has no ticket.', 'لا توجد تذكرة لهذه المحادثة.'],
  err_RATE_LIMITED: [
    'Too many requests. Wait a moment and try again.',
    'طلبات كثيرة. انتظر قليلاً ثم حاول مجدداً.',
  ],
  err_CHANNEL_ALREADY_CONNECTED: ['This account is already connected.', 'هذا الحساب متصل بالفعل.'],
  err_DEFAULT_INBOX: ['Choose another default inbox first.', 'اختر صندوقاً افتراضياً آخر أولاً.'],
  err_DEFAULT_QUEUE: ['Choose another default queue first.', 'اختر طابوراً افتراضياً آخر أولاً.'],
  err_DEFAULT_SLA: ['Choose another default SLA first.', 'اختر اتفاقية خدمة افتراضية أخرى أولاً.'],
  err_QUEUE_NOT_EMPTY: [
    'Move or resolve this queue’s open tickets first.',
    'انقل التذاكر المفتوحة في هذا الطابور أو حُلّها أولاً.',
  ],
  err_HOURS_IN_USE: [
    'Queues, SLAs, widgets or routing rules still use these business hours.',
    'ما زالت طوابير أو اتفاقيات خدمة أو ودجات أو قواعد توجيه تستخدم ساعات العمل هذه.',
  ],
  err_DOMAIN_NOT_ALLOWED: [
    'localhost is only allowed outside production.',
    'localhost مسموح خارج الإنتاج فقط.',
  ],
  err_INVALID_MEMBER: [
    'Every member must be an active member of the company.',
    'يجب أن يكون كل عضو عضواً فعالاً في الشركة.',
  ],
  err_INVALID_REFERENCE: ['A referenced item no longer exists.', 'عنصر مرتبط لم يعد موجوداً.'],
  err_VISITOR_OFFLINE: [
    'This visitor left the website, so the message was not sent.',
    'غادر الزائر الموقع، فلم تُرسل الرسالة.',
  ],
  err_VISITOR_IN_CONVERSATION: [
    'A colleague is already in a conversation with this visitor.',
    'أحد زملائك في محادثة مع هذا الزائر.',
  ],
} as const;
