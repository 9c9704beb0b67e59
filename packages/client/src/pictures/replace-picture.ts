/**
 * Puts a drawing in the place of the one before it.
 *
 * From one scramble to the next most pictures differ in their colours alone. Then the shapes stay and are painted anew,
 * which spares parsing them and laying them out just as a solve is being stored.
 */
const openingTag = /<[a-z][^>]*>/gi;
const paint = / (fill|style)="([^"&]*)"/g;

const shapesOf = (svg: string): string => svg.replace(paint, ' $1');

/** `before`: the text of the drawing that the box holds now. */
export function replacePicture(box: Element, before: string, svg: string): void {
  const elements = box.querySelectorAll('*');
  const tags = svg.match(openingTag) ?? [];
  if (elements.length !== tags.length || shapesOf(before) !== shapesOf(svg)) {
    box.innerHTML = svg;
    return;
  }
  const tagsBefore = before.match(openingTag) ?? [];
  tags.forEach((tag, index) => {
    if (tag === tagsBefore[index]) return;
    for (const [, name, value] of tag.matchAll(paint)) elements[index]!.setAttribute(name!, value!);
  });
}
