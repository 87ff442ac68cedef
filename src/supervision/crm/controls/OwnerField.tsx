/*
 * Lists the users by name after an entry for nobody; an owner who isn't among them still shows, by
 * the bare id, because SelectField adds unknown values.
 */
import { SelectField } from '@/supervision/crm/controls/SelectField';
import type { CrmUser } from '@/supervision/crm/crmWriteContext';

export interface OwnerFieldProps {
  users: CrmUser[];
  /** "" for nobody. */
  ownerId: string;
  onChange(ownerId: string): void;
}

export function OwnerField({ users, ownerId, onChange }: OwnerFieldProps) {
  const options = [
    { id: '', label: 'Sin asignar' },
    ...users.map(({ id, nombre }) => ({ id, label: nombre })),
  ];
  return <SelectField label="Asignar a" value={ownerId} options={options} onChange={onChange} />;
}
