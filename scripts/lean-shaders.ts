import type { Plugin } from 'vite';

const SHADER_MODULE = /@babylonjs\/core\/Shaders\/.*\.js$/;
const SOURCE = /(const shader = `)([^`]*)(`;)/;

/** What no material, light or camera of ours switches on. `{X}` stands for a light's number. */
const UNUSED = new Set([
  ...['ANISOTROPIC', 'CLEARCOAT', 'IRIDESCENCE', 'SUBSURFACE', 'SS_REFRACTION', 'SS_TRANSLUCENCY'],
  ...['DECAL', 'DETAIL', 'LIGHTMAP', 'PARALLAX', 'PREPASS', 'SHADOWONLY', 'OBJECTSPACE_NORMALMAP'],
  ...['SPOTLIGHT{X}', 'POINTLIGHT{X}', 'AREALIGHT{X}', 'AREALIGHTUSED', 'CLUSTLIGHT{X}'],
  ...['SHADOWCSM{X}', 'SHADOWPCSS{X}', 'SHADOWESM{X}', 'SHADOWCLOSEESM{X}', 'SHADOWPOISSON{X}'],
  ...['SHADOWCUBE{X}', 'CLUSTLIGHT_BATCH'],
]);

/**
 * The 3D engine reads the whole text of a shader for each combination of features, and most of it
 * is about features that the office never uses.
 */
export function leanShaders(): Plugin {
  return {
    name: 'lean-shaders',
    apply: 'build',
    transform: {
      filter: { id: SHADER_MODULE },
      handler: (code) => ({
        code: code.replace(
          SOURCE,
          (_, start, shader, end) => start + withoutFeatures(shader, UNUSED) + end,
        ),
        map: null,
      }),
    },
  };
}

/** An `#if` with its `#elif` and `#else`. */
interface Choice {
  /** Whether the lines of the current branch stay. */
  isOpen: boolean;
  /** Whether an `#if` was written that needs its `#endif`. */
  isWritten: boolean;
  /** Whether no later branch is ever taken. */
  isSettled: boolean;
}

/** Leaves out the branches that need one of the features. Conditions it cannot judge stay. */
export function withoutFeatures(shader: string, features: ReadonlySet<string>): string {
  const kept: string[] = [];
  const choices: Choice[] = [];

  function branch(choice: Choice, line: string): void {
    const verdict = choice.isSettled ? 'never' : judge(line, features);
    choice.isOpen = verdict !== 'never';
    if (verdict === 'always') {
      choice.isSettled = true;
      if (choice.isWritten) kept.push('#else');
    } else if (verdict === 'perhaps') {
      kept.push(choice.isWritten ? line : line.replace('#elif', '#if'));
      choice.isWritten = true;
    }
  }

  for (const line of shader.split('\n')) {
    const [directive] = /^#(if|el|endif)/.exec(line) ?? [];
    const isReached = choices.every(({ isOpen }) => isOpen);
    const choice = choices.at(-1);
    if (directive === '#if') {
      const opened = { isOpen: false, isWritten: false, isSettled: !isReached };
      choices.push(opened);
      branch(opened, line);
    } else if (choice && directive === '#el') {
      branch(choice, line);
    } else if (choice && directive === '#endif') {
      choices.pop();
      if (choice.isWritten) kept.push(line);
    } else if (isReached) {
      kept.push(line);
    }
  }
  // The engine would look elsewhere for a text that is empty.
  return kept.join('\n') || '\n';
}

function judge(line: string, features: ReadonlySet<string>): 'never' | 'perhaps' | 'always' {
  const [, absent = ''] = /^#ifndef (\S+)/.exec(line) ?? [];
  if (line.startsWith('#else') || features.has(absent)) return 'always';
  const needsFeature = (part: string) =>
    [...part.matchAll(/(?<!!)defined\((.+?)\)/g)].some(([, name = '']) => features.has(name));
  const condition = line.replace(/^#ifdef (\S+)/, 'defined($1)');
  const isClear = !condition.includes('!(');
  return isClear && condition.split('||').every(needsFeature) ? 'never' : 'perhaps';
}
