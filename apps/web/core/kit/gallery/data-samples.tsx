/*
 * Renders fixed figures as stat cards, charts, a fact list, a sectioned page and folding groups.
 * The shares and tiles are module constants that hold text keys rather than text, because the
 * words come from a hook and are known only while a component renders. State is kept only for the
 * chosen section and the chosen picture. RoomFacts is the common filling, used by two cards here
 * and exported for the layer samples.
 */
import {
  CalendarOff,
  ChevronRight,
  CircleCheck,
  ClockAlert,
  LampDesk,
  ListTodo,
  Sofa,
  Sprout,
  UserPlus,
  Users,
} from 'lucide-react';
import { useState } from 'react';
import { BarChart } from '#core/kit/charts/bar-chart.tsx';
import { DonutChart } from '#core/kit/charts/donut-chart.tsx';
import { RadioPictures } from '#core/kit/forms/radio-pictures.tsx';
import { CollapsibleGroup } from '#core/kit/overlay/collapsible-group.tsx';
import { Card, CardLink, KeyValueList, StatCard } from '#core/kit/page/card.tsx';
import { PageSections } from '#core/kit/page/sections.tsx';
import { useGalleryText } from './gallery-texts.ts';

/**
 * Each row is a value with an optional soft value, and labels count up from 45: the first row
 * becomes label '45', value 14, soft 19, and the eighth label '52', value 33, with soft undefined.
 * The default of 0 would only apply to an empty row.
 */
const WEEKS = [[14, 19], [21], [11, 21], [26], [31], [23, 29], [37], [33]].map(
  ([value = 0, soft], index) => ({ label: String(45 + index), value, soft }),
);

/**
 * These are counts, not percentages: they add up to 83, so completed takes 41 of 83, nearly half
 * the ring. `as const` keeps each text a literal key for t.
 */
const SHARES = [
  { text: 'open', value: 23, color: 'var(--app-data)' },
  { text: 'inProgress', value: 14, color: 'var(--tone-info)' },
  { text: 'blocked', value: 5, color: 'var(--tone-danger)' },
  { text: 'completed', value: 41, color: 'var(--tone-success)' },
] as const;

/**
 * `as const` makes the texts a union of three literals, from which GroupSamples takes the type of
 * its choice; a tile added here is accepted there at once.
 */
const TILES = [
  { text: 'lamp', icon: <LampDesk /> },
  { text: 'sofa', icon: <Sofa /> },
  { text: 'plant', icon: <Sprout /> },
] as const;

export function StatSamples() {
  // The figures repeat those in SHARES but are typed separately, so a change to one has to be made
  // in the other as well. The last card has null for a value together with `loading`, the case
  // before a number has arrived.
  const t = useGalleryText();
  return (
    <div className="app-stats kit-gallery-full">
      <StatCard
        icon={<ListTodo />}
        label={t('open')}
        value={23}
        foot={[
          { label: t('inProgress'), value: 14, tone: 'info' },
          { label: t('blocked'), value: 5, tone: 'warning' },
        ]}
      />
      <StatCard icon={<ClockAlert />} label={t('overdue')} value={2} tone="danger" />
      <StatCard icon={<CircleCheck />} label={t('completed')} value={41} />
      <StatCard icon={<Users />} label={t('members')} value={null} loading />
    </div>
  );
}

export function ChartSamples() {
  const t = useGalleryText();
  const viewAll = (
    <CardLink>
      {t('viewAll')}
      <ChevronRight className="vk-mirror" />
    </CardLink>
  );
  // Returns two cards without a wrapper, so each takes a place of its own in the gallery grid.
  // Each slice keeps its value and color and gains a label in the current language.
  return (
    <>
      <Card title={t('completed')} action={viewAll}>
        <BarChart label={t('completed')} data={WEEKS} />
      </Card>
      <Card title={t('tasks')}>
        <DonutChart
          label={t('tasks')}
          centerLabel={t('tasks')}
          size={136}
          slices={SHARES.map((share) => ({ ...share, label: t(share.text) }))}
        />
      </Card>
    </>
  );
}

/**
 * Takes no props and holds no state, so several cards and layers can each mount their own copy.
 */
export function RoomFacts() {
  const t = useGalleryText();
  return (
    <KeyValueList
      items={[
        { label: t('floor'), value: 2 },
        { label: t('bookedUntil'), value: '14:30' },
      ]}
    />
  );
}

export function SectionSamples() {
  const t = useGalleryText();
  // Moves only the mark in the list: the content stays RoomFacts whichever section is chosen.
  const [section, setSection] = useState('members');
  const items = [
    { value: 'members', label: t('members'), icon: <Users />, count: 24, group: t('team') },
    {
      value: 'invitations',
      label: t('invitations'),
      icon: <UserPlus />,
      count: 2,
      group: t('team'),
    },
    { value: 'leave', label: t('leave'), icon: <CalendarOff />, group: t('time') },
  ];
  return (
    <Card title={t('sections')} className="kit-gallery-wide">
      <PageSections label={t('sections')} value={section} onChange={setSection} items={items}>
        <RoomFacts />
      </PageSections>
    </Card>
  );
}

export function GroupSamples() {
  const t = useGalleryText();
  // The picture is null for each option, so what is shown here is the fallback icon.
  const [chosen, setChosen] = useState<(typeof TILES)[number]['text']>('lamp');
  return (
    <Card title={t('groups')}>
      <div>
        <CollapsibleGroup title={t('room')} trailing={TILES.length}>
          <RadioPictures
            label={t('room')}
            shape="square"
            options={TILES.map(({ text, icon }) => ({
              value: text,
              label: t(text),
              picture: null,
              fallback: icon,
            }))}
            value={chosen}
            onChange={setChosen}
          />
        </CollapsibleGroup>
        <CollapsibleGroup title={t('details')} open={false}>
          <RoomFacts />
        </CollapsibleGroup>
      </div>
    </Card>
  );
}
