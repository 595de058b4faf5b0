/** The assistant and the product itself. */
export const OFFICIAL_ACCOUNTS = [
  'c2a44bd5-4ca7-4d52-b2f4-9d3e0a435445',
  'e7bc93a1-9066-4057-a8bb-0bfbf2cd8604',
]

export const isOfficialAccount = (id: string | null | undefined) => OFFICIAL_ACCOUNTS.includes(id ?? '')
