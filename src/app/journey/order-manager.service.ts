import { Injectable } from '@angular/core';

import { KeyValue } from '@core/config/configuration-document';

type Tree = Record<string, unknown>;

const isTree = (value: unknown): value is Tree => typeof value === 'object' && value !== null && !Array.isArray(value);

/** Names that lead out of a record instead of into it. */
const forbiddenNames = ['__proto__', 'prototype', 'constructor'];

/** Reports keep an order as a flat list: `{ customer: { dob: '' } }` is "customer/dob" with the value "empty". */
@Injectable({ providedIn: 'root' })
export class OrderManagerService {
  informationPortabilityOrderMapper(record: object, parent = ''): KeyValue[] {
    return Object.entries(record)
      .filter(([, value]) => value !== undefined)
      .flatMap(([name, value]) => {
        const key = parent + name;
        return isTree(value)
          ? this.informationPortabilityOrderMapper(value, `${key}/`)
          : [{ key, value: typeof value === 'string' ? value || 'empty' : JSON.stringify(value) }];
      });
  }

  createObjectActivation(information: readonly KeyValue[]): Tree {
    const root: Tree = {};
    for (const { key, value } of information) {
      const names = key.split('/');
      if (names.some((name) => forbiddenNames.includes(name))) continue;
      const last = names.pop() as string;
      const parent = names.reduce((tree, name) => this.branch(tree, name), root);
      parent[last] = this.valueOf(value);
    }
    return root;
  }

  private branch(tree: Tree, name: string): Tree {
    const known = Object.hasOwn(tree, name) ? tree[name] : undefined;
    return isTree(known) ? known : (tree[name] = {} as Tree);
  }

  private valueOf(text: string): unknown {
    if (text === 'empty') return '';
    try {
      const value: unknown = JSON.parse(text);
      // Document numbers such as 12E5 or of twenty digits are no quantities.
      return typeof value === 'number' && String(value) !== text ? text : value;
    } catch {
      return text;
    }
  }
}
