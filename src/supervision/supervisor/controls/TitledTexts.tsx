/*
 * Renders titled texts as a description list, and nothing at all when no text is filled.
 */
import type { ReactNode } from 'react';
import styles from './supervisorControls.module.css';

export type TitledText = readonly [title: string, text: ReactNode, titleColor?: string];

/** Those of the texts that are filled, with their line breaks. */
export function TitledTexts({
  texts,
  className = '',
}: {
  texts: readonly TitledText[];
  className?: string;
}) {
  // Goes by truthiness, so a text of 0 is dropped too. The title becomes the key, so titles must
  // differ within one list.
  const filled = texts.filter(([, text]) => text);
  if (filled.length === 0) return null;
  return (
    <dl className={`${styles.texts} ${className}`}>
      {filled.map(([title, text, color]) => (
        <div key={title}>
          <dt style={{ color }}>{title}</dt>
          <dd>{text}</dd>
        </div>
      ))}
    </dl>
  );
}
