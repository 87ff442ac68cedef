import {
  ContactBeneficiaryField,
  type ContactBeneficiaryFieldProps,
} from '@/clients/contact-field/ContactBeneficiaryField';
import styles from './GeneralExpenseForm.module.css';

/** Who was paid. Framed like its neighbours: a search field has no frame, and is lost on a white card. */
export function ExpenseBeneficiaryField(props: ContactBeneficiaryFieldProps) {
  return (
    <ContactBeneficiaryField
      label="Beneficiario / Proveedor"
      inputClassName={`input ${styles.framed}`}
      {...props}
    />
  );
}
