import { useState } from 'react';

export interface MobileHeaderMenu {
  mobileHeaderMenuOpen: boolean;
  onToggleMobileHeaderMenu(): void;
  onCloseMobileHeaderMenu(): void;
}

/** `available`: an administrative user on a narrow screen; otherwise the menu stays closed. */
export function useMobileHeaderMenu(available: boolean): MobileHeaderMenu {
  const [open, setOpen] = useState(false);
  if (open && !available) setOpen(false);
  return {
    mobileHeaderMenuOpen: open && available,
    onToggleMobileHeaderMenu: () => setOpen((current) => !current),
    onCloseMobileHeaderMenu: () => setOpen(false),
  };
}
