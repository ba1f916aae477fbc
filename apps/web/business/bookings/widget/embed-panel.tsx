/*
 * Builds the link, script and iframe that a company can copy to offer its bookings elsewhere. The
 * choices start from the saved settings and live in local state; on each render the functions of
 * embed-rules turn them into text again, so what is shown always matches what is chosen. A closing
 * note tells whether the widget can appear at all with the settings as saved.
 */
import { useState } from 'react';
import { useBookingsText } from '#business/bookings/booking-texts.ts';
import {
  ColorField,
  PageLanguageField,
  typeOptions,
} from '#business/bookings/parts/booking-fields.tsx';
import { CopyButton, LinkRow, useCopied } from '#business/bookings/parts/link-row.tsx';
import type { BookingsOverview } from '#contracts/bookings/booking-forms.ts';
import { WIDGET_LAYOUTS } from '#contracts/bookings/bookings.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import {
  bookingPageLink,
  companySlugFromPageUrl,
  embedFrameSnippet,
  widgetScriptSnippet,
} from './embed-rules.ts';

/** Its choices only shape the link and the snippets; none of them is saved. */
export function BookingEmbedPanel({ overview }: { overview: BookingsOverview }) {
  const { b } = useBookingsText();
  const { settings, publicPageUrl } = overview;
  const [typeId, setTypeId] = useState('');
  // The settings only give the starting values of this state. When a newer overview arrives while
  // the panel stays mounted, the language, layout and color chosen here are kept.
  const [language, setLanguage] = useState(settings.defaultLocale);
  const [layout, setLayout] = useState(settings.widgetLayout);
  const [color, setColor] = useState(settings.accentColor);
  const [label, setLabel] = useState('');
  const published = overview.types.filter(({ status }) => status === 'published');
  // Looked up among the published types on each render. If the chosen one is no longer published,
  // this is undefined, and the link and both snippets fall back to the page for all services.
  const type = published.find(({ id }) => id === typeId);
  const address = type?.publicUrl ?? publicPageUrl;
  const link = bookingPageLink(address, language);
  // The company slug is read from the company's page address even when a single type is chosen;
  // the type goes in by its own slug. The label is passed for every layout, since
  // widgetScriptSnippet writes it for button only. A typed label therefore survives a switch to
  // another layout and back.
  const script = widgetScriptSnippet({
    script: settings.embed.script,
    companySlug: companySlugFromPageUrl(publicPageUrl),
    typeSlug: type?.slug ?? '',
    layout,
    language,
    color,
    label,
  });
  return (
    <Card title={b('embedTitle')}>
      <div className="bk-stack">
        <div className="app-field">
          <span>{b('bookingLink')}</span>
          <LinkRow label={b('bookingLink')} link={link} openLabel={b('openPage')}>
            <SnippetCopyButton value={link} what={b('bookingLink')} />
          </LinkRow>
          {!settings.pageEnabled && <small className="app-note">{b('pageOffNote')}</small>}
        </div>
        <div className="bk-fields">
          <Field label={b('embedService')}>
            <Select
              label={b('embedService')}
              placeholder={b('allServices')}
              options={typeOptions(published)}
              value={typeId}
              onChange={setTypeId}
            />
          </Field>
          <PageLanguageField label={b('embedLanguage')} value={language} onChange={setLanguage} />
          <ColorField label={b('accentColor')} value={color} onChange={setColor} />
        </div>
        <div>
          <SegmentedControl
            label={b('widgetLayout')}
            items={WIDGET_LAYOUTS.map((value) => ({ value, label: b(`layout_${value}`) }))}
            value={layout}
            onChange={setLayout}
          />
        </div>
        {layout === 'button' && (
          <Field label={b('buttonLabel')} hint={b('buttonLabelHint')}>
            <TextInput maxLength={60} value={label} onChange={setLabel} />
          </Field>
        )}
        <EmbedSnippetBox label={b('scriptSnippet')} value={script} />
        <EmbedSnippetBox
          label={b('iframeSnippet')}
          value={embedFrameSnippet(address, language, type?.name ?? b('embedFrameTitle'))}
        />
        <WidgetNote {...settings} />
      </div>
    </Card>
  );
}

function WidgetNote({ widgetEnabled, allowedDomains }: BookingsOverview['settings']) {
  const { b } = useBookingsText();
  // The widget needs both the switch and at least one allowed domain. When both are lacking, the
  // note names the switch first: off with no domains gives widgetOffNote, on with no domains gives
  // widgetNoDomainsNote.
  const shows = widgetEnabled && allowedDomains.length > 0;
  const hindrance = widgetEnabled ? 'widgetNoDomainsNote' : 'widgetOffNote';
  return (
    <Callout tone={shows ? 'info' : 'warning'}>
      {b(shows ? 'widgetDomainsNote' : hindrance, {
        domains: allowedDomains.join(', '),
      })}{' '}
      {b('noPreviewNote')}
    </Callout>
  );
}

function EmbedSnippetBox({ label, value }: { label: string; value: string }) {
  // Focusing the box selects the whole snippet, so it can also be copied by keyboard without the
  // button.
  return (
    <div className="bk-snippet">
      <Field label={label}>
        <textarea
          className="app-textarea"
          dir="ltr"
          rows={3}
          readOnly
          value={value}
          onFocus={(event) => event.target.select()}
        />
      </Field>
      <SnippetCopyButton value={value} what={label} />
    </div>
  );
}

function SnippetCopyButton(snippet: { value: string; what: string }) {
  // The hook is called here and not in the panel, so the link and the two snippets do not share
  // one clipboard object.
  const clipboard = useCopied();
  return <CopyButton {...snippet} clipboard={clipboard} />;
}
