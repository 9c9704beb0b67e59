/** Where the product's web site lives; every address of the site is built from it. */
export const siteHost = 'tavrinel.com';
