/** A door as floor plans draw it: the sign of a place that is still empty. */
export function DoorIcon() {
  return (
    <svg className="vk-door-icon" viewBox="0 0 24 24" fill="none" aria-hidden="true">
      <path d="M4 4h16A16 16 0 0 1 4 20" stroke="var(--app-subtle)" strokeWidth="1.25" />
      <path d="M4 3.4v17.2" stroke="var(--app-primary-text)" strokeWidth="2.6" />
    </svg>
  );
}
