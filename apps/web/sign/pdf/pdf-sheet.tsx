import { type ComponentProps, type RefObject, useEffect, useRef, useState } from 'react';
import type { SignField } from '#contracts/sign/sign.ts';
import { classNames } from '#core/kit/styles/class-names.ts';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { cancelRender, isDrawnWhole, type PdfDocument, renderPdfPage } from './pdf.ts';
import './pdf-sheet.css';

const DRAWN_WITHIN = '800px';

interface PdfSheetProps extends ComponentProps<'div'> {
  /** Null while it loads: the page already has its size and its children. */
  pdf: PdfDocument | null;
  /** From 0. */
  index: number;
  /** Width to height. */
  aspect: number;
}

/**
 * One page, as wide as its place. Its children lie over it (`fieldBoxStyle`) and are always there;
 * the picture only while the page is near the screen, so that 500 pages cost no more than three.
 */
export function PdfSheet({
  pdf,
  index,
  aspect,
  className,
  style,
  children,
  ...rest
}: PdfSheetProps) {
  const paper = useRef<HTMLDivElement>(null);
  const width = useWidthWhenNear(paper);
  return (
    <div
      dir="ltr"
      className={classNames('sign-pdf-sheet', className)}
      style={{ aspectRatio: aspect, ...style }}
      {...rest}
    >
      <div ref={paper} className="sign-pdf-paper">
        {pdf && width > 0 && <PagePicture pdf={pdf} index={index} width={width} />}
      </div>
      {children}
    </div>
  );
}

/** From the left in every language: a document does not turn round with the interface. */
export function fieldBoxStyle({
  x,
  y,
  width,
  height,
}: Pick<SignField, 'x' | 'y' | 'width' | 'height'>) {
  const percent = (fraction: number) => `${fraction * 100}%`;
  return {
    position: 'absolute',
    left: percent(x),
    top: percent(y),
    width: percent(width),
    height: percent(height),
  } as const;
}

function PagePicture({ pdf, index, width }: { pdf: PdfDocument; index: number; width: number }) {
  const { s } = useSignText();
  const canvas = useRef<HTMLCanvasElement>(null);
  const [state, setState] = useState<'drawing' | 'drawn' | 'failed'>('drawing');

  useEffect(() => {
    const target = canvas.current;
    if (!target) return;
    const run = new AbortController();
    const draw = async () => {
      const page = await pdf.getPage(index + 1);
      if (run.signal.aborted) return;
      await renderPdfPage(page, target, width);
      if (!(await isDrawnWhole(pdf))) throw new Error('Parts of the page are missing.');
    };
    draw().then(
      () => run.signal.aborted || setState('drawn'),
      () => run.signal.aborted || setState('failed'),
    );
    return () => {
      run.abort();
      cancelRender(target);
    };
  }, [pdf, index, width]);

  return (
    <>
      <canvas
        ref={canvas}
        role="img"
        aria-label={s('pdfPage', { n: index + 1 })}
        data-state={state}
      />
      {state === 'failed' && (
        <p role="alert" dir="auto">
          {s('pdfPageFailed')}
        </p>
      )}
    </>
  );
}

/** 0 while the element is far from the screen. */
function useWidthWhenNear(element: RefObject<HTMLElement | null>): number {
  const [width, setWidth] = useState(0);
  useEffect(() => {
    const target = element.current;
    if (!target) return;
    const sizes = new ResizeObserver(() => setWidth(target.clientWidth));
    const follow = (entries: IntersectionObserverEntry[]) => {
      if (entries.at(-1)?.isIntersecting) return sizes.observe(target);
      sizes.disconnect();
      setWidth(0);
    };
    // The second margin is for pages inside a scrolling pane, which the first does not widen.
    const margins = { rootMargin: DRAWN_WITHIN, scrollMargin: DRAWN_WITHIN };
    const nearness = new IntersectionObserver(follow, margins);
    nearness.observe(target);
    return () => {
      nearness.disconnect();
      sizes.disconnect();
    };
  }, [element]);
  return width;
}
