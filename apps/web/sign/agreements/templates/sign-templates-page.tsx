/*
 * Lists the saved templates and opens one dialog at a time for using, renaming or deleting one of
 * them. A row only reports a wish, made of a kind and a template; the page keeps it in state and
 * picks the dialog from it. One action state serves both the page and the delete dialog, and the
 * list's reload goes to the action and to the rename dialog, so that the rows can catch up with a
 * change. Permissions decide which buttons a row shows.
 */
import { LayoutTemplate, Pencil, Trash2 } from 'lucide-react';
import { useState } from 'react';
import type { SignTemplate } from '#contracts/sign/sign.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { joinNames } from '#rules/texts/formats.ts';
import { useAgreementsApi } from '#sign/agreements/agreements-api.ts';
import { SignDialog } from '#sign/kit/sign-dialog.tsx';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignApi, useSignPermissions } from '#sign/sign-api.ts';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';
import { RenameTemplateDialog } from './naming-dialogs.tsx';
import { UseTemplateDialog } from './use-template-dialog.tsx';

interface Wish {
  kind: 'use' | 'rename' | 'delete';
  template: SignTemplate;
}

export function SignTemplatesPage() {
  const { s } = useSignText();
  const signApi = useSignApi();
  const api = useAgreementsApi();
  const templates = useResource(() => signApi.templates(), [signApi]);
  // Wishes are compared by identity, and a row makes a new object for each click. Say template 1
  // is being deleted, its dialog is closed and template 2 is opened: the older onClose still holds
  // wish 1, finds wish 2 shown and leaves it alone.
  const [wish, setWish] = useState<Wish | null>(null);
  const { run, clear, busy, error } = useSignAction({ reload: templates.reload });
  // A late answer leaves open what was opened since.
  const onClose = () => setWish((shown) => (shown === wish ? null : shown));
  // The wish keeps the template as it was when clicked, with its old version, so the rename dialog
  // looks it up again by id in the loaded list. The result is undefined when the list is not
  // loaded or the template has gone from it, and the caller then falls back on the wish's copy.
  const newestOf = ({ id }: SignTemplate) => templates.data?.items.find((one) => one.id === id);

  // Clears the last error first. The delete dialog shows the same error as the page, so a failure
  // on one template would otherwise turn up in the dialog of the next.
  function begin(next: Wish) {
    clear();
    setWish(next);
  }

  const empty = (
    <EmptyState icon={<LayoutTemplate />} title={s('noTemplates')} lead={s('noTemplatesLead')} />
  );
  return (
    <Card flush>
      <ErrorLine error={error} />
      <ResourceView resource={templates} keep>
        {({ items }) =>
          items.length === 0 ? (
            empty
          ) : (
            <ul ref={keepFocusInList} className="app-list">
              {items.map((template) => (
                <TemplateRow key={template.id} template={template} onWish={begin} />
              ))}
            </ul>
          )
        }
      </ResourceView>
      {wish?.kind === 'use' && <UseTemplateDialog template={wish.template} onClose={onClose} />}
      {wish?.kind === 'rename' && (
        <RenameTemplateDialog
          template={newestOf(wish.template) ?? wish.template}
          reload={templates.reload}
          onClose={onClose}
        />
      )}
      {wish?.kind === 'delete' && (
        <SignDialog
          danger
          title={s('deleteTemplateTitle')}
          lead={<bdi>{wish.template.name}</bdi>}
          confirm={s('deleteTemplate')}
          onConfirm={() => run(() => api.deleteTemplate(wish.template.id), { onDone: onClose })}
          {...{ busy, error, onClose }}
        >
          <p>{s('deleteTemplateLead')}</p>
        </SignDialog>
      )}
    </Card>
  );
}

function TemplateRow({ template, onWish }: { template: SignTemplate; onWish(wish: Wish): void }) {
  const { s, language } = useSignText();
  const { create, update, remove } = useSignPermissions();
  // Returns a handler instead of calling onWish at once, so that the result can go straight to
  // onClick or onSelect.
  const wishing = (kind: Wish['kind']) => () => onWish({ kind, template });
  const facts = [
    joinNames(
      template.roles.map(({ label }) => label),
      language,
    ),
    s('fieldCount', { n: template.fieldCount }),
    formatSignDate(template.updatedAt, language),
  ];
  // Filled by permission: with neither update nor remove it stays empty, and no menu button is
  // drawn.
  const items: MenuItem[] = [];
  if (update)
    items.push({
      key: 'rename',
      label: s('rename'),
      icon: <Pencil />,
      onSelect: wishing('rename'),
    });
  if (remove) {
    const label = s('deleteTemplate');
    items.push({
      key: 'delete',
      label,
      icon: <Trash2 />,
      tone: 'danger',
      onSelect: wishing('delete'),
    });
  }
  return (
    <li>
      <LayoutTemplate />
      <ListEntry title={template.name} note={facts.join(' · ')} />
      {create && (
        <SecondaryButton size="sm" aria-description={template.name} onClick={wishing('use')}>
          {s('useTemplate')}
        </SecondaryButton>
      )}
      {items.length > 0 && <OverflowMenu label={template.name} items={items} />}
    </li>
  );
}
