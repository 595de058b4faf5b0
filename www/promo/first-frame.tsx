import { renderToString } from 'react-dom/server'
import { PromoPage } from './promo-page'

/** The page as it is drawn at first, written while it is built. */
export const firstFrame = renderToString(<PromoPage />)
