/*
 * Turns a client's rhythm into a list of alerts and four figures: last purchase, usual interval,
 * expected next purchase and weekly spending. The judgement lies in the rhythm passed in; this
 * code maps its alert kinds and icon names to styles and components and supplies texts for values
 * that aren't known.
 */
import {
  CalendarClock,
  CircleCheck,
  CircleX,
  type LucideIcon,
  Star,
  TrendingDown,
  TrendingUp,
  TriangleAlert,
} from 'lucide-react';
import type { AlertKind, ClientAlert, ClientRhythm } from './clientRhythm';
import { NEVER } from './clientRhythm';
import styles from './InteligenciaClientes.module.css';
import { formatLongDate, formatPesos, formatShortDate } from './intelligenceFormats';

/**
 * Typing the keys by the alert's own field makes the compiler demand an entry for each icon name,
 * so a new one can't be left without a picture.
 */
const ICONS: Record<ClientAlert['icon'], LucideIcon> = {
  inactive: CircleX,
  warning: TriangleAlert,
  calendar: CalendarClock,
  rising: TrendingUp,
  falling: TrendingDown,
  star: Star,
};

/**
 * The values may be undefined because style sheet lookups can be; React then leaves the class
 * attribute out.
 */
const TONES: Record<AlertKind, string | undefined> = {
  danger: styles.danger,
  warning: styles.warning,
  info: styles.info,
  success: styles.success,
};

export interface RhythmSectionProps {
  rhythm: ClientRhythm;
  lastPurchase: string | undefined;
}

/** What needs attention, and when the client should buy again. */
export function RhythmSection({ rhythm, lastPurchase }: RhythmSectionProps) {
  const { alertas, diasSinCompra, frecuenciaPromedio, proximaCompra, comprasSem } = rhythm;
  // From `NEVER` upwards the day count isn't a real number of days, so its hint is blank and gets
  // no element. An interval of 0 reads "cada - dias".
  const cards = [
    [
      'Ultima Compra',
      lastPurchase ? formatLongDate(lastPurchase) : 'Nunca',
      diasSinCompra < NEVER ? `hace ${diasSinCompra} dias` : '',
    ],
    ['Frecuencia', `cada ${frecuenciaPromedio || '-'} dias`, 'promedio historico'],
    [
      'Proxima Compra Est.',
      proximaCompra ? formatShortDate(proximaCompra) : 'N/A',
      'basado en frecuencia',
    ],
    ['Compras/Semana', formatPesos(comprasSem), 'ultimas 4 semanas'],
  ];
  // Alerts are keyed by their text, so no two in a list may read alike. An empty list gets one
  // success entry instead.
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">Alertas y predicción</h2>
      </header>
      <div className="card-content layout-stack-lg">
        <ul className={styles.alerts}>
          {alertas.map(({ kind, icon, text }) => (
            <Alert key={text} Icon={ICONS[icon]} tone={TONES[kind]} text={text} />
          ))}
          {alertas.length ? null : (
            <Alert Icon={CircleCheck} tone={styles.success} text="Cliente activo - Sin alertas" />
          )}
        </ul>
        <dl className={styles.predictions}>
          {cards.map(([label, value, hint]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
              {hint ? <dd>{hint}</dd> : null}
            </div>
          ))}
        </dl>
      </div>
    </section>
  );
}

interface AlertProps {
  Icon: LucideIcon;
  tone: string | undefined;
  text: string;
}

function Alert({ Icon, tone, text }: AlertProps) {
  return (
    <li className={tone}>
      <Icon aria-hidden="true" />
      {text}
    </li>
  );
}
