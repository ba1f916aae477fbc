/*
 * Lists the rooms on the wearer's floor and walks the wearer to the entry of the one that is
 * pressed. The world and the location are read from the store at each draw; a press hands the
 * room's entry and floor to walkTo and closes the panel if that succeeds.
 */
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { areaBelow, drawRows } from '#xr/apps/parts/rows.ts';
import { drawGlyph } from '#xr/panels/glyphs/draw-glyph.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { TYPE_SCALE } from '#xr/panels/panel-fonts.ts';
import { panelColours } from '#xr/panels/theme.ts';
import { roomNameOf } from './room-names.ts';

const ROW_HEIGHT = 84;

/** The rooms of the floor on which the wearer stands. */
export class XrPlacesPanel extends XrPanel {
  readonly id = 'places';

  draw(painter: PanelPainter, { t, actions }: PanelContext): void {
    painter.background();
    const close = () => actions.closePanel(this.id);
    const top = painter.header(t('places'), { subtitle: t('rooms'), onClose: close });
    const area = areaBelow(painter, top);
    const { world, location } = worldUiStore.getState();
    // Before the world or the location is known no room matches, and the empty state is shown.
    const rooms = world?.rooms.filter(({ floorId }) => floorId === location?.floorId) ?? [];
    if (rooms.length === 0) {
      painter.state(area, t('empty'), undefined, undefined, 'places');
      return;
    }
    const { muted, accentText } = panelColours;
    drawRows(painter, this, area, rooms, ROW_HEIGHT, ({ id, floorId, entry }, row) => {
      // Goes first, so that the glyph and the texts are painted over it.
      painter.row(`room:${id}`, row, () => {
        // The entry is copied, so a change to the goal's own fields can't reach the store.
        if (actions.walkTo({ ...entry }, floorId)) close();
      });
      const middle = row.y + row.h / 2;
      drawGlyph(painter, 'places', row.x + 36, middle, 34, muted);
      // Starting at 76, the name ends 244 before the right edge, which leaves 220 for the words
      // that end at 24.
      const name = { size: TYPE_SCALE.item, weight: 600, maxWidth: row.w - 320 };
      painter.text(roomNameOf(id), row.x + 76, middle, name);
      const goTo = { weight: 600, align: 'end', color: accentText } as const;
      painter.text(t('goTo'), row.x + row.w - 24, middle, { ...goTo, size: TYPE_SCALE.caption });
    });
  }
}
