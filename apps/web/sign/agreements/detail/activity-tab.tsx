/*
 * Shows an envelope's history as a list below a chip that says whether the event chain is valid.
 * The verdict arrives with the loaded activity and is not worked out here.
 */
import type { EnvelopeActivity, EnvelopeEvent } from '#contracts/sign/sign.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { eventActor, eventMethod, eventTitle } from '#rules/sign/agreement-texts.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatSignDate, useSignText } from '#sign/texts/sign-texts.ts';

export function ActivityTab({ activity }: { activity: ResourceState<EnvelopeActivity> }) {
  const { s } = useSignText();
  // The events appear in the reverse of the order they arrive in. toReversed makes a new array;
  // reversing in place would change the loaded data and flip the list at each render.
  return (
    <ResourceView resource={activity} keep>
      {({ chain, events }) => (
        <PanelSection>
          <p>
            <Chip dot tone={chain.valid ? 'success' : 'danger'}>
              {s(chain.valid ? 'chainValid' : 'chainInvalid')}
            </Chip>
          </p>
          <ol className="sign-history">
            {events.toReversed().map((event) => (
              <HistoryEntry key={event.seq} event={event} />
            ))}
          </ol>
        </PanelSection>
      )}
    </ResourceView>
  );
}

function HistoryEntry({ event }: { event: EnvelopeEvent }) {
  const { language } = useSignText();
  // Facts that are missing drop out before the join, so an event without a recipient name leaves
  // no empty place between two dots. The name is isolated to keep its writing direction from
  // reordering its neighbours.
  const facts = [
    formatSignDate(event.at, language, true),
    event.recipientName && isolateText(event.recipientName),
    eventMethod(event, language),
    eventActor(event, language),
  ];
  return (
    <li>
      {eventTitle(event, language)}
      <small className="app-note">{facts.filter(Boolean).join(' · ')}</small>
    </li>
  );
}
