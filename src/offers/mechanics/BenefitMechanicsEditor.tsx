/*
 * Picks the form that fits a plan's strategy and hands it the benefit, the catalogue and the
 * update callback unchanged. A family either names one of three special forms or carries a list of
 * fields, which goes to BenefitFields.
 */
import { BenefitFields, type BenefitFormProps } from './BenefitFields';
import { findBenefitFamily } from './benefitFamilies';
import { ComboForm } from './ComboForm';
import { DozenForm } from './DozenForm';
import { LadderForm } from './LadderForm';

export interface BenefitMechanicsEditorProps extends BenefitFormProps {
  /** The plan's `tipo`; decides which parameters are shown. */
  tipoEstrategia: string;
}

export function BenefitMechanicsEditor({ tipoEstrategia, ...props }: BenefitMechanicsEditorProps) {
  const family = findBenefitFamily(tipoEstrategia);
  // An empty or unrecognised tipo ends here, with nothing to edit.
  if (!family)
    return <p className="muted">Esta estrategia usa la configuración general del formulario.</p>;
  const { heading, form } = family;
  return (
    <>
      {heading && <h3>{heading}</h3>}
      {form === 'dozen' && <DozenForm {...props} />}
      {form === 'combo' && <ComboForm {...props} />}
      {form === 'ladder' && <LadderForm {...props} />}
      {typeof form !== 'string' && <BenefitFields {...props} fields={form} />}
    </>
  );
}
