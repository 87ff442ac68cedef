import { type ReactNode, useEffect, useRef } from 'react';

export interface Tab<Id extends string> {
  id: Id;
  label: string;
  /** Its tooltip. */
  title?: string;
  icon?: ReactNode;
  /** Of its icon and its bar; by its place in the row when not given. */
  color?: string;
  /** Things that wait behind the tab; none are shown for 0. */
  count?: number | `${number}+`;
}

export interface TabMenuProps<Id extends string> {
  tabs: readonly Tab<Id>[];
  active: Id;
  onSelect(id: Id): void;
  /** What the menu chooses, for assistive technology. */
  label?: string;
  className?: string;
}

/** A row of tabs; on a phone it scrolls sideways and keeps the open one in view. */
export function TabMenu<Id extends string>({
  tabs,
  active,
  onSelect,
  label = 'Secciones',
  className = '',
}: TabMenuProps<Id>) {
  const menuRef = useRef<HTMLElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another open tab may lie out of view
  useEffect(() => {
    const menu = menuRef.current;
    const open = menu?.querySelector<HTMLElement>('.active');
    if (menu && open) {
      menu.scrollLeft =
        open.offsetLeft - menu.offsetLeft - (menu.clientWidth - open.offsetWidth) / 2;
    }
  }, [active]);

  return (
    <nav ref={menuRef} className={`seg-nav ${className}`} aria-label={label}>
      {tabs.map((tab) => (
        <button
          key={tab.id}
          type="button"
          title={tab.title}
          className={tab.id === active ? 'seg-nav-btn active' : 'seg-nav-btn'}
          style={{ '--seg-accent': tab.color }}
          aria-current={tab.id === active ? 'true' : undefined}
          onClick={() => onSelect(tab.id)}
        >
          {tab.icon}
          {tab.label}
          {tab.count ? <span className="count">{tab.count}</span> : null}
        </button>
      ))}
    </nav>
  );
}
