/*
 * Defines the columns of the visitors' table. Each cell is rendered from its own visitor, while
 * the list as a whole only decides whether the site column is worth showing. A missing page,
 * referrer or conversation appears as a dash.
 */
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { labelOf } from '#core/administration/label-maps.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { countryName } from '#rules/texts/formats.ts';
import { TwoLines } from '#support/parts/text-parts.tsx';
import { useSupportText } from '#support/support-texts.ts';
import { DEVICE_TEXTS, shortAddress, visitLabel } from './visitor-formats.ts';
import { Flag, VisitClock, VisitorState } from './visitor-parts.tsx';

export function useVisitorColumns(
  visitors: readonly WebsiteVisitor[],
): TableColumn<WebsiteVisitor>[] {
  const { s } = useSupportText();
  // Counts distinct widgets, not visitors: three visitors on widgets a, a and b give 2 and show
  // the site column, while a, a and a give 1 and hide it. An empty list hides it too.
  const hasSeveralSites = new Set(visitors.map(({ widget }) => widget.id)).size > 1;
  const columns: TableColumn<WebsiteVisitor>[] = [
    {
      key: 'visitor',
      label: s('viVisitor'),
      className: 'app-td-title',
      render: (visitor) => <Who visitor={visitor} />,
    },
    {
      key: 'page',
      label: s('viPage'),
      render: ({ pageUrl, pageTitle }) =>
        pageUrl ? (
          <TwoLines first={pageTitle || shortAddress(pageUrl)} second={shortAddress(pageUrl)} />
        ) : (
          '—'
        ),
    },
    {
      key: 'time',
      label: s('viTime'),
      className: 'sup-nowrap',
      // The clock advances by itself while the visit runs, so the table needs no new data for the
      // time to move on.
      render: (visitor) => (
        <TwoLines
          first={<VisitClock visitor={visitor} />}
          second={s('viPages', { n: visitor.pageCount })}
        />
      ),
    },
    {
      key: 'state',
      label: s('colStatus'),
      render: (visitor) => <VisitorState visitor={visitor} />,
    },
    {
      key: 'device',
      label: s('viDevice'),
      className: 'sup-visit-device',
      render: ({ device, ip }) => <TwoLines first={labelOf(s, DEVICE_TEXTS, device)} second={ip} />,
    },
    {
      key: 'from',
      label: s('viFrom'),
      className: 'app-td-muted sup-wide-column',
      // The short form is empty for a referrer that is no web address, and then the raw text is
      // shown. `bdi` keeps its direction from disturbing right-to-left text around it.
      render: ({ referrer }) => (referrer ? <bdi>{shortAddress(referrer) || referrer}</bdi> : '—'),
    },
    { key: 'site', label: s('ch_web'), render: ({ widget }) => <bdi>{widget.name}</bdi> },
    {
      key: 'chat',
      label: s('viConversation'),
      className: 'sup-wide-column',
      render: ({ conversationId }) =>
        conversationId ? <Chip tone="primary">{s('viHasConversation')}</Chip> : '—',
    },
  ];
  // The site column is defined in its place and taken out afterwards, which keeps the order of the
  // others in one list.
  return columns.filter(({ key }) => key !== 'site' || hasSeveralSites);
}

/**
 * A named visitor shows the name above the country and visit. Without a name the country moves up
 * to the first line and the visit stands alone below it, so the country is not repeated.
 */
function Who({ visitor }: { visitor: WebsiteVisitor }) {
  const { s, language } = useSupportText();
  // The fallback matters because this text can be the only thing in the first line.
  const country = countryName(visitor.country, language) ?? s('viUnknownCountry');
  const visit = visitLabel(visitor, s);
  return (
    <span className="sup-visitor">
      <Flag country={visitor.country} />
      <TwoLines
        first={visitor.name || country}
        second={visitor.name ? `${country} · ${visit}` : visit}
      />
    </span>
  );
}
