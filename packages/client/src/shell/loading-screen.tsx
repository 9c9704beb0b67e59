/** Shown until the stored data has answered; the page itself starts with the same. */
export const LoadingScreen = () => (
  <main className="loading-screen">
    <strong>Tavrinel</strong>
  </main>
);
