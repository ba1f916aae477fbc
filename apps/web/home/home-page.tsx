/*
 * Puts the home page together and holds what its parts share. Work, projects and offices are
 * loaded here once and passed down, so the header, the figures and the cards show the same data,
 * while cards such as those for the team and unread messages load their own. Permissions, and for
 * signing also a module, decide which cards exist. A timer ends the first phase, in which the
 * columns are marked as patient.
 */
import { useState } from 'react';
import { useInterval } from '#core/async/use-interval.ts';
import { Page } from '#core/kit/page/page.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useHasModule, useMay, useWorkspace } from '#core/session/workspace.tsx';
import { UndoToastHost, useWorkChanged } from '#work/embedded-work.tsx';
import { ActivityCard } from './cards/activity-card.tsx';
import { CompanyCard } from './cards/company-card.tsx';
import { FilesCard } from './cards/files-card.tsx';
import { MeetingsCard } from './cards/meetings-card.tsx';
import { MyDayCard } from './cards/my-day-card.tsx';
import { MyTasksCard } from './cards/my-tasks-card.tsx';
import { ProjectsCard } from './cards/projects-card.tsx';
import { SignWaitingCard } from './cards/sign-waiting-card.tsx';
import { Statistics } from './cards/statistics.tsx';
import { TeamCards } from './cards/team-cards.tsx';
import { UnreadCard } from './cards/unread-card.tsx';
import { WorldsCard } from './cards/worlds-card.tsx';
import { HomeHeader } from './home-header.tsx';
import { homeTiles } from './home-rules.ts';
import { useHomeWorlds, useMyWork, useProjects } from './home-sources.ts';
import { useHomeText } from './home-texts.ts';
import './home.css';

/** Cards appear from the top down, so that none is pushed aside; a slow one is awaited this long. */
const PATIENCE_MS = 1500;

export function Home() {
  const { membership } = useWorkspace();
  const { h } = useHomeText();
  const tiles = homeTiles(membership);
  const may = useMay();
  const hasSign = useHasModule('module.sign');
  const work = useMyWork();
  const projects = useProjects();
  const worlds = useHomeWorlds();
  // A changed task can alter the progress of a project as well as the member's own lists, so both
  // are reloaded. The team cards listen for themselves.
  useWorkChanged(() => {
    work.reload();
    projects.reload();
  });
  // Making the first office is the first thing to do. Decided once, or the card's dialog would go.
  const [isOfficeFirst] = useState(!membership.defaultWorldId && may('world.manage'));
  // Stands either at the top of the first column or at the end of the second, as isOfficeFirst
  // says. It is false for a member who may not join an office, and then neither place shows
  // anything.
  const offices = tiles.office && <WorldsCard worlds={worlds} />;
  const [isPatient, setPatient] = useState(true);
  // The first tick sets isPatient to false and with it the delay to null, so the interval serves
  // as a single timeout of 1.5 seconds.
  useInterval(() => setPatient(false), isPatient ? PATIENCE_MS : null);

  // The patient mark becomes undefined and not false, because React leaves out an undefined
  // attribute but writes a false data attribute as text, which a selector for its presence would
  // still match.
  return (
    <Page className="ws-home">
      <HomeHeader work={work.data} worlds={worlds} />
      {membership.permissions.length === 0 && (
        <EmptyState title={h('roleOpensNothing')} lead={h('roleOpensNothingLead')} />
      )}
      {tiles.myTasks && <Statistics work={work} projects={projects} />}
      <div className="ws-columns" data-patient={isPatient || undefined}>
        <div className="ws-column">
          {isOfficeFirst && offices}
          {hasSign && may('sign.read') && <SignWaitingCard />}
          <UndoToastHost />
          {may('people.read') && <MyDayCard />}
          {tiles.myTasks && <MyTasksCard work={work} />}
          {tiles.team && <TeamCards today={work.data?.day} />}
          {may('projects.read') && <ProjectsCard projects={projects} />}
          {tiles.company && <CompanyCard />}
        </div>
        <div className="ws-column">
          {tiles.meetings && <MeetingsCard />}
          {tiles.chats && <UnreadCard />}
          {tiles.myTasks && <ActivityCard />}
          {may('files.read') && <FilesCard />}
          {!isOfficeFirst && offices}
        </div>
      </div>
    </Page>
  );
}
