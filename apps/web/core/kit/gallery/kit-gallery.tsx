/*
 * Puts the sample cards on one page, inside the app's own root class, with switches for theme and
 * language in the header. The samples take no props and share no state, so they can be moved or
 * removed one by one. A switch writes through usePreferences, and the text follows through
 * useGalleryText.
 */
import { Moon, Sun } from 'lucide-react';
import type { Language } from '#contracts/language.ts';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ButtonSamples, ChoiceSamples, FieldSamples } from './control-samples.tsx';
import { ChartSamples, GroupSamples, SectionSamples, StatSamples } from './data-samples.tsx';
import { CheckListSample, FormSample, QuestionSamples } from './form-samples.tsx';
import { useGalleryText } from './gallery-texts.ts';
import { LayerSamples, OfficeSamples } from './layer-samples.tsx';
import {
  EmptySample,
  PeopleSamples,
  ProviderSample,
  ToneSamples,
  WaitingSamples,
} from './status-samples.tsx';
import { TableSample } from './table-sample.tsx';
import './kit-gallery.css';

/** The kit's components in their states, for whoever builds a screen or changes the look. */
export function KitGallery() {
  const t = useGalleryText();
  useDocumentDirection();
  // The order here is the order in the grid. The stack wrapper makes two short samples share one
  // place, while ChartSamples fills two, as it returns a fragment.
  return (
    <main className="vk-app kit-gallery">
      <ThemeController />
      <Page>
        <PageHeader icon={<BrandLogo symbol />} title={t('title')} actions={<LookSwitches />} />
        <div className="kit-gallery-grid">
          <ButtonSamples />
          <FieldSamples />
          <ChoiceSamples />
          <LayerSamples />
          <PeopleSamples />
          <ToneSamples />
          <ChartSamples />
          <StatSamples />
          <TableSample />
          <FormSample />
          <CheckListSample />
          <QuestionSamples />
          <SectionSamples />
          <div className="kit-gallery-stack">
            <EmptySample />
            <ProviderSample />
          </div>
          <WaitingSamples />
          <GroupSamples />
          <OfficeSamples />
        </div>
      </Page>
    </main>
  );
}

/** They change this device's real preferences, so the samples take the path that every page takes. */
function LookSwitches() {
  const t = useGalleryText();
  // While dashboardLinked is false, the switch below shows 'light' whatever themeMode holds: with
  // a themeMode of 'dark' it still stands on light. Choosing passes only the mode to chooseLook,
  // so the switch can show dark only once dashboardLinked is true as well.
  const { language, themeMode, dashboardLinked, chooseLook, setSetting } = usePreferences();
  // Each language is named in itself rather than through t, so that readers find their own
  // whichever one is set.
  return (
    <>
      <SegmentedControl
        label={t('theme')}
        value={dashboardLinked ? themeMode : 'light'}
        onChange={(mode) => chooseLook({ themeMode: mode })}
        items={[
          { value: 'light', label: t('light'), icon: <Sun /> },
          { value: 'dark', label: t('dark'), icon: <Moon /> },
        ]}
      />
      <SegmentedControl<Language>
        label={t('language')}
        value={language}
        onChange={(next) => setSetting('language', next)}
        items={[
          { value: 'en', label: 'English' },
          { value: 'ar', label: 'العربية' },
        ]}
      />
    </>
  );
}
