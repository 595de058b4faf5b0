// Written by `npm run campus miniature`.
export const PROMO_CAMPUS_MODEL = {
  url: '/promo/editorial/kolu-campus-0db6823042a7.glb',
  sha256: '0db6823042a77a6ad7f9c25f7d51d8bcda1d4b4d2927526cf5e30d7c64c6b5eb',
  bytes: 2475988,
}
