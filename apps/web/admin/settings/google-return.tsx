/*
 * Leads the user to Google and back to the settings, either to sign in afresh or to connect a
 * Google account. Both ways name the page to return to as `next`, but connecting asks for a 'link'
 * address that also carries the organization.
 */
import { useAction } from '#core/async/use-action.ts';
import { openLinkInDesktop } from '#core/desktop/desktop-links.ts';
import { startGoogleSignIn } from '#core/entry/google-button.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { Button, type ButtonProps } from '#core/kit/overlay/buttons.tsx';
import { productApi } from '#core/service/product-api.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';

/**
 * With the section 'access' the path ends in '/settings?section=access'; without one it ends in
 * '/settings'.
 */
function settingsPath(organizationId: string, section?: string): string {
  return `${companyHomePath(organizationId)}/settings${section ? `?section=${section}` : ''}`;
}

/** Proves who is there by a fresh sign-in, and comes back to the section. */
export function ContinueWithGoogle({
  section,
  ...look
}: { section?: string } & Pick<ButtonProps, 'variant' | 'size'>) {
  const { t } = useText();
  const next = settingsPath(useWorkspace().organizationId, section);
  const { run, error } = useAction();
  return (
    <>
      <Button
        {...look}
        onClick={() => run(() => startGoogleSignIn({ intent: 'signin', params: { next } }))}
      >
        {t('continueWithGoogle')}
      </Button>
      <InlineError error={error} />
    </>
  );
}

/** The desktop application cannot leave for Google: it opens this page in the browser instead. */
export function linkGoogle(organizationId: string): void {
  // Returns to the access section, whose card reads the outcome from the address.
  const next = settingsPath(organizationId, 'access');
  // Has to come before the assignment: once the link has been opened in the browser, this window
  // must stay where it is.
  if (openLinkInDesktop(next)) return;
  location.assign(productApi.auth.googleStartUrl('link', { next, organizationId }));
}
