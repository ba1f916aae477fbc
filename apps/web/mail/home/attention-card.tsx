/*
 * Loads the organization's deliverability recommendations and lists them, with a link to the page
 * where each can be followed. Codes pass through home-rules for the target and through wordsFor
 * for the text, so a code unknown to both still gets a line and a page.
 */
import { TriangleAlert } from 'lucide-react';
import { Link } from 'react-router';
import { Card } from '#core/kit/page/card.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useMailText } from '#mail/mail-texts.ts';
import { mailHomeApi } from './home-api.ts';
import { recommendationTarget } from './home-rules.ts';
import { HOME_TEXTS } from './home-texts.ts';
import '#core/kit/lists/list-entry.css';

/** Shows nothing until it knows of something, and nothing when it cannot know. */
export function AttentionCard() {
  const { t } = useMailText(HOME_TEXTS);
  const mailPath = useMailPath();
  const { organizationId } = useWorkspace();
  const { data } = useResource(
    () => mailHomeApi(organizationId).deliverability(),
    [organizationId],
  );
  // Members without this right still read the recommendations, but get no link.
  const mayMend = useMay()('marketing.create');
  // Recommendations with the same code collapse into one, which also keeps the list keys unique.
  // Without data the set is built from undefined and is empty.
  const codes = new Set(data?.recommendations.map(({ code }) => code));
  if (codes.size === 0) return null;
  return (
    <Card flush title={t('attentionTitle')}>
      <ul className="app-list mail-attention">
        {[...codes].map((code) => (
          <li key={code}>
            <TriangleAlert />
            <span className="app-list-entry">{t(wordsFor(code))}</span>
            {mayMend && (
              <Link
                className="vk-btn vk-btn-secondary vk-btn-sm"
                to={mailPath(recommendationTarget(code))}
              >
                {t('attentionFix')}
              </Link>
            )}
          </li>
        ))}
      </ul>
    </Card>
  );
}

/** The service may learn to recommend more. */
function wordsFor(code: string) {
  // The key is built at run time, so it is looked up in the table before it is handed to `t`.
  const key = `recommendation_${code}`;
  return HOME_TEXTS.has(key) ? key : 'recommendation_other';
}
