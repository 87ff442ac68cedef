/*
 * Splits a stored text at "|||" and shows the first part as the card's large value, with the
 * second part and an icon beneath.
 */
import type { ReactNode } from 'react';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { ValueText } from '@/kpi/engine/card/ValueText';

export function LatestEventText({ text, icon }: { text: string; icon: ReactNode }) {
  const [event = '', source] = text.split('|||');
  // Only a missing separator ends here: "Pago|||" has an empty source, which is still a string and
  // keeps the two-part layout.
  if (source === undefined) return <p>{text}</p>;
  return (
    <>
      <ValueText text={event} className={shared.eventText} />
      <p className={`${shared.eventSource} ${shared.accentWord}`}>
        {icon}
        {source}
      </p>
    </>
  );
}
