/*
 * Combines the manual toll field with a live cost card, so that a change of name or tolls is
 * reflected in the estimate before saving.
 */
import { NumberField } from '@/controls/NumberField';
import { ZoneTripEstimateCard } from '@/settings/lists/ZoneTripEstimateCard';
import { readManualTolls } from '@/settings/lists/zoneList';

export interface ZoneFieldsProps {
  /** The zone's name as typed. */
  name: string;
  /**
   * Kept as text because empty and "0" differ: '' leaves the count to the estimator, "0" means no
   * tolls.
   */
  manualTolls: string;
  onManualTollsChange: (text: string) => void;
}

/** Toll count and trip-cost estimate of a zone. */
export function ZoneFields({ name, manualTolls, onManualTollsChange }: ZoneFieldsProps) {
  // The card gets the parsed count: '' becomes null, "2" becomes 2, and a negative number becomes
  // 0.
  return (
    <>
      <label className="field">
        <span>Peajes ida manuales:</span>
        <NumberField
          kind="units"
          placeholder="Vacío = cálculo automático"
          value={manualTolls}
          onChange={onManualTollsChange}
        />
      </label>
      <ZoneTripEstimateCard routeName={name} manualRoutePeajesIda={readManualTolls(manualTolls)} />
    </>
  );
}
