/*
 * Renders three cards of working controls: buttons, fields to fill in, and switches with tabs.
 * Each card keeps its state in its own useState calls, so the controls respond, but nothing is
 * stored and no other card is told. Shown text comes from useGalleryText, while option values are
 * fixed strings, so a new language changes the labels and not the choice. Where several controls
 * of a card read one state, using one of them moves the others.
 */
import { Bell, Plus, Star, UserPlus } from 'lucide-react';
import { useState } from 'react';
import { DateTimeSelect } from '#core/kit/dates/date-fields.tsx';
import { CommandMenu } from '#core/kit/menus/command-menu.tsx';
import { Button, IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toggle } from '#core/kit/overlay/toggle.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Checkbox, Field, SearchInput, Select } from '#core/kit/page/fields.tsx';
import { FoldedFilters } from '#core/kit/page/folded-filters.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { PageTabs, SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useGalleryText } from './gallery-texts.ts';

export function ButtonSamples() {
  const t = useGalleryText();
  // Starts true, so the star shows its active look from the first render and a click flips it. The
  // other buttons get no handler, so pressing them changes nothing here.
  const [isPinned, setIsPinned] = useState(true);
  return (
    <Card title={t('buttons')}>
      <Toolbar>
        <PrimaryButton>{t('save')}</PrimaryButton>
        <SecondaryButton icon={<UserPlus />}>{t('share')}</SecondaryButton>
        <Button>{t('cancel')}</Button>
      </Toolbar>
      <Toolbar>
        <Button variant="tertiary">{t('viewAll')}</Button>
        <Button variant="ghost" icon={<Plus />}>
          {t('add')}
        </Button>
        <Button variant="danger">{t('delete')}</Button>
      </Toolbar>
      <Toolbar>
        <PrimaryButton disabled>{t('saving')}</PrimaryButton>
        <SecondaryButton size="sm">{t('manage')}</SecondaryButton>
        <IconButton label={t('remind')} icon={<Bell />} />
        <IconButton
          label={t('pinned')}
          icon={<Star />}
          active={isPinned}
          onClick={() => setIsPinned(!isPinned)}
        />
      </Toolbar>
      <SecondaryButton block size="lg">
        {t('longLabel')}
      </SecondaryButton>
    </Card>
  );
}

export function FieldSamples() {
  const t = useGalleryText();
  const [query, setQuery] = useState('');
  // Shared by the Select and the CommandMenu: choosing 'weekly' in the menu changes the Select
  // too. The menu gets only the setter, not the current value.
  const [repeat, setRepeat] = useState<'daily' | 'weekly'>('daily');
  // `as const` keeps each value as 'daily' or 'weekly' instead of string, which setRepeat needs to
  // accept what the two lists hand back.
  const options = (['daily', 'weekly'] as const).map((value) => ({ value, label: t(value) }));
  return (
    <Card title={t('fields')}>
      <Field label={t('name')} hint={t('nameHint')}>
        <input placeholder={t('lena')} />
      </Field>
      <Field label={t('email')} hint={t('emailHint')}>
        <input dir="ltr" defaultValue="lena.sample.example" aria-invalid="true" />
      </Field>
      <div className="kit-gallery-pair">
        <SearchInput
          label={t('search')}
          placeholder={t('search')}
          value={query}
          onChange={setQuery}
        />
        <Select label={t('repeat')} value={repeat} onChange={setRepeat} options={options} />
      </div>
      <FoldedFilters label={t('choices')} count={1}>
        <CommandMenu<typeof repeat> label={t('repeat')} options={options} onChoose={setRepeat} />
      </FoldedFilters>
    </Card>
  );
}

export function ChoiceSamples() {
  const t = useGalleryText();
  // Drives three controls, one of them inverted. At first the notify toggle is on, the status
  // toggle off and the first checkbox ticked; turning the status toggle on calls setIsOn(false)
  // and reverses all three. The second checkbox stays unticked, as it has a fixed value and no
  // handler.
  const [isOn, setIsOn] = useState(true);
  // Has to be the value of one of the items below. The segmented control and the page tabs both
  // read and set it, so they move together.
  const [tab, setTab] = useState('details');
  const [due, setDue] = useState('2026-12-26T14:30');
  // Only one entry has a count, which shows labels with and without one side by side.
  const items = [
    { value: 'details', label: t('details') },
    { value: 'files', label: t('files'), count: 4 },
    { value: 'history', label: t('history') },
  ];
  return (
    <Card title={t('choices')}>
      <div>
        <Toggle label={t('notify')} hint={t('daily')} checked={isOn} onChange={setIsOn} />
        <Toggle label={t('showStatus')} checked={!isOn} onChange={(checked) => setIsOn(!checked)} />
      </div>
      <Toolbar
        end={<SegmentedControl label={t('sections')} value={tab} onChange={setTab} items={items} />}
      >
        <Checkbox label={t('selected')} checked={isOn} onChange={setIsOn} />
        <Checkbox label={t('selected')} checked={false} />
      </Toolbar>
      <PageTabs label={t('sections')} value={tab} onChange={setTab} items={items} />
      <DateTimeSelect label={t('due')} value={due} onChange={setDue} />
    </Card>
  );
}
