/**
 * Compared as a whole string, so the parameters' order counts.
 */
export const OWN_PROFILE_PATH = '/api/community/social?person=&list=&page=1'
