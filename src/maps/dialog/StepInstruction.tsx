import { createElement, Fragment, type ReactNode } from 'react';

const KEPT = new Map([
  ['B', 'b'],
  ['STRONG', 'b'],
  ['DIV', 'div'],
  ['P', 'div'],
]);

function rebuild(node: Node): ReactNode {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent;
  const name = node.nodeName.toUpperCase();
  if (name === 'SCRIPT' || name === 'STYLE') return null;
  if (name === 'BR') return <br />;
  return createElement(KEPT.get(name) ?? Fragment, null, ...[...node.childNodes].map(rebuild));
}

/** The directions service's formatted text, rebuilt from a few plain tags and never inserted as HTML. */
export function StepInstruction({ instructions }: { instructions: string }) {
  return <div>{rebuild(new DOMParser().parseFromString(instructions, 'text/html').body)}</div>;
}
