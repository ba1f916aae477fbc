/** The numbers of a `ReminderPlan`, each from 0. */
export const REMINDER_FIELDS = [
  { name: 'firstAfterDays', label: 'reminderFirst', max: 60 },
  { name: 'repeatEveryDays', label: 'reminderRepeat', max: 60 },
  { name: 'maxReminders', label: 'reminderMax', max: 20 },
] as const;
