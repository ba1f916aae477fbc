/*
 * Opens an invoice for someone who holds its link, without a sign-in. The token is taken from the
 * fragment of the address and exchanged for the public view, which is then shown as a sheet that
 * can be printed. Until there is a view, the page tells loading, a link that opens nothing and a
 * failed request apart, and offers another try for the last.
 */
import { Printer } from 'lucide-react';
import { useRef, useState } from 'react';
import { useFinanceText } from '#business/finance/finance-texts.ts';
import type { PublicInvoiceView } from '#contracts/finance/finance.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { usePageTitle } from '#core/browser/use-page-title.ts';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { LanguageToggle } from '#core/entry/entry-layout.tsx';
import { fragmentValue, useSecretLink } from '#core/entry/use-secret-link.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { API_BASE } from '#core/service/http-client.ts';
import { InvoiceSheet } from './invoice-sheet.tsx';
import './public-invoice.css';

export function PublicInvoice() {
  useDocumentDirection();
  // The token is also the key, so another link mounts a new LinkedInvoice and no answer for the
  // former token stays on show.
  const token = fragmentValue(useSecretLink().hash, 'token');
  return <LinkedInvoice key={token} token={token} />;
}

function LinkedInvoice({ token }: { token: string }) {
  const { f } = useFinanceText();
  const page = useRef<HTMLElement>(null);
  usePageTitle(page);
  // The doubled arrow is needed because useState calls a function it is given: the outer one is
  // called, and the inner one is stored as the question. The retry button does the same, and so
  // stores a new function for the same token.
  const [ask, setAsk] = useState(() => () => fetchPublicInvoice(token));
  const answer = useAnswer(ask);
  // No answer yet means loading. An answer with a null value means the link opens nothing, and one
  // without a value means the request failed.
  const view = answer && 'value' in answer ? answer.value : null;
  return (
    <main ref={page} className="fn-public vk-app">
      {!view && <h1 className="vk-visually-hidden">{f('invoice')}</h1>}
      <div className="fn-public-bar">
        <LanguageToggle />
        {view && (
          <PrimaryButton icon={<Printer />} onClick={() => window.print()}>
            {f('printInvoice')}
          </PrimaryButton>
        )}
      </div>
      {!answer && (
        <p className="fn-sheet" role="status">
          {f('loading')}
        </p>
      )}
      {answer && !view && (
        <div className="fn-sheet" role="alert">
          {'value' in answer ? (
            <p>{f(token ? 'invoiceNotFound' : 'invoiceReopen')}</p>
          ) : (
            <>
              <p>{f('invoiceUnreachable')}</p>
              <SecondaryButton onClick={() => setAsk(() => () => fetchPublicInvoice(token))}>
                {f('tryAgain')}
              </SecondaryButton>
            </>
          )}
        </div>
      )}
      {view && <InvoiceSheet view={view} />}
    </main>
  );
}

/**
 * Null where the link opens nothing: a reload has none, since no address keeps the code. Not through
 * the client: nothing of a member who is signed in here may travel with it.
 */
async function fetchPublicInvoice(token: string): Promise<PublicInvoiceView | null> {
  // Without a token there is nothing to ask for; null leads to the text about opening the link
  // again.
  if (!token) return null;
  const answer = await fetch(`${API_BASE}product/invoices/public/${encodeURIComponent(token)}`, {
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
  });
  if (answer.ok) return answer.json();
  // These statuses are final answers, so they give null and no retry button. Others, such as 500,
  // are thrown and lead to the message with the button.
  if ([400, 404, 410].includes(answer.status)) return null;
  throw new Error(`The invoice was refused with status ${answer.status}.`);
}
