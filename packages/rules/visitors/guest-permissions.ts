/*
 * Lists what a guest can be granted, and answers whether a permission may be given to one and what
 * it is called. The type, the catalog of labels and the list of known permissions are all derived
 * from ROWS, so a new permission is added there once. What the inviter must hold is kept apart, in
 * GUEST_GRANT_REQUIREMENTS, and has to be extended by hand.
 */
import type { Permission } from '#contracts/accounts/session.ts';
import type { Language } from '#contracts/language.ts';

/** Everything that a guest can hold: permission, group, English and Arabic label. */
const ROWS = [
  ['world.join', 'world', 'Enter the world', 'دخول المكتب'],
  ['world.room.enter', 'world', 'Enter rooms in scope', 'دخول الغرف المسموح بها'],
  [
    'world.interact',
    'world',
    'Interact with doors, seats and screens',
    'استخدام الأبواب والمقاعد والشاشات',
  ],
  ['world.presence.read', 'world', 'See who is present', 'رؤية الحاضرين'],
  ['world.floors.move', 'world', 'Move between allowed floors', 'التنقل بين الطوابق المسموح بها'],
  ['guest.chat.host', 'communications', 'Message the host', 'مراسلة المضيف'],
  ['guest.chat.members', 'communications', 'Message selected members', 'مراسلة أعضاء محددين'],
  [
    'guest.chat.channels',
    'communications',
    'Read allowed channels (never granted)',
    'قراءة القنوات المسموح بها (لا تُمنح أبدًا)',
  ],
  [
    'communications.meeting.join',
    'communications',
    'Join meetings of the host',
    'الانضمام إلى اجتماعات المضيف',
  ],
  ['guest.media.camera', 'communications', 'Camera in meetings', 'الكاميرا في الاجتماعات'],
  [
    'guest.media.microphone',
    'communications',
    'Microphone in meetings',
    'الميكروفون في الاجتماعات',
  ],
  [
    'communications.screen.share',
    'communications',
    'Share the screen in meetings',
    'مشاركة الشاشة في الاجتماعات',
  ],
  ['guest.meeting.chat', 'communications', 'Meeting chat', 'محادثة الاجتماع'],
  ['guest.meeting.files', 'communications', 'Temporary meeting files', 'ملفات الاجتماع المؤقتة'],
  ['guest.call.host', 'communications', 'Call the host', 'الاتصال بالمضيف'],
  ['guest.directory.host', 'directory', 'See the host in the directory', 'رؤية المضيف في الدليل'],
  [
    'guest.directory.permitted',
    'directory',
    'See permitted members in the directory',
    'رؤية الأعضاء المسموح بهم في الدليل',
  ],
  ['guest.files.temporary', 'files', 'Upload temporary files', 'رفع ملفات مؤقتة'],
] as const;

/**
 * The union of the first column. It depends on the "as const" of ROWS, without which it would
 * widen to any string and the keys of GUEST_GRANT_REQUIREMENTS would no longer be checked.
 */
export type GuestPermission = (typeof ROWS)[number][0];

/**
 * The columns are told apart by their position alone: English and Arabic swapped in a row would
 * still compile. The label's keys must be the language codes, because guestPermissionLabel looks
 * them up by language.
 */
const guestPermissionCatalog = ROWS.map(([permission, group, en, ar]) => ({
  permission,
  group,
  label: { en, ar },
}));

const GUEST_PERMISSIONS: readonly GuestPermission[] = ROWS.map(([permission]) => permission);

/** What the inviter must hold to grant it. The others take nothing. */
export const GUEST_GRANT_REQUIREMENTS: Partial<Record<GuestPermission, Permission>> = {
  'world.room.enter': 'world.room.enter',
  'world.interact': 'world.interact',
  'guest.chat.members': 'communications.create',
  'communications.meeting.join': 'communications.meeting.invite',
  'communications.screen.share': 'communications.screen.share',
  'guest.meeting.files': 'communications.file.guest_grant',
  'guest.files.temporary': 'communications.file.guest_grant',
};

/**
 * The dot at the end matters: "guests." does not catch "guest.chat.host", nor "worlds." catch
 * "world.join". Since only the start is compared, "files." leaves "guest.files.temporary" alone.
 */
const GUEST_FORBIDDEN_PREFIXES = [
  'people.',
  'payroll.',
  'finance.',
  'crm.',
  'sales.',
  'company.',
  'billing.',
  'roles.',
  'audit.',
  'admin.',
  'analytics.',
  'integrations.',
  'projects.',
  'tasks.',
  'support.',
  'marketing.',
  'automation.',
  'ai.',
  'files.',
  'organizations.',
  'users.',
  'staff.',
  'plans.',
  'compliance.',
  'modules.',
  'features.',
  'config.',
  'releases.',
  'operations.',
  'providers.',
  'worlds.',
  'assets.',
  'avatars.',
  'guests.',
] as const;

/**
 * Says only whether guests may hold it at all. Whether this inviter may grant it is a separate
 * question, for GUEST_GRANT_REQUIREMENTS.
 */
export function isGrantableGuestCapability(permission: string): boolean {
  // Both must hold: an unknown permission is refused whatever its prefix, and a row added as
  // "files.upload" would still be refused by the second test. The comparison with "some" takes any
  // string, where "includes" on the typed list would accept only known permissions.
  return (
    GUEST_PERMISSIONS.some((known) => known === permission) &&
    !GUEST_FORBIDDEN_PREFIXES.some((prefix) => permission.startsWith(prefix))
  );
}

export function guestPermissionLabel(permission: string, language: Language): string {
  const row = guestPermissionCatalog.find((known) => known.permission === permission);
  // A permission without a row is shown by its own key, so a list with unknown ones still has
  // something to show.
  return row?.label[language] ?? permission;
}
