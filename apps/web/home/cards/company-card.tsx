import { UserPlus } from 'lucide-react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { listMembers } from '#core/service/known-marks.ts';
import { productApi } from '#core/service/product-api.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { HOME_MEMBER_CAP } from '#home/home-rules.ts';
import { useSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { Figure, HomeCard, MoreLink } from './home-card.tsx';

export function CompanyCard() {
  const { h, count } = useHomeText();
  const { go } = useWorkspace();
  const people = useSource((org) => listMembers(org));
  const guests = useSource((org) => productApi.guests(org).policy(), useMay()('world.invite')).data;
  const countOf = (rows: readonly { status: string }[], wanted: string) =>
    count(rows.filter(({ status }) => status === wanted).length);
  return (
    <HomeCard
      title={h('companyOverview')}
      action={<MoreLink label={h('navPeople')} onClick={() => go('people')} />}
      source={people}
    >
      {({ members, invitations, canManage }) => (
        <div className="ws-figures">
          <Figure label={h('members')}>
            {countOf(members, 'active')}
            {members.length >= HOME_MEMBER_CAP && '+'}
          </Figure>
          {canManage && (
            <Figure label={h('pendingInvitations')}>{countOf(invitations, 'pending')}</Figure>
          )}
          {guests && (
            <Figure label={h('guestAccess')}>
              <Chip dot tone={guests.enabled ? 'success' : 'warning'}>
                {h(guests.enabled ? 'guestOn' : 'guestOff')}
              </Chip>
            </Figure>
          )}
          <SecondaryButton size="sm" icon={<UserPlus />} onClick={() => go('people?invite=1')}>
            {h('inviteMember')}
          </SecondaryButton>
        </div>
      )}
    </HomeCard>
  );
}
