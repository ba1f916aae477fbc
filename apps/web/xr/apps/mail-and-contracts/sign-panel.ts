/*
 * Shows the counts of contracts and a list of envelopes, with a button on those that ask something
 * of the wearer. One request on opening fills one slot, which supplies both the figures and the
 * rows. Drawing stops early while that slot has nothing to show, or when there are no envelopes at
 * all. Signing does not happen here: the buttons hand a path to openOnFlatScreen, which leaves VR.
 */
import type { EnvelopeSummary, SignAreaOverview } from '#contracts/sign/sign.ts';
import { areaBelow, drawRows, drawTwoLines } from '#xr/apps/parts/rows.ts';
import { formatNumber } from '#xr/panels/formats.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { AsyncSlot } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { xrData } from '#xr/xr-data.ts';
import { drawFlatScreenButton, FLAT_BUTTON_ROOM, openOnFlatScreen } from './flat-screen-button.ts';
import { drawFigures, type Figure } from './stat-tile.ts';

const ROW_HEIGHT = 100;
const SIGN_BUTTON = { w: 330, h: 64 };

/** The contracts that wait for the wearer. They are signed on the flat screen. */
export class XrSignPanel extends XrPanel {
  readonly id = 'sign';
  readonly overview = new AsyncSlot<SignAreaOverview>(() => {
    this.dirty = true;
  });

  override onOpen({ org }: PanelContext): void {
    if (org) void this.overview.load(() => xrData.signOverview(org), true);
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, actions } = ctx;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    let y = painter.header(t('sign'), { subtitle: t('signNote'), onClose });
    // Opening again is the same as loading again, so the retry needs no code of its own.
    const retry = () => this.onOpen(ctx);
    const whole = areaBelow(painter, y);
    if (!drawSlotState(painter, ctx, whole, this.overview, () => false, '', retry)) return;
    const overview = this.overview.data;
    y += drawFigures(painter, y, figuresOf(overview, t));

    const { actionItems, recent } = overview;
    // Envelopes that need action push out the recent ones altogether; the two lists are not mixed.
    // With none to act on, the recent ones fill the space.
    const envelopes = actionItems.length > 0 ? actionItems : recent;
    if (envelopes.length === 0) {
      // Returns before the button is drawn, so the message may use the room that the list would
      // have to leave free.
      painter.state(areaBelow(painter, y), t('noContracts'), undefined, undefined, 'sign');
      return;
    }
    const area = areaBelow(painter, y, FLAT_BUTTON_ROOM);
    drawRows(painter, this, area, envelopes, ROW_HEIGHT, (envelope, row) =>
      drawEnvelope(painter, ctx, envelope, row),
    );
    drawFlatScreenButton(painter, ctx, '/sign');
  }
}

function figuresOf(overview: SignAreaOverview, t: PanelContext['t']): Figure[] {
  const { waitingForMe, waitingForOthers, expiringSoon } = overview;
  const { accentText, warning } = panelColours;
  return [
    {
      caption: t('waitingForMe'),
      value: formatNumber(waitingForMe),
      color: waitingForMe > 0 ? accentText : undefined,
    },
    { caption: t('waitingForOthers'), value: formatNumber(waitingForOthers) },
    {
      caption: t('expiringSoon'),
      value: formatNumber(expiringSoon),
      color: expiringSoon > 0 ? warning : undefined,
    },
  ];
}

/**
 * Writes the title over a line such as "reference · 1/3 · sender", where 1/3 means one completed
 * out of three. The sign button is added only if the envelope holds an action for the wearer.
 */
function drawEnvelope(
  painter: PanelPainter,
  ctx: PanelContext,
  { id, title, reference, progress, sender, myAction }: EnvelopeSummary,
  row: Rect,
): void {
  const middle = row.y + row.h / 2;
  // With a button, 330 + 24 is kept free and the text may be row.w - 374 wide. Without one it gets
  // row.w - 20.
  const buttonRoom = myAction ? SIGN_BUTTON.w + 24 : 0;
  const place = { x: row.x + 8, middle, maxWidth: row.w - buttonRoom - 20 };
  const signed = `${progress.completed}/${progress.total}`;
  drawTwoLines(painter, place, title, `${reference} · ${signed} · ${sender.name}`);
  if (!myAction) return;
  // Half the button's height of 64 is 32, which centres it on the row.
  const button = { x: row.x + row.w - SIGN_BUTTON.w - 12, y: middle - 32, ...SIGN_BUTTON };
  // Encoding keeps an id with a slash or question mark within a single path segment.
  const sign = () => openOnFlatScreen(ctx, `/sign/envelopes/${encodeURIComponent(id)}`);
  // The envelope's id is part of the key, since several rows can have such a button in one
  // drawing.
  painter.button(`sign:${id}`, button, ctx.t('signOnScreen'), sign, {
    variant: 'primary',
    size: 24,
  });
}
