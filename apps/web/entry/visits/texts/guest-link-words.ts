/** What a guest reads at the entrance, and the company where it looks after its guests. */
export const GUEST_LINK_WORDS = {
  expiresAt: ['Expires', 'تنتهي في'],
  requestToJoin: ['Request to join', 'طلب الدخول'],
  deniedTitle: ['Your host declined', 'تعذّر استقبالك'],
  deniedLead: [
    'You cannot enter with this link now. Ask your host for a new one.',
    'لا يمكنك الدخول بهذا الرابط الآن. اطلب رابطًا جديدًا من الشركة.',
  ],
} as const;
