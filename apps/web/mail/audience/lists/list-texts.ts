/*
 * Holds the words of the contact list pages in English and Arabic and joins them to the shared
 * mail words. Words the pages ask for that are not here, such as "edit" or "loadMore", have to
 * come from the shared ones.
 */
import { MAIL_WORDS, useMailText } from '#mail/mail-texts.ts';
import { defineTexts, gatherWords } from '#rules/texts/text-table.ts';

/**
 * Each entry is a pair, English first, then Arabic. Names in braces are filled from the values
 * given to t, so both languages need the same ones: {name} for the archive question, {count} for
 * the member messages. The panel asks for membersAdded; the entry ending in _one carries the
 * singular wording.
 */
export const LIST_WORDS = {
  searchLists: ['Search lists', 'ابحث في القوائم'],
  noListsTitle: ['No lists yet', 'لا قوائم بعد'],
  noListsLead: [
    'Create a list to group contacts for campaigns and forms.',
    'أنشئ قائمة لتجميع جهات الاتصال للحملات والنماذج.',
  ],
  newList: ['New list', 'قائمة جديدة'],
  editList: ['Edit list', 'تعديل القائمة'],
  description: ['Description', 'الوصف'],
  contactsCount: ['contacts', 'جهات الاتصال'],
  listNotFound: ['This list is not available.', 'هذه القائمة غير متاحة.'],
  archiveListConfirm: [
    'Archive the list "{name}"? Contacts stay in your audience.',
    'هل تريد أرشفة القائمة «{name}»؟ ستبقى جهات الاتصال ضمن جمهورك.',
  ],
  members: ['Members', 'الأعضاء'],
  noMembers: ['No members yet.', 'لا أعضاء بعد.'],
  remove: ['Remove', 'إزالة'],
  addMembers: ['Add members', 'إضافة أعضاء'],
  searchContacts: ['Search by email or name', 'ابحث بالبريد أو الاسم'],
  noContactsFound: ['No contacts match.', 'لا جهات اتصال مطابقة.'],
  addSelected: ['Add {count} selected', 'إضافة المحدد ({count})'],
  membersLeft: [
    'Not added, because they had left this list: {count}. Who asked for it again can be added on their own page.',
    'لم يُضافوا لأنهم غادروا هذه القائمة: {count}. ومن طلب العودة يمكن إضافته من صفحته.',
  ],
  membersAdded: ['{count} contacts added.', 'جهات الاتصال المضافة: {count}'],
  membersAdded_one: ['{count} contact added.', 'جهات الاتصال المضافة: {count}'],
} as const;

const LIST_TEXTS = defineTexts(gatherWords(MAIL_WORDS).and(LIST_WORDS).words);

export const useListText = () => useMailText(LIST_TEXTS);
