/*
 * Opens the kit's layers from a card, and shows the floating bubbles and the sheet over a floor.
 * The parent holds which layer is open and mounts it only then; the layer reports back through
 * onClose. Closing therefore unmounts a layer, and whatever state it held starts afresh the next
 * time. The menu differs: StateMenu stays mounted, so its choice lasts while the menu opens and
 * closes.
 */
import {
  Armchair,
  ChevronDown,
  Circle,
  CircleCheck,
  CirclePlay,
  Star,
  Trash2,
  X,
} from 'lucide-react';
import { useState } from 'react';
import { CopyLinkBox } from '#core/kit/copying/copy-link-box.tsx';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { OverlayAvatar } from '#core/kit/overlay/avatar.tsx';
import { OverlayBubble, PromptBubble } from '#core/kit/overlay/bubbles.tsx';
import { Button, IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayDialog } from '#core/kit/overlay/dialog.tsx';
import { OverlayField, OverlaySearch, OverlaySelect } from '#core/kit/overlay/fields.tsx';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { OverlayEmptyState } from '#core/kit/overlay/states.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { Dialog, Drawer } from '#core/kit/panels/dialog.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { RoomFacts } from './data-samples.tsx';
import { useGalleryText } from './gallery-texts.ts';

export function LayerSamples() {
  const t = useGalleryText();
  // One value for three layers, so opening one replaces another and two cannot be open at once;
  // null means none. The menu's delete entry and the dialog button both set 'dialog'.
  const [open, setOpen] = useState<'dialog' | 'drawer' | 'panel' | null>(null);
  // Spread into the dialog and the drawer, which draw their own close button from the label. The
  // side panel takes only onClose.
  const closing = { onClose: () => setOpen(null), closeLabel: t('close') };
  // Shared by the dialog and the drawer, of which only one is mounted at a time. Both buttons just
  // close: nothing is deleted.
  const footer = (
    <>
      <Button onClick={closing.onClose}>{t('cancel')}</Button>
      <Button variant="danger" onClick={closing.onClose}>
        {t('delete')}
      </Button>
    </>
  );
  return (
    <Card title={t('layers')}>
      <Toolbar>
        <StateMenu onDelete={() => setOpen('dialog')} />
        <SecondaryButton onClick={() => setOpen('dialog')}>{t('dialog')}</SecondaryButton>
        <SecondaryButton onClick={() => setOpen('drawer')}>{t('drawer')}</SecondaryButton>
        <SecondaryButton onClick={() => setOpen('panel')}>{t('sidePanel')}</SecondaryButton>
      </Toolbar>
      <CopyLinkBox link="https://sample.example/visit/7f3a" note={t('linkNote')} />
      {open === 'dialog' && (
        <Dialog
          size="sm"
          title={t('deleteTitle')}
          lead={t('deleteLead')}
          footer={footer}
          {...closing}
        />
      )}
      {open === 'drawer' && (
        <Drawer eyebrow={t('details')} title={t('room')} footer={footer} {...closing}>
          <RoomFacts />
        </Drawer>
      )}
      {open === 'panel' && <SamplePanel onClose={closing.onClose} />}
    </Card>
  );
}

function SamplePanel({ onClose }: { onClose(): void }) {
  const t = useGalleryText();
  // SidePanel gets no title or closeLabel here, so the heading and the close button are part of
  // the content. `label` gives the panel the same name as the heading.
  return (
    <SidePanel size="sm" label={t('room')} onClose={onClose}>
      <div className="app-drawer-head">
        <div>
          <h2>{t('room')}</h2>
        </div>
        <IconButton label={t('close')} icon={<X />} onClick={onClose} />
      </div>
      <div className="app-drawer-body">
        <RoomFacts />
      </div>
    </SidePanel>
  );
}

