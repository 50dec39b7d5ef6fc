// A component as the operator would publish it: on its own, knowing of the app only what `wcData` says.
class ShopGuide extends HTMLElement {
  /**
   * Runs each time the element enters a document, and reads `wcData` at once, so the data must be
   * set before then. Only `steps` and `actions` may be left out.
   */
  connectedCallback() {
    const { heading, text, steps = [], actions = [], app, device, network } = this.wcData;
    // A second `attachShadow` would throw, so a reinserted element reuses its root; resetting the
    // markup below keeps steps and buttons from doubling.
    const root = this.shadowRoot ?? this.attachShadow({ mode: 'open' });
    root.innerHTML = `
      <style>
        :host { display: block; padding: 24px 16px; color: #12203a; font: 16px/1.45 inherit; }
        h2 { margin: 0 0 8px; font-size: 22px; line-height: 1.25; }
        ol { margin: 20px 0; padding: 0; list-style: none; counter-reset: step; }
        li { display: flex; gap: 12px; padding: 12px 0; counter-increment: step; }
        li::before { content: counter(step); flex: none; width: 28px; height: 28px; border-radius: 50%;
          background: #0057d1; color: #fff; font-weight: 700; line-height: 28px; text-align: center; }
        button { display: block; width: 100%; min-height: 52px; margin-top: 12px; border: 1.5px solid #0057d1;
          border-radius: 999px; background: #fff; color: #0057d1; font: inherit; font-weight: 650; }
        button:first-of-type { background: #0057d1; color: #fff; }
        small { display: block; margin-top: 24px; color: #56637a; }
      </style>
      <h2></h2><p></p><ol></ol><div></div><small></small>`;
    // The data goes in as `textContent`, so markup within it shows as plain characters.
    root.querySelector('h2').textContent = heading;
    root.querySelector('p').textContent = text;
    root.querySelector('small').textContent = `${app.name} ${app.version} · ${device.platform} · ${network.type}`;
    for (const step of steps) {
      const item = document.createElement('li');
      item.textContent = step;
      root.querySelector('ol').append(item);
    }
    for (const { label, event, detail } of actions) {
      const button = document.createElement('button');
      button.textContent = label;
      // The action names its own event. It doesn't bubble, so the host must listen on this element
      // itself.
      button.onclick = () => this.dispatchEvent(new CustomEvent(event, { detail }));
      root.querySelector('div').append(button);
    }
    // Sent during insertion, so only listeners attached beforehand hear it.
    this.dispatchEvent(new CustomEvent('wcSegment', { detail: { name: 'Guide Viewed', properties: { heading } } }));
  }
}

customElements.define('shop-guide', ShopGuide);
