/** All that Home needs, apart from the rest so that Home stays light. */
export const WAITING_WORDS = {
  homeWaiting: ['Waiting for your signature', 'بانتظار توقيعك'],
  homeWaitingLead: [
    'Agreements that cannot go on without you: {n}',
    'اتفاقيات لن تكتمل من دونك: {n}',
  ],
  reviewAndApprove: ['Review and approve', 'المراجعة والاعتماد'],
  reviewAndSign: ['Review and sign', 'المراجعة والتوقيع'],
  progressOf: ['{done} of {total} done', 'اكتمل {done} من {total}'],
  waitingOn: ['Waiting on {names}', 'بانتظار {names}'],
  c_expiresOn: ['Expires {date}', 'ينتهي في {date}'],
  st_draft: ['Draft', 'مسودة'],
  err_SIGN_ENVELOPE_CLOSED: ['This request is no longer open.', 'لم يعد هذا الطلب مفتوحًا.'],
  err_SIGN_NOT_YOUR_TURN: ['It is not this recipient’s turn.', 'لم يحن الدور بعد.'],
} as const;
