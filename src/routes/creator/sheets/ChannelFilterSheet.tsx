/*
 * Builds the options of the channel filter from the channel rules and leaves picking, confirming
 * and closing to `ChoiceSheet`. The channels of the rules come first, followed by the two
 * inactivity tags, which take their colours from `inactivityTagColors` even if a rule bears the
 * same name.
 */
import { Funnel } from 'lucide-react';
import type { ReglasCanales } from '@/routes/creator/channel-rules/channelRules';
import { ChoiceSheet, type FilterSheetProps } from '@/routes/creator/sheets/ChoiceSheet';

const HEAD = {
  icon: <Funnel aria-hidden="true" />,
  color: '#4f46e5',
  title: 'Filtrar por Canal',
  subtitle: 'Selecciona el canal de clientes a mostrar',
};

export function ChannelFilterSheet({
  rules: { rules, inactivityTagColors },
  ...sheet
}: FilterSheetProps & { rules: ReglasCanales }) {
  // Two bands may bear the same name; they are one channel.
  const colors = new Map([
    ...rules.map(({ channel, color }) => [channel, color] as const),
    ['RECUPERAR', inactivityTagColors.recuperar],
    ['INACTIVO', inactivityTagColors.inactivo],
  ]);
  // A `Map` keeps a repeated name at its first place with its last colour, so option names are
  // unique, as `ChoiceSheet` needs for its keys.
  const options = Array.from(colors, ([name, color]) => ({ name, color, swatch: color }));
  return <ChoiceSheet {...sheet} head={HEAD} singleLabel="Un Canal" options={options} />;
}
