/*
 * Lists the contracts of one person and lets a permitted user start a new one. The loaded answer
 * carries both the items and canCreate, so the button appears only once the service has allowed
 * it. A created envelope is passed from the dialog to the wizard, while a click on a row goes to
 * the documents page with the envelope in the query. Each row shows the state of the whole
 * envelope and, while it still matters, the person's own step.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { EnvelopeStatus } from '#contracts/sign/sign.ts';
import type { PersonContract } from '#contracts/sign/sign-enterprise.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { hasLostTurn } from '#rules/sign/agreement-rules.ts';
import { useOpenWizard, useSignBase } from '#sign/agreements/agreement-links.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { formatEnterpriseDate, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { NewContractDialog } from './new-contract-dialog.tsx';
import './person-contracts.css';

/**
 * The Record type demands a tone for each envelope status, so a status added to the contract fails
 * to compile until it is given one here.
 */
const CONTRACT_STATUS_TONES: Record<EnvelopeStatus, Tone> = {
  draft: 'muted',
  sent: 'info',
  in_progress: 'info',
  finalizing: 'info',
  completed: 'success',
  declined: 'danger',
  voided: 'outline',
  expired: 'warning',
};

/**
 * The person statuses that have a ps_ text of their own. A status outside this list shows no
 * second chip.
 */
const PERSON_STATUSES = ['completed', 'active', 'waiting', 'declined'] as const;

export function PersonContractsCard({ userId, name }: { userId: string; name: string }) {
  const { t } = useSignEnterpriseText();
  const api = useAgreementsApi();
  const openWizard = useOpenWizard();
  const contracts = useResource(() => api.contracts(userId), [api, userId]);
  const [isCreating, setCreating] = useState(false);
  // Undefined before the first answer and false without the permission. Both render as nothing, so
  // the card then has no button.
  const action = contracts.data?.canCreate && (
    <SecondaryButton size="sm" icon={<Plus />} onClick={() => setCreating(true)}>
      {t('newContract')}
    </SecondaryButton>
  );
  return (
    <Card
      className="sign-contracts-card"
      title={t('contracts')}
      lead={t('contractsLead')}
      action={action}
    >
      <ResourceView resource={contracts} keep>
        {({ items }) =>
          items.length === 0 ? (
            <p className="app-note">{t('noContracts')}</p>
          ) : (
            <ul className="sign-contracts">
              {items.map((contract) => (
                <ContractRow key={contract.envelopeId} contract={contract} />
              ))}
            </ul>
          )
        }
      </ResourceView>
      {isCreating && (
        <NewContractDialog
          {...{ userId, name }}
          onClose={() => setCreating(false)}
          onCreated={openWizard}
        />
      )}
    </Card>
  );
}

function ContractRow({ contract }: { contract: PersonContract }) {
  const { t, language } = useSignEnterpriseText();
  const base = useSignBase();
  const navigate = useNavigate();
  const { envelopeId, status, personStatus, completedAt, sentAt, updatedAt } = contract;
  // Once the contract is completed or the person's turn is lost, their own step would only repeat
  // or contradict the envelope's state, so it is dropped.
  const isOver = status === 'completed' || hasLostTurn(contract, personStatus);
  // The search also narrows the type to the listed statuses, which the text key below needs. With
  // status 'in_progress' and personStatus 'waiting' the row shows both chips, unless the turn is
  // lost; with status 'completed' step is false and only the envelope's chip remains.
  const step = !isOver && PERSON_STATUSES.find((one) => one === personStatus);
  // The date is that of the furthest point reached: completion, else sending, else the last
  // update, which is what a contract never sent falls back to. The reference is kept left to right
  // so that its parts do not swap places in Arabic text.
  const note = (
    <>
      <bdi dir="ltr">{contract.reference}</bdi> ·{' '}
      {formatEnterpriseDate(completedAt ?? sentAt ?? updatedAt, language, false)}
      {contract.signedFileIds.length > 0 && ` · ${t('signedCopy')}`}
    </>
  );
  return (
    <li>
      <button
        type="button"
        onClick={() => navigate(base + encoded`/documents?envelope=${envelopeId}`)}
      >
        <ListEntry title={contract.title} note={note} />
        <span className="sign-contract-states">
          <Chip dot tone={CONTRACT_STATUS_TONES[status]}>
            {t(`st_${status}`)}
          </Chip>
          {step && <Chip tone="outline">{t(`ps_${step}`)}</Chip>}
        </span>
      </button>
    </li>
  );
}
