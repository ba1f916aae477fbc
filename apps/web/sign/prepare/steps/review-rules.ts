import type { Envelope } from '#contracts/sign/sign.ts';

/** Those who act, grouped by their turn. `recipients` come in routing order. */
export function routeOf(recipients: Envelope['recipients']): [order: number, names: string[]][] {
  const turns = new Map<number, string[]>();
  for (const { role, routingOrder, name } of recipients) {
    if (role !== 'cc') turns.set(routingOrder, [...(turns.get(routingOrder) ?? []), name]);
  }
  return [...turns];
}
