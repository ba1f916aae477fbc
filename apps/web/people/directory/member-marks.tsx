/*
 * Draws the marks by which a member is recognized: name with avatar, job line, roles, a chip for
 * who has not joined, and presence. The components work from their props and, where needed, read
 * the session and the language through hooks; none of them fetches or keeps state. `PresenceChip`
 * asks `isVisiblePresence` both for its styling and for whether a room may be shown.
 */
import type { ReactNode } from 'react';
import type { CompanyMember, DirectoryEntry, MemberList } from '#contracts/people/members.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { MEMBER_STATUS_LABELS, memberRoleLabel, ROLE_TONES } from '#people/member-rules.ts';
import { presenceMark } from '#rules/office/presence.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { isVisiblePresence } from './presence-rules.ts';
import './member-marks.css';

interface MemberNameProps {
  member: CompanyMember;
  dot?: string | undefined;
  meta?: ReactNode;
  /** Further chips beside the name. */
  children?: ReactNode;
}

export function MemberName({ member, dot, meta, children }: MemberNameProps) {
  const { t } = useText();
  const isOwn = useWorkspace().me.user.id === member.userId;
  return (
    <span className="app-person pp-member">
      <Avatar name={member.name} seed={member.userId} status={dot} />
      <span>
        <span className="pp-chips">
          <b>
            <bdi>{member.name}</bdi>
          </b>
          {isOwn && <Chip tone="outline">{t('you')}</Chip>}
          {children}
        </span>
        {meta && <small className="app-note">{meta}</small>}
      </span>
    </span>
  );
}

/** Title and department can be in different scripts: each keeps its place in the line. */
export function JobLine({ text }: { text: string }) {
  // Splits on the separator that `directoryRows` joins with, so the two must stay the same.
  // 'Designer · Sales' becomes two isolated pieces, joined again.
  return text.split(' · ').map(isolateText).join(' · ');
}

export function RoleChips({
  roles,
  names,
}: {
  roles: readonly string[];
  names: MemberList['roleNames'];
}) {
  const { t } = useText();
  return (
    <span className="pp-chips">
      {roles.map((role) => (
        <Chip key={role} tone={ROLE_TONES[role]}>
          <bdi>{memberRoleLabel(t, role, names)}</bdi>
        </Chip>
      ))}
    </span>
  );
}

/** Nothing for an active member. */
export function NotJoinedChip({ status }: Pick<CompanyMember, 'status'>) {
  const { t } = useText();
  return (
    status !== 'active' && (
      <Chip dot tone="warning">
        {t(MEMBER_STATUS_LABELS[status])}
      </Chip>
    )
  );
}

export function PresenceChip({ person }: { person: DirectoryEntry | undefined }) {
  const { h, has, language } = useHrText();
  // A missing person and an empty status both count as offline.
  const status = person?.status || 'offline';
  // A status without a text of its own is shown with the words for available, while the dot still
  // follows the status itself.
  const key = `presence_${status}`;
  // Dropped for an offline or private person even when the entry carries a location.
  const location = isVisiblePresence(status) ? person?.location : undefined;
  // Arabic takes `roomAr` when it is filled, otherwise the plain room name; with neither, the room
  // line is left out.
  const room = (language === 'ar' && location?.roomAr) || location?.room;
  return (
    <span className="pp-presence" data-visible={isVisiblePresence(status)}>
      <span>
        <i className="vk-dot" data-status={presenceMark(status)} />
        {h(has(key) ? key : 'presence_available')}
      </span>
      {room && <small className="app-note">{h('inRoom', { room })}</small>}
    </span>
  );
}
