/*
 * Shows a card's value as text, with the goal lines beneath it when they apply and the card's foot
 * last. The metric's key picks the path: a listed key sends the prepared text through
 * LatestEventText, which splits it, and other keys send it straight to ValueText.
 */
import { Calendar } from 'lucide-react';
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { GoalProgressBar } from '@/kpi/engine/card/GoalProgressBar';
import { LatestEventText } from '@/kpi/engine/card/LatestEventText';
import { visualTypeOf } from '@/kpi/engine/card/seriesCharts';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

/** Metrics whose value is "what happened|||who or when", and the icon of its second part. */
const EVENT_ICONS = new Map([
  ['cli_ultimo_comentario', kpiUiIcons.User],
  ['ven_ultimo_feedback', kpiUiIcons.User],
  ['cli_ultimo_estado_pedido', <Calendar key="calendar" />],
  ['cli_ultima_interaccion', kpiUiIcons.Time],
]);

/** The view of a card without a drawing. */
export function PlainValue({ view }: CardViewProps) {
  // The lookup is also the test for an event metric, so adding a key to the map changes the layout
  // as well as the icon.
  const eventIcon = EVENT_ICONS.get(view.kpi.fieldKey);
  // The goal parts need a visual type other than NONE too. A view with cycleDays has hasGoal false
  // even when its target is above 0.
  return (
    <>
      {eventIcon ? (
        <LatestEventText text={view.valueText} icon={eventIcon} />
      ) : (
        <ValueText text={view.valueText} />
      )}
      {view.hasGoal && visualTypeOf(view.kpi) !== 'NONE' && (
        <>
          <GoalLine view={view} />
          <GoalProgressBar view={view} />
        </>
      )}
      <CardFoot view={view} withDescription />
    </>
  );
}
