/*
 * Shows the logo of a brand, else its name, else the product's own mark.
 */
import { Signature } from 'lucide-react';
import type { SignBrand } from '#contracts/sign/sign.ts';
import './sign-kit.css';

export function SignBrandMark({ brand }: { brand?: SignBrand | null }) {
  // Without a brand name the alt text is empty, which marks the image as decorative for screen
  // readers.
  if (brand?.logoUrl) {
    return (
      <img
        className="sign-brand-logo"
        src={brand.logoUrl}
        alt={brand.name ?? ''}
        referrerPolicy="no-referrer"
      />
    );
  }
  if (brand?.name) return <bdi className="sign-brand">{brand.name}</bdi>;
  return (
    <bdi className="sign-brand" dir="ltr">
      <Signature />
      <span>
        Velkari <b>Sign</b>
      </span>
    </bdi>
  );
}
