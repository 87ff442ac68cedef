import { useState } from 'react';
import type { OpenMap } from '@/controls/app/handlerTypes';
import type { PuntoPartida } from '@/core/records/manifestRecords';
import { PanelFooter } from '@/dispatch/pay-panels/PanelFooter';
import { PayBlock } from '@/dispatch/pay-panels/PayBlock';
import { RateInput } from '@/dispatch/pay-panels/RateInput';
import { StartPointBlock } from '@/dispatch/pay-panels/StartPointBlock';
import {
  firstKmRate,
  firstPercentRate,
  singleKmRule,
  singlePercentRule,
} from '@/dispatch/pay-schemes/payRules';
import {
  DEFAULT_START_POINT,
  type ReglaTarifa,
  type ReglaTarifaKm,
} from '@/dispatch/pay-schemes/paySchemeRecords';
import styles from './PayPanels.module.css';

export interface UrbanPayPanelProps {
  // Starting values: the panel works on a copy.
  initialReglas: ReglaTarifa[];
  initialReglasKm: ReglaTarifaKm[];
  /** Pesos, like the bonus. */
  initialPagoBase: number;
  initialBonoDispersion: number;
  initialPuntoPartida?: PuntoPartida;
  onSave(
    percentRules: ReglaTarifa[],
    perPointRules: ReglaTarifaKm[],
    base: number,
    bonus: number,
    startPoint: PuntoPartida,
  ): void;
  isSaving: boolean;
  onClose(): void;
  onOpenMap?: OpenMap;
}

/** What a deliverer earns for a run in the base city. */
export function UrbanPayPanel(props: UrbanPayPanelProps) {
  const [percent, setPercent] = useState(() => firstPercentRate(props.initialReglas));
  const [perPoint, setPerPoint] = useState(() => firstKmRate(props.initialReglasKm));
  const [base, setBase] = useState(Math.max(0, props.initialPagoBase));
  const [bonus, setBonus] = useState(Math.max(0, props.initialBonoDispersion));
  const [startPoint, setStartPoint] = useState(props.initialPuntoPartida ?? DEFAULT_START_POINT);
  return (
    <div className={styles.panel}>
      <StartPointBlock point={startPoint} onChange={setStartPoint} onOpenMap={props.onOpenMap} />
      <PayBlock icon="dollar" title="Pago Base" subtitle="Siempre se suma al pago urbano">
        <RateInput label="Base fija por manifiesto" unit="$" value={base} onChange={setBase} />
      </PayBlock>
      <PayBlock
        icon="briefcase"
        title="% por Recaudo"
        subtitle="Se aplica sobre el recaudo total del despacho"
      >
        <RateInput label="Porcentaje de pago" unit="%" value={percent} onChange={setPercent} />
      </PayBlock>
      <PayBlock
        icon="route"
        title="Valor por Punto"
        subtitle="Se paga por cada punto de entrega del despacho"
      >
        <RateInput
          label="Pago por punto de entrega"
          unit="$"
          value={perPoint}
          onChange={setPerPoint}
        />
      </PayBlock>
      <PayBlock
        icon="dollar"
        title="Bono de Dispersión"
        subtitle="Queda disponible para aplicarlo manualmente al crear el manifiesto"
      >
        <RateInput
          label="Bono configurable por dispersión"
          unit="$"
          value={bonus}
          onChange={setBonus}
        />
      </PayBlock>
      <PanelFooter
        total="Pago Total"
        parts={['Base', '% Recaudo', 'Valor Punto x Entregas', 'Bono Dispersión']}
        isSaving={props.isSaving}
        onClose={props.onClose}
        onSave={() =>
          props.onSave(singlePercentRule(percent), singleKmRule(perPoint), base, bonus, startPoint)
        }
      />
    </div>
  );
}
