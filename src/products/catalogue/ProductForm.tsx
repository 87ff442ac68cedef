/*
 * Creates or edits a product in a dialog. The shown fields are the defaults from `initialFields`
 * with the user's own changes laid over them, and on submit `readProductForm` turns them into
 * either a product for `onSave` or a refusal for `onRefused`. The form doesn't save or close by
 * itself after either outcome: the parent drives that through `isSaving` and by removing the
 * dialog. While saving, fields, buttons and closing are all blocked.
 */
import { type ChangeEvent, type SubmitEvent, useId, useState } from 'react';
import { Modal } from '@/controls/Modal';
import { NumberField } from '@/controls/NumberField';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import type { CatalogProduct } from '@/products/catalogue/catalogSave';
import {
  initialFields,
  type ProductFormFields,
  type ProductFormLists,
  readProductForm,
} from '@/products/catalogue/productForm';

interface ProductFormProps {
  /** Null for a new product. */
  edited: Producto | null;
  lists: ProductFormLists;
  isSaving: boolean;
  /**
   * `isEdit` is true when the form was opened on an existing product, whatever fields were
   * changed.
   */
  onSave(product: CatalogProduct, isEdit: boolean): void;
  onRefused(refusal: string): void;
  onClose(): void;
}

const WORDS = {
  create: {
    title: 'Crear Nuevo Producto',
    subtitle: 'Registra un nuevo producto en el catálogo',
    save: 'Crear',
  },
  edit: { title: 'Editar Producto', subtitle: 'Actualiza datos del catálogo', save: 'Guardar' },
};

/** Upper case while typing, with the cursor where it was. */
function readUpperCase({ target }: ChangeEvent<HTMLInputElement>): string {
  // Read before the value is written, because assigning a different value moves the cursor to the
  // end. Typing x after "AB" in "ABC" gives "ABxC" with the cursor at 3; it becomes "ABXC" and the
  // cursor goes back to 3.
  const { selectionStart, selectionEnd } = target;
  // Written to the element itself, so React later finds the value it is about to set already there
  // and leaves the cursor alone.
  target.value = target.value.toUpperCase();
  target.setSelectionRange(selectionStart, selectionEnd);
  return target.value;
}

export function ProductForm(props: ProductFormProps) {
  const { edited, lists, isSaving, onSave, onRefused, onClose } = props;
  // The submit button sits in the dialog's footer, outside the form element, and reaches it
  // through this id.
  const formId = useId();
  /** What the user touched; the rest follows the lists, which may arrive later. */
  const [typed, setTyped] = useState<Partial<ProductFormFields>>({});
  // The order of the spreads matters: a touched field wins, and an untouched one takes a new
  // default when the lists arrive. Storing the defaults in state would freeze those of the first
  // render.
  const fields = { ...initialFields(edited, lists), ...typed };
  const change = (changed: Partial<ProductFormFields>) => setTyped({ ...typed, ...changed });
  const words = edited ? WORDS.edit : WORDS.create;
  // Shared by the Cancel button and the dialog's own closing, so neither can drop the form in the
  // middle of a save.
  const close = () => {
    if (!isSaving) onClose();
  };

  const submit = (event: SubmitEvent) => {
    event.preventDefault();
    if (isSaving) return;
    // Gets `typed` besides the full fields, so it can tell what the user changed from what was
    // merely a default.
    const read = readProductForm(fields, lists, edited, typed);
    // The result holds either a refusal or a product, and the `in` check narrows the type. After a
    // refusal the typed values stay for correction.
    if ('refusal' in read) onRefused(read.refusal);
    else onSave(read.product, edited !== null);
  };

  // The SKU can be typed only for a new product; for an existing one the field is read-only.
  // `noValidate` turns off the browser's own checks, leaving the messages to `readProductForm`. A
  // minimum order of 0 is shown as an empty field, so clearing it doesn't leave a 0 behind.
  return (
    <Modal
      open
      title={words.title}
      subtitle={words.subtitle}
      onClose={close}
      footer={
        <>
          <button className="btn" type="button" disabled={isSaving} onClick={close}>
            Cancelar
          </button>
          <button className="btn primary" type="submit" form={formId} disabled={isSaving}>
            {isSaving ? 'Guardando...' : words.save}
          </button>
        </>
      }
    >
      <form id={formId} noValidate onSubmit={submit}>
        <fieldset className="field" disabled={isSaving}>
          <div className="form-grid">
            <label className="field">
              <span>SKU (Codigo Unico) *</span>
              <input
                className="input"
                placeholder="Ej: SH-001"
                value={fields.sku}
                readOnly={edited !== null}
                onChange={(event) => change({ sku: readUpperCase(event) })}
              />
            </label>
            <label className="field">
              <span>Nombre *</span>
              <input
                className="input"
                placeholder="Ej: Shampoo Anticaspa"
                value={fields.nombre}
                onChange={(event) => change({ nombre: event.target.value })}
              />
            </label>
            <Choice
              label="Categoria *"
              items={lists.categorias}
              value={fields.categoriaId}
              onChange={(categoriaId) => change({ categoriaId })}
            />
            <Choice
              label="Presentacion *"
              items={lists.presentaciones}
              value={fields.presentacionId}
              onChange={(presentacionId) => change({ presentacionId })}
            />
            <fieldset className="field whole">
              <legend>Empaques Disponibles *</legend>
              {lists.empaques.length === 0 ? (
                <p className="muted">No hay empaques configurados</p>
              ) : (
                <div className="choices">
                  {lists.empaques.map(({ id, nombre }) => (
                    <label key={id} className="tick">
                      <input
                        type="checkbox"
                        checked={fields.empaqueIds.includes(id)}
                        onChange={(event) => {
                          // Taking the id out first means it can't be listed twice. From [a, b],
                          // unticking a gives [b], and ticking it again gives [b, a]: the order is
                          // that of ticking, not of the list.
                          const others = fields.empaqueIds.filter((other) => other !== id);
                          change({ empaqueIds: event.target.checked ? [...others, id] : others });
                        }}
                      />
                      {nombre}
                    </label>
                  ))}
                </div>
              )}
              <small>
                Selecciona uno o varios empaques para dejar el producto listo en catálogo.
              </small>
            </fieldset>
            <label className="field">
              <span>Minimo Pedido</span>
              <NumberField
                kind="units"
                placeholder="Ej: 1"
                value={fields.minPedido || ''}
                onChange={(units) => change({ minPedido: Number(units) })}
              />
            </label>
            <p className="notice info whole">
              El stock inicial y la validación de venta ahora se administran desde Inventario.
            </p>
          </div>
        </fieldset>
      </form>
    </Modal>
  );
}

interface ChoiceProps {
  label: string;
  items: MaestroItem[];
  /**
   * The id of the chosen item, not its name, so items with equal names stay distinct.
   */
  value: string;
  onChange(id: string): void;
}

function Choice({ label, items, value, onChange }: ChoiceProps) {
  return (
    <label className="field">
      <span>{label}</span>
      <select value={value} onChange={(event) => onChange(event.target.value)}>
        <option value="">-- Seleccionar --</option>
        {items.map(({ id, nombre }) => (
          <option key={id} value={id}>
            {nombre}
          </option>
        ))}
      </select>
    </label>
  );
}
