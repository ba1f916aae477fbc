/** Why a step on the way to sending is still open, and what its row is called. */
export const CAMPAIGN_JOURNEY_WORDS = {
  rowRecipients: ['Recipients', 'المستلمون'],
  stepSender: ['Sender', 'المرسل'],
  bSubject: ['Subject', 'الموضوع'],
  stepDesign: ['Design', 'التصميم'],
  rowSendTime: ['Send time and options', 'وقت الإرسال والخيارات'],
  journeyState_done: ['Done', 'مكتمل'],
  journeyState_missing: ['Missing', 'ناقص'],
  journeyState_optional: ['Optional', 'اختياري'],
  journeyState_pending: ['Checking', 'جارٍ التحقق'],
  stepReason_name: ['Give the campaign a name.', 'اكتب اسمًا للحملة.'],
  stepReason_sender: ['Choose a verified sender.', 'اختر مرسلًا موثّقًا.'],
  stepReason_senderUnverified: [
    'The sender or its domain is not verified yet.',
    'لم يُوثَّق المرسل أو نطاقه بعد.',
  ],
  stepReason_audience: [
    'Include at least one list or segment.',
    'أدرج قائمة أو شريحة واحدة على الأقل.',
  ],
  stepReason_noRecipients: [
    'No eligible recipient: everyone selected is unsubscribed, suppressed or invalid.',
    'لا يوجد مستلم مؤهل: كل من اخترتهم ألغوا الاشتراك أو محظورون أو عناوينهم غير صالحة.',
  ],
  stepReason_nobodyYet: [
    'Nobody is in the selected lists and segments yet.',
    'لا توجد جهات اتصال بعد في القوائم والشرائح المحددة.',
  ],
  stepReason_exclusionGone: [
    'A list or segment that leaves people out no longer exists. Choose anew who is left out.',
    'إحدى القوائم أو الشرائح المستبعدة لم تعد موجودة. ينبغي تحديد المستبعدين من جديد.',
  ],
  stepReason_design: ['Pick a template or design the email.', 'اختر قالبًا أو صمّم الرسالة.'],
  stepReason_designGone: [
    'This design was archived. Choose another one.',
    'أُرشف هذا التصميم. اختر تصميمًا آخر.',
  ],
  stepReason_content: [
    'The design has a problem (see the content checks).',
    'في التصميم مشكلة (راجع فحوص المحتوى).',
  ],
  stepReason_subject: ['Write a subject line.', 'اكتب سطر الموضوع.'],
  stepReason_unknownVariable: [
    'The subject or preheader has a variable that nothing fills.',
    'في الموضوع أو النص التمهيدي متغيّر لا قيمة له.',
  ],
  stepReason_unknownDesignVariable: [
    'The design has a variable that nothing fills.',
    'في التصميم متغيّر لا قيمة له.',
  ],
  stepReason_compliance: [
    'The unsubscribe link or the company address is missing.',
    'رابط إلغاء الاشتراك أو عنوان الشركة ناقص.',
  ],
  stepReason_unsubscribe: [
    'The design has no visible unsubscribe link.',
    'لا يظهر في التصميم رابط لإلغاء الاشتراك.',
  ],
  stepReason_images: [
    'Some images in the design were never uploaded, so they would show broken. Upload them in the editor.',
    'في التصميم صور لم تُرفع، فلن تظهر للمستلمين. ارفعها من المحرر.',
  ],
  stepReason_testSend: [
    'Recommended: send yourself a test before the real send.',
    'يُنصح بأن ترسل إلى نفسك رسالة تجريبية قبل الإرسال الفعلي.',
  ],
  stepReason_abVariant: ['Variant B is not filled in.', 'لم تُملأ النسخة B.'],
  stepReason_timing: [
    'Choose a valid date and time for the schedule.',
    'اختر تاريخًا ووقتًا صالحين للجدولة.',
  ],
  stepReason_checks: ['Some pre-send checks fail.', 'بعض فحوص ما قبل الإرسال لم تنجح.'],
  stepReason_provider: ['The mail provider is not ready.', 'مزوّد البريد غير جاهز.'],
  stepReason_suspended: ['Sending is suspended for this company.', 'الإرسال موقوف لهذه الشركة.'],
  stepReason_approve: [
    'Sending needs the marketing.approve permission.',
    'يتطلب الإرسال صلاحية الاعتماد في التسويق.',
  ],
} as const;
