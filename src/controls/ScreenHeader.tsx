import type { ReactNode } from 'react';

export interface ScreenHeaderProps {
  /** A `ViewIcon` or another drawing; the header sizes it. */
  icon: ReactNode;
  /** Of the icon's tile; slate when not given. */
  color?: string;
  title: ReactNode;
  subtitle?: ReactNode;
  /** What stands beside the title is a menu of tabs or a search bar: on a phone it takes a row of its own. */
  hasTabs?: boolean;
  className?: string;
  /** Buttons, figures or tabs beside the title. */
  children?: ReactNode;
}

/** The head of an office screen. */
export function ScreenHeader(props: ScreenHeaderProps) {
  const { icon, color, title, subtitle, hasTabs, className, children } = props;
  const layout = hasTabs ? 'view-header-with-seg-nav' : 'admin-unified-header';
  return (
    <header className={className ? `${layout} ${className}` : layout}>
      <div className="admin-unified-header-left">
        <span className="admin-header-icon" style={{ '--header-color': color }}>
          {icon}
        </span>
        <h1 className="admin-header-title">{title}</h1>
        {subtitle ? <p className="admin-header-subtitle">{subtitle}</p> : null}
      </div>
      {children}
    </header>
  );
}
