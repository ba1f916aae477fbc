import { ChevronRight } from 'lucide-react';
import type { ReactNode } from 'react';
import { Card, CardLink } from '#core/kit/page/card.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { isAwaited } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';

interface HomeCardProps<Value> {
  title: string;
  lead?: string;
  action?: ReactNode;
  className?: string;
  source: ResourceState<Value | null>;
  children(data: Value): ReactNode;
}

/** Loads, fails and is tried again by itself. */
export function HomeCard<Value>({ source, children, ...card }: HomeCardProps<Value>) {
  return (
    <Card flush aria-label={card.title} data-awaited={isAwaited(source) || undefined} {...card}>
      <ResourceView resource={source} keep loading={<SkeletonLines />}>
        {(data) => data && children(data)}
      </ResourceView>
    </Card>
  );
}

/** Stands for a card of which it is not known yet whether it has anything to say. */
export function PossibleCard() {
  return (
    <Card flush className="ws-possible" data-awaited>
      <SkeletonLines />
    </Card>
  );
}

export function MoreLink({ label, onClick }: { label?: string; onClick(): void }) {
  const { h } = useHomeText();
  return (
    <CardLink onClick={onClick}>
      {label ?? h('viewAll')}
      <ChevronRight className="vk-mirror" />
    </CardLink>
  );
}

interface RowsProps<Row> {
  of: readonly Row[];
  empty: ReactNode;
  children(row: Row): ReactNode;
}

export function Rows<Row>({ of: rows, empty, children }: RowsProps<Row>) {
  return rows.length === 0 ? empty : <ul className="app-list">{rows.map(children)}</ul>;
}

export function Figure({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div>
      <strong>{children}</strong>
      <span className="app-note">{label}</span>
    </div>
  );
}
