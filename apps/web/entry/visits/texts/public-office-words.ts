/** What the visit's own page and panel say about a public office. */
export const PUBLIC_OFFICE_WORDS = {
  continueChat: ['Continue your conversation', 'تابع محادثتك'],
  officePeople: ['People in this office', 'من في هذا المكتب'],
  messageTeam: ['Write to the team', 'اكتب إلى الفريق'],
  staffHere: ['In the office', 'في المكتب'],
  staffAway: ['Away from the office', 'خارج المكتب'],
  officeActions: ['Next steps', 'الخطوات التالية'],
  actionBooking: ['Book: {name}', 'احجز: {name}'],
} as const;
