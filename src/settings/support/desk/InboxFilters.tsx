/*
 * Draws the search box, the selects and the tick that narrow the desk inbox. It keeps no state of
 * its own: each control shows a value of the given filter and reports a complete new filter, which
 * the parent has to store and pass back.
 */
import type { DeskTicketFilter } from '@/settings/support/desk/deskInbox';
import { SelectField } from '@/settings/support/SelectField';
import type { SupportActor } from '@/settings/support/supportRecords';
import { SUPPORT_PRIORITIES, SUPPORT_TICKET_STATUSES } from '@/settings/support/supportVocabulary';
import { TickField } from '@/settings/support/TickField';
import { TextField } from '@/settings/TextField';

const ALL = { id: 'TODOS', name: 'Todos' };
const STATUSES = [ALL, ...SUPPORT_TICKET_STATUSES];
const PRIORITIES = [{ id: 'TODAS', name: 'Todas' }, ...SUPPORT_PRIORITIES];
const ASSIGNMENTS = [
  ALL,
  { id: 'MIO', name: 'Asignados a mí' },
  { id: 'SIN_ASIGNAR', name: 'Sin asignar' },
];

interface InboxFiltersProps {
  filter: DeskTicketFilter;
  /**
   * Listed after the fixed assignment choices, with the agent's id as the filter value.
   */
  agents: readonly SupportActor[];
  onChange(filter: DeskTicketFilter): void;
}

export function InboxFilters({ filter, agents, onChange }: InboxFiltersProps) {
  // Builds the value and change handler of a text-valued filter. The boolean onlyMine is excluded
  // and wired by hand below.
  const field = (name: Exclude<keyof DeskTicketFilter, 'onlyMine'>) => ({
    value: filter[name],
    onChange: (value: string) => onChange({ ...filter, [name]: value }),
  });
  return (
    <div className="form-grid">
      <div className="whole">
        <TextField
          label="Buscar"
          placeholder="Ticket, asunto, cliente, módulo, responsable..."
          {...field('search')}
        />
      </div>
      <SelectField label="Estado" options={STATUSES} {...field('status')} />
      <SelectField label="Prioridad" options={PRIORITIES} {...field('priority')} />
      <SelectField
        label="Asignación"
        options={[...ASSIGNMENTS, ...agents]}
        {...field('assignment')}
      />
      <TickField
        caption="Vista rápida"
        label="Mostrar solo mis tickets"
        checked={filter.onlyMine}
        onChange={(onlyMine) => onChange({ ...filter, onlyMine })}
      />
    </div>
  );
}
