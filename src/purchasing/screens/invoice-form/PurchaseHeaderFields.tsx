import type { ReactNode } from 'react';
import { ContactBeneficiaryField } from '@/clients/contact-field/ContactBeneficiaryField';
import { DatePickerButton } from '@/controls/DatePickerButton';
import type { Cliente } from '@/core/records/cliente';
import { toTrimmedText } from '@/core/text/trimmedText';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { PurchaseForm } from '@/purchasing/screens/invoice-form/usePurchaseForm';
import styles from './PurchaseForm.module.css';

interface PurchaseHeaderFieldsProps {
  form: PurchaseForm;
  contacts: Cliente[];
  disabled: boolean;
  /** Each change opens the creation of a supplier. */
  supplierRequests: number;
  /** The actions. */
  children: ReactNode;
}

const DATES = [
  ['fechaCreacion', 'Creación'],
  ['fechaVencimiento', 'Vencimiento'],
] as const;

const NO_CONTACT = { proveedorContactoId: '', identificacionProveedor: '', telefonoProveedor: '' };

const supplierOf = (contact: Cliente) => ({
  proveedorContactoId: toTrimmedText(contact.id || contact.codigo),
  proveedor: toTrimmedText(contact.nombre_negocio || contact.nombre),
  identificacionProveedor: toTrimmedText(contact.nit || contact.codigo),
  telefonoProveedor: toTrimmedText(contact.celular || contact.telefono),
});

export function PurchaseHeaderFields(props: PurchaseHeaderFieldsProps) {
  const { form, disabled } = props;
  const { values, change } = form;
  const isPhone = useIsMobile();
  const isNarrow = useIsMobile(769);
  const caption = (text: string) => (isNarrow ? text.toUpperCase() : text);

  const number = (
    <label className={`field ${styles.wide}`}>
      <span>{caption('Nº factura')}</span>
      <input
        className="input"
        placeholder="Ej: F-1002"
        autoComplete="off"
        disabled={disabled}
        value={values.numeroFactura}
        onChange={({ target }) => change({ numeroFactura: target.value })}
      />
    </label>
  );
  const dates = DATES.map(([field, label]) => (
    <fieldset key={field} className="field">
      <legend>{caption(label)}</legend>
      <DatePickerButton
        fullWidth
        showCalendarIcon
        disabled={disabled}
        value={values[field]}
        onChange={(day) => change({ [field]: day })}
      />
    </fieldset>
  ));

  return (
    <section className={`${styles.panel} ${styles.header}`}>
      {isNarrow && number}
      {isNarrow && dates}
      <div className={styles.supplier}>
        <ContactBeneficiaryField
          label="Proveedor"
          contactTypeOnly
          requireSearch
          contactsSource={props.contacts}
          showCreateButton={!isPhone}
          createRequestKey={props.supplierRequests}
          disabled={disabled}
          value={values.proveedor}
          onChange={(proveedor) => change({ proveedor })}
          onSelectionClear={() => change(NO_CONTACT)}
          onSelectContact={(contact) => change(supplierOf(contact))}
        />
      </div>
      <label className="field">
        <span>NIT</span>
        <input
          className="input"
          placeholder="NIT del proveedor"
          autoComplete="off"
          disabled={disabled || values.proveedorContactoId !== ''}
          value={values.identificacionProveedor}
          onChange={({ target }) => change({ identificacionProveedor: target.value })}
        />
      </label>
      {!isNarrow && number}
      <label className="field">
        <span>Tipo de pago</span>
        <select
          disabled={disabled}
          value={values.tipoPago}
          onChange={({ target }) =>
            change({ tipoPago: target.value === 'CREDITO' ? 'CREDITO' : 'CONTADO' })
          }
        >
          <option value="CONTADO">Contado</option>
          <option value="CREDITO">Crédito</option>
        </select>
      </label>
      {!isNarrow && dates}
      <fieldset className={`field ${styles.wide}`}>
        <legend>Acciones</legend>
        <div className={styles.actions}>{props.children}</div>
      </fieldset>
    </section>
  );
}
