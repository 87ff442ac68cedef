import styles from './Picker.module.css';

/** Classes that bring a whole button look with them. */
const WHOLE_LOOKS = ['seg-nav-btn', 'btn'];

/** Classes of a picker's button; its own look gives way to a tab's or a tool's. */
export function pickerButtonClass(given = '', active = false): string {
  const names = given.split(/\s+/).filter(Boolean);
  const hasLook = names.some((name) => WHOLE_LOOKS.includes(name));
  if (!hasLook && styles.button) names.unshift(styles.button);
  if (active) names.push((hasLook ? 'active' : styles.active) ?? 'active');
  return names.join(' ');
}
