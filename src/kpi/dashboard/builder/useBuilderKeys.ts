import { useEffect, useEffectEvent } from 'react';

const HAS_ITS_OWN_ENTER =
  'textarea, button, input:is([type="color"], [type="date"], [type="datetime-local"])';

/** Escape cancels and Enter saves, unless an alert or a calendar above the builder has taken the key. */
export function useBuilderKeys(outcomes: { onSave(): void; onCancel(): void }): void {
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented) return;
    const { key, shiftKey, target } = event;
    if (key === 'Escape') {
      event.preventDefault();
      outcomes.onCancel();
    } else if (key === 'Enter' && !shiftKey) {
      if (!(target instanceof Element) || target.matches(HAS_ITS_OWN_ENTER)) return;
      event.preventDefault();
      outcomes.onSave();
    }
  });

  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}
