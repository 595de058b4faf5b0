import { createRoot } from 'react-dom/client'

createRoot(document.getElementById('root')!).render(<h1>澜汀舍</h1>)
