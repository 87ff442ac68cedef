/*
 * Turns an electronic invoice into a list of steps through trackInvoice and shows each with an
 * icon and a style chosen by its state. A button unfolds further details, and whether they are
 * open is the only state held here.
 */
import { CircleAlert, CircleCheck, CircleX, Clock, type LucideIcon } from 'lucide-react';
import { useState } from 'react';
import { type TrackingStep, trackInvoice } from '@/orders/admin-editor/electronicDocument';
import type { DocumentoElectronico } from '@/orders/card/electronicInvoice';
import styles from './InvoiceTracking.module.css';

/**
 * Being a Record over the step states, this stops compiling when a state is added without an icon.
 */
const SIGNS: Record<TrackingStep['state'], LucideIcon> = {
  pending: Clock,
  complete: CircleCheck,
  observed: CircleAlert,
  rejected: CircleX,
};

/** How far the electronic invoice has come, in place of the controls of an order that may still change. */
export function InvoiceTracking({ invoice }: { invoice: DocumentoElectronico }) {
  const [showsDetails, setShowsDetails] = useState(false);
  // The order of the steps matters: the details below show the first one's text as the DIAN
  // status.
  const steps = trackInvoice(invoice);
  return (
    <section className={`card ${styles.tracking}`} aria-label="Trazabilidad electrónica">
      <header>
        <div>
          <h2 className="card-title">Trazabilidad electrónica</h2>
          <p className="muted">Validación, envío y estado del documento</p>
        </div>
        <button
          className="btn small"
          type="button"
          aria-expanded={showsDetails}
          onClick={() => setShowsDetails(!showsDetails)}
        >
          {showsDetails ? 'Ocultar detalles' : 'Ver detalles'}
        </button>
      </header>
      <ol>
        {steps.map(({ name, detail, state }) => {
          // The capital letter is required, since JSX takes a lowercase name for an HTML element
          // instead of a component held in a variable.
          const Sign = SIGNS[state];
          return (
            <li key={name} className={styles[state]}>
              <Sign aria-hidden="true" />
              <span>{name}</span>
              <b>{detail}</b>
            </li>
          );
        })}
      </ol>
      {showsDetails && (
        <dl>
          <dt>Estado DIAN</dt>
          <dd>{steps[0]?.detail}</dd>
          <dt>Documento electrónico</dt>
          <dd>
            {invoice.numero} · Proveedor: {invoice.proveedorTecnologico}
          </dd>
          <dt>CUFE</dt>
          <dd>{invoice.cufe || 'Pendiente de sincronización'}</dd>
        </dl>
      )}
    </section>
  );
}
