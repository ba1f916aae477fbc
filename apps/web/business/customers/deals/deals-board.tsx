/*
 * Loads the pipeline board and draws its stages as columns of draggable cards, with closed deals
 * below and a panel for the open deal. A drop on a column or outcome zone and a card's own send
 * both end in sendTo, which closes the deal as won, puts it in another stage, or opens the panel
 * when the target is "lost". After a change the board is reloaded and the page is told. Which deal
 * is open belongs to the page; the board itself only remembers the last moved card and the drag.
 */
import { Handshake, ThumbsDown, ThumbsUp } from 'lucide-react';
import { memo, type ReactNode, useState } from 'react';
import { Amount, Sums } from '#business/customers/amounts.tsx';
import { DealChip } from '#business/customers/customer-chips.tsx';
import { useCustomersRunner, useDealsApi } from '#business/customers/customer-hooks.ts';
import { useCustomersText, useStageLabel } from '#business/customers/customer-texts.ts';
import { Dotted, ListCard, Problem } from '#business/customers/parts.tsx';
import type { Deal, DealsBoardView, PipelineStage } from '#contracts/customers/customers.ts';
import { useOwnChanges } from '#core/async/use-own-changes.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { DRAWN_AT_ONCE } from '#core/kit/lists/use-once-near.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useNews } from '#core/live/use-news.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useReloadOn } from '#core/resources/use-reload-on.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useMay } from '#core/session/workspace.tsx';
import { formatCount } from '#rules/texts/formats.ts';
import { DealCard } from './deal-card.tsx';
import { DealPanel } from './deal-panel.tsx';
import { OlderDeal } from './older-deal.tsx';
import { type DealDrag, useDealDrag } from './use-drag-gestures.ts';
import './deals.css';

interface DealsBoardProps {
  openId: string | null;
  onOpen(id: string | null): void;
  /** Raised when the page has added a deal. */
  version: number;
  /**
   * Turns on the note that a customer is needed first, if the user may add deals, and lets the
   * empty board offer onNewCustomer.
   */
  lacksCustomers: boolean;
  onNewCustomer?(): void;
  onChanged(): void;
  onOpenCustomer(id: string): void;
  onCreateInvoice?(deal: Deal): void;
}

export function DealsBoard(props: DealsBoardProps) {
  // What is left in followUps, onOpenCustomer and onCreateInvoice, goes unread to whichever panel
  // is open.
  const { openId, onOpen, version, lacksCustomers, onNewCustomer, onChanged, ...followUps } = props;
  const mayAdd = useMay()('sales.create');
  const { c } = useCustomersText();
  const api = useDealsApi();
  const board = useResource(() => api.board(), [api]);
  useReloadOn(version, board);
  useNews(board.reload);
  // Set when a move is sent and not cleared here, so the card stays marked as moved until another
  // one takes its place.
  const [movedId, setMovedId] = useState<string | null>(null);
  const change = useOwnChanges(api.record);
  // The empty defaults let the lookups below run before the first answer has come.
  const { stages = [], won = [], lost = [] } = board.data ?? {};
  // Closed deals are included, so openId and sendTo also find a deal that stands in no column.
  const all = [...stages.flatMap(({ deals }) => deals), ...won, ...lost];
  // Undefined when openId names a deal the board does not hold. Once the board has loaded,
  // OlderDeal takes over that case.
  const openDeal = all.find(({ id }) => id === openId);

  // Both panels, the runner and catchUp share this, so the board and the page around it are
  // refreshed together.
  function showChange() {
    board.reload();
    onChanged();
  }
  const runner = useCustomersRunner(showChange);

  // The target is a stage's id, "won" or "lost", as handed out by drag.target and by the cards.
  function sendTo(id: string, target: string) {
    const deal = all.find((one) => one.id === id);
    // Stops a drop of an id this board does not know, and a drop on the column the deal already
    // stands in, which would send an update that changes nothing.
    if (!deal || deal.stage_id === target) return;
    // Only the panel asks for the reason.
    if (target === 'lost') return onOpen(id);
    setMovedId(id);
    // The version comes from change and not from the deal as it was drawn, so build the request
    // from this argument.
    const move = (version: number) =>
      target === 'won'
        ? api.close(id, { version, outcome: 'won' })
        : api.update(id, { version, stageId: target });
    // catchUp throws the failure again after refreshing. If it swallowed it, the runner would take
    // the move for a success and Problem would have nothing to show.
    runner.run(() => change(deal, move).catch(catchUp));
  }

  /** The answer may be lost, or the deal closed by now. A conflict offers its own Reload. */
  function catchUp(failure: unknown): never {
    if (!hasCode(failure, 'VERSION_CONFLICT')) showChange();
    throw failure;
  }
  const drag = useDealDrag(sendTo);
  // onOpen and sendTo may be new functions on each render. The steady versions keep their
  // identity, so that a drag, which renders the board again with every new target, does not force
  // the memoized list below to be drawn again.
  const open = useSteadyCallback(onOpen);
  const send = useSteadyCallback(sendTo);
  // Props common to DealPanel and OlderDeal. Closing means asking the page to set the open id to
  // null.
  const panel = { stages, onClose: () => onOpen(null), onChanged: showChange, ...followUps };

  return (
    <>
      <ResourceView resource={board} keep>
        {() => (
          <div className="cu-pipeline">
            {lacksCustomers && mayAdd && <p className="app-note">{c('needCustomer')}</p>}
            {!board.isStale && <Problem of={runner} />}
            <div
              className="cu-stages"
              tabIndex={stages.some(({ deals }) => deals[0]) ? undefined : 0}
            >
              {stages.map((stage) => (
                <StageColumn
                  key={stage.id}
                  {...{ stage, drag }}
                  drawCard={(deal, at) => (
                    <DealCard
                      key={deal.id}
                      {...{ deal, stages }}
                      isFar={at >= DRAWN_AT_ONCE}
                      drag={drag.cards}
                      isDragged={deal.id === drag.draggedId}
                      wasMoved={deal.id === movedId}
                      onOpen={open}
                      onSend={send}
                    />
                  )}
                />
              ))}
            </div>
            {all.length === 0 && (
              <NoDeals mayAdd={mayAdd} onNewCustomer={lacksCustomers ? onNewCustomer : undefined} />
            )}
            <ClosedDeals won={won} lost={lost} onOpen={open} />
            {drag.draggedId && <OutcomeZones drag={drag} />}
          </div>
        )}
      </ResourceView>
      {openDeal && <DealPanel key={openDeal.id} deal={openDeal} {...panel} />}
      {openId && board.data && !openDeal && <OlderDeal key={openId} id={openId} {...panel} />}
    </>
  );
}

