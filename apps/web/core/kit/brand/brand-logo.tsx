/*
 * Shows the Velkari wordmark or, with `symbol`, the sign alone; the image cannot be dragged off
 * the page.
 */
import './brand-logo.css';

export function BrandLogo({ symbol = false }: { symbol?: boolean }) {
  return (
    <span className={`velkari-brand ${symbol ? 'brand-symbol' : 'brand-wordmark'}`}>
      <img
        src={symbol ? '/brand/velkari-symbol-256.webp' : '/brand/velkari-horizontal-520.webp'}
        alt="Velkari"
        draggable={false}
      />
    </span>
  );
}
