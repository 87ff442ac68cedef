/*
 * Draws the full form for a client as one column of text and choice fields. Values, required marks
 * and change handlers come from the editor's `bind`, so nothing is kept here: what the user types
 * goes into the editor's edits and comes back through `form` on the next render. The options come
 * from the host's lists, turned into choices by the small helpers above the component. Only the
 * seller needs a handler of its own, because one choice there writes two fields.
 */
import type { ClientEditorFormProps } from '@/clients/editor/ClientEditorForm';
import { sellerName } from '@/clients/editor/clientForm';
import { type Choice, ChoiceField, TextField } from '@/clients/editor/FormFields';
import type { ClientEditor } from '@/clients/editor/useClientEditor';
import styles from './ClientEditorForm.module.css';

/** Offered while the company has no channels of its own. */
const USUAL_CHANNELS = [
  'ESPECIALIZADO',
  'INTERMEDIO',
  'DISTRIBUCIÓN',
  'POTENCIAL',
  'RECUPERAR',
  'INACTIVO',
];

/**
 * Stored exactly as written here. `toClientForm` fills in 'Remision' for a record that has none,
 * which is why the field can go without an empty choice.
 */
const DOCUMENTS = ['Remision', 'Factura electronica'];

/**
 * The name serves as value and label alike. Repeats are dropped because `ChoiceField` uses the
 * value as its React key, which must be unique: ['Norte', 'Sur', 'Norte'] gives two choices.
 */
const toChoices = (names: readonly string[]): Choice[] =>
  [...new Set(names)].map((name) => ({ value: name, label: name }));

/**
 * Here the id is stored and the name only shown. A record that holds the name instead still finds
 * its choice, since `ChoiceField` compares labels too.
 */
const byId = (items: readonly { id: string; nombre: string }[]): Choice[] =>
  items.map(({ id, nombre }) => ({ value: id, label: nombre }));

/**
 * The company's own channels, or the usual ones when it has none with a usable name. [{ nombre:
 * '', label: ' Mayorista ' }] gives ['Mayorista'].
 */
function channelNames(channels: ClientEditorFormProps['canales'] = []): string[] {
  // `||` rather than `??`, so that an empty `nombre` also gives way to the label.
  const names = channels.map(({ nombre, label }) => (nombre || label || '').trim()).filter(Boolean);
  // Covers a list that is left out, an empty one and one whose entries are all blank.
  return names.length ? names : USUAL_CHANNELS;
}

/** Everything about a point of sale but its place on the map. */
export function ClientFields({
  editor,
  lists,
}: {
  editor: ClientEditor;
  lists: ClientEditorFormProps;
}) {
  // `isCreating` implies `isEditing`, so the code, open only while creating, is never open in a
  // form that is otherwise locked.
  const { bind, change, isCreating, isEditing, isNarrow } = editor;
  const { segmentos = [], zonas = [], listasDePrecios = [], formasDePago = [] } = lists;
  const { vendedores = [], isAdminView = false } = lists;
  const readOnly = !isEditing;

  // The choices hold names, so the id is looked up by name and both go into a single change, which
  // keeps them together: 'Carlos Ruiz' writes `vendedor: 'Carlos Ruiz'` and `vendedor_id: 'u-1'`.
  // Of two sellers with the same name the first is taken.
  const chooseSeller = (vendedor: string) => {
    // Must use the same `sellerName` that builds the options, or a seller without `nombre` would
    // not be found.
    const seller = vendedores.find((seller) => sellerName(seller) === vendedor);
    change(seller ? { vendedor, vendedor_id: seller.id } : { vendedor });
  };

  return (
    <div className={styles.fields}>
      <TextField
        label="Código"
        field={bind('codigo')}
        placeholder="Ej: C001"
        readOnly={!isCreating}
      />
      <TextField
        label="NIT"
        field={bind('nit')}
        placeholder="NIT del cliente"
        readOnly={readOnly}
      />
      <TextField
        label="Nombre"
        field={bind('nombre')}
        placeholder="Nombre del cliente"
        readOnly={readOnly}
      />
      <TextField
        label="Negocio"
        field={bind('nombre_negocio')}
        placeholder="Nombre del negocio"
        readOnly={readOnly}
      />
      <TextField
        label={isNarrow ? 'Encargado' : 'Encargado de Compras'}
        field={bind('encargado_compras')}
        readOnly={readOnly}
      />
      <ChoiceField
        label="Segmento"
        field={bind('segmento')}
        choices={toChoices(segmentos.map(({ nombre }) => nombre))}
        disabled={readOnly}
      />
      <ChoiceField
        label="Canal"
        field={bind('canal')}
        choices={toChoices(channelNames(lists.canales))}
        disabled={readOnly}
      />
      <TextField
        label="Celular"
        field={bind('celular')}
        inputMode="tel"
        placeholder="Número de celular"
        readOnly={readOnly}
      />
      <TextField label="Correo" field={bind('correo')} inputMode="email" readOnly={readOnly} />
      <TextField
        label="Dirección"
        field={bind('direccion')}
        placeholder="Dirección del cliente"
        readOnly={readOnly}
      />
      <TextField
        label="Barrio"
        field={bind('barrio')}
        placeholder="Barrio o sector"
        readOnly={readOnly}
      />
      <TextField
        label="Ciudad"
        field={bind('ciudad')}
        placeholder="Ciudad del cliente"
        readOnly={readOnly}
      />
      <ChoiceField
        label="Zona"
        field={bind('zona')}
        choices={toChoices(zonas.map(({ nombre }) => nombre))}
        whenEmpty="Las zonas se dibujan en la oficina: VISITAS → Crear Ruta → Dibujar Zonas."
        disabled={readOnly}
      />
      <ChoiceField
        label="Lista de Precios"
        field={bind('lista_precios')}
        choices={byId(listasDePrecios)}
        disabled={readOnly}
      />
      <TextField
        label="Horario Entrega"
        field={bind('horario_recepcion')}
        placeholder="8-12 y 2-6"
        readOnly={readOnly}
      />
      <ChoiceField
        label="Tipo Factura"
        field={bind('exige')}
        choices={toChoices(DOCUMENTS)}
        hasEmptyChoice={false}
        disabled={readOnly}
      />
      <ChoiceField
        label="Vendedor"
        field={{ ...bind('vendedor'), onChange: chooseSeller }}
        choices={toChoices(vendedores.map(sellerName))}
        disabled={readOnly && isAdminView}
      />
      <ChoiceField
        label="Forma de Pago"
        field={bind('forma_de_pago_id')}
        choices={byId(formasDePago)}
        hasEmptyChoice={false}
        disabled={readOnly}
      />
    </div>
  );
}
