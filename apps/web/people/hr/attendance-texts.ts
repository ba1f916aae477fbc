/*
 * Holds the attendance wording as pairs, English first and Arabic second, and hands it out in two
 * ways: through a hook for components and through a describer for failed calls. The shared words
 * are spread in first, so an entry below with the same key replaces the shared one; `status`,
 * `cancel` and `loadMore`, which the cards use, come from there. Names in braces are filled by the
 * caller, so both languages must keep the same ones: `lateTolerated` with `n` 3 reads "3 within
 * allowance". Some keys are put together at run time, such as `cr_` plus the status of a
 * correction.
 */
import { useLanguage } from '#core/preferences/preferences.ts';
import { SHARED_WORDS } from '#core/texts/dictionary.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

// Here `team` is one's own, and `month` names a field.
export const ATTENDANCE_TEXTS = defineTexts({
  ...SHARED_WORDS,
  tab: ['Attendance', 'الحضور'],
  schedulesTab: ['Schedules', 'جداول الدوام'],
  offTitle: ['Attendance is off', 'تسجيل الحضور متوقف'],
  offLead: [
    'When it is on, each person’s workday starts when they enter the office during their schedule and ends when they leave. Nothing is recorded outside working hours, and no pay or leave is deducted automatically.',
    'عند تفعيله يبدأ يوم عمل كل موظف بدخوله المكتب خلال دوامه وينتهي بمغادرته. لا يُسجَّل شيء خارج ساعات العمل، ولا يُخصم من الراتب أو الإجازات تلقائيًا.',
  ],
  offMember: ['Your company does not record attendance.', 'شركتك لا تسجّل الحضور.'],
  turnOn: ['Turn on attendance', 'تفعيل تسجيل الحضور'],
  settings: ['Attendance settings', 'إعدادات الحضور'],
  notice: [
    'Attendance is recorded only during your scheduled hours: entering the office starts your day, leaving it ends it.',
    'يُسجَّل الحضور خلال ساعات دوامك فقط: يبدأ يومك بدخول المكتب وينتهي بمغادرته.',
  ],
  noticeByHand: [
    'Attendance is recorded only during your scheduled hours, from when you start your day until you end it.',
    'يُسجَّل الحضور خلال ساعات دوامك فقط، من بدء يومك حتى إنهائه.',
  ],
  myDay: ['My day', 'يومي'],
  workingSince: ['Working since {time}', 'في العمل منذ {time}'],
  notStarted: ['Not started', 'لم يبدأ الدوام'],
  dayOff: ['Day off', 'يوم راحة'],
  startDay: ['Start my day', 'بدء يومي'],
  endDay: ['End my day', 'إنهاء يومي'],
  outsideHours: [
    'Outside your working hours — the office starts your day automatically.',
    'أنت خارج ساعات دوامك — يبدأ يومك تلقائيًا عند دخول المكتب.',
  ],
  startsAt: ['Your day starts at {time}.', 'يبدأ يومك الساعة {time}.'],
  outsideHoursByHand: ['Outside your working hours.', 'أنت خارج ساعات دوامك.'],
  schedule: ['Schedule', 'جدول الدوام'],
  scheduleFrom: ['{name} · {hours}', '{name} · {hours}'],
  companySchedule: ['Company week', 'أسبوع عمل الشركة'],
  flexibleHours: ['{n} h a day, any time', '{n} س يوميًا، في أي وقت'],
  flexibleWeek: ['{n} h a week', '{n} س أسبوعيًا'],

  month: ['Month', 'الشهر'],
  present: ['Present', 'حضور'],
  late: ['Late', 'تأخير'],
  lateTolerated: ['{n} within allowance', '{n} ضمن المسموح'],
  absent: ['Absent', 'غياب'],
  onLeave: ['On leave', 'في إجازة'],
  worked: ['Worked', 'ساعات العمل'],
  expected: ['of {h}', 'من {h}'],
  overtime: ['Overtime', 'عمل إضافي'],
  hours: ['{h} h', '{h} س'],
  minutes: ['{m} min', '{m} د'],
  date: ['Date', 'التاريخ'],
  in: ['In', 'الدخول'],
  out: ['Out', 'الخروج'],
  lateBy: ['Late {m} min', 'تأخير {m} د'],
  leftEarly: ['Left {m} min early', 'انصراف مبكر {m} د'],
  edited: ['Corrected', 'مصحَّح'],
  notes: ['Notes', 'ملاحظات'],
  st_off: ['Day off', 'يوم راحة'],
  st_holiday: ['Holiday', 'عطلة'],
  st_leave: ['On leave', 'في إجازة'],
  st_upcoming: ['Not started', 'لم يبدأ الدوام'],
  st_working: ['Working', 'في العمل'],
  st_present: ['Present', 'حضور'],
  st_late: ['Late', 'تأخير'],
  st_absent: ['Absent', 'غياب'],
  noDays: ['No working days yet this month.', 'لا توجد أيام عمل بعد في هذا الشهر.'],

  correction: ['Ask to correct a day', 'طلب تصحيح يوم'],
  correctionLead: [
    'Forgot to start or end your day? Your manager decides.',
    'نسيت بدء يومك أو إنهاءه؟ القرار لإدارتك المباشرة.',
  ],
  countsAtOnce: [
    'Nobody else can decide your request, so it counts as soon as you send it.',
    'لا أحد غيرك يبتّ في طلبك، لذا يُعتمد فور إرساله.',
  ],
  workDate: ['Day', 'اليوم'],
  checkIn: ['Started at', 'وقت البدء'],
  checkOut: ['Ended at', 'وقت الانتهاء'],
  timesInZone: [
    'Times are in the time zone of your schedule, {zone}.',
    'الأوقات حسب المنطقة الزمنية لجدولك، {zone}.',
  ],
  wholeDay: ['These are my only hours that day', 'لم أعمل في أي وقت آخر ذلك اليوم'],
  noOtherHours: ['No other hours that day', 'لا ساعات أخرى ذلك اليوم'],
  dayAfterwards: ['The day will then read {times}', 'سيصبح سجلّ اليوم {times}'],
  reason: ['Reason', 'السبب'],
  send: ['Send', 'إرسال'],
  myCorrections: ['My correction requests', 'طلباتي للتصحيح'],
  cr_submitted: ['Waiting', 'قيد الانتظار'],
  cr_approved: ['Approved', 'معتمد'],
  cr_rejected: ['Not approved', 'لم يُعتمد'],
  cr_cancelled: ['Cancelled', 'ملغى'],

  team: ['My team', 'فريقي'],
  teamAll: ['Everyone', 'الجميع'],
  teamToday: ['Today', 'اليوم'],
  working: ['Working now', 'يعملون الآن'],
  noTeam: ['Nobody reports to you yet.', 'لا يتبعك أحد بعد.'],
  person: ['Person', 'الموظف'],
  thisMonthCol: ['This month', 'هذا الشهر'],
  monthSummary: ['{p} present · {l} late · {a} absent', 'حضور {p} · تأخير {l} · غياب {a}'],
  export: ['Download CSV', 'تنزيل CSV'],
  waitingCorrections: ['Corrections waiting', 'تصحيحات قيد الانتظار'],
  approve: ['Approve', 'موافقة'],
  reject: ['Decline', 'رفض'],
  noWaiting: ['No corrections are waiting.', 'لا توجد تصحيحات قيد الانتظار.'],

  enabled: ['Record attendance', 'تسجيل الحضور'],
  worldAuto: ['Entering the office starts the workday', 'يبدأ يوم العمل بدخول المكتب'],
  absence: [
    'Whoever neither enters the office nor presses “Start my day” counts as absent.',
    'من لا يدخل المكتب ولا يضغط «بدء يومي» يُحتسب غائبًا.',
  ],
  absenceByHand: [
    'Whoever does not press “Start my day” counts as absent.',
    'من لا يضغط «بدء يومي» يُحتسب غائبًا.',
  ],
  grace: ['Grace period (minutes)', 'فترة السماح (بالدقائق)'],
  graceHelp: [
    'Arrivals up to this many minutes after the start are on time.',
    'من يصل خلال هذه الدقائق بعد بداية الدوام لا يُعدّ متأخرًا.',
  ],
  allowance: ['Late arrivals tolerated per month', 'مرات التأخر المسموحة شهريًا'],
  allowanceHelp: [
    'Shown as late, but not counted against the person.',
    'تظهر تأخرًا، لكنها لا تُحتسب على الموظف.',
  ],
  early: ['May start before the schedule (minutes)', 'البدء المسموح قبل الدوام (بالدقائق)'],
  earlyHelp: ['Recording still begins with the schedule.', 'لا يبدأ التسجيل قبل بداية الدوام.'],
  correctionDays: ['Days back a person may correct', 'الأيام الماضية التي يمكن تصحيحها'],
  privacyTitle: ['What people are told', 'ما يُبلَّغ به الموظفون'],
  privacyLead: [
    'Everyone sees this notice on their Attendance tab. Data is collected only during scheduled hours; managers see their own team; nothing is deducted automatically.',
    'يرى الجميع هذا التنبيه في صفحة الحضور. تُجمع البيانات خلال ساعات الدوام فقط، ويرى كل مدير فريقه، ولا يُخصم شيء تلقائيًا.',
  ],

  otherSchedules: ['Other schedules', 'جداول أخرى'],
  newSchedule: ['New schedule', 'جدول جديد'],
  editSchedule: ['Edit schedule', 'تعديل الجدول'],
  timezone: ['Time zone', 'المنطقة الزمنية'],
  kind_fixed: ['Fixed hours', 'ساعات ثابتة'],
  kind_flexible_daily: ['Flexible — hours per day', 'مرن — ساعات يومية'],
  kind_flexible_weekly: ['Flexible — hours per week', 'مرن — ساعات أسبوعية'],
  hoursPerDay: ['Hours per day', 'الساعات في اليوم'],
  hoursPerWeek: ['Hours per week', 'الساعات في الأسبوع'],
  workDays: ['Working days', 'أيام العمل'],
  noSchedules: ['Only the company week so far.', 'لا يوجد غير أسبوع الشركة حتى الآن.'],
  companyNotSet: [
    'not saved yet — Monday to Friday, 09:00–17:00 applies',
    'لم يُحفظ بعد — يسري الدوام من الاثنين إلى الجمعة، من 09:00 إلى 17:00',
  ],
  weekEditorLead: [
    'Add a second slot for a split day, and copy a day to every working day in one click.',
    'أضف فترة ثانية للدوام المقسَّم، وانسخ أي يوم إلى كل أيام العمل بنقرة واحدة.',
  ],
  slotsInvalid: [
    'Each slot must end after it starts, and slots of a day must not overlap.',
    'يجب أن تنتهي كل فترة بعد بدايتها، وألا تتداخل فترات اليوم الواحد.',
  ],
  nightShiftHint: [
    'For a night shift, end at 23:45 and start the next day at 00:00. The time between counts too.',
    'للوردية الليلية، أنهِ الفترة عند 23:45 وابدأ فترة اليوم التالي عند 00:00، ويُحتسب ما بينهما أيضًا.',
  ],
  addSlot: ['Add a time slot', 'إضافة فترة'],
  removeSlot: ['Remove the slot', 'إزالة الفترة'],
  copyToAll: ['Copy to every working day', 'نسخ إلى كل أيام العمل'],
  assignTitle: ['Who follows which schedule', 'من يتبع أي جدول'],
  departments: ['Departments', 'الأقسام'],
  useCompany: ['Company week', 'أسبوع عمل الشركة'],
  useDepartment: ['Department’s schedule', 'جدول القسم'],
  follows: ['Follows', 'يتبع'],
  holidays: ['Holidays', 'العطلات'],
  addHoliday: ['Add holiday', 'إضافة عطلة'],
  holidayName: ['Holiday', 'العطلة'],
  noHolidays: ['No holidays added.', 'لم تُضف عطلات.'],
  removeQuestion: ['Remove “{name}”?', 'إزالة «{name}»؟'],
  removeScheduleLead: [
    'It is deleted for good. People who follow it now: {count}',
    'سيُحذف نهائيًا. عدد من يتبعونه الآن: {count}',
  ],
  removeHolidayLead: [
    '{day} has begun or passed. It becomes an ordinary day again, in attendance and leave too.',
    'بدأ {day} أو انقضى. سيعود يومًا عاديًا، في الحضور والإجازات أيضًا.',
  ],

  err_ATTENDANCE_OFF: [
    'Attendance is not turned on for this company.',
    'تسجيل الحضور غير مفعَّل في هذه الشركة.',
  ],
  err_CORRECTION_FUTURE: [
    'You can only correct today or a day that has passed.',
    'يمكنك تصحيح اليوم أو يوم مضى فقط.',
  ],
  err_CORRECTION_TOO_OLD: ['This day is too far back to correct.', 'مضت مهلة تصحيح هذا اليوم.'],
  err_CORRECTION_TIMES: ['The day must end after it starts.', 'يجب أن ينتهي اليوم بعد بدايته.'],
  err_CORRECTION_PENDING: [
    'A correction for this day is already waiting.',
    'يوجد طلب تصحيح لهذا اليوم قيد الانتظار.',
  ],
  err_SELF_APPROVAL: ['You cannot decide your own request.', 'لا يمكنك البتّ في طلبك بنفسك.'],
  err_SCHEDULE_NOT_ARCHIVABLE: [
    'The company week cannot be removed.',
    'لا يمكن إزالة أسبوع الشركة.',
  ],

  thisWeek: ['This week', 'هذا الأسبوع'],
  needsAction: ['{n} corrections waiting', 'تصحيحات قيد الانتظار: {n}'],
  needsAction_one: ['{n} correction waiting', 'تصحيحات قيد الانتظار: {n}'],
  openApprovals: ['Open approvals', 'فتح الموافقات'],
  noneMatch: ['Nobody in this group today.', 'لا أحد في هذه المجموعة اليوم.'],
});

