/*
 * Draws the start board: quick buttons above larger tool cards, each of which reports its view key
 * through onOpen. It keeps no state and leaves navigation to the caller. Icons and colours come
 * from SUPERVISOR_LOOKS; the cards take their titles from SUPERVISOR_VIEWS, while the quick
 * buttons carry labels of their own.
 */
import { SUPERVISOR_LOOKS } from '../controls/supervisorLooks';
import styles from './SupervisorHome.module.css';
import { SUPERVISOR_VIEWS, type SupervisorView } from './supervisorViews';

const { CRM, CLOCK, STATUS, OFERTAS, GESTION, PDV, COACHING } = SUPERVISOR_LOOKS;

/**
 * A color after the spread overrides that of the look, so Actividad is #16a34a here while its
 * view's header keeps the #0891b2 of CLOCK. The const assertion keeps each view a literal; as a
 * plain string it could not be passed to onOpen.
 */
const QUICK_BUTTONS = [
  { view: 'CRM', label: 'CRM', ...CRM },
  { view: 'ACTIVIDAD_RECIENTE', label: 'Actividad', ...CLOCK, color: '#16a34a' },
  { view: 'ESTADO_ACTUAL', label: 'Estado', ...STATUS, color: '#4f46e5' },
  { view: 'OFERTAS', label: 'Ofertas', ...OFERTAS },
] as const;

const TOOLS = [
  {
    view: 'INTERVENCION',
    ...GESTION,
    action: 'Abrir',
    text: 'Herramienta central del supervisor: hallazgos, bloqueos, compromisos, seguimientos y acciones correctivas.',
  },
  {
    view: 'AUDITORIA_PDV',
    ...PDV,
    action: 'Iniciar',
    text: 'Validar exhibición, precios, material POP, presencia de marca y condiciones de ejecución en cliente.',
  },
  {
    view: 'COACHING',
    ...COACHING,
    action: 'Iniciar',
    text: 'Acompañar al vendedor en campo y evaluar proceso de venta, argumentación, objeciones y cierre comercial.',
  },
] as const;

export function SupervisorBoard({ onOpen }: { onOpen(view: SupervisorView): void }) {
  return (
    <>
      <div className={styles.quick}>
        {QUICK_BUTTONS.map(({ view, label, Icon, color }) => (
          <button key={view} type="button" className="dashboard-btn" onClick={() => onOpen(view)}>
            <Icon aria-hidden="true" style={{ color }} />
            {label}
          </button>
        ))}
      </div>
      <div className={styles.tools}>
        {TOOLS.map(({ view, Icon, color, action, text }) => (
          <button
            key={view}
            type="button"
            className={`card card-content ${styles.tool}`}
            style={{ '--tone': color }}
            onClick={() => onOpen(view)}
          >
            <Icon aria-hidden="true" />
            <strong>{SUPERVISOR_VIEWS[view]}</strong>
            <b>{action}</b>
            <span>{text}</span>
          </button>
        ))}
      </div>
    </>
  );
}
