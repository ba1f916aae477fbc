/*
 * Small presentational marks for projects: chips for health, an overdue update and a milestone's
 * state, plus a tinted flag. They keep no state and load nothing; what they show follows from
 * their props, mostly by way of lookup tables that pair a state with a tone and a text key.
 * ProjectPartProps is the shared contract for page sections, which get a loaded project and a
 * callback to run after a change.
 */
import { Flag } from 'lucide-react';
import type {
  MilestoneState,
  ProjectHealth,
  ProjectStatus,
  WorkProjectDetail,
} from '#contracts/work/work.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { MILESTONE_STATE_LABELS, MILESTONE_STATE_TONES } from '#work/model/status-looks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import '#work/layout/work-controls.css';
import './projects.css';

/** What each section of a project's page is given. */
export interface ProjectPartProps {
  p: WorkProjectDetail;
  onChanged(): void;
}

/**
 * The key `done` is not a reported health: ProjectHealthChip derives it from the project's status.
 */
export const HEALTH_LOOKS = {
  done: { tone: 'info', label: 'wkDone' },
  on_track: { tone: 'success', label: 'wkOnTrack' },
  at_risk: { tone: 'warning', label: 'wkAtRisk' },
  off_track: { tone: 'danger', label: 'wkOffTrack' },
} as const;
const NO_HEALTH = { tone: 'muted', label: 'wkNoHealth' } as const;

interface HealthProps {
  project: { status: ProjectStatus; last_update: { health: ProjectHealth } | null };
}

export function ProjectHealthChip({ project }: HealthProps) {
  const { w } = useProjectText();
  // Completion outranks the last report, so a completed project last reported as at_risk reads
  // wkDone, not wkAtRisk. With no report, health stays undefined and NO_HEALTH applies.
  const health = project.status === 'completed' ? 'done' : project.last_update?.health;
  // A health missing from the table gets the off_track look instead of breaking the destructuring.
  const { tone, label } = health ? (HEALTH_LOOKS[health] ?? HEALTH_LOOKS.off_track) : NO_HEALTH;
  return (
    <span className="wk-health" data-health={health}>
      <Chip tone={tone} dot>
        {w(label)}
      </Chip>
    </span>
  );
}

export function UpdateDuePill() {
  const { w } = useProjectText();
  return <Chip tone="warning">{w('wkUpdateStale')}</Chip>;
}

export function MilestoneStateChip({ state }: { state: MilestoneState }) {
  const { t } = useText();
  return (
    <Chip tone={MILESTONE_STATE_TONES[state]} dot>
      {t(MILESTONE_STATE_LABELS[state])}
    </Chip>
  );
}

export function MilestoneFlag({ state }: { state: MilestoneState }) {
  const tone = MILESTONE_STATE_TONES[state];
  // The flag's `data-tone` says `primary` where the tables say `info`; other tones pass through
  // unchanged.
  return (
    <span className="wk-flag" data-tone={tone === 'info' ? 'primary' : tone}>
      <Flag />
    </span>
  );
}