interface StageColumnProps {
  stage: PipelineStage;
  drag: DealDrag;
  /**
   * Passed straight to map, so "at" is the position within this column, counted from 0. Cards from
   * position DRAWN_AT_ONCE on are marked as far.
   */
  drawCard(deal: Deal, at: number): ReactNode;
}

/**
 * The whole section is the drop target, not just its list, so a column without deals can still
 * take a card. Its empty text changes to the drop hint while a card is being dragged.
 */
function StageColumn({ stage: { id, name, deals }, drag, drawCard }: StageColumnProps) {
  const { c, language } = useCustomersText();
  const label = useStageLabel()(name);
  return (
    <section className="cu-stage" aria-label={label} {...drag.target(id)}>
      <div className="cu-stage-head">
        <h2>{label}</h2>
        <Chip>{formatCount(deals.length, language)}</Chip>
        <p className="app-note">
          <Sums of={deals} />
        </p>
      </div>
      {deals.length > 0 ? (
        <ul>{deals.map(drawCard)}</ul>
      ) : (
        <p className="app-note cu-stage-empty">
          {c(drag.draggedId ? 'dropHere' : 'noDealsInStage')}
        </p>
      )}
    </section>
  );
}

/**
 * Mounted only while a card of this board is dragged. The names "won" and "lost" must stay the
 * ones sendTo compares with; any other word would be sent as a stage's id.
 */
function OutcomeZones({ drag }: { drag: DealDrag }) {
  const { c } = useCustomersText();
  return (
    <div className="cu-outcomes">
      <div data-tone="success" {...drag.target('won')}>
        <ThumbsUp /> {c('dropWon')}
      </div>
      <div data-tone="danger" {...drag.target('lost')}>
        <ThumbsDown /> {c('dropLost')}
      </div>
    </div>
  );
}

/**
 * The button appears only with onNewCustomer, which the board passes on only when there are no
 * customers yet. Users who may not add deals get another lead text.
 */
function NoDeals({ mayAdd, onNewCustomer }: { mayAdd: boolean; onNewCustomer?(): void }) {
  const { c } = useCustomersText();
  return (
    <EmptyState
      icon={<Handshake />}
      title={c('noDealsYet')}
      lead={c(mayAdd ? 'noDealsYetLead' : 'fromColleaguesLead')}
      action={
        onNewCustomer && (
          <SecondaryButton onClick={onNewCustomer}>{c('newCustomer')}</SecondaryButton>
        )
      }
    />
  );
}

interface ClosedDealsProps extends Pick<DealsBoardView, 'won' | 'lost'> {
  onOpen(id: string): void;
}

/**
 * Won deals come first, then lost ones, in one card. The memo works only as long as the two arrays
 * and onOpen keep their identity between renders.
 */
const ClosedDeals = memo(function ClosedDeals({ won, lost, onOpen }: ClosedDealsProps) {
  const { c } = useCustomersText();
  // With nothing closed there is no card at all, not an empty one.
  if (won.length + lost.length === 0) return null;
  const rows = [...won, ...lost].map((deal) => (
    <li key={deal.id}>
      <ListEntry
        title={deal.name}
        note={<Dotted parts={[deal.customer_name, deal.lost_reason]} />}
        onOpen={() => onOpen(deal.id)}
      />
      <Amount of={deal} />
      <DealChip status={deal.status} />
    </li>
  ));
  return <ListCard title={`${c('wonThisMonth')} · ${c('lostThisMonth')}`} rows={rows} />;
});
