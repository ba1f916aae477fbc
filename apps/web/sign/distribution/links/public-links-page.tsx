/*
 * Lists the public links and carries out what an entry asks for. Pausing and resuming run at once,
 * removing runs after a confirmation, and editing or making a link is saved by its own dialog; all
 * of them are given the same `links.reload`. At most one dialog is open, and `dialog` holds both
 * its kind and its link.
 */
import { Link2 } from 'lucide-react';
import { useState } from 'react';
import type { PublicSigningLink } from '#contracts/sign/sign-enterprise.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useDistributionApi } from '#sign/distribution/distribution-api.ts';
import { LeadCard } from '#sign/distribution/distribution-parts.tsx';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignEnterpriseAction } from '#sign/kit/use-sign-enterprise-action.ts';
import { useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { PublicLinkDialog } from './public-link-dialog.tsx';
import { type LinkWish, PublicLinkEntry } from './public-link-entry.tsx';
import { PublicLinkQrDialog } from './public-link-qr-dialog.tsx';

/**
 * A null link stands for a new one and exists for `edit` alone; the other two kinds need a link
 * that is there.
 */
type OpenDialog =
  | { kind: 'edit'; link: PublicSigningLink | null }
  | { kind: 'qr' | 'remove'; link: PublicSigningLink };

export function PublicLinksPage() {
  const { t } = useSignEnterpriseText();
  const api = useDistributionApi();
  const links = useResource(() => api.links(), [api]);
  // Switching and removing share this one state, so a failed removal shows both above the list and
  // in its dialog.
  const { run, clear, busy, error } = useSignEnterpriseAction({ reload: links.reload });
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  // A late answer leaves open what was opened since.
  const onClose = () => setDialog((shown) => (shown === dialog ? null : shown));

  function act(wish: LinkWish, link: PublicSigningLink) {
    if (wish !== 'switch') {
      // An error left by an earlier action would otherwise show in the removal dialog that opens
      // now.
      clear();
      return setDialog({ kind: wish, link });
    }
    const { id, version, name, maxSubmissions, expiresAt, locale, intro } = link;
    // The update is sent the terms together with the status, so they go back just as they were
    // loaded.
    const terms = { version, name, maxSubmissions, expiresAt, locale, intro };
    // Every status other than `active` becomes `active`, which matches the menu offering to resume
    // in those cases.
    const status = link.status === 'active' ? 'paused' : 'active';
    void run(() => api.updateLink(id, { ...terms, status }));
  }

  // `dialog` keeps the link as it was when opened. After a reload the edit dialog gets the current
  // one from here, with its new version, and falls back to the opened one if the list no longer
  // has it.
  const newestOf = ({ id }: PublicSigningLink) => links.data?.items.find((one) => one.id === id);

  const list = (items: PublicSigningLink[]) => (
    <ul className="sign-entries" aria-label={t('links')}>
      {items.map((link) => (
        <PublicLinkEntry key={link.id} link={link} onWish={(wish) => act(wish, link)} />
      ))}
    </ul>
  );
  const empty = <EmptyState icon={<Link2 />} title={t('noLinks')} lead={t('noLinksLead')} />;
  return (
    <div className="sign-stack">
      <InlineError error={error} />
      <LeadCard
        lead={t('linksLead')}
        action={t('newLink')}
        onCreate={() => setDialog({ kind: 'edit', link: null })}
      />
      <Card flush>
        <ResourceView resource={links} keep>
          {({ items }) => (items.length > 0 ? list(items) : empty)}
        </ResourceView>
      </Card>
      <p className="app-note">{t('abuseNote')}</p>
      {dialog?.kind === 'edit' && (
        <PublicLinkDialog
          link={dialog.link && (newestOf(dialog.link) ?? dialog.link)}
          listed={links.data?.items ?? []}
          reload={links.reload}
          onClose={onClose}
        />
      )}
      {dialog?.kind === 'qr' && <PublicLinkQrDialog link={dialog.link} onClose={onClose} />}
      {dialog?.kind === 'remove' && (
        <SignDialog
          danger
          title={t('removeLinkTitle')}
          lead={<bdi>{dialog.link.name}</bdi>}
          confirm={t('removeLink')}
          onConfirm={() => run(() => api.removeLink(dialog.link.id), { onDone: onClose })}
          {...{ busy, error, onClose }}
        >
          <p>{t('removeLinkLead')}</p>
        </SignDialog>
      )}
    </div>
  );
}
