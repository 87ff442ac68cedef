/*
 * Shows a fixed help text on setting up visit reasons, as a list of bold labels with an
 * explanation. It takes no props and reads neither the draft nor the rules, so the texts must be
 * adapted by hand when the fields or the classification change.
 */
import styles from './VisitReasonHelp.module.css';

/**
 * Pairs appear in this order. The label also serves as the React key, so two entries must not
 * share one.
 */
const ENTRIES: readonly [label: string, text: string][] = [
  [
    'Qué hace esta configuración:',
    'Con esta regla, la ficha KPI del cliente asigna el motivo según lo que el cliente hace en realidad.',
  ],
  [
    'Prioridad:',
    'Los motivos se revisan del número menor al mayor. Si dos reglas se cumplen, gana la del número menor.',
  ],
  [
    'Días sin compra mín. y máx.:',
    'El mínimo solo vale desde ese día en adelante. Con los dos defines un rango.',
  ],
  ['Compras 12 meses mín.:', 'Úsalo para clientes que compran con regularidad.'],
  ['Visitas sin pedido mín.:', 'Úsalo para hacer seguimiento y actuar antes de perder al cliente.'],
  [
    'Usar frecuencia del cliente:',
    'Compara los días sin compra con la frecuencia del cliente. Sirve para las visitas de rutina.',
  ],
  [
    'Color de fondo y color de texto:',
    'Son los colores del motivo en la ficha KPI. Elige dos que contrasten bien.',
  ],
  [
    'Ejemplo recomendado:',
    'VERIFICACIÓN: prioridad 1, desde 180 días. URGENTE: 2, desde 90 días y 3 compras. RECUPERACIÓN: 3, de 90 a 179 días. PREVENTIVA: 4, desde 2 visitas sin pedido. PROGRAMADA: 5, con la frecuencia del cliente.',
  ],
  ['Recomendación práctica:', 'Evita reglas casi iguales con la misma prioridad.'],
  [
    'Si creas un motivo nuevo:',
    'Dale al menos una prioridad y una condición clara. Sin condición no participa en la clasificación.',
  ],
];

/**
 * Opening and closing is up to the parent, which renders this inside the form, above the name
 * field.
 */
export function VisitReasonHelp() {
  // The explicit space after the bold label keeps it apart from its text.
  return (
    <section className={styles.help}>
      <h3>Cómo configurar correctamente un motivo de visita</h3>
      <ul>
        {ENTRIES.map(([label, text]) => (
          <li key={label}>
            <b>{label}</b> {text}
          </li>
        ))}
      </ul>
    </section>
  );
}
