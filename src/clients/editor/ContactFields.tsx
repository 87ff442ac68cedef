/*
 * Draws the eight text fields of the short form, bound to the same editor and the same record
 * fields as the full one. None of them is ever locked here, and only the identification and the
 * name are required in this mode.
 */
import { TextField } from '@/clients/editor/FormFields';
import type { ClientEditor } from '@/clients/editor/useClientEditor';
import styles from './ClientEditorForm.module.css';

/** The short form for whoever is paid: a supplier, a beneficiary, a natural person. */
export function ContactFields({ editor: { bind, change } }: { editor: ClientEditor }) {
  return (
    <div className={styles.fields}>
      <TextField label="NIT o cédula" field={bind('nit')} placeholder="Identificación" />
      <TextField
        label="Nombre o razón social"
        field={{
          ...bind('nombre'),
          // This form has no field for the business name, so the name fills both. `toStoredClient`
          // copies it only into a blank `nombre_negocio`; without this line a renamed contact
          // would keep its earlier business name.
          onChange: (nombre) => change({ nombre, nombre_negocio: nombre }),
        }}
        placeholder="Persona o empresa"
      />
      <TextField
        label="Persona de contacto"
        field={bind('encargado_compras')}
        placeholder="Nombre del encargado"
      />
      <TextField
        label="Celular"
        field={bind('celular')}
        inputMode="tel"
        placeholder="Número de contacto"
      />
      <TextField
        label="Correo"
        field={bind('correo')}
        type="email"
        placeholder="nombre@empresa.com"
      />
      <TextField label="Dirección" field={bind('direccion')} placeholder="Dirección" />
      <TextField label="Barrio" field={bind('barrio')} placeholder="Barrio o sector" />
      <TextField label="Ciudad" field={bind('ciudad')} placeholder="Ciudad" />
    </div>
  );
}
