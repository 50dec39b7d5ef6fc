export interface TextPart {
  text: string;
  bold: boolean;
}

/** A text in which two marks ("**" or "__") turn bold on and off. A single mark vanishes. */
export function markedParts(text: string | undefined, mark: '*' | '_'): TextPart[] {
  const [first, ...pieces] = (text ?? '').split(mark);
  const parts: TextPart[] = [{ text: first, bold: false }];
  let bold = false;
  for (const piece of pieces) {
    if (!piece) bold = !bold;
    else parts.push({ text: piece, bold });
  }
  return parts.filter((part) => part.text);
}

/** One list of parts for each line. */
export const markedLines = (text: string | undefined, mark: '*' | '_'): TextPart[][] =>
  (text ?? '').split('\n').map((line) => markedParts(line, mark));
