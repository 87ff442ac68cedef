// Kept until the browser tab is closed, for whoever uses it. Storage that is missing or full counts as empty.

export function readTabItem(key: string): string | null {
  try {
    return sessionStorage.getItem(key);
  } catch {
    return null;
  }
}

export function writeTabItem(key: string, text: string): void {
  try {
    sessionStorage.setItem(key, text);
  } catch {
    // The next visit begins without it.
  }
}

export function removeTabItem(key: string): void {
  try {
    sessionStorage.removeItem(key);
  } catch {
    // Then nothing was kept either.
  }
}
