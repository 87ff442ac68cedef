/*
 * Asks which kind of contact to create and reports the answer. It keeps no state: the caller opens
 * it through `open` and must close it after onChoose, since choosing doesn't call onClose. On a
 * narrow screen the question moves from the title of the modal into a header of its own with a
 * close button.
 */
import { UserRoundPlus } from 'lucide-react';
import { Modal } from '@/controls/Modal';
import { ViewIcon } from '@/controls/ViewIcon';
import { useIsMobile } from '@/core/viewport/viewportStore';
import styles from './ContactKindChooser.module.css';

/**
 * The answer decides the form later on: PROVIDER opens the short contact form, CLIENT the full
 * one.
 */
export type ContactKind = 'CLIENT' | 'PROVIDER';

export interface ContactKindChooserProps {
  open: boolean;
  onClose(): void;
  onChoose(kind: ContactKind): void;
}

const TITLE = '¿Qué deseas crear?';
const SUBTITLE = 'Selecciona el tipo de contacto';

/**
 * `as const` keeps each kind a literal, which is what lets it be passed to onChoose without a
 * cast.
 */
const KINDS = [
  {
    kind: 'CLIENT',
    icon: 'CLIENTES_LIST',
    name: 'Cliente',
    text: 'Registro comercial completo para ventas, rutas, visitas y facturación.',
  },
  {
    kind: 'PROVIDER',
    icon: 'GASTOS_GENERALES',
    name: 'Proveedor',
    text: 'Proveedor o beneficiario para facturas de compra y pagos.',
  },
] as const;

/** The question "¿Qué deseas crear?" before a new contact. */
export function ContactKindChooser({ open, onClose, onChoose }: ContactKindChooserProps) {
  // Title and subtitle go either to the modal or to the header below, never to both.
  const isNarrow = useIsMobile();
  return (
    <Modal
      open={open}
      onClose={onClose}
      title={isNarrow ? undefined : TITLE}
      subtitle={isNarrow ? undefined : SUBTITLE}
      maxWidth="620px"
    >
      {isNarrow && (
        <header className={styles.question}>
          <button type="button" className="icon-btn" aria-label="Cerrar" onClick={() => onClose()}>
            ✕
          </button>
          <span>
            <UserRoundPlus aria-hidden="true" />
          </span>
          <h2>{TITLE}</h2>
          <p>{SUBTITLE}</p>
        </header>
      )}
      <div className={styles.kinds}>
        {KINDS.map(({ kind, icon, name, text }) => (
          <button key={kind} type="button" onClick={() => onChoose(kind)}>
            <span>
              <ViewIcon name={icon} size={24} />
            </span>
            <b>{name}</b>
            <small>{text}</small>
          </button>
        ))}
      </div>
    </Modal>
  );
}
