/*
 * Starts the promo page in the browser, taking over markup already in the root element or else
 * drawing it afresh.
 */
import { createRoot, hydrateRoot } from 'react-dom/client'
import { PromoPage } from './promo-page'
import './promo.css'

const root = document.getElementById('root')!
// Any child node counts, even white space, so the element must hold either the page's own markup
// or nothing.
if (root.firstChild) hydrateRoot(root, <PromoPage />)
else createRoot(root).render(<PromoPage />)
