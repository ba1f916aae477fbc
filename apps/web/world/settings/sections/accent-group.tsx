/*
 * Lets a person choose the accent colour, either the company's or one of their own. The toggle at
 * the top decides which of the two editors is drawn; the colour behind the other one stays stored.
 * Below them, samples of the status colours are drawn in either case.
 */
import { Check, Pipette } from 'lucide-react';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { ACCENT_PRESETS, inkOnAccent } from '#core/preferences/theme.ts';
import {
  ColourField,
  PreferenceToggle,
  SettingsGroup,
} from '#world/settings/settings-controls.tsx';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { useWorldText } from '#world/vocabulary/world-texts.ts';
import './sections.css';

/**
 * Each pair holds the preset's id, which is also its key in `ACCENT_PRESETS`, and the text that
 * names it. 'custom' is not among them, as it has no fixed colour and gets its own button.
 */
const PRESETS = [
  ['blue', 'accentBlue'],
  ['violet', 'accentViolet'],
  ['cyan', 'accentCyan'],
  ['green', 'accentGreen'],
  ['orange', 'accentOrange'],
  ['rose', 'accentRose'],
  ['monochrome', 'accentMonochrome'],
] as const;

/**
 * The first of each pair goes into `data-status`, the second is the key of its text; they differ
 * for 'meeting'.
 */
const STATUSES = [
  ['available', 'available'],
  ['meeting', 'statusMeeting'],
  ['away', 'away'],
  ['busy', 'busy'],
] as const;

export function AccentGroup() {
  const { t } = useWorldText();
  const followsCompany = usePreferences(({ useOrganizationAccent }) => useOrganizationAccent);
  return (
    <SettingsGroup title={t('accentHeading')} lead={t('accentLead')}>
      <PreferenceToggle
        field="useOrganizationAccent"
        label="useWorkspaceAccent"
        hint="useWorkspaceAccentHint"
      />
      {followsCompany ? <CompanyAccent /> : <OwnAccent />}
      <div className="velkari-status-samples">
        <p className="vk-note">{t('statusColorsNote')}</p>
        {STATUSES.map(([status, label]) => (
          <span key={status}>
            <i className="vk-dot" data-status={status} />
            {t(label)}
          </span>
        ))}
      </div>
    </SettingsGroup>
  );
}

/**
 * Edits the accent for the current world alone: the colour is stored under the world's id, so
 * another world keeps its own. Until one has been stored, the field shows the primary colour of
 * the company theme. Nothing is drawn before a world is there.
 */
function CompanyAccent() {
  const { t } = useWorldText();
  const { organizationAccents, setOrganizationAccent } = usePreferences();
  const world = worldUiStore((ui) => ui.world);
  if (!world) return null;
  return (
    <ColourField
      label={t('workspaceAccent')}
      value={organizationAccents[world.worldId] ?? world.companyTheme.primaryColor}
      onChange={(colour) => setOrganizationAccent(world.worldId, colour)}
    />
  );
}

function OwnAccent() {
  const { t } = useWorldText();
  const { accentPreset, customAccent, chooseLook, setSetting } = usePreferences();
  // Choosing 'custom' changes the preset and leaves `customAccent` as it was, so an earlier custom
  // colour comes back after trying a preset.
  const isCustom = accentPreset === 'custom';

  return (
    <>
      <div className="velkari-settings-row">
        {PRESETS.map(([preset, label]) => (
          <button
            key={preset}
            type="button"
            className="velkari-swatch"
            style={{
              background: ACCENT_PRESETS[preset],
              color: inkOnAccent(ACCENT_PRESETS[preset]),
            }}
            aria-label={t(label)}
            aria-pressed={preset === accentPreset}
            data-tip={t(label)}
            onClick={() => chooseLook({ accentPreset: preset })}
          >
            {preset === accentPreset && <Check />}
          </button>
        ))}
        <SecondaryButton
          size="sm"
          icon={isCustom ? <Check /> : <Pipette />}
          aria-pressed={isCustom}
          onClick={() => setSetting('accentPreset', 'custom')}
        >
          {t('accentCustom')}
        </SecondaryButton>
      </div>
      {isCustom && (
        <ColourField
          showsCode
          label={t('customAccent')}
          value={customAccent}
          onChange={(colour) => setSetting('customAccent', colour)}
        />
      )}
    </>
  );
}
