import { Printer } from 'lucide-react';
import { useCallback } from 'react';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import type { PublicInvoiceView } from '#contracts/finance/finance.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { LanguageToggle } from '#core/entry/entry-layout.tsx';
import { fragmentValue, useSecretLink } from '#core/entry/use-secret-link.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { API_BASE } from '#core/service/http-client.ts';
import { InvoiceSheet } from './invoice-sheet.tsx';
import './public-invoice.css';

export function PublicInvoice() {
  useDocumentDirection();
  const token = fragmentValue(useSecretLink().hash, 'token');
  return <LinkedInvoice key={token} token={token} />;
}

function LinkedInvoice({ token }: { token: string }) {
  const { f } = useFinanceText();
  const answer = useAnswer(useCallback(() => fetchPublicInvoice(token), [token]));
  const view = answer && 'value' in answer ? answer.value : null;
  return (
    <main className="fn-public vk-app">
      <div className="fn-public-bar">
        <LanguageToggle />
        {view && (
          <PrimaryButton icon={<Printer />} onClick={() => window.print()}>
            {f('printInvoice')}
          </PrimaryButton>
        )}
      </div>
      {!answer && <LoadingLine />}
      {answer && !view && (
        <p className="fn-sheet" role="alert">
          {f('invoiceNotFound')}
        </p>
      )}
      {view && <InvoiceSheet view={view} />}
    </main>
  );
}

/** Not through the client: nothing of a member who is signed in here may travel with it. */
async function fetchPublicInvoice(token: string): Promise<PublicInvoiceView> {
  const answer = await fetch(`${API_BASE}product/invoices/public/${encodeURIComponent(token)}`, {
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
  });
  if (!answer.ok) throw new Error(`The invoice was refused with status ${answer.status}.`);
  return answer.json();
}
