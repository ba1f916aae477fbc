/*
 * The texts of the security page, each as a pair of English and Arabic in that order.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * `as const` keeps the exact keys, and `satisfies` checks the table's shape without widening them.
 * `{n}` is filled in by the caller and has to stand in both languages of a pair.
 */
export const SECURITY_WORDS = {
  securityLead: [
    'How people sign in to this company, and how long they stay signed in.',
    'كيف يسجّل الأعضاء دخولهم إلى هذه الشركة، وكم تدوم جلساتهم.',
  ],
  personalSecurity: ['My security settings', 'إعدادات أمان حسابي'],
  adSignIn: ['Sign-in', 'تسجيل الدخول'],
  passwordPolicy: ['Passwords', 'كلمات المرور'],
  adPasswordMin: ['At least {n} characters', 'لا يقل عدد أحرفها عن {n}'],
  mfa: ['Two-step verification', 'التحقق بخطوتين'],
  google: ['Google sign-in', 'الدخول بحساب Google'],
  hostedDomains: ['Allowed Google domains', 'نطاقات Google المسموح بها'],
  anyDomain: ['Any domain', 'أي نطاق'],
  passkeys: ['Passkeys', 'مفاتيح المرور'],
  available: ['Available', 'متاح'],
  adSessions: ['Sessions', 'الجلسات'],
  sessionMaxAge: ['Longest session', 'أقصى مدة للجلسة'],
  idleTimeout: ['Sign-out when idle', 'الخروج عند الخمول'],
} as const satisfies Words;
