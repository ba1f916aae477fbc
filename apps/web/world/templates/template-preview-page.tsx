/*
 * Fetches the template named in the route and shows it in the world page as a preview. Until the
 * answer is there a loading screen stands, and a failure becomes a message that can also be read
 * from a data attribute.
 */
import { useCallback } from 'react';
import { useParams } from 'react-router';
import { useAnswer } from '#core/async/use-answer.ts';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { LazyPage, lazyPage } from '#core/routes/lazy-page.tsx';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { FrameMessage } from '#world/frame-message.tsx';
import type { WorldPageProps } from '#world/page/world-page.tsx';
import { failureText } from '#world/vocabulary/failure-text.ts';

const WorldPage = lazyPage<'WorldPage', WorldPageProps>(
  () => import('#world/page/world-page.tsx'),
  'WorldPage',
);

/**
 * Made once outside the component, so it is the same object at each render.
 */
const EXIT = { label: 'Close', onExit: () => history.back() };

/** A template from above and without interface, for whoever takes its picture. */
export function TemplatePreviewPage() {
  const { key = '' } = useParams();
  // The callback keeps its identity until the key changes, so useAnswer is not handed a new
  // function at each render.
  const template = useAnswer(useCallback(() => fetchTemplate(key), [key]));

  if (!template) return <EntryLoading />;
  if ('failure' in template) {
    const message = failureText(template.failure);
    return (
      <FrameMessage role="alert" data-preview-error={message}>
        {message}
      </FrameMessage>
    );
  }
  return (
    <LazyPage>
      <WorldPage key={key} entry={{ kind: 'preview', snapshot: template.value }} exit={EXIT} />
    </LazyPage>
  );
}

async function fetchTemplate(key: string): Promise<WorldDocument> {
  // Encoding keeps the key within one path segment: "a/b" becomes "a%2Fb".
  const response = await fetch(`/worlds/templates/${encodeURIComponent(key)}.json`);
  // fetch also resolves for a 404, so the status has to be checked before the text is parsed.
  if (!response.ok) throw new Error(`Template ${key} not found (${response.status})`);
  return WorldSerializer.deserialize(await response.text());
}
