import { createRequire } from 'node:module';

const { exports: entries } = createRequire(import.meta.url)('@ionic/angular/package.json');
const irregular = { provideIonicAngular: 'provide', IonRouterLinkWithHref: 'ion-router-link' };

function entryOf(name) {
  const entry = irregular[name] ?? name.replace(/(?!^)[A-Z]/g, '-$&').toLowerCase();
  return entries[`./${entry}`] && `@ionic/angular/${entry}`;
}

/**
 * Lint rule: whatever comes from the interface kit comes from its own entry. The package's main entry brings along
 * every component that any screen of the app uses, and so loads them all before the first screen.
 */
export default {
  meta: { type: 'problem', fixable: 'code', schema: [] },
  create: (context) => ({
    ImportDeclaration(node) {
      if (node.source.value !== '@ionic/angular' || node.importKind === 'type') return;
      const line = (specifier) => {
        const text = context.sourceCode.getText(specifier);
        const entry = entryOf(specifier.imported.name);
        if (entry) return `import { ${text} } from '${entry}';`;
        return `import type { ${text.replace(/^type /, '')} } from '@ionic/angular';`;
      };
      context.report({
        node,
        message: 'Import from "@ionic/angular/…", the entry of each name: "npx eslint --fix src" does it.',
        fix: (fixer) => fixer.replaceText(node, node.specifiers.map(line).join('\n')),
      });
    },
  }),
};
