import { useState } from 'react';
import { useSearchParams } from 'react-router';

/**
 * Filters that live in the address, so that a link or a reload shows the same list. A filter at its
 * default is left out, other parameters stay, and a change adds no step to the history. The values
 * come from outside: check one before treating it as one of a few.
 */
export function useAddressFilters<Name extends string>(defaults: Readonly<Record<Name, string>>) {
  const [query, setQuery] = useAddressQuery();
  const filters: Record<Name, string> = { ...defaults };
  for (const name in defaults) filters[name] = query.get(name) ?? defaults[name];

  /** Several filters change in one call: of two calls in one handler only the last counts. */
  function setFilters(changes: Partial<Record<Name, string>>) {
    const next = new URLSearchParams(query);
    for (const name in changes) {
      const value = changes[name];
      if (value === undefined || value === defaults[name]) next.delete(name);
      else next.set(name, value);
    }
    setQuery(next);
  }

  return [filters, setFilters] as const;
}

/** The address's parameters. The router follows too late for a field's caret, or a second change. */
export function useAddressQuery() {
  const [address, setAddress] = useSearchParams();
  const [ahead, setAhead] = useState<{ of: URLSearchParams; query: URLSearchParams }>();

  function setQuery(next: URLSearchParams) {
    setAhead({ of: address, query: next });
    setAddress(next, { replace: true });
  }

  return [ahead?.of === address ? ahead.query : address, setQuery] as const;
}
