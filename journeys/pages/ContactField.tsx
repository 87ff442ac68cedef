import { useState } from 'react';
import { ContactBeneficiaryField } from '@/clients/contact-field/ContactBeneficiaryField';
import type { Cliente } from '@/clients/record/cliente';
import { AlertModal } from '@/core/messages/AlertModal';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

/** A form with the contact field in it; tells which contact it holds and what reached the form. */
export default function ContactField() {
  const [text, setText] = useState('');
  const [contact, setContact] = useState<Cliente | null>(null);
  const [note, setNote] = useState('');
  const [keys, setKeys] = useState(0);
  const [submissions, setSubmissions] = useState(0);
  return (
    <div className="container">
      <GlobalStyles />
      <AlertModal />
      <form
        className="card card-content layout-stack-md"
        onKeyUp={() => setKeys(keys + 1)}
        onSubmit={(event) => {
          event.preventDefault();
          setSubmissions(submissions + 1);
        }}
      >
        <ContactBeneficiaryField
          label="Proveedor"
          placeholder="Nombre, NIT, teléfono o correo"
          requireSearch
          value={text}
          onChange={setText}
          onSelectContact={setContact}
          onSelectionClear={() => setContact(null)}
        />
        <label className="field">
          <span>Nota</span>
          <input className="input" value={note} onChange={({ target }) => setNote(target.value)} />
        </label>
        <button className="btn primary" type="submit">
          Registrar
        </button>
        <output>
          {contact ? contact.codigo : 'Sin proveedor'}, {keys} teclas, {submissions} envíos
        </output>
      </form>
    </div>
  );
}
