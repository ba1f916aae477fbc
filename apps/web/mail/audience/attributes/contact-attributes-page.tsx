/*
 * Lists the custom attributes that contacts can carry and, for those who may change marketing
 * data, lets them delete one or add another. The page owns the loaded list and a single action
 * runner, which it shares with the form at the side, so a running delete also makes the form busy
 * and an error from either shows under the table. Adding and deleting both end by loading the list
 * again instead of patching the rows. The form's draft lives under a fixed key of its own, and its
 * values are trimmed only when sent.
 */
import {
  ATTRIBUTE_KEY_PATTERN,
  ATTRIBUTE_TYPES,
  type ContactAttribute,
  type ContactAttributeType,
} from '#contracts/mail/audience/contacts.ts';
import { ATTRIBUTE_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { type ActionRunner, useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { DataTable } from '#core/kit/lists/data-table.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay } from '#core/session/workspace.tsx';
import { describeContactError, useContactText } from '#mail/audience/contacts/contact-texts.ts';
import { useContactsApi } from '#mail/audience/contacts/contacts-api.ts';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { keyFollowing } from './attribute-key-rules.ts';
import '#mail/audience/audience.css';

export function ContactAttributesPage() {
  const { t } = useContactText();
  const api = useContactsApi();
  // Without this permission the delete buttons, the form and the two-column layout all go, and the
  // table stays as a plain list.
  const mayChange = useMay()('marketing.update');
  const attributes = useResource(() => api.attributes(), [api]);
  const { run, busy, error } = useAction({ describe: describeContactError });
  const { ask, dialog } = useConfirm();
  // The request starts only from the callback of the confirm dialog. The reload hangs on finally,
  // so the list is fetched again even when the delete fails, for example because somebody else
  // removed the attribute first. The failure still passes through to run, which reports it.
  const remove = ({ id, name }: ContactAttribute) =>
    ask(
      { title: t('deleteAttributeConfirm', { name }), confirm: t('delete'), danger: true },
      () => void run(() => api.deleteAttribute(id).finally(attributes.reload)),
    );
  const columns = [
    {
      key: 'name',
      label: t('name'),
      className: 'app-td-title',
      // The bdi element keeps a name written in the other direction from disturbing the text
      // around it.
      render: ({ name }: ContactAttribute) => <bdi>{name}</bdi>,
    },
    {
      key: 'key',
      label: t('attributeKey'),
      // Keys read left to right even where the page runs right to left.
      render: ({ key }: ContactAttribute) => <code dir="ltr">{key}</code>,
    },
    {
      key: 'type',
      label: t('attributeType'),
      // The text key is built from the type, so 'number' looks up attributeType_number. A new type
      // needs a matching text, here and in the form's options.
      render: ({ type }: ContactAttribute) => t(`attributeType_${type}`),
    },
  ];
  return (
    <MailPage title={t('attributesTitle')}>
      <p className="app-lead">{t('attributesLead')}</p>
      <div className={mayChange ? 'mail-with-side' : undefined}>
        <div>
          <Card flush title={t('attributesTitle')}>
            <ResourceView resource={attributes} keep>
              {({ items }) => (
                <DataTable
                  label={t('attributesTitle')}
                  rows={items}
                  columns={columns}
                  empty={<EmptyState title={t('noAttributes')} />}
                  rowActions={
                    mayChange
                      ? (attribute) => (
                          <SecondaryButton
                            size="sm"
                            disabled={busy}
                            aria-label={`${t('delete')}: ${attribute.name}`}
                            onClick={() => remove(attribute)}
                          >
                            {t('delete')}
                          </SecondaryButton>
                        )
                      : undefined
                  }
                />
              )}
            </ResourceView>
          </Card>
          <InlineError error={error} />
        </div>
        {mayChange && <NewAttribute run={run} busy={busy} onAdded={attributes.reload} />}
      </div>
      {dialog}
    </MailPage>
  );
}

/**
 * The cast widens the literal 'text' to the whole union, so that the select can later put another
 * type into the draft.
 */
const NOTHING = { name: '', key: '', type: 'text' as ContactAttributeType };

interface NewAttributeProps extends Pick<ActionRunner, 'run'> {
  /**
   * Comes from the page's runner, so it is also true while a delete is under way.
   */
  busy: boolean;
  onAdded(): void;
}

function NewAttribute({ run, busy, onAdded }: NewAttributeProps) {
  const { t } = useContactText();
  const api = useContactsApi();
  const { draft, change, dropSent } = useKeptFields('attribute/new', NOTHING);
  // A browser counts a lone space as filling a required input, so the trimmed text is checked here
  // as well: a name of two spaces keeps the button disabled.
  const isComplete = draft.name.trim() !== '' && draft.key.trim() !== '';
  function add() {
    // Trims a copy and leaves the draft as typed, so ' Seats ' is sent as 'Seats' while the input
    // keeps its spaces.
    const attribute = { ...draft, name: draft.name.trim(), key: draft.key.trim() };
    // Handed to run as its onDone step: first the sent draft is dropped, then the page reloads its
    // list.
    const onDone = () => {
      dropSent();
      onAdded();
    };
    void run(() => api.addAttribute(attribute), { onDone });
  }
  // Typing a name also rewrites the key through keyFollowing, which gets the draft from before
  // this keystroke together with the new name. Typing in the key field changes the key alone.
  return (
    <Card title={t('addAttribute')}>
      <Form busy={busy} className="app-form" onSend={add}>
        <Field label={t('name')}>
          <TextInput
            required
            maxLength={ATTRIBUTE_LENGTHS.name}
            value={draft.name}
            onChange={(name) => change({ name, key: keyFollowing(draft, name) })}
          />
        </Field>
        <Field label={t('attributeKey')} hint={t('attributeKeyHint')}>
          <TextInput
            required
            dir="ltr"
            pattern={ATTRIBUTE_KEY_PATTERN}
            title={t('attributeKeyHint')}
            maxLength={ATTRIBUTE_LENGTHS.key}
            value={draft.key}
            onChange={(key) => change({ key })}
          />
        </Field>
        <Field label={t('attributeType')}>
          <Select
            value={draft.type}
            onChange={(type) => change({ type })}
            options={ATTRIBUTE_TYPES.map((value) => ({
              value,
              label: t(`attributeType_${value}`),
            }))}
          />
        </Field>
        <PrimaryButton type="submit" disabled={busy || !isComplete}>
          {t('addAttribute')}
        </PrimaryButton>
      </Form>
    </Card>
  );
}
