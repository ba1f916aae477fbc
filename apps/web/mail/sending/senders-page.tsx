import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function SendersPage(_: { view: 'domains' | 'senders' }) {
  return <NotBuiltYet />;
}
