/*
 * Reads the style sheets and components under src once, and reduces them to selectors with the
 * class names in each. The test then looks for selectors made up entirely of classes that other
 * files define.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

function stylesOf(file: string): string {
  const source = readFileSync(`src/${file}`, 'utf8');
  // In a component both style tags must start their line; without a match it counts as having no
  // styles.
  const styles = file.endsWith('.css') ? source : (source.match(/(?<=^<style.*>)[^]*(?=^<\/style>)/m)?.[0] ?? '');
  return styles.replace(/\/\*[^]*?\*\//g, '');
}

/** A comma within brackets parts no selectors. */
const selectorsOf = (styles: string) =>
  (styles.match(/[^{};]+(?=\{)/g) ?? []).flatMap(list => list.split(/,(?![^(]*\))/)).map(selector => selector.trim());

const rules = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => /\.(css|vue)$/.test(file))
  .flatMap(file => selectorsOf(stylesOf(file)).map(selector => ({ file, selector })))
  .map(rule => ({ ...rule, classes: [...new Set(rule.selector.match(/\.[a-z][\w-]*/gi))] }))
  .filter(({ selector, classes }) => classes.length && !selector.startsWith('@'));

// Styles are global, and stay once their screen has been opened: a clash shows only after a visit to both.
test('a file styles its own classes, and those of another only together with one of its own', () => {
  // Repeats were removed, so `.a .a` defines `.a` too.
  const definitions = rules.filter(({ classes }) => classes.length === 1);
  const isAnothers = (name: string, file: string) =>
    definitions.some(other => other.classes[0] === name && other.file !== file);
  // With `.b` defined elsewhere, `.b` alone clashes, while `.a .b` passes as long as no other file
  // defines `.a`.
  const clashes = rules.filter(({ file, classes }) => classes.every(name => isAnothers(name, file)));

  // Had the patterns found nothing, the list of clashes would be empty as well and prove nothing.
  expect(definitions).toContainEqual(expect.objectContaining({ selector: '.screen-page' }));
  expect(clashes.map(({ file, selector }) => `${file}: ${selector}`)).toEqual([]);
});
