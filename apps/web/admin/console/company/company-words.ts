/*
 * Holds the texts of the company pages as pairs, English first and Arabic second, with names in
 * braces for the values filled in.
 */
import type { Words } from '#rules/texts/text-table.ts';

/**
 * A placeholder such as {name} must be spelled alike in both languages and in the call to s().
 * Some texts nest: bookingHours is filled with a name first, and the result becomes part of
 * {hours} in ownZones.
 */
export const COMPANY_WORDS = {
  profileLead: ['Your company’s name, language and place.', 'اسم شركتك ولغتها وموقعها.'],
  ownZones: ['Hours with another time zone: {hours}', 'أوقات بمنطقة زمنية أخرى: {hours}'],
  bookingHours: ['{name}’s booking hours', 'أوقات حجز {name}'],
  officeHours: ['public office', 'المكتب العام'],
  adCountry: ['Country', 'الدولة'],
  details: ['Details', 'التفاصيل'],
  createdAt: ['Created', 'تاريخ الإنشاء'],

  adAddress: ['Address', 'العنوان'],
  adDnsRecords: ['DNS records', 'سجلات DNS'],
  adNoDomains: ['No domain of your own yet', 'لا نطاق خاص بك بعد'],
  adNoDomainsLead: [
    'Add one to open the office at an address such as office.example.com.',
    'أضف نطاقًا ليُفتح المكتب على عنوان مثل office.example.com.',
  ],
  adRemoveDomainTitle: ['Remove {name}?', 'هل تريد إزالة {name}؟'],
  adRemoveDomainNote: [
    'It will no longer open your office. The company’s address keeps working.',
    'لن يفتح هذا النطاق مكتبك بعد الآن، وسيظل عنوان الشركة يعمل.',
  ],
} as const satisfies Words;
