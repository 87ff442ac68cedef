import { LockKeyhole } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { EmptyState } from '@/controls/EmptyState';

/** What came of an action. It may lie a page of rows away from the button, so it brings itself into view. */
export function ControlMessage({ text }: { text: string }) {
  const notice = useRef<HTMLParagraphElement>(null);
  const seen = useRef(text);
  useEffect(() => {
    if (text !== seen.current) notice.current?.scrollIntoView({ block: 'nearest' });
    seen.current = text;
  }, [text]);
  return text ? (
    <p ref={notice} className="notice" role="status">
      {text}
    </p>
  ) : null;
}

export function NoAccessLine() {
  return (
    <EmptyState
      list={null}
      message="No tiene acceso a esta vista."
      icon={<LockKeyhole aria-hidden="true" />}
    />
  );
}
