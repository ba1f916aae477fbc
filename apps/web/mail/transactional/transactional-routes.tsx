import { NotBuiltYet } from '#core/routes/not-built-yet.tsx';

export function TransactionalRoutes() {
  return <NotBuiltYet />;
}
