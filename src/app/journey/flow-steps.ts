import { AccessRule, RoleEntry } from '@core/access/access-rule';
import { KeyValue } from '@core/config/configuration-document';
import { sortByOrder } from '@core/config/ordering';
import { admitsVersion } from '@core/config/versions';
import { environment } from '@core/environment/environment';

/** One step of a flow, as the backend defines it. */
export interface FlowStep {
  component_name: string;
  /** `order`, `min_version`, `max_version`. */
  parameters?: KeyValue[];
  enabled?: boolean;
  access?: RoleEntry[];
  connections?: AccessRule['connections'];
  /** Marks the step that has the flow's characteristics. */
  search_characteristics?: boolean;
  characteristics?: KeyValue[];
}

/** By flow name, in the document's order. */
export type AllFlows = Record<string, FlowStep[]>;

/** The steps that this version of the app takes, in their order. */
export function selectSteps(steps: readonly FlowStep[]): FlowStep[] {
  const offered = steps
    .map((step) => ({ ...step, enabled: admitsVersion(step.parameters) ?? step.enabled }))
    .filter(({ enabled }) => enabled === true);
  return sortByOrder(offered).filter(
    // Test automation has no camera.
    ({ component_name }) =>
      !environment.automation || !['ocr_document_scan', 'activations_ocr_profile_picture'].includes(component_name),
  );
}

/** One of a flow's characteristics, such as its journey's name. */
export function flowCharacteristic(flows: AllFlows, flow: string, key: string): string | undefined {
  return characteristicsStep(flows, flow)?.characteristics?.find((entry) => entry.key === key)?.value;
}

/** The first flow whose characteristics give it the name as a further one; any such name when none is asked for. */
export function searchInOthersFlows(name: string, flows: AllFlows): string | undefined {
  return Object.keys(flows).find((flow) => {
    const entry = characteristicsStep(flows, flow)?.characteristics?.find(
      ({ key, value }) => key === 'name_other_flow' && (!name || value === name),
    );
    return !!entry?.value;
  });
}

export function characteristicsStep(flows: AllFlows, flow: string): FlowStep | undefined {
  return Object.hasOwn(flows, flow) ? flows[flow].find((step) => step.search_characteristics === true) : undefined;
}
