/** The cell that an arrow key leads to from `cell`. */
export function cellBeside(
  cells: HTMLElement[],
  cell: HTMLElement,
  key: string,
): HTMLElement | undefined {
  if (key === 'ArrowUp' || key === 'ArrowDown')
    return nearestInRow(cells, cell, key === 'ArrowDown' ? 1 : -1);
  const isRtl = getComputedStyle(cell).direction === 'rtl';
  return cells[cells.indexOf(cell) + ((key === 'ArrowRight') === isRtl ? -1 : 1)];
}

/** The key of the section that the list has been scrolled to. */
export function sectionInView(list: HTMLElement): string | undefined {
  const { scrollTop, scrollHeight, clientHeight } = list;
  const isAtEnd = scrollTop > 0 && scrollHeight - scrollTop - clientHeight <= 2;
  const sections = [...list.querySelectorAll<HTMLElement>('[data-section]')];
  return sections.findLast(({ offsetTop }) => isAtEnd || offsetTop <= scrollTop + 8)?.dataset
    .section;
}

/** By what is drawn: the last row of a section is seldom full. */
function nearestInRow(cells: HTMLElement[], cell: HTMLElement, downwards: 1 | -1) {
  const from = cell.getBoundingClientRect();
  const ahead = cells.flatMap((other) => {
    const { top, left } = other.getBoundingClientRect();
    const rise = (top - from.top) * downwards;
    return rise < from.height / 2
      ? []
      : [{ other, distance: rise * 1000 + Math.abs(left - from.left) }];
  });
  return ahead.sort((one, next) => one.distance - next.distance)[0]?.other;
}
