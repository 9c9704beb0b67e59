/**
 * Which answer of the store may reach the screen: the one of the newest change.
 *
 * A slow save that is followed by a quick penalty change answers without it; showing its data would take the
 * penalty back before the person's eyes.
 */
export type MutationToken = object;

export class MutationSequencer {
  private latest: MutationToken | undefined;

  beginMutation(): MutationToken {
    this.latest = Object.freeze({});
    return this.latest;
  }

  commitIfLatest<Data>(token: MutationToken, data: Data, apply: (data: Data) => void): boolean {
    if (token !== this.latest) return false;
    apply(data);
    return true;
  }
}