/**
 * Made once when the module loads, since it takes the table itself and needs no hook. The
 * correction dialog and the list of one's own corrections both pass it to `useAction` as
 * `describe`, so the same failure is worded alike in both. The `err_` entries are not asked for by
 * name in those components: a search for `err_CORRECTION_PENDING` finds just its entry, which does
 * not mean that it can be removed.
 */
export const describeAttendanceError = errorDescriber(ATTENDANCE_TEXTS);

/**
 * Being a hook, it must be called at the top level of a component or of another hook, as
 * `useAttendanceFormat` does. Plain functions such as `dayNotes` and `scheduleSummary` cannot call
 * it and take `a` as an argument instead. They type that argument from what this hook returns, so
 * renaming `a` or changing its signature reaches them too. The test of `scheduleSummary` relies on
 * the same split: it passes the table's `text` bound to English and needs no component.
 */
export function useAttendanceText() {
  // Returned beside the texts because dates and times need the language itself and not a
  // translated word. `useAttendanceFormat` turns `ar` into the locale `ar-u-nu-latn`, which writes
  // Arabic month names with Latin digits, and falls back to `en-GB` for other values. Taking it
  // from here keeps the dates in the language that the preferences give.
  const language = useLanguage();
  // `a` looks a key up in the table and fills in the values given with it, as in `a('hours', { h:
  // '7.5' })` for "7.5 h". `has` is taken off the table and handed on as it is, so callers run it
  // without the table as `this`; it must go on working that way.
  return { a: useTexts(ATTENDANCE_TEXTS), has: ATTENDANCE_TEXTS.has, language };
}
