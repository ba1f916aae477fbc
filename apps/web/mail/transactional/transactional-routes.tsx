/*
 * Maps the index path to the transactional page and `:id` to the detail view of a single message.
 */
import { Route, Routes } from 'react-router';
import { TransactionalMessageDetail } from './messages/transactional-message-detail.tsx';
import { TransactionalPage } from './transactional-page.tsx';

export function TransactionalRoutes() {
  return (
    <Routes>
      <Route index element={<TransactionalPage />} />
      <Route path=":id" element={<TransactionalMessageDetail />} />
    </Routes>
  );
}
