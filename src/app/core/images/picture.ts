/** A picture without words of its own, for what is built without a template. */
export function picture(src: string, className = ''): HTMLImageElement {
  const image = new Image();
  image.src = src;
  image.className = className;
  image.alt = '';
  return image;
}
