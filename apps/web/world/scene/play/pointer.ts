export const PRIMARY_BUTTON = 0;
export const SECONDARY_BUTTON = 2;

/** Any mouse, pointer or drag event is one. */
export interface PagePoint {
  clientX: number;
  clientY: number;
}

export function pixelsBetween(a: PagePoint, b: PagePoint): number {
  return Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);
}

/** Releasing a pointer that is gone, such as a lifted finger, would throw. */
export function releasePointer(element: Element, pointerId: number): void {
  if (element.hasPointerCapture(pointerId)) element.releasePointerCapture(pointerId);
}
