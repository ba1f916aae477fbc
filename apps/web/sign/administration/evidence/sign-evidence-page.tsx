/*
 * Draws the page at sign/evidence. One settings request feeds both trust cards, while
 * RetentionCard stands outside the ResourceView and gets no props from it, so the wait for the
 * settings, or their failure, does not hold it back.
 */
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAdministrationApi } from '#sign/administration/administration-api.ts';
import { DocumentTrustCard, EvidenceProviderCard } from '#sign/kit/trust-cards.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { RetentionCard } from './retention-card.tsx';

export function SignEvidencePage() {
  const { s } = useSignText();
  const api = useAdministrationApi();
  // The function handed down also gives access to the request's result only inside the
  // ResourceView.
  const settings = useResource(() => api.settings(), [api]);
  return (
    <AdminPageFrame path="sign/evidence" lead={s('a_retentionLead')}>
      <ResourceView resource={settings} keep>
        {(loaded) => (
          <>
            <EvidenceProviderCard settings={loaded} />
            <DocumentTrustCard settings={loaded} />
          </>
        )}
      </ResourceView>
      <RetentionCard />
    </AdminPageFrame>
  );
}
