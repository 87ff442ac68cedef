import type { ReactNode } from 'react';
import { DispatchIcon, type DispatchIconName } from '@/dispatch/control-tower/DispatchIcon';
import styles from './PayPanels.module.css';

interface PayBlockProps {
  icon: DispatchIconName;
  title: string;
  subtitle?: string;
  children: ReactNode;
}

/** One part of the pay with the field that sets it. */
export function PayBlock({ icon, title, subtitle, children }: PayBlockProps) {
  return (
    <section className={`card ${styles.block}`}>
      <DispatchIcon name={icon} size={20} />
      <div>
        <h2>{title}</h2>
        {subtitle ? <p>{subtitle}</p> : null}
      </div>
      {children}
    </section>
  );
}
