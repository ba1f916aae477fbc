/*
 * Shows how the kit tells a state: people's presence, tones, progress, emptiness, waiting and
 * failure. The components hold no state; they turn constants and text keys into markup, so what
 * they show changes only with the texts. People and chips come from the two lists below, whose
 * entries serve as both text keys and React keys.
 */
import { Calendar, CircleAlert, Upload } from 'lucide-react';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { OverlayErrorState, OverlayLoading } from '#core/kit/overlay/states.tsx';
import { AvatarGroup, Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip, LabelDot } from '#core/kit/page/chip.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { IconMark, ProviderCard } from '#core/kit/page/provider-card.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { useGalleryText } from './gallery-texts.ts';

/**
 * The seed is the React key as well as the text key of the name, so it has to be unique and known
 * to the gallery texts. The status is a text key too.
 */
const PEOPLE = [
  { seed: 'lena', status: 'available' },
  { seed: 'omar', status: 'meeting' },
  { seed: 'mara', status: 'away' },
  { seed: 'yusuf', status: 'busy' },
  { seed: 'ines', status: 'recording' },
  { seed: 'tom', status: 'offline' },
] as const;

/**
 * Each tone appears once, as it is the React key of its chip. Order matters as well: ToneSamples
 * gives a dot to the first four.
 */
const CHIPS = [
  { tone: 'primary', text: 'new' },
  { tone: 'success', text: 'paid' },
  { tone: 'warning', text: 'blocked' },
  { tone: 'danger', text: 'overdue' },
  { tone: 'info', text: 'inProgress' },
  { tone: 'teal', text: 'leave' },
  { tone: 'purple', text: 'team' },
  { tone: 'outline', text: 'draft' },
] as const;

export function PeopleSamples() {
  const t = useGalleryText();
  // Adds the name while rendering: the entry with seed 'lena' gains t('lena'). The same array then
  // feeds the single persons and the group, so the two show the same people in the same order.
  const people = PEOPLE.map((person) => ({ ...person, name: t(person.seed) }));
  return (
    <Card title={t('people')}>
      <div className="kit-gallery-pair">
        {people.map((person) => (
          <Person key={person.seed} {...person} meta={t(person.status)} />
        ))}
      </div>
      <Toolbar>
        <AvatarGroup people={people} />
        <Badge status="available">{t('available')}</Badge>
        <Badge accent>{t('new')}</Badge>
      </Toolbar>
    </Card>
  );
}

export function ToneSamples() {
  const t = useGalleryText();
  // `index < 4` puts a dot on primary, success, warning and danger, and leaves info, teal, purple
  // and outline without one. A chip inserted near the start of the list takes the dot from the
  // fourth. The progress values are written as parts of one, 0.43 and not 43.
  return (
    <Card title={t('tones')}>
      <Toolbar>
        {CHIPS.map(({ tone, text }, index) => (
          <Chip key={tone} tone={tone} dot={index < 4}>
            {t(text)}
          </Chip>
        ))}
        <LabelDot name={t('files')} color="var(--tone-warning)" />
      </Toolbar>
      <ProgressBar label={t('open')} value={0.43} />
      <ProgressBar label={t('completed')} value={0.71} tone="success" size="lg" />
      <Callout tone="danger">
        <CircleAlert />
        {t('cardRefused')}
      </Callout>
    </Card>
  );
}

export function EmptySample() {
  const t = useGalleryText();
  const upload = (
    <SecondaryButton size="sm" icon={<Upload />}>
      {t('upload')}
    </SecondaryButton>
  );
  // The card has no title of its own, as the empty state brings its heading and its action.
  return (
    <Card>
      <EmptyState title={t('noFiles')} lead={t('noFilesLead')} action={upload} />
    </Card>
  );
}

export function WaitingSamples() {
  const t = useGalleryText();
  // Three separate cases side by side rather than steps of one load: nothing here goes from
  // waiting to failed.
  return (
    <Card title={t('waiting')}>
      <SkeletonLines rows={3} />
      <OverlayLoading label={t('loading')} />
      <OverlayErrorState title={t('failed')} reference="7f3a-91c2" />
    </Card>
  );
}

export function ProviderSample() {
  const t = useGalleryText();
  // Not wrapped in a Card, unlike the other samples here: the mark, status and actions are handed
  // over as ready elements.
  return (
    <ProviderCard
      mark={
        <IconMark label={t('calendar')}>
          <Calendar />
        </IconMark>
      }
      name={t('calendar')}
      line={t('calendarLine')}
      status={
        <Chip tone="success" dot>
          {t('connected')}
        </Chip>
      }
      actions={<SecondaryButton size="sm">{t('manage')}</SecondaryButton>}
    />
  );
}
