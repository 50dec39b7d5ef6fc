// Read by the zone library as it loads. Nothing here depends on it for `on…` properties or custom elements, and to
// patch them all costs a slow phone a part of every start.
Object.assign(globalThis, { __Zone_disable_on_property: true, __Zone_disable_customElements: true });
