import { RoleEntry } from '@core/access/access-rule';

export interface WebComponentEntry {
  component_id: string;
  section_name: string;
  /** "list" for a row of a section, "standalone" for one that a screen places. */
  section_type: string;
  enabled?: boolean;
  /** Fetches the script ahead of time. */
  preload?: boolean;
  access?: RoleEntry[];
  min_version?: string;
  max_version?: string;
  script_url: string;
  /** The custom element that the script defines. */
  tag_html: string;
  parameters?: {
    icon?: string;
    label?: string;
    title?: string;
    /** Laid over what every component learns about app, device and network. */
    data?: Record<string, unknown>;
  };
}

export interface WebComponentSection {
  section_name: string;
  components: WebComponentEntry[];
}

/** An event of the component that the screen around it handles. */
export interface WcCustomEvent {
  type: string;
  handle: (event: CustomEvent) => void;
}
