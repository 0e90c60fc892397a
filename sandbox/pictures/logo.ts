/**
 * Keeps one lantern drawing for two pictures: logo puts the company's name to its right, and
 * emblem shows it alone. The drawing is a fragment without an svg element, sized for a box of 96
 * by 104.
 */
const lantern = `<g fill="none" stroke="#f2784b" stroke-width="5" stroke-linecap="round"><path d="M48 10v10M36 20h24M36 76h24"/><path d="M36 20c-22 16-22 40 0 56M60 20c22 16 22 40 0 56M48 20v56" fill="#ffd9a8" fill-opacity=".55"/></g><path d="M8 92c10-8 20-8 30 0s20 8 30 0 14-8 20-4" fill="none" stroke="#3a6fd8" stroke-width="5" stroke-linecap="round"/>`;

export const logo = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 330 104" width="660" height="208">${lantern}<g font-family="Avenir Next, Segoe UI, Noto Sans, sans-serif" fill="#1d2b4f"><text x="108" y="50" font-size="36" font-weight="700">Lantern Bay</text><text x="109" y="80" font-size="21" letter-spacing="7" fill="#66728c">FOODS</text></g></svg>`;

export const emblem = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 104">${lantern}</svg>`;
