/*
 * Reads the chosen designs, runs the editor's health rules over them and shows one warning box for
 * each design with findings. Each box links to the editor where that design can be changed.
 * Nothing is drawn before the designs are there.
 */
import { Link } from 'react-router';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { templatesApi } from '#mail/editor/editor-api.ts';
import { designHealth } from '#mail/editor/health/health-rules.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { CHECK_TEXTS } from './check-texts.ts';
import './checks.css';

interface DesignWarningsProps {
  designs: readonly (string | null)[];
  /** Its own design opens in its own editor. */
  campaign?: Campaign;
  /** The designs are read anew with each. */
  checked?: unknown;
}

/** What the editor finds in the designs, said again where they leave. It holds nothing back. */
export function DesignWarnings({ designs: chosen, campaign, checked }: DesignWarningsProps) {
  const { t } = useMailText(CHECK_TEXTS);
  const { organizationId } = useWorkspace();
  const mailPath = useMailPath();
  // Drops repeated and empty ids: a, null, a, b leaves a and b. One design used twice is thus read
  // and reported once. The array is new at each render, so the dependencies below compare the
  // joined ids instead.
  const ids = [...new Set(chosen)].flatMap((id) => id || []);
  const designs = useResource(
    () => Promise.all(ids.map((id) => templatesApi(organizationId).read(id))),
    [organizationId, ids.join(), checked],
  );
  return designs.data?.map(({ id, name, mode, document }) => {
    // Only designs made in the builder and holding a document are examined; the others give no
    // findings and so no box. The set then names a problem once, however often it occurs in the
    // design.
    const findings = mode === 'builder' && document ? designHealth(document) : [];
    const codes = new Set(findings.map(({ code }) => code));
    // Without a campaign its templateId is undefined and matches no id, so the link goes to the
    // template's editor.
    const editor =
      id === campaign?.templateId
        ? `campaigns/${encodeURIComponent(campaign.id)}/design`
        : `templates/${encodeURIComponent(id)}/edit`;
    return (
      codes.size > 0 && (
        <Callout key={id} tone="warning">
          {ids.length > 1 && (
            <strong>
              <bdi>{name}</bdi>
            </strong>
          )}
          <p>{t('designWarnings')}</p>
          <ul className="mail-design-warnings">
            {[...codes].map((code) => (
              <li key={code}>{t(`bHealth_${code}`)}</li>
            ))}
          </ul>
          <Link className="vk-btn vk-btn-secondary vk-btn-sm" to={mailPath(editor)}>
            {t('reviewDesign')}
          </Link>
        </Callout>
      )
    );
  });
}
