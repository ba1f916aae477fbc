import { useReducer, useRef } from 'react';
import { type NavigateOptions, useSearchParams } from 'react-router';

/**
 * Filters that live in the address, so that a link or a reload shows the same list. A filter at its
 * default is left out, other parameters stay, and a change adds no step to the history unless told
 * to. The values come from outside: check one before treating it as one of a few.
 */
export function useAddressFilters<Name extends string>(defaults: Readonly<Record<Name, string>>) {
  const [query, setQuery] = useAddressQuery();
  const filters: Record<Name, string> = { ...defaults };
  for (const name in defaults) filters[name] = query.get(name) ?? defaults[name];

  function setFilters(changes: Partial<Record<Name, string>>, options?: NavigateOptions) {
    setQuery((current) => {
      const next = new URLSearchParams(current);
      for (const name in changes) {
        const value = changes[name];
        if (value === undefined || value === defaults[name]) next.delete(name);
        else next.set(name, value);
      }
      return next;
    }, options);
  }

  return [filters, setFilters] as const;
}

/**
 * The address's parameters. The router follows too late for a field's caret, and for a second change
 * in one handler, so what was set is kept until it has.
 */
export function useAddressQuery() {
  const [address, setAddress] = useSearchParams();
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const ahead = useRef({ of: address, query: address });
  const newest = () => (ahead.current.of === address ? ahead.current.query : address);

  function setQuery(
    change: (current: URLSearchParams) => URLSearchParams,
    options: NavigateOptions = { replace: true },
  ) {
    const next = change(newest());
    if (String(next) === String(newest())) return;
    ahead.current = { of: address, query: next };
    redraw();
    setAddress(next, options);
  }

  return [newest(), setQuery] as const;
}
