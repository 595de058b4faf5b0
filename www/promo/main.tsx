import { createRoot } from 'react-dom/client'
import { PromoPage } from './promo-page'

createRoot(document.getElementById('root')!).render(<PromoPage />)
