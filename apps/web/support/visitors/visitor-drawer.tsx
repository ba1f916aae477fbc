/*
 * Shows one visit in a side panel: its state and clock, a form for writing to the visitor, the
 * known facts, the pages opened and earlier visits. A single resource, fetched by visit id, feeds
 * all of it and is refreshed while the panel is open. After a message is sent, the parent is told
 * and the view moves on to the conversation that came of it.
 */
import { MessageSquare } from 'lucide-react';
import type { VisitAnswer, WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { labelOf } from '#core/administration/label-maps.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { countryName, formatWorkDateTime } from '#rules/texts/formats.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportResource } from '#support/live/use-support-resource.ts';
import { useVisitorRefresh } from '#support/live/use-visitor-refresh.ts';
import { formatClockTime } from '#support/model/support-formats.ts';
import { DrawerSection } from '#support/parts/drawer-section.tsx';
import { SupportResourceView } from '#support/parts/support-states.tsx';
import { TwoLines } from '#support/parts/text-parts.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import {
  DEVICE_TEXTS,
  formatVisitClock,
  shortAddress,
  visitLabel,
  webAddress,
} from './visitor-formats.ts';
import { VisitorMessageForm } from './visitor-message-form.tsx';
import { Flag, VisitClock, VisitorState } from './visitor-parts.tsx';

/**
 * The refresh interval once the visitor is gone, when little is left to change.
 */
const AFTER_LEAVING_MS = 60_000;

interface VisitorDrawerProps {
  visitId: string;
  onClose(): void;
  onChanged(): void;
}

export function VisitorDrawer({ visitId, onClose, onChanged }: VisitorDrawerProps) {
  const { s, language } = useSupportText();
  const api = useSupportApi();
  const { go } = useWorkspace();
  const { update } = useSupportPermissions();
  const resource = useSupportResource(() => api.visitors.get(visitId), [api, visitId]);
  // There is no data before the first answer. Both values are then undefined, which leaves the
  // panel with its general title and without the conversation button.
  const { visitor: shown, conversation } = resource.data ?? {};
  // Compared with `false` on purpose: before the first answer `online` is undefined, and that must
  // not count as having left. In that case, and while the visitor is online, the interval is left
  // to the hook.
  useVisitorRefresh(resource, true, {
    visitId,
    everyMs: shown?.online === false ? AFTER_LEAVING_MS : undefined,
  });

  const openConversation = (id: string) => go(`support/inbox/${id}`);
  // Stays undefined until the visitor is loaded. After that it is the name, else the country, else
  // the text for an unknown country, so the heading is not blank.
  const title = shown && (
    <span className="sup-visitor">
      <Flag country={shown.country} />
      <bdi>{shown.name || (countryName(shown.country, language) ?? s('viUnknownCountry'))}</bdi>
    </span>
  );
  // The clock gets the time of the first page as its start only if the visitor brings no
  // `startedAt`, because the spread comes second and wins. This relies on `pages` being ordered
  // from oldest to newest, as the history below does too.
  return (
    <Drawer
      size="lg"
      label={s('viVisitor')}
      eyebrow={s('viVisitor')}
      title={title ?? s('viNav')}
      closeLabel={s('close')}
      onClose={onClose}
      actions={
        conversation && (
          <SecondaryButton
            size="sm"
            icon={<MessageSquare />}
            onClick={() => openConversation(conversation.id)}
          >
            {s('openConversation')}
          </SecondaryButton>
        )
      }
    >
      <SupportResourceView resource={resource}>
        {({ visitor, pages, previous }) => (
          <div className="sup-stack">
            <p className="sup-line">
              <b>
                <VisitClock visitor={{ startedAt: pages[0]?.at, ...visitor }} />
              </b>
              <VisitorState visitor={visitor} />
              <span className="app-note">{visitLabel(visitor, s)}</span>
            </p>
            {update && (
              <VisitorMessageForm
                visitor={visitor}
                onStale={() => resource.reload()}
                onSent={(conversationId) => {
                  // The parent is told first, since the next call leads away from this page.
                  onChanged();
                  openConversation(conversationId);
                }}
              />
            )}
            <VisitorFacts visitor={visitor} />
            <VisitHistory pages={pages} previous={previous} />
          </div>
        )}
      </SupportResourceView>
    </Drawer>
  );
}

function VisitorFacts({ visitor }: { visitor: WebsiteVisitor }) {
  const { s, language } = useSupportText();
  const { pageUrl, pageTitle, ip, referrer } = visitor;
  // Null for anything but http and https, so an address with another scheme is shown as plain text
  // and cannot be clicked. The text is the full address in both cases, unlike the short form in
  // the table.
  const url = webAddress(pageUrl);
  const address = url ? (
    <a href={url.href} target="_blank" rel="noopener noreferrer nofollow">
      {pageUrl}
    </a>
  ) : (
    pageUrl
  );
  const facts = [
    { label: s('viPage'), value: pageUrl && <TwoLines first={pageTitle} second={address} /> },
    {
      label: s('viCountry'),
      value: countryName(visitor.country, language) ?? s('viUnknownCountry'),
    },
    { label: s('viIp'), value: ip && <bdi>{ip}</bdi> },
    { label: s('viDevice'), value: labelOf(s, DEVICE_TEXTS, visitor.device) },
    { label: s('viFrom'), value: referrer && <bdi>{referrer}</bdi> },
    { label: s('viLanguage'), value: visitor.language },
    { label: s('ch_web'), value: <bdi>{visitor.widget.name}</bdi> },
  ];
  // A fact without a value loses its whole row: a null `ip` makes the value null, and the label
  // goes with it. Country and site remain, the former through its fallback text and the latter
  // because an element counts as a value.
  return <KeyValueList items={facts.filter(({ value }) => value)} />;
}

/**
 * Puts the newest page first. `toReversed` returns a copy, which matters because the array belongs
 * to the loaded resource, and the start of the visit is read from its first entry. The same page
 * can be opened twice, so its address would not do as a key. In earlier visits `pages` is a
 * number, not a list, hence the new name `n`; with no earlier visits the section is left out.
 */
function VisitHistory({ pages, previous }: Pick<VisitAnswer, 'pages' | 'previous'>) {
  const { s, language } = useSupportText();
  return (
    <>
      <DrawerSection title={s('viPagesTitle')}>
        <ol className="sup-visit-list">
          {pages.toReversed().map(({ url, title, at }, index) => (
            <li key={index}>
              <TwoLines
                first={title || shortAddress(url) || url}
                second={shortAddress(url) || url}
              />
              <time className="app-note" dateTime={at}>
                {formatClockTime(at, language)}
              </time>
            </li>
          ))}
        </ol>
      </DrawerSection>
      {previous.length > 0 && (
        <DrawerSection title={s('viEarlier')}>
          <ol className="sup-visit-list">
            {previous.map(({ id, startedAt, pages: n, referrer, seconds }) => (
              <li key={id}>
                <TwoLines
                  first={formatWorkDateTime(startedAt, language)}
                  second={
                    <>
                      {s('viPages', { n })}
                      {referrer && (
                        <>
                          {' '}
                          · <bdi>{referrer}</bdi>
                        </>
                      )}
                    </>
                  }
                />
                <span className="app-note" dir="ltr">
                  {formatVisitClock(seconds)}
                </span>
              </li>
            ))}
          </ol>
        </DrawerSection>
      )}
    </>
  );
}
