/*
 * Shows the forecast of one product as a list of alerts above a row of figure cards. It calculates
 * no forecast itself: the alerts come ready worded and in order, and the figures are only given
 * units and notes. An alert's kind picks its CSS class and its icon name picks the component.
 */
import {
  BellRing,
  CircleCheck,
  CircleX,
  type LucideIcon,
  Moon,
  ShoppingBag,
  TrendingDown,
  TrendingUp,
  TriangleAlert,
} from 'lucide-react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import { formatDay } from '@/core/formatting/dateFormats';
import { type Figure, FigureCards } from '@/intelligence/shared/FigureCards';
import { Section } from '@/intelligence/shared/Section';
import {
  ENDLESS_DAYS,
  type ProductAlert,
  type ProductForecast,
  URGENT_DAYS,
} from './productForecast';

/**
 * Typed over the alert's own union, so a new icon name there doesn't compile until it has a
 * component here.
 */
const ICONS: Readonly<Record<ProductAlert['i'], LucideIcon>> = {
  XCircle: CircleX,
  Alert: TriangleAlert,
  ShoppingBag,
  TrendUp: TrendingUp,
  TrendDown: TrendingDown,
  Moon,
};

/**
 * Endless stock shows as "∞", and a null date falls back to "N/A". Negative days also count as
 * urgent and get the falling tone. The purchase card appears only when there is something to buy.
 */
function predictionsOf({
  vSem,
  vDia,
  dias,
  fechaAg,
  reorden,
  sugerido,
}: ProductForecast): Figure[] {
  return [
    { label: 'Velocidad', value: `${vSem} uds/sem`, note: `${vDia} uds/dia` },
    {
      label: 'Se Agota En',
      value: dias === ENDLESS_DAYS ? '∞' : `~${dias} dias`,
      note: formatDay(fechaAg, 'named') || 'N/A',
      tone: dias <= URGENT_DAYS ? 'falling' : undefined,
    },
    { label: 'Pto Reorden', value: `${reorden} uds`, note: '4 sem cobertura' },
    ...(sugerido > 0 ? [{ label: 'Comprar', value: `${sugerido} uds`, note: 'sugerido' }] : []),
  ];
}

export function ForecastPanel({ forecast }: { forecast: ProductForecast }) {
  return (
    <Section title="Alertas y predicción" icon={<BellRing aria-hidden="true" />}>
      <div className="card-content layout-stack-lg">
        <ul className={look.alerts}>
          {forecast.alertas.map(({ t, m, i }) => {
            // Held in a capitalised variable because JSX would read a lower-case tag as an HTML
            // element.
            const Icon = ICONS[i];
            return (
              <li key={m} className={look[t]}>
                <Icon aria-hidden="true" />
                {m}
              </li>
            );
          })}
          {forecast.alertas.length ? null : (
            <li className={look.success}>
              <CircleCheck aria-hidden="true" />
              Todo en orden
            </li>
          )}
        </ul>
        <FigureCards figures={predictionsOf(forecast)} isBare />
      </div>
    </Section>
  );
}
