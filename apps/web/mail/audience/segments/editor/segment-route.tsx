/*
 * Chooses between a blank segment editor and one filled from the id in the address. The rule
 * fields are requested here and handed on as a resource, so both editors get them in the same
 * form. A saved segment is found by searching the list of segments by id, which is why the
 * editor's change callback reloads that list.
 */
import { useParams } from 'react-router';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useSegmentText } from '#mail/audience/segments/segment-texts.ts';
import { useSegmentsApi } from '#mail/audience/segments/segments-api.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { wholeMailList } from '#mail/kit/whole-mail-list.ts';
import { SegmentEditor } from './segment-editor.tsx';

/** A new segment, or the one that the address names. */
export function SegmentRoute() {
  const { id } = useParams();
  const api = useSegmentsApi();
  const fields = useResource(() => api.fields(), [api]);
  return id ? <SegmentLoader id={id} fields={fields} /> : <SegmentEditor fields={fields} />;
}

type Fields = Parameters<typeof SegmentEditor>[0]['fields'];

function SegmentLoader({ id, fields }: { id: string; fields: Fields }) {
  const { t } = useSegmentText();
  const api = useSegmentsApi();
  // The request doesn't use the id, but listing it loads the list again when the address moves to
  // another segment.
  const segments = useResource(() => wholeMailList(api.segments), [api, id]);
  return (
    <ResourceView resource={segments} keep>
      {({ items }) => {
        const segment = items.find((one) => one.id === id);
        if (segment) {
          // The key gives each id an editor of its own, so state from one segment can't stay
          // behind under the next.
          return (
            <SegmentEditor key={id} segment={segment} fields={fields} onChanged={segments.reload} />
          );
        }
        return (
          <MailPage title={t('navSegments')} actions={<MailBackLink to="segments" />}>
            <Card>
              <EmptyState title={t('segmentNotFound')} />
            </Card>
          </MailPage>
        );
      }}
    </ResourceView>
  );
}
