import { useRef, useState } from 'react';

export interface GuardedSave {
  isSaving: boolean;
  /** Does nothing while a save runs. */
  save(): void;
}

/** One save at a time, however often it is asked for. */
export function useGuardedSave(saveOrder: () => Promise<void> | void): GuardedSave {
  const [isSaving, setIsSaving] = useState(false);
  const isRunningRef = useRef(false);
  const end = () => {
    isRunningRef.current = false;
    setIsSaving(false);
  };
  const start = async () => saveOrder();
  return {
    isSaving,
    save() {
      if (isRunningRef.current) return;
      isRunningRef.current = true;
      setIsSaving(true);
      start().then(end, (reason) => {
        end();
        // Hosts tell the person themselves; what they didn't expect is for whoever looks for the fault.
        console.error(reason);
      });
    },
  };
}
