/** The two forms in which the place tables hold a name. */

/** Only a to z and digits are left: an accented letter vanishes. */
export const placeSlug = (text: string): string => text.toLowerCase().replace(/[^a-z0-9]/g, '');

/** As the slug, but accented letters fold to their base letter. */
export const placeKey = (text: string): string => placeSlug(text.normalize('NFD'));
