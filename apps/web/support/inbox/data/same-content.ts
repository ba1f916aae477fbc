/** For `memo`: every reload brings new objects, most of which say the same as before. */
export function hasSameContent<Props extends object>(before: Props, after: Props): boolean {
  return (Object.keys(after) as (keyof Props)[]).every(
    (key) =>
      before[key] === after[key] ||
      (typeof after[key] === 'object' &&
        JSON.stringify(before[key]) === JSON.stringify(after[key])),
  );
}
