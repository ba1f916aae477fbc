/**
 * Frames run as ever, but no pixel is computed: without a graphics card that is nearly all of
 * their time. Gives the function that ends it. It stands alone, so that it can be sent into a page.
 */
export function skipDrawing(): () => void {
  const calls = ['drawElements', 'drawElementsInstanced', 'drawArrays', 'clear'] as const;
  const context = WebGL2RenderingContext.prototype;
  const originals = Object.fromEntries(calls.map((call) => [call, context[call]]));
  for (const call of calls) context[call] = () => {};
  const { texImage2D } = context;
  context.texImage2D = function (...picture: unknown[]) {
    if (!(picture.at(-1) instanceof HTMLVideoElement)) Reflect.apply(texImage2D, this, picture);
  };
  return () => void Object.assign(context, originals, { texImage2D });
}
