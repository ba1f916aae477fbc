/*
 * Shows the widget as its unsaved settings would make it look, inside a sandboxed frame that
 * another page fills. The sources hook finds the frame's address and the AI agent's name; the
 * settings and the choices made here are combined into one message, which usePreviewFrame
 * delivers. Changing the device, language, scene or page therefore sends a new message and leaves
 * the frame's address alone. Until the frame reports ready, a status line stands below it.
 */
import { useState } from 'react';
import type { SupportWidget, WidgetSettings } from '#contracts/support/widget.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { ChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import {
  buildPreviewConfig,
  firstAiAgentName,
  PREVIEW_SCENES,
  type PreviewScene,
  previewTarget,
} from '#support/settings/widgets/model/preview-config.ts';
import { pageRuleMatch } from '#support/settings/widgets/model/starters.ts';
import type { LauncherDevice } from '#support/settings/widgets/model/widget-problems.ts';
import { useSupportApi } from '#support/support-api.ts';
import { usePreviewFrame } from './use-preview-frame.ts';

/**
 * The caller owns the scene and must pass the new one back after onScene. Device, language and
 * page are state of the preview itself.
 */
interface WidgetPreviewProps {
  settings: WidgetSettings;
  saved: SupportWidget | null;
  scene: PreviewScene;
  onScene(scene: PreviewScene): void;
}

export function WidgetPreview({ settings, saved, scene, onScene }: WidgetPreviewProps) {
  const { sa, language } = useSupportAdminText();
  const agentName = useWorkspace().me.user.name.trim();
  const { target, hasNoAddress, aiName, hasNoAi } = usePreviewSources();
  const [device, setDevice] = useState<LauncherDevice>('desktop');
  // Starts with the language of the administration and then changes separately from it.
  const [lang, setLang] = useState(language);
  const [ruleId, setRuleId] = useState<string | null>(null);
  const rules = settings.experience.contexts;
  // The chosen rule can be edited or removed while it is selected. Its match then becomes
  // undefined, the message carries no page and the select shows no choice, though ruleId is kept
  // and applies again once the match is valid.
  const pagePath = pageRuleMatch(rules, ruleId);
  // Only rules with a valid match are offered. With no such rule the list is empty and the select
  // is not rendered.
  const pages = rules.flatMap(({ id }) => {
    const match = pageRuleMatch(rules, id);
    // The mark keeps the leading slash in front in a list that runs from the right.
    return match ? { id, name: `\u200e${match}` } : [];
  });
  // Called before the early return below, because hooks must run on each render; without a target
  // the origin is undefined and the hook neither listens nor posts. An empty agent name or page
  // path is left out of the message instead of being sent as an empty value.
  const { frame, isReady, hasTimedOut } = usePreviewFrame(target?.origin, {
    type: 'vk:preview',
    config: buildPreviewConfig(settings, saved, aiName),
    scene,
    lang,
    mobile: device === 'mobile',
    ...(agentName && { agentName }),
    ...(pagePath && { pagePath }),
  });

  // True only after the lookup has ended without a usable address. While it is still loading, the
  // full section appears with its loading line and no frame.
  if (hasNoAddress)
    return (
      <p className="app-note" role="status">
        {sa('previewUnavailable')}
      </p>
    );
  return (
    <section className="supw-preview" aria-label={sa('previewTitle')}>
      <div className="sups-field">
        <h3>{sa('previewTitle')}</h3>
        <small className="app-note">{sa('previewLead')}</small>
      </div>
      <div className="sups-field-row">
        <ChoiceField
          label={sa('previewScene')}
          value={scene}
          choices={PREVIEW_SCENES}
          nameOf={(one) => sa(`scene_${one}`)}
          onChange={onScene}
        />
        {pages.length > 0 && (
          <RecordSelect
            label={sa('previewPage')}
            placeholder={sa('previewPageNone')}
            options={pages}
            value={pagePath ? ruleId : null}
            onChange={setRuleId}
          />
        )}
      </div>
      <div className="sups-buttons">
        <SegmentedControl
          label={sa('previewDevice')}
          value={device}
          onChange={setDevice}
          items={[
            { value: 'desktop', label: sa('deviceDesktop') },
            { value: 'mobile', label: sa('deviceMobile') },
          ]}
        />
        <SegmentedControl
          label={sa('previewLanguage')}
          value={lang}
          onChange={setLang}
          items={[
            { value: 'ar', label: sa('language_ar') },
            { value: 'en', label: sa('language_en') },
          ]}
        />
      </div>
      <div className="supw-stage" data-device={device} data-ready={isReady}>
        {target && (
          <iframe
            ref={frame}
            src={target.url}
            title={sa('previewFrame')}
            sandbox="allow-scripts allow-same-origin allow-forms allow-popups"
            referrerPolicy="no-referrer"
          />
        )}
        {!isReady && (
          <p className="app-note" role="status">
            {sa(hasTimedOut ? 'previewUnavailable' : 'previewLoading')}
          </p>
        )}
      </div>
      {isReady && hasNoAi && scene === 'ai' && <p className="app-note">{sa('previewNoAi')}</p>}
    </section>
  );
}

/**
 * Loads the frame's address and the AI agents separately, so a missing agent does not hold up the
 * frame. Both are tied to `api`, which changes with the company.
 */
function usePreviewSources() {
  const api = useSupportApi();
  // The desktop application frames no other origin.
  const address = useResource(
    async () => (desktopBridge ? null : previewTarget(await api.widgets.preview())),
    [api],
  );
  const agents = useResource(() => api.agents(), [api]).data;
  const aiName = firstAiAgentName(agents ?? []);
  // The two flags wait for their answers: loading is neither a missing address nor a missing
  // agent, so no notice flashes up early. An empty agent list does set hasNoAi.
  return {
    target: address.data,
    hasNoAddress: address.state !== 'loading' && !address.data,
    aiName,
    hasNoAi: agents !== null && !aiName,
  };
}
