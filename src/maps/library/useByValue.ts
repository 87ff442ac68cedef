import { useState } from 'react';

/** The same object for as long as the given one reads the same as JSON. */
export function useByValue<T>(value: T): T {
  const text = JSON.stringify(value);
  const [kept, keep] = useState({ text, value });
  if (kept.text === text) return kept.value;
  keep({ text, value });
  return value;
}