function StateMenu({ onDelete }: { onDelete(): void }) {
  const t = useGalleryText();
  const [state, setState] = useState('open');
  // The key serves three purposes: it identifies the entry, finds its text and is the state it
  // sets. At first 'open' is checked; selecting 'inProgress' sets the state, and on the next
  // render only that entry is checked.
  const stateItem = (key: 'open' | 'inProgress' | 'completed') => ({
    key,
    label: t(key),
    checked: key === state,
    onSelect: () => setState(key),
  });
  // Icons and `disabled` are added after the spread, so 'completed' is shown but not meant to be
  // chosen. The title and the line carry keys too, though they have no onSelect. The trigger takes
  // `open` out under another name, because what is left in `aria` is spread onto the button and
  // `open` does not belong there.
  return (
    <PopupMenu
      label={t('menu')}
      align="start"
      items={[
        { key: 'title', title: true, label: t('moveTo') },
        { ...stateItem('open'), icon: <Circle /> },
        { ...stateItem('inProgress'), icon: <CirclePlay /> },
        { ...stateItem('completed'), icon: <CircleCheck />, disabled: true },
        { key: 'line', separator: true },
        { key: 'delete', label: t('delete'), icon: <Trash2 />, tone: 'danger', onSelect: onDelete },
      ]}
      trigger={({ open: _open, toggle, ...aria }) => (
        <SecondaryButton onClick={toggle} {...aria}>
          {t('menu')}
          <ChevronDown />
        </SecondaryButton>
      )}
    />
  );
}

/** What floats over the office, here over a plain floor. */
export function OfficeSamples() {
  const t = useGalleryText();
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  // Given to the prompt's main action and to its extra one, so both lead to the same sheet.
  const openSheet = () => setIsSheetOpen(true);
  // Both bubbles get fixed coordinates with the same x, so they line up; moving one alone breaks
  // the column.
  return (
    <div className="kit-gallery-floor">
      <OverlayBubble x={166} y={130} placement="above" label={t('omar')}>
        <Toolbar>
          <OverlayAvatar name={t('omar')} seed="omar" status="available" />
          <b>{t('omar')}</b>
        </Toolbar>
      </OverlayBubble>
      <PromptBubble
        x={166}
        y={210}
        label={t('sofa')}
        keyHint="E"
        icon={<Armchair />}
        text={t('sit')}
        onPress={openSheet}
        extra={{ label: t('details'), icon: <Star />, onPress: openSheet }}
      />
      {isSheetOpen && <SampleSheet onClose={() => setIsSheetOpen(false)} />}
    </div>
  );
}

function SampleSheet({ onClose }: { onClose(): void }) {
  const t = useGalleryText();
  const [query, setQuery] = useState('');
  // Read and set by the tabs and also by the select in the dialog: choosing 'history' there moves
  // the tabs behind it. The empty state below stays the same for either tab.
  const [tab, setTab] = useState('files');
  // The dialog is rendered inside the sheet, so closing the sheet takes the dialog with it, while
  // closing the dialog leaves the sheet open with its query and tab.
  const [isDialogOpen, setIsDialogOpen] = useState(false);
  const items = (['files', 'history'] as const).map((value) => ({ value, label: t(value) }));
  return (
    <OverlaySheet
      size="sm"
      title={t('room')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={<PrimaryButton onClick={() => setIsDialogOpen(true)}>{t('add')}</PrimaryButton>}
    >
      <OverlaySearch
        label={t('search')}
        placeholder={t('search')}
        shortcut="/"
        value={query}
        onChange={setQuery}
      />
      <OverlayTabs label={t('sections')} value={tab} onChange={setTab} items={items} />
      <OverlayEmptyState title={t('noFiles')} />
      {isDialogOpen && (
        <OverlayDialog
          size="sm"
          title={t('add')}
          closeLabel={t('close')}
          onClose={() => setIsDialogOpen(false)}
        >
          <OverlayField label={t('moveTo')}>
            <OverlaySelect value={tab} onChange={setTab} options={items} />
          </OverlayField>
        </OverlayDialog>
      )}
    </OverlaySheet>
  );
}
