/*
 * Sums up a list of performance entries in three coloured tiles. The figures are counted anew from
 * the entries on each render, so they follow whatever list the parent passes.
 */
import { Award, Binoculars, Sprout } from 'lucide-react';
import type { DesempenoLog, PerformanceLogType } from '../performanceLogRecord';
import { TONES, toneOfColor } from '../tones';
import styles from './Performance.module.css';

export function PerformanceFigures({ entries }: { entries: readonly DesempenoLog[] }) {
  // Counts the entries whose type is any of those given.
  const count = (...types: PerformanceLogType[]) =>
    entries.filter(({ type }) => types.includes(type)).length;
  // The first figure is the whole list, whatever the type, so the other two are parts of it and
  // needn't add up to it. Warnings are counted together with improvements: two "MEJORA" and one
  // "ADVERTENCIA" give 3.
  const tiles = [
    {
      title: 'OBSERVACIONES',
      figure: entries.length,
      caption: 'Registros en bitácora',
      Icon: Binoculars,
      tone: TONES.blue,
    },
    {
      title: 'RECONOCIMIENTOS',
      figure: count('RECONOCIMIENTO'),
      caption: 'Logros destacados',
      Icon: Award,
      tone: TONES.green,
    },
    {
      title: 'OPORTUNIDADES MEJORA',
      figure: count('MEJORA', 'ADVERTENCIA'),
      caption: 'Puntos a trabajar',
      Icon: Sprout,
      tone: toneOfColor('#7c3aed'),
    },
  ];
  return (
    <div className={styles.tiles}>
      {tiles.map(({ title, figure, caption, Icon, tone }) => (
        <article key={title} style={{ background: tone.background, color: tone.text }}>
          <b>{title}</b>
          <Icon aria-hidden="true" />
          <strong>{figure}</strong>
          <small>{caption}</small>
        </article>
      ))}
    </div>
  );
}
