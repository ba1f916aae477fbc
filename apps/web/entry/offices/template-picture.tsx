import { useState } from 'react';
import type { TemplateOffer } from '#contracts/office/worlds.ts';
import { cardImageOf } from './template-rules.ts';
import './template-picture.css';

interface TemplatePictureProps {
  template: TemplateOffer;
  placeholder: string;
}

/** The card's small picture; the large one steps in when that is missing. */
export function TemplatePicture({ template, placeholder }: TemplatePictureProps) {
  const [hasFailed, setHasFailed] = useState(false);
  const source = hasFailed ? template.preview : cardImageOf(template);
  if (!source) return <span className="app-template-picture">{placeholder}</span>;
  return (
    <img
      className="app-template-picture"
      src={source}
      alt=""
      loading="lazy"
      onError={() => setHasFailed(true)}
    />
  );
}

export function TemplatePreview({ template, name }: { template?: TemplateOffer; name: string }) {
  if (!template?.preview) return null;
  return <img className="app-template-picture is-large" src={template.preview} alt={name} />;
}
