/*
 * Draws one of the company's templates as a list item: a thumbnail, the name, a few facts, the
 * time of the last change and the actions. Thumbnail, name and edit button lead to the same editor
 * address, while duplicating and archiving are passed up to the parent with the whole template.
 */
import { useId } from 'react';
import { Link } from 'react-router';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { MailTemplateThumbnail } from '#mail/kit/preview/mail-template-thumbnail.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { useTemplateText } from '#mail/templates/template-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';

interface TemplateCardProps {
  template: MailTemplate;
  /**
   * Disables duplicating and archiving on each card while one action runs; the links to the editor
   * keep working.
   */
  busy: boolean;
  onDuplicate(template: MailTemplate): void;
  onArchive(template: MailTemplate): void;
}

export function TemplateCard({ template, busy, onDuplicate, onArchive }: TemplateCardProps) {
  const { t, language } = useTemplateText();
  const { organizationId } = useWorkspace();
  const may = useMay();
  const { id, name, kind, mode, category, updatedAt } = template;
  // Ties the buttons to the heading, so a screen reader says which template "Edit" or "Archive"
  // belongs to. A generated id stays unique however many cards are on the page.
  const nameId = useId();
  // The id is encoded so that a character such as '/' can't split it into two parts of the path.
  const editor = useMailPath()(`templates/${encodeURIComponent(id)}/edit`);
  // Joined with dots into one line, in this order: kind, way of editing, category. A mode other
  // than 'code' is shown as the builder.
  const facts = [
    t(`kind_${kind}`),
    t(mode === 'code' ? 'bModeCode' : 'bModeBuilder'),
    t(`category_${category}`),
  ];
  // The thumbnail's link is left out of the tab order and hidden from screen readers, so the same
  // target isn't met twice in a row. `dir="auto"` lets an Arabic name run right to left on an
  // English screen, and the other way round. Duplicating and archiving need separate rights, so a
  // reader may see one button without the other.
  return (
    <li className="app-card mail-template-card">
      {/* The name leads there too. */}
      <Link to={editor} tabIndex={-1} aria-hidden="true">
        <MailTemplateThumbnail organizationId={organizationId} templateId={id} title={name} />
      </Link>
      <h2 id={nameId}>
        <Link to={editor} dir="auto">
          {name}
        </Link>
      </h2>
      <p className="app-note">{facts.join(' · ')}</p>
      <p className="app-note">
        {t('updated')} {formatWorkDateTime(updatedAt, language)}
      </p>
      <div className="mail-template-actions">
        <Link className="vk-btn vk-btn-secondary vk-btn-sm" aria-describedby={nameId} to={editor}>
          {t('edit')}
        </Link>
        {may('marketing.create') && (
          <Button
            size="sm"
            aria-describedby={nameId}
            disabled={busy}
            onClick={() => onDuplicate(template)}
          >
            {t('duplicate')}
          </Button>
        )}
        {may('marketing.delete') && (
          <Button
            size="sm"
            variant="danger"
            aria-describedby={nameId}
            disabled={busy}
            onClick={() => onArchive(template)}
          >
            {t('archive')}
          </Button>
        )}
      </div>
    </li>
  );
}
