/*
 * Draws one deal as a card on the board, which opens the deal, can be dragged, and has a menu to
 * send it elsewhere. The names are drawn at once, while the facts and the menu wait until the card
 * is near the screen. Without sales.update there is neither dragging nor a menu, and the card can
 * only be opened.
 */
import { Calendar, ThumbsDown, ThumbsUp } from 'lucide-react';
import { type DragEvent, memo, useEffect, useRef } from 'react';
import { Amount } from '#business/customers/amounts.tsx';
import { useCustomersText, useStageLabel } from '#business/customers/customer-texts.ts';
import type { Deal, PipelineStage } from '#contracts/customers/customers.ts';
import { useOnceNear } from '#core/kit/lists/use-once-near.ts';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { formatMediumDate } from '#rules/texts/formats.ts';
import type { DealDrag } from './use-drag-gestures.ts';

interface DealCardProps {
  deal: Deal;
  /** Far down its column, where only its names are drawn until it comes near the screen. */
  isFar: boolean;
  stages: readonly PipelineStage[];
  drag: DealDrag['cards'];
  isDragged: boolean;
  wasMoved: boolean;
  onOpen(id: string): void;
  /** To a stage's id, "won" or "lost". */
  onSend(id: string, target: string): void;
}

/**
 * The memo spares the other cards when one changes, but only while their props stay the same
 * objects. That goes for drag, stages and both callbacks.
 */
export const DealCard = memo(function DealCard(props: DealCardProps) {
  const { deal, drag, isDragged, wasMoved, onOpen } = props;
  const { row, isNear } = useOnceNear<HTMLLIElement>(!props.isFar);
  const mayMove = useMay()('sales.update');
  const button = useRef<HTMLButtonElement>(null);
  // False without the right to move deals, and spreading false adds no attributes.
  const dragging = mayMove && {
    draggable: true,
    onDragStart: (event: DragEvent) => drag.begin(event, deal.id),
    onDragEnd: drag.end,
  };

  // In its new column the card is a new element: the keyboard would be left nowhere.
  useEffect(() => {
    // The body has the focus after the focused element was removed. If another element has it by
    // now, the card doesn't take it away.
    if (wasMoved && document.activeElement === document.body) button.current?.focus();
  }, [wasMoved]);

  // React would write false as data-dragging="false", and a selector for the bare attribute would
  // still match. Undefined leaves the attribute out.
  return (
    <li ref={row} className="cu-deal" data-dragging={isDragged || undefined} {...dragging}>
      <button ref={button} type="button" className="cu-deal-face" onClick={() => onOpen(deal.id)}>
        <b>
          <bdi>{deal.name}</bdi>
        </b>
        <small className="app-note">
          <bdi>{deal.customer_name}</bdi>
        </small>
        {isNear && <DealFacts {...deal} />}
      </button>
      {isNear && mayMove && <DealMenu {...props} />}
    </li>
  );
});

function DealFacts(deal: Deal) {
  const { c, language } = useCustomersText();
  // Only the first ten characters are formatted, the calendar day of an ISO date, so a time behind
  // it has no say. Without a date the line is left out.
  const day =
    deal.expected_close_on && formatMediumDate(deal.expected_close_on.slice(0, 10), language);
  return (
    <>
      <b>
        <Amount of={deal} />
      </b>
      <span className="cu-line">
        {day && (
          <small className="cu-deal-day" title={c('dueBy', { date: day })}>
            <Calendar /> {day}
          </small>
        )}
        {deal.owner_name && (
          <Avatar
            size="sm"
            name={deal.owner_name}
            title={deal.owner_name}
            seed={deal.owner_user_id}
          />
        )}
      </span>
    </>
  );
}

function DealMenu({ deal, stages, onSend }: Pick<DealCardProps, 'deal' | 'stages' | 'onSend'>) {
  const { c } = useCustomersText();
  const labelOf = useStageLabel();
  // The target serves as the item's key and as what is sent.
  const to = (target: string, label: string) => ({
    key: target,
    label,
    onSelect: () => onSend(deal.id, target),
  });
  // The deal's own stage isn't offered. With stages A, B and C and the deal in B, the menu lists A
  // and C, then won and lost.
  const items: MenuItem[] = [
    { key: 'heading', title: true, label: c('moveTo') },
    ...stages.filter(({ id }) => id !== deal.stage_id).map(({ id, name }) => to(id, labelOf(name))),
    { key: 'line', separator: true },
    { ...to('won', c('markWon')), icon: <ThumbsUp /> },
    { ...to('lost', c('markLost')), icon: <ThumbsDown />, tone: 'danger' },
  ];
  // With the deal's name in it, the label tells the menu of one card from that of the next.
  return <OverflowMenu label={`${c('dealMenu')} · ${deal.name}`} items={items} />;
}
