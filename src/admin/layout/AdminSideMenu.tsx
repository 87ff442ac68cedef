/*
 * Draws a collapsible menu whose entries are grouped under section titles. The given buttons and
 * the download entry are spread over the sections, and a click goes through one handler that
 * either opens the download page or marks the entry and tells the parent. Collapsing is local
 * state that changes nearly every part: texts, titles and the role card go away, and signing out
 * moves from the card to a button among the entries.
 */
import { type ReactNode, useState } from 'react';
import { AndroidGlyph } from '@/admin/layout/AndroidGlyph';
import { APK_DOWNLOAD_ENTRY, openApkDownloads } from '@/admin/layout/apkDownloadEntry';
import { CrmUnreadBadge } from '@/admin/layout/CrmUnreadBadge';
import companyMark from '@/admin/layout/companyMark.svg';
import { getMenuRoleCard } from '@/admin/layout/menuRoleCards';
import { getMenuSectionForView, MENU_SECTIONS, toMenuTitleCase } from '@/admin/layout/menuSections';
import type { AdminMenuItem } from '@/admin/registry/adminMenu';
import type { ScreenId } from '@/controls/navigation/screenIds';
import logo from '@/shell/app/appLogo.svg';
import styles from './AdminSideMenu.module.css';

export interface AdminSideMenuProps {
  buttons: readonly AdminMenuItem[];
  onSelectView(view: ScreenId): void;
  /**
   * Called with collapsed as true for the sign-out button too, which exists only in that state.
   */
  renderIcon(view: ScreenId, selected: boolean, collapsed: boolean): ReactNode;
  userName: string;
  roleId: string;
  /** Signs out, without a question. */
  onSwitchRole(): void;
  crmUnreadCount?: number;
}

/**
 * Sets a CSS custom property, which the elements inside inherit, so one value can colour the whole
 * entry.
 */
const entryColor = (color: string) => ({ '--entry': color });

/** Menu beside the admin home on wide screens. */
export function AdminSideMenu(props: AdminSideMenuProps) {
  const [isCollapsed, setIsCollapsed] = useState(false);
  // The mark follows clicks in this menu, not the screen on display: nothing is marked until the
  // first choice.
  const [selectedView, setSelectedView] = useState<ScreenId>('');

  // A new array, so the caller's buttons stay untouched. The download comes last here and
  // therefore last in its section.
  const entries = [...props.buttons, APK_DOWNLOAD_ENTRY];
  // Each entry lands in one section, because getMenuSectionForView gives a single id for a view.
  // Within a section the order of the buttons is kept.
  const sections = MENU_SECTIONS.map(({ id, title }) => ({
    id,
    title,
    entries: entries.filter(({ view }) => getMenuSectionForView(view) === id),
  }));

  // The download leaves the application, so it returns early: it is neither marked as selected nor
  // reported to the parent.
  const choose = (view: ScreenId) => {
    if (view === APK_DOWNLOAD_ENTRY.view) {
      openApkDownloads();
      return;
    }
    setSelectedView(view);
    props.onSelectView(view);
  };

  const entryClass = isCollapsed ? `${styles.entry} ${styles.bare}` : styles.entry;
  const renderEntry = ({ view, label, color }: AdminMenuItem) => {
    const isSelected = view === selectedView;
    // The visible text is recased while the tooltip keeps the label as given: 'PEDIDOS' reads
    // 'Pedidos'. Collapsed, the button has no text, so the same words become its aria-label.
    const text = toMenuTitleCase(label);
    return (
      <button
        key={view}
        className={entryClass}
        type="button"
        title={label}
        aria-label={isCollapsed ? text : undefined}
        aria-current={isSelected ? 'page' : undefined}
        style={entryColor(color)}
        onClick={() => choose(view)}
      >
        <span className={styles.icon}>
          {view === APK_DOWNLOAD_ENTRY.view ? (
            <AndroidGlyph size={16} />
          ) : (
            props.renderIcon(view, isSelected, isCollapsed)
          )}
        </span>
        {!isCollapsed && text}
        {!isCollapsed && view === 'CRM' && (
          <span className={styles.unread}>
            <CrmUnreadBadge count={props.crmUnreadCount} />
          </span>
        )}
      </button>
    );
  };

  // The role card that signs out isn't drawn while collapsed, so a 'Salir' button follows the
  // AJUSTES entry instead. When that condition fails, flatMap leaves a false in the list, which
  // React draws as nothing.
  return (
    <nav
      className={isCollapsed ? `${styles.menu} ${styles.collapsed}` : styles.menu}
      aria-label="Menú"
    >
      <header>
        {!isCollapsed && <img src={logo} alt="Quorvel Company" />}
        <button
          className="icon-btn"
          type="button"
          aria-label={isCollapsed ? 'Expandir menu' : 'Colapsar menu'}
          onClick={() => setIsCollapsed(!isCollapsed)}
        >
          {isCollapsed ? '»' : '«'}
        </button>
        {isCollapsed && <img src={companyMark} alt="QC" />}
      </header>
      {!isCollapsed && (
        <RoleCard
          userName={props.userName}
          roleId={props.roleId}
          onSwitchRole={props.onSwitchRole}
        />
      )}
      {sections.map((section) => (
        <section key={section.id}>
          {!isCollapsed && <h2>{section.title}</h2>}
          {section.entries.flatMap((entry) => [
            renderEntry(entry),
            isCollapsed && entry.view === 'AJUSTES' && (
              <button
                key="LOGOUT"
                className={entryClass}
                type="button"
                title="Salir"
                aria-label="Salir"
                style={entryColor('#dc2626')}
                onClick={() => props.onSwitchRole()}
              >
                <span className={styles.icon}>{props.renderIcon('LOGOUT', false, true)}</span>
              </button>
            ),
          ])}
        </section>
      ))}
      {!isCollapsed && <hr />}
    </nav>
  );
}

function RoleCard({
  userName,
  roleId,
  onSwitchRole,
}: Pick<AdminSideMenuProps, 'userName' | 'roleId' | 'onSwitchRole'>) {
  // The card is chosen by role id, and an id without a card of its own still gets a label, a
  // colour and an icon.
  const { label, color, Icon } = getMenuRoleCard(roleId);
  return (
    <button
      className={styles.role}
      type="button"
      title="Cerrar sesion"
      style={entryColor(color)}
      onClick={() => onSwitchRole()}
    >
      <span>
        <Icon size={18} aria-hidden="true" />
      </span>
      <small>{label}</small>
      <b>{userName || 'Usuario'}</b>
      <i aria-hidden="true">▾</i>
    </button>
  );
}
