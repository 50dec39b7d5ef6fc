// An import would be looked for among the app's own files.
const { readFileSync } = process.getBuiltinModule('node:fs');
/**
 * The path is relative, so the specs have to run from the project's root.
 */
const tokens = readFileSync('src/theme/_tokens.scss', 'utf8');

const colourOf = (name: string): string => {
  // Finds the first --name: or 'name': followed by six lower-case hex digits. A colour written
  // otherwise, such as #fff or var(), counts as missing and throws.
  const found = new RegExp(`(?:--|')${name}'?: (#[0-9a-f]{6})`).exec(tokens)?.[1];
  if (!found) throw new Error(`There is no colour ${name}`);
  return found;
};

/**
 * Relative luminance as WCAG defines it: from 0 for black to 1 for white, with green weighing
 * most.
 */
function brightness(colour: string): number {
  const [red, green, blue] = [1, 3, 5].map((start) => {
    const part = parseInt(colour.slice(start, start + 2), 16) / 255;
    // Undoes the sRGB curve, since the weights below hold only for linear light.
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(first: string, second: string): number {
  // Sorted so that the order of the arguments does not matter. White on black gives 1.05 / 0.05 =
  // 21, and equal colours give 1.
  const [dark, light] = [brightness(first), brightness(second)].sort((left, right) => left - right);
  return (light + 0.05) / (dark + 0.05);
}

const grounds = ['kv-surface', 'kv-background', 'kv-surface-tint'];

// A shop's counter in the sun: text needs 4.5, the edge of what can be tapped 3.
it.each([
  ['kv-text', [...grounds, 'kv-waiting'], 4.5],
  ['kv-text-soft', [...grounds, 'kv-waiting'], 4.5],
  ['kv-focus', grounds, 4.5],
  ['kv-line-strong', ['kv-surface', 'kv-background'], 3],
  ['secondary', grounds, 4.5],
  ['danger', grounds, 4.5],
  ['success', grounds, 4.5],
  ['white', ['primary', 'secondary', 'tertiary', 'success', 'warning', 'danger', 'highlight', 'medium'], 4.5],
  ['grey-60', ['primary'], 4.5],
])('%s can be seen on %j', (name, on, least) => {
  for (const ground of on) expect(contrast(colourOf(name), colourOf(ground)), ground).toBeGreaterThanOrEqual(least);
});
