/*
 * Picks a connector's picture: an icon for the two own interfaces, and for stores the props kept
 * in STORE_MARKS.
 */
import { Code, Webhook } from 'lucide-react';
import { IconMark } from '#core/kit/page/provider-card.tsx';
import type { ConnectorEntry } from './connector-rules.ts';
import { STORE_MARKS } from './store-marks.ts';

interface ConnectorMarkProps {
  provider: ConnectorEntry['provider'];
  label: string;
}

export function ConnectorMark({ provider, label }: ConnectorMarkProps) {
  // This check also narrows the provider to the stores, which the lookup below needs.
  if (provider === 'rest_api' || provider === 'webhooks') {
    return <IconMark label={label}>{provider === 'webhooks' ? <Webhook /> : <Code />}</IconMark>;
  }
  return <IconMark label={label} {...STORE_MARKS[provider]} />;
}
