const DRAWING_CALLS = ['drawElements', 'drawElementsInstanced', 'drawArrays', 'clear'] as const;

/**
 * Frames run as ever, but no pixel is computed: without a graphics card that is nearly all of
 * their time. Gives the function that ends it.
 */
export function skipDrawing(): () => void {
  const context = WebGL2RenderingContext.prototype;
  const originals = Object.fromEntries(DRAWING_CALLS.map((call) => [call, context[call]]));
  for (const call of DRAWING_CALLS) context[call] = () => {};
  return () => void Object.assign(context, originals);
}
