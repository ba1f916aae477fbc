const INSTALLED = Symbol.for('velkari.latinDigits');

/** Makes every number and date that the platform formats use the digits 0 to 9, in any language. */
export function installLatinDigits(): void {
  if (Reflect.has(globalThis, INSTALLED)) return;
  Reflect.set(globalThis, INSTALLED, true);

  wrap(Intl, 'DateTimeFormat');
  wrap(Intl, 'NumberFormat');
  wrap(Intl, 'RelativeTimeFormat');
  wrap(Date.prototype, 'toLocaleString');
  wrap(Date.prototype, 'toLocaleDateString');
  wrap(Date.prototype, 'toLocaleTimeString');
  wrap(Number.prototype, 'toLocaleString');
  wrap(BigInt.prototype, 'toLocaleString');
}

function wrap<Name extends string>(owner: Record<NoInfer<Name>, object>, name: Name): void {
  owner[name] = withLatinDigits(owner[name]);
}

/** For constructors and methods that take `(locales, options)`. Statics and `instanceof` stay. */
function withLatinDigits<Formatter extends object>(formatter: Formatter): Formatter {
  if (typeof formatter !== 'function') return formatter;
  return new Proxy(formatter, {
    construct: (target, given, newTarget) =>
      tryLatinFirst(given, (args) => Reflect.construct(target, args, newTarget)),
    apply: (target, self, given) =>
      tryLatinFirst(given, (args) => Reflect.apply(target, self, args)),
  });
}

/** Neither the forced digits nor an unknown locale may cost the caller the text. */
function tryLatinFirst<Result>(
  [locales, options]: (object | undefined)[],
  format: (args: unknown[]) => Result,
): Result {
  try {
    return format([locales, { ...options, numberingSystem: 'latn' }]);
  } catch {
    try {
      return format([locales, options ?? {}]);
    } catch {
      return format([undefined, options]);
    }
  }
}
