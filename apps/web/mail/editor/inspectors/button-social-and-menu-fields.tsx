/*
 * Edits the button, social and menu blocks. Text, addresses, colours and numbers are reported
 * through `onType`, while ticks, selections, inner padding and added or removed rows go through
 * `onChoose`. The social and menu blocks share `LinkRows`, which builds a complete new list for
 * each change and leaves it to the caller to put that under `links` or `items`.
 */
import { Plus, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { SOCIAL_NETWORKS } from '#contracts/mail/design/email-blocks.ts';
import { BLOCK_LENGTHS, MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { LinkInput } from '#core/kit/forms/link-input.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { PropertyPaddingInput } from '#mail/editor/fields/padding-input.tsx';
import {
  PropertyColorInput,
  PropertyNumberInput,
  PropertyTextInput,
} from '#mail/editor/fields/property-inputs.tsx';
import {
  AlignField,
  type BlockFieldsProps,
  ColourField,
  SmallPrintFields,
} from './block-fields.tsx';

/**
 * Shared by the button's address and those in the rows, so that both take the same length at most.
 */
const ADDRESS = { placeholder: 'https://', maxLength: MAX_WEB_ADDRESS_LENGTH };

export function ButtonFields(props: BlockFieldsProps<'button'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  // The mail's own button settings, read through a selector so that the field follows them. They
  // are `undefined` while no document is loaded. Only the background is taken from here, as the
  // fallback for a button without its own.
  const usual = mailBuilderStore(({ document }) => document?.settings.button);
  // An unticked full width is stored as `undefined`, not `false`, so the entry is either `true` or
  // unset. The inner padding falls back to 12 when the block has none.
  return (
    <>
      <PropertyTextInput
        label={t('bButtonText')}
        value={block.text}
        onChange={(text) => onType({ text })}
        maxLength={BLOCK_LENGTHS.button}
      />
      <Field label={t('bUrl')}>
        <LinkInput {...ADDRESS} value={block.url} onChange={(url) => onType({ url })} />
      </Field>
      <AlignField {...props} />
      <PropertyColorInput
        label={t('bBackground')}
        value={block.background}
        fallback={usual?.background}
        onChange={(background) => onType({ background })}
        optional
      />
      <ColourField {...props} />
      <PropertyNumberInput
        label={t('bRadius')}
        value={block.radius}
        onChange={(radius) => onType({ radius })}
        max={64}
        unit="px"
        optional
      />
      <PropertyNumberInput
        label={t('bSize')}
        value={block.fontSize}
        onChange={(fontSize) => onType({ fontSize })}
        max={48}
        unit="px"
        optional
      />
      <CheckField
        label={t('bFullWidth')}
        checked={block.fullWidth === true}
        onChange={(fullWidth) => onChoose({ fullWidth: fullWidth || undefined })}
      />
      <PropertyPaddingInput
        label={t('bInnerPadding')}
        value={block.innerPadding}
        onChange={(innerPadding) => onChoose({ innerPadding })}
        fallback={12}
      />
    </>
  );
}

/**
 * A new link has no label, so emptying a label later makes it `undefined` again. The network is
 * picked in the part that is passed as a child, and that change goes through `onChoose`, unlike
 * the label and address beside it.
 */
export function SocialFields(props: BlockFieldsProps<'social'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  return (
    <>
      <LinkRows
        title={t('bLinks')}
        add={t('bAddLink')}
        links={block.links}
        most={12}
        newLink={{ network: 'website', url: 'https://' }}
        longestLabel={BLOCK_LENGTHS.socialLabel}
        onType={(links) => onType({ links })}
        onChoose={(links) => onChoose({ links })}
      >
        {({ network }, change) => (
          <Select
            label={t('bNetwork')}
            value={network}
            options={SOCIAL_NETWORKS.map((value) => ({ value, label: value }))}
            onChange={(chosen) => change({ network: chosen })}
          />
        )}
      </LinkRows>
      <AlignField {...props} />
      <ColourField {...props} />
    </>
  );
}

/**
 * Here the new item has an empty label, so an emptied label is stored as `''` and not as
 * `undefined`, as it is for social links.
 */
export function MenuFields(props: BlockFieldsProps<'menu'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  return (
    <>
      <LinkRows
        title={t('bItems')}
        add={t('bAddItem')}
        links={block.items}
        most={10}
        newLink={{ label: '', url: 'https://' }}
        longestLabel={BLOCK_LENGTHS.menuLabel}
        onType={(items) => onType({ items })}
        onChoose={(items) => onChoose({ items })}
      />
      <SmallPrintFields {...props} />
    </>
  );
}

interface LinkRowsProps<Link> {
  title: string;
  add: string;
  links: readonly Link[];
  /**
   * The add button shows below this number only: with 12, it is there at 11 links and gone at 12.
   * Rows already beyond it would still be shown and could be removed.
   */
  most: number;
  /** What "add" appends; an emptied label becomes its label again. */
  newLink: Link;
  longestLabel: number;
  onType(links: Link[]): void;
  onChoose(links: Link[]): void;
  /** What stands in a row before its label and address. */
  children?(link: Link, change: (changes: Partial<Link>) => void): ReactNode;
}

/**
 * The least a link must have for `LinkRows` to edit it. The label is optional because social links
 * may go without one.
 */
interface Linked {
  label?: string | undefined;
  url: string;
}

/**
 * Generic so that each caller gets its own kind of link back, with entries such as `network` that
 * the rows themselves know nothing of.
 */
function LinkRows<Link extends Linked>({
  links,
  newLink,
  onType,
  onChoose,
  ...props
}: LinkRowsProps<Link>) {
  const { t } = useEditorText();
  return (
    <fieldset className="mail-field-group">
      <legend>{props.title}</legend>
      {links.map((link, at) => {
        // Copies the list with one entry replaced, so the block's own list is left as it was. For
        // links A, B, C and `at` 1, a new address gives A, B with that address, C. The type also
        // admits `Partial<Linked>`, since a label or address written here can't be proven to fit
        // every `Link`.
        const changed = (changes: Partial<Link> | Partial<Linked>) =>
          links.with(at, { ...link, ...changes });
        // The position serves as key because links carry no id of their own. After a removal the
        // next link takes over that row, which works as long as the row shows its values from the
        // list. State kept inside a row would stay with the position, not with the link.
        return (
          <div key={at} className="mail-link-row">
            <div>
              {props.children?.(link, (changes) => onChoose(changed(changes)))}
              <TextInput
                aria-label={t('bLabel')}
                placeholder={t('bLabel')}
                value={link.label ?? ''}
                onChange={(text) => onType(changed({ label: text || newLink.label }))}
                maxLength={props.longestLabel}
              />
              <LinkInput
                aria-label={t('bUrl')}
                {...ADDRESS}
                value={link.url}
                onChange={(url) => onType(changed({ url }))}
              />
            </div>
            <IconButton
              size="sm"
              label={t('bRemove')}
              icon={<X />}
              onClick={() => onChoose(links.toSpliced(at, 1))}
            />
          </div>
        );
      })}
      {links.length < props.most && (
        <SecondaryButton size="sm" icon={<Plus />} onClick={() => onChoose([...links, newLink])}>
          {props.add}
        </SecondaryButton>
      )}
    </fieldset>
  );
}
