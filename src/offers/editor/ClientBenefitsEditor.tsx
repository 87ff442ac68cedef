/*
 * Edits the text on the end client's benefit in a draft of its own. The plan changes only on
 * saving, so closing without it drops what was typed.
 */
import { HandHeart } from 'lucide-react';
import { useState } from 'react';
import { TextField } from '@/offers/sections/PlanFields';
import { PlanSectionModal, SectionButtons } from '@/offers/sections/PlanSectionModal';
import type { PlanSectionEditorProps } from '@/offers/sections/sectionEditorProps';

/** What the end client gains from the plan. */
export function ClientBenefitsEditor({
  currentOferta: plan,
  setCurrentOferta,
  onClose,
}: PlanSectionEditorProps) {
  // Read from the plan once, when the dialog mounts; a missing text becomes an empty one, which
  // keeps the field controlled.
  const [text, setText] = useState(plan.beneficios_cliente ?? '');
  // Replaces one field in a copy of the plan. Outer spaces are cut only here, so the counter can
  // show more than is stored: "  ahorro " counts 9 characters and is saved with 6.
  const save = () => setCurrentOferta({ ...plan, beneficios_cliente: text.trim() });
  return (
    <PlanSectionModal
      title="Beneficios para el cliente"
      subtitle={plan.nombre || 'Nueva Oferta'}
      icon={<HandHeart aria-hidden="true" />}
      onClose={onClose}
      footer={<SectionButtons onClose={onClose} onSave={save} />}
    >
      <p className="muted">
        Describe el beneficio que recibe el cliente final y por que esta oferta le genera valor.
      </p>
      <TextField
        label="Beneficios"
        rows={6}
        autoFocus
        placeholder="Ej: ahorro de un 20% en su compra, producto adicional gratis..."
        value={text}
        onChange={setText}
      />
      <small className="muted num">{text.length} caracteres</small>
    </PlanSectionModal>
  );
}
