import type { PDFPage } from '@cantoo/pdf-lib';
import { quarterTurn } from './boxes.ts';

/** What a reader shows of a page, in points and before it is turned: the crop, as far as there is paper. */
export function shownPartOf(page: PDFPage) {
  const [paper, crop] = [page.getMediaBox(), page.getCropBox()];
  const [x, y] = [Math.max(paper.x, crop.x), Math.max(paper.y, crop.y)];
  const width = Math.min(paper.x + paper.width, crop.x + crop.width) - x;
  const height = Math.min(paper.y + paper.height, crop.y + crop.height) - y;
  const rotation = quarterTurn(page.getRotation().angle);
  return { ...(width > 0 && height > 0 ? { x, y, width, height } : paper), rotation };
}
