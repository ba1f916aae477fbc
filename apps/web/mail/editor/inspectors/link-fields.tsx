/*
 * Edits the button, social and menu blocks with plain text inputs for addresses. The social and
 * menu fields build the inputs of each link themselves and work out the new list, while `LinkRows`
 * only frames them and adds the buttons for adding and removing. Each change is a patch with the
 * complete list: typing goes through `onType`, picking a network, adding and removing through
 * `onChoose`.
 */
import { Plus, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { SOCIAL_NETWORKS } from '#contracts/mail/design/email-blocks.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Select } from '#core/kit/page/fields.tsx';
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
 * Once a list has this many links, no add handler is passed and the button disappears. The
 * eleventh social link can still be followed by a twelfth, but not by a thirteenth.
 */
const MOST_LINKS = 12;
const MOST_ITEMS = 10;
/**
 * Addresses read from left to right even where the page runs the other way. `as const` keeps
 * `'ltr'` a literal type instead of widening it to `string`.
 */
const ADDRESS = { dir: 'ltr', placeholder: 'https://', maxLength: 2048 } as const;

export function ButtonFields(props: BlockFieldsProps<'button'>) {
  const { block, onType, onChoose } = props;
  const { t } = useEditorText();
  // Supplies the background shown for a button without its own. It is `undefined` as long as there
  // is no document, and then there is no fallback.
  const usual = mailBuilderStore(({ document }) => document?.settings.button);
  // Unticking full width stores `undefined` rather than `false`. An emptied radius, size or
  // background is passed on as reported, which leaves the button without its own value.
  return (
    <>
      <PropertyTextInput
        label={t('bButtonText')}
        value={block.text}
        onChange={(text) => onType({ text })}
        maxLength={200}
      />
      <PropertyTextInput
        label={t('bUrl')}
        {...ADDRESS}
        value={block.url}
        onChange={(url) => onType({ url })}
      />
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

export function SocialFields(props: BlockFieldsProps<'social'>) {
  const { links } = props.block;
  const { onType, onChoose } = props;
  const { t } = useEditorText();
  // Builds the patch for one link: the one at `at` is copied with the change, the others are kept
  // as they are. With two links, `changed(1, { network })` gives a new list whose first entry is
  // the same object as before.
  const changed = (at: number, change: Partial<(typeof links)[number]>) => ({
    links: links.map((link, index) => (index === at ? { ...link, ...change } : link)),
  });
  // A missing label is shown as empty text, and emptied text is stored as `undefined`. Removal
  // goes by position and not by value, so of two equal links only the clicked one disappears.
  return (
    <>
      <LinkRows
        title={t('bLinks')}
        add={t('bAddLink')}
        onAdd={
          links.length < MOST_LINKS &&
          (() => onChoose({ links: [...links, { network: 'website', url: 'https://' }] }))
        }
        onRemove={(at) => onChoose({ links: links.filter((_, index) => index !== at) })}
      >
        {links.map(({ network, url, label = '' }, at) => (
          <>
            <Select
              label={t('bNetwork')}
              value={network}
              options={SOCIAL_NETWORKS.map((value) => ({ value, label: value }))}
              onChange={(chosen) => onChoose(changed(at, { network: chosen }))}
            />
            <TextInput
              aria-label={t('bLabel')}
              placeholder={t('bLabel')}
              value={label}
              onChange={(text) => onType(changed(at, { label: text || undefined }))}
              maxLength={40}
            />
            <TextInput
              aria-label={t('bUrl')}
              {...ADDRESS}
              value={url}
              onChange={(address) => onType(changed(at, { url: address }))}
            />
          </>
        ))}
      </LinkRows>
      <AlignField {...props} />
      <ColourField {...props} />
    </>
  );
}

export function MenuFields(props: BlockFieldsProps<'menu'>) {
  const { items } = props.block;
  const { onType, onChoose } = props;
  const { t } = useEditorText();
  // The counterpart for `items`. The position comes from the same list that is mapped into rows
  // below, so it fits the list being changed.
  const changed = (at: number, change: Partial<(typeof items)[number]>) => ({
    items: items.map((item, index) => (index === at ? { ...item, ...change } : item)),
  });
  // Unlike a social link, an item keeps an emptied label as `''`, which is also what a new item
  // starts with.
  return (
    <>
      <LinkRows
        title={t('bItems')}
        add={t('bAddItem')}
        onAdd={
          items.length < MOST_ITEMS &&
          (() => onChoose({ items: [...items, { label: '', url: 'https://' }] }))
        }
        onRemove={(at) => onChoose({ items: items.filter((_, index) => index !== at) })}
      >
        {items.map(({ label, url }, at) => (
          <>
            <TextInput
              aria-label={t('bLabel')}
              placeholder={t('bLabel')}
              value={label}
              onChange={(text) => onType(changed(at, { label: text }))}
              maxLength={80}
            />
            <TextInput
              aria-label={t('bUrl')}
              {...ADDRESS}
              value={url}
              onChange={(address) => onType(changed(at, { url: address }))}
            />
          </>
        ))}
      </LinkRows>
      <SmallPrintFields {...props} />
    </>
  );
}

interface LinkRowsProps {
  title: string;
  add: string;
  /**
   * `false` means the list is full. It lets the caller write the limit as a condition in front of
   * the handler, and no add button is drawn.
   */
  onAdd: (() => void) | false;
  /**
   * Gets the position of the row, which is the position in the caller's list as long as there is
   * one child per link, in the same order.
   */
  onRemove(at: number): void;
  /** The fields of each link. */
  children: ReactNode[];
}

/**
 * The children are mapped here to give each its row, so a caller has to pass a single array as the
 * only child. An empty array gives no rows, just the title and the add button.
 */
function LinkRows({ title, add, onAdd, onRemove, children }: LinkRowsProps) {
  const { t } = useEditorText();
  // Rows are keyed by position. After a removal, the fields of the next link move into the row
  // that was cleared, so inputs must take their text from the link.
  return (
    <fieldset className="mail-field-group">
      <legend>{title}</legend>
      {children.map((fields, at) => (
        <div key={at} className="mail-link-row">
          <div>{fields}</div>
          <IconButton size="sm" label={t('bRemove')} icon={<X />} onClick={() => onRemove(at)} />
        </div>
      ))}
      {onAdd && (
        <SecondaryButton size="sm" icon={<Plus />} onClick={onAdd}>
          {add}
        </SecondaryButton>
      )}
    </fieldset>
  );
}
