/*
 * Draws the start page of the signing area: four figures, the agreements needing the user and the
 * recent ones. The data comes in as a resource from the owner, and the rows are the same component
 * the list uses. In compact form the recent card and the links to full lists are left out, and a
 * row leads to the agreement's own path instead of opening in place.
 */
import { CircleCheck, Clock, FileSignature, Hourglass, PenLine, Plus } from 'lucide-react';
import type { SignAreaOverview } from '#contracts/sign/sign.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, CardLink, StatCard } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatCount } from '#rules/texts/formats.ts';
import {
  agreementPath,
  type OpenAgreement,
  useAgreementOpener,
} from '#sign/agreements/agreement-links.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { AgreementRows } from './agreement-rows.tsx';
import { useRowSigning } from './use-row-signing.ts';

interface SignOverviewProps {
  overview: ResourceState<SignAreaOverview>;
  onCreate?(): void;
  compact?: boolean;
}

export function SignOverview({ overview, onCreate, compact }: SignOverviewProps) {
  const { s } = useSignText();
  const { go } = useWorkspace();
  const openInPlace = useAgreementOpener();
  const { onSign, busy, error } = useRowSigning();
  // `useAgreementOpener` is called above in both forms, since a hook may not depend on a
  // condition; only the choice between the handlers does.
  const onOpen: OpenAgreement = compact ? (row) => go(agreementPath(row)) : openInPlace;
  // The visible text is the same on each card, so the card title is added as a description to tell
  // the links apart.
  const viewAll = (path: string, title: string) => (
    <CardLink aria-description={title} onClick={() => go(path)}>
      {s('viewAll')}
    </CardLink>
  );
  // The link to the waiting list appears only if something is waiting. Recent rows get no
  // `onSign`, so signing from this page happens in the upper card alone.
  return (
    <ResourceView resource={overview} keep>
      {(data) => (
        <div className="sign-stack">
          <ErrorLine error={error} />
          <Figures overview={data} />
          <Card
            flush
            title={s('needsYou')}
            action={data.waitingForMe > 0 && !compact && viewAll('sign/waiting', s('needsYou'))}
          >
            <AgreementRows
              items={data.actionItems}
              mode="waiting"
              empty={<p className="app-note sign-rows-note">{s('nothingWaiting')}</p>}
              {...{ onOpen, onSign, busy }}
            />
          </Card>
          {!compact && (
            <Card flush title={s('recent')} action={viewAll('sign/documents', s('recent'))}>
              <AgreementRows
                items={data.recent}
                onOpen={onOpen}
                empty={<NoAgreements onCreate={onCreate} />}
              />
            </Card>
          )}
        </div>
      )}
    </ResourceView>
  );
}

/**
 * Also used by the full list. Without `onCreate` the message stands without a button, for places
 * where nothing can be created.
 */
export function NoAgreements({ onCreate }: { onCreate?(): void }) {
  const { s } = useSignText();
  const action = onCreate && (
    <SecondaryButton icon={<Plus />} onClick={onCreate}>
      {s('newRequest')}
    </SecondaryButton>
  );
  return (
    <EmptyState
      icon={<FileSignature />}
      title={s('noAgreements')}
      lead={s('noAgreementsLead')}
      action={action}
    />
  );
}

function Figures({ overview }: { overview: SignAreaOverview }) {
  const { s, language } = useSignText();
  // Each key names both a text and a field of the overview, and `as const` keeps the keys literal
  // so both lookups type-check. Two tones depend on the count: with `expiringSoon` at 0 the card
  // is `muted`, at 2 it is `danger`.
  const figures = [
    ['waitingForMe', PenLine, overview.waitingForMe > 0 ? 'warning' : undefined],
    ['waitingForOthers', Hourglass, 'info'],
    ['completedThisMonth', CircleCheck, 'success'],
    ['expiringSoon', Clock, overview.expiringSoon > 0 ? 'danger' : 'muted'],
  ] as const;
  // The icon is bound to a capitalised name because JSX treats lowercase tags as plain HTML
  // elements.
  return (
    <div className="app-stats">
      {figures.map(([key, Icon, tone]) => (
        <StatCard
          key={key}
          icon={<Icon />}
          tone={tone}
          label={s(key)}
          value={formatCount(overview[key], language)}
        />
      ))}
    </div>
  );
}
