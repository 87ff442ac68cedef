import { LoaderCircle, WifiOff } from 'lucide-react';
import { type CSSProperties, use, useEffect, useState } from 'react';
import { AwaitedListsContext } from './app/awaitedLists';

export interface LoadingRowsProps {
  /** 4 when not given. */
  rows?: number;
  label?: string;
}

/** Milliseconds in which a list comes from the device, if that has one. */
const FROM_DEVICE = 2000;

/** Nothing more will come before the connection does. */
function useIsCutOff(): boolean {
  const { source } = use(AwaitedListsContext);
  const [isCutOff, setIsCutOff] = useState(false);
  useEffect(() => {
    const look = () => setIsCutOff(!navigator.onLine);
    const timer = setTimeout(look, FROM_DEVICE);
    window.addEventListener('online', look);
    window.addEventListener('offline', look);
    return () => {
      clearTimeout(timer);
      window.removeEventListener('online', look);
      window.removeEventListener('offline', look);
    };
  }, []);
  return source === 'nowhere' || (isCutOff && source !== 'device');
}

/**
 * Grey lines where the words of a list will stand, and the word that says so. Without a connection it says that instead,
 * for lists that wait for one.
 */
export function LoadingRows({ rows = 4, label = 'Cargando...' }: LoadingRowsProps) {
  if (useIsCutOff()) {
    return (
      <div className="empty" role="status">
        <WifiOff aria-hidden="true" />
        <p>Sin conexión a internet.</p>
        <p>Los datos aparecerán cuando vuelva.</p>
      </div>
    );
  }
  return (
    <div className="loading-rows" role="status">
      <span className="loading">
        <LoaderCircle className="spin" aria-hidden="true" />
        {label}
      </span>
      {Array.from({ length: rows }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows are alike and never move
        <div key={row} className="bone-row" aria-hidden="true">
          <span className="bone" style={bone(46 + ((row * 17) % 25), row)} />
          <span className="bone" style={bone(28 + ((row * 11) % 16), row + 1)} />
          <span className="bone" style={bone(100, row + 1)} />
        </div>
      ))}
    </div>
  );
}

function bone(percent: number, turn: number): CSSProperties {
  const look = { '--w': `${percent}%`, '--n': turn };
  return look;
}
