/*
 * Shows one person in a side panel: who they are, how to reach them, their hours, job, contracts
 * and work, and how to manage them. Everything about the person arrives in a directory row, and
 * the optional parts drop out when their data is null or missing. Actions are passed in by the
 * caller, and the panel keeps no state of its own.
 */
import { Building2, Footprints, MessageCircle, Phone } from 'lucide-react';
import type { HrDirectory } from '#contracts/people/hr.ts';
import type { MemberList } from '#contracts/people/members.ts';
import type { TeamRow } from '#contracts/work/work.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { PanelHead } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { useText } from '#core/texts/dictionary.ts';
import type { DirectoryRow } from '#people/directory/directory-rules.ts';
import {
  JobLine,
  NotJoinedChip,
  PresenceChip,
  RoleChips,
} from '#people/directory/member-marks.tsx';
import { presenceDotStatus } from '#people/directory/presence-rules.ts';
import type { Reach } from '#people/directory/use-reach.ts';
import { useHrText } from '#people/hr/hr-texts.ts';
import { JobProfileCard } from '#people/hr/profile/job-profile-card.tsx';
import { formatCount } from '#rules/texts/formats.ts';
import { PersonContracts } from '#sign/person-contracts.tsx';
import { ManageCard, type Management } from './manage-card.tsx';
import { WorkingHoursCard } from './working-hours-card.tsx';
import './member-panel.css';

/**
 * Pairs a text key with the field of TeamRow that it labels; the order is the order on the card.
 */
const WORK_FIGURES = [
  ['taskOpen', 'open'],
  ['taskInProgress', 'in_progress'],
  ['taskBlocked', 'blocked'],
  ['overdue', 'overdue'],
  ['completed30', 'completed30'],
  ['projects', 'projects'],
] as const;

interface MemberPanelProps {
  row: DirectoryRow;
  roleNames: MemberList['roleNames'];
  /**
   * Null leaves out the job card, as does a directory that does not contain this person.
   */
  hr: HrDirectory | null;
  /**
   * Handed to the job card, so that the owner of hr can respond to a change made there.
   */
  onHrChanged(): void;
  /** This and `manage` are null on the viewer's own panel. */
  reach: Reach | null;
  manage: Management | null;
  onClose(): void;
}

export function MemberPanel(props: MemberPanelProps) {
  const { row, roleNames, hr, onHrChanged, reach, manage, onClose } = props;
  const { member, work } = row;
  // The directory spells the key user_id, the member userId; both must name the same user for the
  // card to appear.
  const profile = hr?.people.find(({ user_id }) => user_id === member.userId);
  const { t } = useText();
  // The key on PersonContracts makes React mount it afresh when the panel turns to another user,
  // so that no state of the previous person is carried over.
  return (
    <SidePanel label={member.name} onClose={onClose}>
      <PanelHead crumb={t('people')} closeLabel={t('close')} onClose={onClose} />
      <div className="pp-panel">
        <Hero row={row} roleNames={roleNames} />
        {reach && <ReachButtons reach={reach} onClose={onClose} />}
        <WorkingHoursCard userId={member.userId} />
        {hr && profile && (
          <JobProfileCard person={profile} directory={hr} onChanged={onHrChanged} />
        )}
        <PersonContracts key={member.userId} userId={member.userId} name={member.name} />
        {work && <WorkCard work={work} />}
        {manage && <ManageCard member={member} roleNames={roleNames} {...manage} />}
      </div>
    </SidePanel>
  );
}

/**
 * The name sits in a bdi and the address is set left to right, so that neither is garbled beside
 * text running the other way. The avatar is seeded with the user id, which stays distinct for
 * people of the same name.
 */
function Hero({ row, roleNames }: Pick<MemberPanelProps, 'row' | 'roleNames'>) {
  const { member, presence, jobLine } = row;
  return (
    <div className="pp-hero">
      <Avatar
        size="xl"
        name={member.name}
        seed={member.userId}
        status={presenceDotStatus(presence?.status)}
      />
      <div>
        <h2>
          <bdi>{member.name}</bdi>
        </h2>
        {jobLine && (
          <p className="app-lead">
            <JobLine text={jobLine} />
          </p>
        )}
        <div className="pp-chips">
          <RoleChips roles={member.roles} names={roleNames} />
          <NotJoinedChip status={member.status} />
          {presence && <PresenceChip person={presence} />}
        </div>
        {member.email && (
          <a dir="ltr" href={`mailto:${member.email}`}>
            {member.email}
          </a>
        )}
      </div>
    </div>
  );
}

/**
 * Offers the ways of reaching the person that reach contains. A way that is undefined gets no
 * button, and without any way the whole toolbar is left out.
 */
function ReachButtons({ reach, onClose }: { reach: Reach; onClose(): void }) {
  const { goTo, openWorld } = reach;
  // As a drawer, this panel would lie over the chat or the call that it opens.
  const closing = (way: (() => void) | undefined) =>
    way &&
    (() => {
      onClose();
      way();
    });
  // Only these two close the panel first; goTo and openWorld are used as they come. A missing way
  // must stay undefined instead of being wrapped, or the filter below would keep its button.
  const [message, call] = [closing(reach.message), closing(reach.call)];
  const { h } = useHrText();
  // Going to the person is the main button, and messaging takes over when that is not possible.
  // With goTo and message, only goTo is primary; with message and call, message is; with call
  // alone, none is.
  const ways = [
    { go: goTo, label: h('goToPerson'), icon: <Footprints />, isMain: true },
    { go: message, label: h('sendMessage'), icon: <MessageCircle />, isMain: !goTo },
    { go: call, label: h('callPerson'), icon: <Phone /> },
    { go: openWorld, label: h('goToWorld'), icon: <Building2 /> },
  ].filter(({ go }) => go);
  if (ways.length === 0) return null;
  return (
    <Toolbar>
      {ways.map(({ go, label, icon, isMain }) => (
        <Button
          key={label}
          size="sm"
          variant={isMain ? 'primary' : 'secondary'}
          icon={icon}
          onClick={go}
        >
          {label}
        </Button>
      ))}
    </Toolbar>
  );
}

/**
 * Rendered only if the row carries work figures, so work is never null here.
 */
function WorkCard({ work }: { work: TeamRow }) {
  const { t, language } = useText();
  // The figures are formatted for the viewer's language, and zeros are listed too.
  const items = WORK_FIGURES.map(([label, figure]) => ({
    label: t(label),
    value: formatCount(work[figure], language),
  }));
  return (
    <Card title={t('activeWork')}>
      <KeyValueList items={items} />
    </Card>
  );
}
