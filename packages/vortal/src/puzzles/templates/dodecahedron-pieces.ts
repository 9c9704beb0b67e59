/** The pieces of the megaminx and the kilominx in the generator's order, each with its faces by orientation. */
const pieces = (...rows: string[]): readonly (readonly string[])[] =>
  rows.flatMap((row) => row.split(' ')).map((piece) => piece.split('-'));

/** A corner's faces go clockwise. */
export const dodecahedronCorners = pieces(
  'U-F-L U-L-BL U-R-F FL-L-F L-FL-DL DL-BL-L U-BL-BR U-BR-R F-FR-FL D-DL-FL',
  'BL-DL-B B-BR-BL DR-R-BR BR-B-DR R-DR-FR D-DR-B D-FR-DR D-FL-FR D-B-DL FR-F-R',
);

export const dodecahedronEdges = pieces(
  'U-F U-L F-R F-FL FL-L BL-L U-BR U-R F-L FL-FR DL-L FL-D DL-BL DL-FL BR-BL',
  'DR-R BL-B DL-B B-BR FR-R B-D BR-R FR-D DL-D DR-B DR-D U-BL FR-F DR-BR DR-FR',
);

/** The corner at which, going clockwise round a face, its border with this neighbour ends. */
export function cornerAfter(face: string, neighbour: string): { piece: number; orientation: number; next: string } {
  const piece = dodecahedronCorners.findIndex(
    (faces) => faces.includes(face) && faces[(faces.indexOf(face) + 1) % 3] === neighbour,
  );
  const faces = dodecahedronCorners[piece]!;
  const orientation = faces.indexOf(face);
  return { piece, orientation, next: faces[(orientation + 2) % 3]! };
}

/** The five neighbours of a face, clockwise from this one. */
export function neighboursFrom(face: string, first: string): string[] {
  const neighbours = [first];
  while (neighbours.length < 5) neighbours.push(cornerAfter(face, neighbours.at(-1)!).next);
  return neighbours;
}
