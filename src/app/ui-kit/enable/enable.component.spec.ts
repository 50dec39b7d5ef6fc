/*
 * Renders kv-enable with a template, plain content and else content, and compares the text that
 * comes out under different access rules. The show function fakes the connections and roles, sets
 * the rule, waits for the decision and renders again. The text tells the outcomes apart:
 * "plantilla sí" when admitted, "no" when not, and nothing when the roles can't be had.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { AccessRule, RoleEntry } from '@core/access/access-rule';
import { RolesService } from '@core/access/roles.service';
import { Identity } from '@core/ports/ports';

import { EnableComponent } from './enable.component';

@Component({
  selector: 'kv-host',
  imports: [EnableComponent],
  template: `
    <kv-enable [access]="rule.access" [roles]="rule.roles" [connections]="rule.connections">
      <ng-template>plantilla </ng-template>
      <span>sí</span>
      <span else>no</span>
    </kv-enable>
  `,
})
class HostComponent {
  rule: AccessRule = {};
}

/**
 * The id is a text here and the number 7 in the rules, so a match shows that the two types are
 * compared as equal.
 */
const ownRole: RoleEntry = { id: '7', permissions: [{ id: 'sell' }] };

async function show(rule: AccessRule, roles = async () => [ownRole]): Promise<string> {
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: Identity, useValue: { getAllConnections: async () => ['NI-POS-Conn'] } },
    ],
  });
  vi.spyOn(TestBed.inject(RolesService), 'getRoles').mockImplementation(roles);
  const fixture = TestBed.createComponent(HostComponent);
  // Must be set before the first detectChanges, because kv-enable reads its inputs once, in
  // ngOnInit.
  fixture.componentInstance.rule = rule;
  fixture.detectChanges();
  // A timer fires after the promise callbacks that are already waiting, so the faked lookups,
  // which settle at once, have led to a decision by then.
  await new Promise((settled) => setTimeout(settled));
  // The decision came after the first rendering, whose text is still empty.
  fixture.detectChanges();
  // Line breaks and indentation of the template shrink to single spaces, so only the words count.
  return fixture.nativeElement.textContent.trim().replace(/\s+/g, ' ');
}

describe('kv-enable', () => {
  // The connection " ni-pos-conn " is admitted despite its spaces and small letters, while
  // "NI-POA-Conn" differs in one letter and is not.
  it.each<[string, AccessRule, string]>([
    ['no lists', {}, 'plantilla sí'],
    ['an id of another type', { access: [{ id: 7, permissions: [] }] }, 'plantilla sí'],
    ['another role', { access: [{ id: 8 }] }, 'no'],
    ['no shared permission', { access: [{ id: 7, permissions: [{ id: 'report' }] }] }, 'no'],
    ['a connection in other capitals', { connections: [{ name: ' ni-pos-conn ' }] }, 'plantilla sí'],
    ['another connection', { connections: [{ name: 'NI-POA-Conn' }] }, 'no'],
  ])('decides by %s', async (_case, rule, expected) => {
    expect(await show(rule)).toBe(expected);
  });

  it('shows nothing while nobody knows the roles', async () => {
    // Even the empty rule, which admits the user in the table above, shows neither content here.
    expect(await show({}, () => Promise.reject(new Error('offline')))).toBe('');
  });
});
