/*
 * Edits the short text a plan carries on its invoice line. The dialog works on its own copy of
 * `etiqueta`: the text field and the suggestion buttons write the same state, so a suggestion
 * replaces whatever was typed. The plan changes when "Guardar" runs `save`, which hands over a
 * copy of the plan with the new label; "Cancelar" just closes.
 */
import { Tag } from 'lucide-react';
import { useState } from 'react';
import { INVOICE_LABEL_PRESETS } from '@/offers/record/invoiceLabelPresets';
import styles from './PlanDialogs.module.css';
import { ChoiceButtons, TextField } from './PlanFields';
import { PlanSectionModal, SectionButtons } from './PlanSectionModal';
import type { PlanSectionEditorProps } from './sectionEditorProps';

/**
 * ChoiceButtons takes pairs of value and text. A preset serves as both, so the button shows
 * exactly what goes into the field.
 */
const PRESETS = INVOICE_LABEL_PRESETS.map((preset) => [preset, preset] as const);

/** The label on the invoice line. */
export function PlanLabelEditor({
  currentOferta: plan,
  setCurrentOferta,
  onClose,
}: PlanSectionEditorProps) {
  // Read once, when the dialog mounts: a later change of the plan doesn't overwrite what is being
  // typed. The fallback to '' keeps the input controlled for a plan without a label.
  const [label, setLabel] = useState(plan.etiqueta ?? '');
  // Trimming waits until here, because trimming on each keystroke would make it impossible to type
  // a space between two words. An emptied field is stored as '', not removed.
  const save = () => setCurrentOferta({ ...plan, etiqueta: label.trim() });
  return (
    <PlanSectionModal
      title="Etiqueta factura"
      subtitle={plan.nombre || 'Nueva Oferta'}
      icon={<Tag aria-hidden="true" />}
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={save} />}
    >
      <TextField
        label="Texto de la etiqueta"
        autoFocus
        maxLength={20}
        placeholder="Ej: PROMO"
        value={label}
        onChange={(text) => setLabel(text.toUpperCase())}
      />
      <ChoiceButtons label="Sugerencias" options={PRESETS} value={label} onChange={setLabel} />
      {label && (
        <div className={styles.box}>
          <p>
            Vista previa: <b>Aceite de Coco</b> <span className="badge tag-oferta">{label}</span>
          </p>
        </div>
      )}
    </PlanSectionModal>
  );
}
