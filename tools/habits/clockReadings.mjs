// Clocks that are read while a component draws. The React Compiler keeps such a reading like any other value, so a page
// left open overnight goes on showing yesterday.
import { posix } from 'node:path';
import { parseSync } from 'vite';

const isFunction = (node) =>
  /^(FunctionDeclaration|FunctionExpression|ArrowFunctionExpression)$/.test(node?.type);
const isDrawn = (name) => /^(use)?[A-Z]\w*[a-z]/.test(name);

/** These call what they are given later, or only for a first value that is meant to stay. */
const LATER = /^(use[A-Z]\w*|then|catch|finally|setTimeout|setInterval|addEventListener)$/;

/** What these give is the function itself, remembered. */
const WRAPPERS = new Set(['memo', 'perUser', 'readOnce', 'rememberForList']);

const ALWAYS = Number.POSITIVE_INFINITY;

const CURE = 'take useWorkingDate, useWorkingMoment or useMinuteClock.';

/** Visits a node and all below it, until `visit` answers true. */
function walk(node, visit) {
  if (!node || typeof node !== 'object') return;
  if (Array.isArray(node)) for (const each of node) walk(each, visit);
  else if (!node.type || !visit(node)) for (const part of Object.values(node)) walk(part, visit);
}

/** The functions that are declared here by name. */
function functionsIn(nodes) {
  const named = new Map();
  walk(nodes, (node) => {
    if (node.type === 'FunctionDeclaration') named.set(node.id?.name, node);
    if (node.type === 'VariableDeclarator') {
      const { id, init } = node;
      const value = WRAPPERS.has(init?.callee?.name) ? init.arguments[0] : init;
      if (isFunction(value)) named.set(id.name, value);
    }
    return isFunction(node);
  });
  return named;
}

function readModule(path, source, known) {
  const imports = new Map();
  const { program } = parseSync(path, source);
  for (const { type, source: from, specifiers } of program.body) {
    if (!from || !specifiers) continue;
    const request = from.value.replace(/^@\//, 'src/');
    const target = request.startsWith('.') ? posix.join(posix.dirname(path), request) : request;
    const file = [`${target}.ts`, `${target}.tsx`].find((name) => known.has(name));
    const isImport = type === 'ImportDeclaration';
    for (const { local, imported, exported } of file ? specifiers : []) {
      imports.set((isImport ? local : exported).name, { file, name: (imported ?? local).name });
    }
  }
  return { path, source, imports, functions: functionsIn(program.body) };
}

/** `sources` by path: all modules of the application, since a reading may lie several calls deep. */
export function clockReadings(sources) {
  const modules = new Map(
    Array.from(sources, ([path, source]) => [path, readModule(path, source, sources)]),
  );
  const known = new Map();

  /** How many arguments a call must give for the function to read no clock. */
  function argumentsNeeded(module, name) {
    const code = module?.functions.get(name);
    if (!code) {
      const from = module?.imports.get(name);
      return from ? argumentsNeeded(modules.get(from.file), from.name) : 0;
    }
    if (known.has(code)) return known.get(code);
    // Until it is known: a function that calls itself.
    known.set(code, 0);
    const reads = (nodes) => !code.async && readingsIn(module, nodes).length > 0;
    known.set(code, reads(code.body) ? ALWAYS : code.params.findLastIndex(reads) + 1);
    return known.get(code);
  }

  /** What reads a clock when these nodes run, without the functions that others call later. */
  function readingsIn(module, nodes, outer = new Map(), entered = new Set()) {
    const local = new Map([...outer, ...functionsIn(nodes)]);
    const found = [];
    const enter = (code) => {
      if (code.async || entered.has(code)) return;
      entered.add(code);
      found.push(...readingsIn(module, [code.params, code.body], local, entered));
    };
    const call = ({ callee, arguments: given, start }) => {
      const name = callee.name ?? callee.property?.name ?? '';
      if (callee.object?.name === 'Date' && name === 'now') found.push(start);
      if (local.has(callee.name)) enter(local.get(callee.name));
      else if (callee.name && !isDrawn(name) && argumentsNeeded(module, name) > given.length) {
        found.push(start);
      }
      if (LATER.test(name)) return;
      for (const argument of given) {
        if (isFunction(argument)) enter(argument);
        else if (local.has(argument.name)) enter(local.get(argument.name));
        else if (callee.object && argumentsNeeded(module, argument.name) === ALWAYS) {
          found.push(argument.start);
        }
      }
    };
    walk(nodes, (node) => {
      // A call for its own sake leaves no value to keep.
      if (node.type === 'ExpressionStatement' && local.has(node.expression.callee?.name))
        return true;
      if (node.type === 'CallExpression') call(node);
      if (node.type === 'NewExpression' && node.callee.name === 'Date' && !node.arguments.length) {
        found.push(node.start);
      }
      return (
        isFunction(node) || (node.type === 'CallExpression' && node.callee.name === 'useState')
      );
    });
    return found;
  }

  return [...modules.values()].flatMap((module) =>
    [...module.functions].flatMap(([name, code]) => {
      const isLeftOut = code.body.body?.some?.(({ directive }) => directive === 'use no memo');
      if (!isDrawn(name) || isLeftOut) return [];
      return [...new Set(readingsIn(module, [code.params, code.body]))].map((start) => {
        const line = module.source.slice(0, start).split('\n').length;
        return `${module.path}:${line}: ${name} reads a clock while it draws, which the React Compiler keeps: ${CURE}`;
      });
    }),
  );
}
