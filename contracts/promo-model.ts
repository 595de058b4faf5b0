// Written by `npm run campus miniature`.
export const PROMO_CAMPUS_MODEL = {
  url: '/promo/editorial/kolu-campus-e9b817024e81.glb',
  sha256: 'e9b817024e81abbe6dbe292f74c741ad84ff6e9cc1309be7d56159ce76e57100',
  bytes: 2475988,
}
