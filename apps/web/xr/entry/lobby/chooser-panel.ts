/*
 * Draws a scrolling list of cards from which the wearer picks a company or an office. The owner
 * fills in the items, texts and callbacks before showing it; a press on a card passes that item's
 * id to `onChoose`. The panel keeps no selection and does not close itself.
 */
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { Rect } from '#xr/panels/painter/hit-region.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { scrollArea } from '#xr/panels/scroll-area.ts';
import { panelColours } from '#xr/panels/theme.ts';
import type { XrTextKey } from '#xr/rules/xr-texts.ts';

export interface Choice {
  id: string;
  label: string;
  detail?: string;
}

/**
 * A card of 96 and a gap of 16.
 */
const ITEM_HEIGHT = 112;
/** An address is no news beside the name. */
const BARE_SLUG = /^[a-z\d-]+$/;

export class ChooserPanel extends XrPanel {
  readonly id: 'companies' | 'offices';
  override readonly width = 1000;
  override readonly height = 600;
  items: readonly Choice[] = [];
  titleKey: XrTextKey = 'chooseCompany';
  emptyKey: XrTextKey = 'empty';
  onChoose: (id: string) => void = () => undefined;
  /**
   * Left undefined where there is nothing to go back to; the header is given it as it is.
   */
  onBack: (() => void) | undefined;

  constructor(id: ChooserPanel['id']) {
    super();
    this.id = id;
  }

  override draw(painter: PanelPainter, { t }: PanelContext): void {
    painter.background();
    const top = painter.header(t(this.titleKey), { onBack: this.onBack });
    // Leaves 20 free below the header and 20 above the panel's lower edge.
    const list = { x: 40, y: top + 20, w: this.width - 80, h: this.height - top - 40 };
    if (this.items.length === 0) {
      painter.state(list, t(this.emptyKey));
      return;
    }
    // The full height of the content is passed, such as 336 for three items; `start` is where the
    // first card goes, and the others follow from their index.
    scrollArea(painter, this, list, this.items.length * ITEM_HEIGHT, (start) => {
      for (const [index, item] of this.items.entries()) {
        const card = { x: list.x, y: start + index * ITEM_HEIGHT, w: list.w - 20, h: 96 };
        this.#drawCard(painter, item, card);
      }
    });
  }

  #drawCard(painter: PanelPainter, { id, label, detail }: Choice, card: Rect): void {
    const { surfaceRaised, edge, muted } = panelColours;
    painter.hit(`choose:${id}`, card, () => this.onChoose(id), { radius: 20 });
    painter.box(card, surfaceRaised, 20, edge);
    const middle = card.y + card.h / 2;
    painter.avatar(label, card.x + 18, middle, 30);
    // A detail like `north-2` is left out, while `North 2` is shown for its capital and its blank.
    const shown = detail && !BARE_SLUG.test(detail) ? detail : '';
    // On a card 900 wide the text gets 720 and ends 80 before the right edge, clear of the arrow
    // centred around 40.
    const [x, maxWidth] = [card.x + 100, card.w - 180];
    // Without a detail the name moves to the middle of the card.
    painter.text(label, x, shown ? middle - 16 : middle, { size: 28, weight: 600, maxWidth });
    if (shown) painter.text(shown, x, middle + 20, { size: 23, color: muted, maxWidth });
    drawGlyph(painter, 'forward', card.x + card.w - 40, middle, 28, muted);
  }
}
