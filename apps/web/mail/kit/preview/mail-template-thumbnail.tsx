/*
 * Draws small pictures of mail designs, for stored templates and for ready-made ones. Both kinds
 * create the box's ref, wait until `useIsNear` sees the box close to the viewport, and only then
 * ask the service for HTML. `Thumbnail` attaches that ref and shows the result in an inert iframe,
 * shrunk by `useScale` to the width of the box.
 */
import { Mail } from 'lucide-react';
import { type RefObject, useEffect, useRef, useState } from 'react';
import type { DesignCalls } from '#contracts/mail/design/design-calls.ts';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { type Resource, useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useTemplatePreview } from './design-preview.ts';
import './preview.css';

/** Designs are this wide unless they say otherwise. */
const DESIGN_WIDTH = 600;
/**
 * Widens the viewport for the observer, so loading starts up to 200 pixels before a box comes into
 * view.
 */
const LOADS_WITHIN = '200px';

interface MailTemplateThumbnailProps {
  organizationId: string;
  templateId: string;
  title: string;
}

/** A small picture of a template, drawn only once somebody scrolls near it. */
export function MailTemplateThumbnail({
  organizationId,
  templateId,
  title,
}: MailTemplateThumbnailProps) {
  const box = useRef<HTMLDivElement>(null);
  const shown = { templateId: useIsNear(box) ? templateId : null };
  return <Thumbnail box={box} title={title} {...useTemplatePreview(organizationId, shown)} />;
}

interface GalleryThumbnailProps {
  organizationId: string;
  design: GalleryTemplate;
}

/** The same of a ready-made design. */
export function GalleryThumbnail({ organizationId, design }: GalleryThumbnailProps) {
  const { key, name } = design;
  const lang = useLanguage();
  const box = useRef<HTMLDivElement>(null);
  const isNear = useIsNear(box);
  // Until the box is near, this resolves to null without a call. `isNear` is among the
  // dependencies, so the change to true starts the real request.
  const picture = useResource(async () => {
    const preview = productApi.calls<DesignCalls>(organizationId);
    return isNear
      ? preview('GET mail/templates/gallery/:key/preview')(key, { lang, device: 'desktop' })
      : null;
  }, [organizationId, key, lang, isNear]);
  return <Thumbnail box={box} title={name[lang]} {...picture} />;
}

interface ThumbnailProps extends Pick<Resource<{ html: string } | null>, 'data' | 'state'> {
  box: RefObject<HTMLDivElement | null>;
  title: string;
}

/**
 * The box is drawn with or without HTML, because the observers attach to it before any has
 * arrived. It carries the title as its label, so the iframe inside is hidden from assistive
 * technology and left out of the tab order.
 */
function Thumbnail({ box, title, data, state }: ThumbnailProps) {
  const scale = useScale(box);
  const html = data?.html;
  return (
    <div ref={box} className="mail-thumbnail" role="img" aria-label={title}>
      {html && (
        <iframe
          sandbox=""
          referrerPolicy="no-referrer"
          srcDoc={html}
          title={title}
          tabIndex={-1}
          aria-hidden="true"
          scrolling="no"
          style={{ width: DESIGN_WIDTH, transform: `scale(${scale})` }}
        />
      )}
      {!html && (isFailed(state) || html === '' ? <Mail /> : <span className="app-skeleton" />)}
    </div>
  );
}

/**
 * A state of 'ready' is no failure even when the data is null, so a box that has not been near yet
 * keeps its skeleton. An empty string of HTML shows the mail icon instead, like a failure.
 */
function isFailed(state: string): boolean {
  return state !== 'loading' && state !== 'ready';
}

function useIsNear(box: RefObject<HTMLElement | null>): boolean {
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    // Once near, always near: the effect ends here without a new observer, so scrolling away
    // neither drops the picture nor asks for it again.
    if (isNear || !box.current) return;
    const watch = (entries: IntersectionObserverEntry[]) =>
      setIsNear(entries.some(({ isIntersecting }) => isIntersecting));
    const observer = new IntersectionObserver(watch, { rootMargin: LOADS_WITHIN });
    observer.observe(box.current);
    return () => observer.disconnect();
  }, [box, isNear]);
  return isNear;
}

function useScale(box: RefObject<HTMLElement | null>): number {
  // Stands until the first measurement arrives.
  const [scale, setScale] = useState(0.5);
  useEffect(() => {
    if (!box.current) return;
    const observer = new ResizeObserver(([entry]) => {
      const width = entry?.contentRect.width;
      // A box 300 pixels wide gives 300 / 600 = 0.5. A width of zero, as of a box that is not
      // displayed, is passed over and the last scale stays.
      if (width) setScale(width / DESIGN_WIDTH);
    });
    observer.observe(box.current);
    return () => observer.disconnect();
  }, [box]);
  return scale;
}
