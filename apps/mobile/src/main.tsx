import { createRoot } from 'react-dom/client';

const mount = document.querySelector('#root');
if (!mount) throw new Error('Missing #root mount point');
createRoot(mount).render(<main>R U R'</main>);
