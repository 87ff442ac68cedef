import { useState } from 'react';
import type { Cliente } from '@/core/records/cliente';
import type { AdminUser } from '@/core/users/adminUsers';
import { AuditSheet } from './AuditSheet';
import { AuditTargetPicker } from './AuditTargetPicker';
import type { AuditTarget, AuditType } from './auditDraft';

export interface SupervisorAuditFormProps {
  supervisorId: string;
  clientes: Cliente[];
  vendedores: AdminUser[];
  /** Stays for as long as the form does. */
  auditType: AuditType;
  onSaved(): void;
}

export function SupervisorAuditForm({
  supervisorId,
  auditType,
  onSaved,
  ...lists
}: SupervisorAuditFormProps) {
  const [target, setTarget] = useState<AuditTarget | null>(null);
  const choose = (chosen: AuditTarget | null) => {
    setTarget(chosen);
    window.scrollTo(0, 0);
  };
  return target ? (
    <AuditSheet
      type={auditType}
      target={target}
      supervisorId={supervisorId}
      onSaved={onSaved}
      onChangeTarget={() => choose(null)}
    />
  ) : (
    <AuditTargetPicker type={auditType} {...lists} onChoose={choose} />
  );
}
