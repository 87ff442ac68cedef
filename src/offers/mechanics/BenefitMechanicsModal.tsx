import { Gift } from 'lucide-react';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { NamedItem } from '@/offers/record/namedItem';
import type { Oferta } from '@/offers/record/oferta';
import { readOfferBenefit } from '@/offers/record/offerBenefit';
import { PlanSectionModal } from '@/offers/sections/PlanSectionModal';
import { BenefitMechanicsEditor } from './BenefitMechanicsEditor';
import type { BeneficioOferta, UpdateBenefit } from './beneficioOferta';
import { findBenefitFamily } from './benefitFamilies';
import { SHOWN_TIERS } from './LadderForm';

export interface BenefitMechanicsModalProps {
  /** With the form laid over it. */
  editingOffer: Oferta;
  /** Names the plan's `tipo`. */
  tiposOfertas: readonly NamedItem[];
  catalogo: Producto[];
  handleUpdateBeneficio: UpdateBenefit;
  onClose: () => void;
}

/** An older combo keeps its price among its conditions; it enters the benefit only when edited. */
function shownBenefit(plan: Oferta): BeneficioOferta {
  const benefit = readOfferBenefit(plan);
  const olderPrice = plan.condiciones?.precioFijo;
  const isLocked = [plan.tipo, plan.estrategia_id].includes('COMBO_CANDADO');
  return isLocked && olderPrice && !benefit.precio_combo
    ? { ...benefit, precio_combo: olderPrice }
    : benefit;
}

/** Changes apply to the plan being edited as they are made; closing undoes none. */
export function BenefitMechanicsModal({
  editingOffer,
  tiposOfertas,
  catalogo,
  handleUpdateBeneficio,
  onClose,
}: BenefitMechanicsModalProps) {
  const isNarrow = useIsMobile();
  const tipo = editingOffer.tipo ?? '';
  const typeName = tiposOfertas.find(({ id }) => id === tipo)?.nombre ?? tipo;
  const parametros = shownBenefit(editingOffer);
  const save = () => {
    // Whoever agrees with the levels shown has nothing to type, and the plan would give nothing.
    if (findBenefitFamily(tipo)?.form === 'ladder' && !parametros.tiers)
      handleUpdateBeneficio('tiers', SHOWN_TIERS);
    onClose();
  };
  return (
    <PlanSectionModal
      title="Configurar Beneficios"
      subtitle={typeName.replaceAll('_', ' ')}
      icon={<Gift aria-hidden="true" />}
      maxWidth="720px"
      onClose={onClose}
      footer={
        <>
          {!isNarrow && (
            <button className="btn" type="button" onClick={() => onClose()}>
              Cancelar
            </button>
          )}
          <button className="btn primary" type="button" onClick={save}>
            Guardar
          </button>
        </>
      }
    >
      <BenefitMechanicsEditor
        tipoEstrategia={tipo}
        parametros={parametros}
        onUpdate={handleUpdateBeneficio}
        catalogo={catalogo}
      />
    </PlanSectionModal>
  );
}
