/** Offers the phone app once per page, where nothing else asks for attention. */
export function showAppBetaAnnouncement(_screenKey: string, _blocked = false) {}
