/** Joins the names that are there: `classNames('vk-btn', block && 'vk-btn-block', className)`. */
export function classNames(...names: (string | false | null | undefined)[]): string {
  return names.filter(Boolean).join(' ');
}
