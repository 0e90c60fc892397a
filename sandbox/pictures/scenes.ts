/**
 * Composes the illustrations as SVG strings, once, when the module loads. A picture is a canvas of
 * 640 by 360 units filled with one colour, with a drawing on top. The small helpers return
 * fragments without an svg element, which the entries of scenes place among their own shapes.
 * Later shapes cover earlier ones, so a drawing is written from back to front. The helpers are
 * constants that scenes calls while it is being built, so they have to be declared above it.
 */
const scene = (sky: string, drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 360" width="1280" height="720"><rect width="640" height="360" fill="${sky}"/>${drawing}</svg>`;

/**
 * The shape is drawn around its own origin, then scaled, then moved, so x and y are the centre and
 * are not affected by the size. At size 1 the body with its two caps is 50 units high and the glow
 * has a radius of 46; lantern(112, 92, 1.25) therefore glows 57.5 units around (112, 92). The glow
 * comes first to lie behind, and the caps come last to cover the ends of the body.
 */
const lantern = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><circle r="46" fill="#ffd58a" opacity=".25"/><path d="M-14-22h28c10 14 10 30 0 44h-28c-10-14-10-30 0-44z" fill="#ff9d5c"/><path d="M-5-22h10c4 14 4 30 0 44H-5c-4-14-4-30 0-44z" fill="#ffd58a"/><path d="M-12-25h24v4h-24zM-12 21h24v4h-24z" fill="#b8542f"/></g>`;

/**
 * The point (x, y) is the base of the leaf, not its centre: the path starts there and rises 104
 * units to the tip, so turning swings the leaf around its base. The turn is in degrees, clockwise
 * when positive, and 0 stands upright. At size 1 the leaf is 39 units across at its widest,
 * because the curve reaches three quarters of the way to its control points, 19.5 of 26 on each
 * side.
 */
const leaf = (x: number, y: number, turn: number, size: number, colour: string) =>
  `<path transform="translate(${x} ${y}) rotate(${turn}) scale(${size})" d="M0 0c-26-30-26-74 0-104 26 30 26 74 0 104z" fill="${colour}"/>`;

/**
 * Three leaves fan out from one base, the upright one last so that it covers the other two, and
 * then the pot and its rim hide where they meet. The point (x, y) lies within the rim, so the
 * plant reaches both above and below it. Sizes multiply through the nested groups: in plant(556,
 * 296, 0.9) the middle leaf has 1.15 * 0.9 = 1.035, which puts its tip near y 188, while the pot
 * ends 52 * 0.9 = 46.8 below, near y 343.
 */
const plant = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${leaf(0, 0, -42, 0.9, '#5fb38b')}${leaf(0, 0, 40, 0.95, '#4a9c78')}${leaf(0, 0, 0, 1.15, '#78c8a0')}<path d="M-32-6h64l-9 58h-46z" fill="#f08a5d"/><path d="M-37-14h74v16h-74z" fill="#d96f43"/></g>`;

/**
 * Three strands, 30 units apart, rise from y, with x as the leftmost. The coordinates go straight
 * into the path instead of a transform, so there is no size to set. The outer strands climb 50
 * units; the middle one starts 4 higher and climbs 56. For steam(205, 116) they stand at 205, 235
 * and 265, with the middle one above the centre of the cup, and end at y 66, 56 and 66. The stroke
 * is white and partly transparent, so it needs a coloured background to show.
 */
const steam = (x: number, y: number) =>
  `<path d="M${x} ${y}c-14-18 14-30 0-50M${x + 30} ${y - 4}c-14-18 14-34 0-56M${x + 60} ${y}c-14-18 14-30 0-50" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" opacity=".75"/>`;

/**
 * Takes no y, since the figure is cut off at a ground line fixed at 300 and scales upwards from
 * there; people of different sizes thus stay on one line, where the family scene also starts its
 * floor. At size 1 the hair ends 189 units above that line, so size 1.15 reaches about y 83 and
 * size 0.68 about y 171. The order of calls matters where figures overlap: the child is drawn last
 * and stands in front of both parents.
 */
const person = (x: number, size: number, colour: string) =>
  `<g transform="translate(${x} 300) scale(${size})"><path d="M-44 0v-76a44 44 0 0 1 88 0V0z" fill="${colour}"/><circle cy="-156" r="32" fill="#e9b48c"/><path d="M-33-156a33 33 0 0 1 66 0c-18-2-34-8-44-18-4 10-12 16-22 18z" fill="#3a2c2a"/></g>`;

/** What the company's news and offers are illustrated with. */
export const scenes = {
  /** The bay at dusk, with lanterns. */
  party: scene(
    '#2f3b78',
    `<path d="M0 130h640v110H0z" fill="#6a5a9c"/><path d="M0 180h640v70H0z" fill="#e58f7f"/><circle cx="430" cy="226" r="46" fill="#ffe0a3"/>
<path d="M0 236c90-34 150-26 220 0 70-22 120-18 190 2 80-30 150-24 230 0v124H0z" fill="#33457f"/><path d="M0 252h640v108H0z" fill="#24336b"/>
<path d="M372 262h116M392 280h76M410 298h40M120 290h70M520 316h60M60 330h90" stroke="#ffe0a3" stroke-width="5" stroke-linecap="round" opacity=".5"/>
${lantern(112, 92, 1.25)}${lantern(236, 56, 0.8)}${lantern(330, 118, 1)}${lantern(520, 74, 1.35)}${lantern(588, 158, 0.7)}${lantern(40, 176, 0.6)}
<path d="M180 300h104l-18 26h-68zM228 236v60M228 240l38 50h-38z" fill="#fff" stroke="#fff" stroke-width="3" stroke-linejoin="round" opacity=".9"/>`,
  ),
  /** A heart and its beat. */
  health: scene(
    '#d6f1e5',
    `<circle cx="560" cy="60" r="130" fill="#c3e8d7"/><circle cx="70" cy="330" r="150" fill="#c3e8d7"/>
<path d="M320 286C196 206 190 112 252 94c34-10 58 12 68 34 10-22 34-44 68-34 62 18 56 112-68 192z" fill="#f2786c"/><path d="M252 94c-40 12-52 56-22 104-6-50 6-86 44-102-7-3-14-4-22-2z" fill="#f79b8f"/>
<path d="M0 196h226l18-34 26 74 30-112 26 92 18-20h296" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"/>${plant(556, 296, 0.9)}`,
  ),
  /** A bowl of noodles. */
  canteen: scene(
    '#ffd9a8',
    `<circle cx="320" cy="400" r="300" fill="#ffc988"/><ellipse cx="320" cy="308" rx="230" ry="26" fill="#e9a660"/>
<path d="M150 176h340c0 84-60 132-170 132s-170-48-170-132z" fill="#e2574c"/><path d="M162 210h316c-3 14-7 26-13 37H175c-6-11-10-23-13-37z" fill="#fff" opacity=".85"/>
<ellipse cx="320" cy="176" rx="170" ry="40" fill="#b9403a"/><ellipse cx="320" cy="178" rx="154" ry="31" fill="#ffe3a6"/>
<path d="M190 180c30-22 50 16 82-4s56 16 88-4 50 14 84-2" fill="none" stroke="#f3b64e" stroke-width="9" stroke-linecap="round"/><circle cx="262" cy="172" r="19" fill="#fff"/><circle cx="262" cy="172" r="9" fill="#ffb53f"/>
${leaf(372, 186, 62, 0.42, '#4a9c78')}${leaf(398, 180, 24, 0.34, '#5fb38b')}<path d="M430 156 580 40M452 168 602 62" stroke="#8a4b2d" stroke-width="9" stroke-linecap="round"/>${steam(286, 124)}`,
  ),
  /** Shirts on a rail. */
  uniform: scene(
    '#dfe8ff',
    `<path d="M0 286h640v74H0z" fill="#c6d5fb"/><path d="M70 60h500M92 60v240M548 60v240" stroke="#7486b8" stroke-width="9" stroke-linecap="round"/>
${['#4e8ef7', '#f2784b', '#2f9e86', '#8d7bea']
  .map((colour, index) => {
    const x = 168 + index * 102;
    return `<path d="M${x} 78v-10a10 10 0 1 0-10-10M${x - 34} 98 ${x} 78l34 20" fill="none" stroke="#5d6c98" stroke-width="5" stroke-linecap="round"/><path d="M${x - 20} 96l-34 20-10 52 22 6v76h84v-76l22-6-10-52-34-20c-10 14-30 14-40 0z" fill="${colour}"/><path d="M${x - 20} 96c10 14 30 14 40 0l6 4c-12 20-40 20-52 0z" fill="#fff" opacity=".85"/><path d="M${x + 10} 142h20v16h-20z" fill="#fff" opacity=".5"/>`;
  })
  .join('')}`,
  ),
  /** A desk with a lesson on it. */
  learning: scene(
    '#e9e2fb',
    `<circle cx="130" cy="90" r="110" fill="#ddd2f7"/><path d="M0 292h640v68H0z" fill="#c9b9ee"/>
<rect x="178" y="84" width="284" height="184" rx="16" fill="#4a3f7a"/><rect x="192" y="98" width="256" height="156" rx="6" fill="#fff"/><path d="M142 268h356l20 26H122z" fill="#6a5ca6"/>
<circle cx="320" cy="176" r="42" fill="#f2784b"/><path d="m306 154 38 22-38 22z" fill="#fff"/><path d="M210 238h220" stroke="#e4def5" stroke-width="8" stroke-linecap="round"/><path d="M210 238h96" stroke="#f2784b" stroke-width="8" stroke-linecap="round"/>
${plant(560, 260, 0.8)}<path d="M40 270h84v22H40z" fill="#f2786c"/><path d="M50 248h84v22H50z" fill="#4e8ef7"/><path d="M36 226h84v22H36z" fill="#ffc15e"/>`,
  ),
  /** Coffee and a cake. */
  coffee: scene(
    '#fbe3ee',
    `<circle cx="540" cy="330" r="190" fill="#f7d0e1"/><path d="M0 284h640v76H0z" fill="#f1b8d0"/>
<path d="M150 144h170v74c0 40-26 66-62 66h-46c-36 0-62-26-62-66z" fill="#fff"/><path d="M320 166h22c40 0 40 66 0 66h-26" fill="none" stroke="#fff" stroke-width="15"/><ellipse cx="235" cy="146" rx="85" ry="19" fill="#7b4a35"/><path d="M235 152c-16-10-20-16-11-20 5-2 9 1 11 5 2-4 6-7 11-5 9 4 5 10-11 20z" fill="#f3d3b3"/><ellipse cx="235" cy="290" rx="128" ry="13" fill="#fff"/>${steam(205, 116)}
<path d="M400 210h150v70H400z" fill="#ffe3a6"/><path d="M400 236h150v14H400z" fill="#f2786c"/><path d="M392 190h166c8 0 8 30-4 30-8 0-10-8-18-8s-10 16-20 16-10-16-20-16-10 12-20 12-10-12-20-12-10 18-20 18-10-18-20-18-8 8-16 8c-14 0-16-30-8-30z" fill="#fff"/><circle cx="475" cy="178" r="15" fill="#e2574c"/><ellipse cx="475" cy="288" rx="104" ry="11" fill="#fff"/>`,
  ),
  /** A helmet and a cone. */
  safety: scene(
    '#fff0c9',
    `<circle cx="120" cy="60" r="140" fill="#ffe7ab"/><path d="M0 290h640v70H0z" fill="#f5cf7a"/>
<path d="M180 236c0-86 56-142 130-142s130 56 130 142z" fill="#f6a821"/><path d="M284 96c17-4 35-4 52 0v140h-52z" fill="#ffc857"/><path d="M212 236c2-52 22-92 54-114-20 30-28 66-28 114z" fill="#ffc857" opacity=".7"/><rect x="150" y="230" width="320" height="30" rx="15" fill="#e08e0b"/><path d="M200 262c8 20 40 28 110 28s102-8 110-28z" fill="#5b4a2d"/>
<path d="M552 130h16l46 156H506z" fill="#f2683c"/><path d="M539 176h42l11 36h-64zM519 244h82l9 30H510z" fill="#fff"/><rect x="484" y="284" width="152" height="17" rx="7" fill="#d9532a"/>`,
  ),
  /** A bicycle by the sea. */
  outdoors: scene(
    '#bfe6f5',
    `<circle cx="520" cy="84" r="44" fill="#fff3c4"/><path d="M0 200h640v70H0z" fill="#5fb4d6"/><path d="M0 232c70-14 120 12 190 0s130 12 200 0 150 10 250-2v130H0z" fill="#f5dfb0"/><path d="M0 206c60-70 110-74 176 0z" fill="#7cc3a0"/><path d="M90 206c50-46 90-48 140 0z" fill="#5fb38b"/>
<g fill="none" stroke="#2b3a67" stroke-width="8" stroke-linecap="round" stroke-linejoin="round"><circle cx="250" cy="270" r="46"/><circle cx="410" cy="270" r="46"/><path d="M250 270l46-80h84l30 80M296 190l32 80h-78M328 270l52-80M380 190l-8-26h26M284 174h28" stroke="#f2683c"/></g>
<path d="M80 80c14-18 40-16 48 2 20-4 32 22 12 30H74c-22-6-18-30 6-32zM350 50c12-15 34-13 40 2 17-3 27 18 10 25h-56c-18-5-15-25 6-27z" fill="#fff" opacity=".85"/>`,
  ),
  /** A phone that rings. */
  phone: scene(
    '#d9ecff',
    `<circle cx="110" cy="320" r="170" fill="#c5e0fb"/><rect x="245" y="44" width="150" height="272" rx="26" fill="#2b3a67"/><rect x="256" y="62" width="128" height="228" rx="14" fill="#fff"/>
<circle cx="320" cy="132" r="34" fill="#78c8a0"/><path d="M284 196h72M296 222h48" stroke="#c5e0fb" stroke-width="12" stroke-linecap="round"/><path d="M430 140c18 24 18 56 0 80M466 116c32 38 32 90 0 128M210 140c-18 24-18 56 0 80M174 116c-32 38-32 90 0 128" fill="none" stroke="#4e8ef7" stroke-width="12" stroke-linecap="round"/>`,
  ),
  glasses: scene(
    '#ffe9d6',
    `<circle cx="540" cy="40" r="160" fill="#ffdcbd"/><path d="M0 290h640v70H0z" fill="#f7c79d"/>
<g fill="none" stroke="#2b3a67" stroke-width="14" stroke-linecap="round"><circle cx="222" cy="196" r="72" fill="#dff3ff"/><circle cx="418" cy="196" r="72" fill="#dff3ff"/><path d="M294 186c14-18 38-18 52 0M152 178l-46-62M488 178l46-62"/></g><path d="M190 188l30-30M386 188l30-30" stroke="#fff" stroke-width="12" stroke-linecap="round"/>`,
  ),
  tooth: scene(
    '#cdeee9',
    `<circle cx="320" cy="180" r="160" fill="#b5e4dd"/><path d="M320 92c-30-24-104-28-104 52 0 44 22 62 26 108 4 44 38 48 48 4 6-28 14-42 30-42s24 14 30 42c10 44 44 40 48-4 4-46 26-64 26-108 0-80-74-76-104-52z" fill="#fff"/><path d="M430 56l9 23 23 9-23 9-9 23-9-23-23-9 23-9z" fill="#ffc857"/>`,
  ),
  /** A bed by a window. */
  hospital: scene(
    '#dfe8ff',
    `<path d="M0 296h640v64H0z" fill="#c6d5fb"/><circle cx="330" cy="92" r="48" fill="#fff"/><path d="M330 66v52M304 92h52" stroke="#f2786c" stroke-width="18"/>
<rect x="204" y="186" width="76" height="40" rx="18" fill="#fff"/><path d="M190 220h260v36H190z" fill="#fff"/><path d="M284 196h136c18 0 30 12 30 30v30H284z" fill="#4e8ef7"/><path d="M188 160v140M452 204v96M188 260h264" stroke="#2b3a67" stroke-width="13" stroke-linecap="round"/>${plant(548, 262, 0.8)}`,
  ),
  /** Parents and their child. */
  family: scene(
    '#ffe9d6',
    `<circle cx="320" cy="210" r="180" fill="#ffdcbd"/><path d="M0 300h640v60H0z" fill="#f7c79d"/>${person(250, 1.15, '#4e8ef7')}${person(390, 1.05, '#f2786c')}${person(320, 0.68, '#2f9e86')}`,
  ),
  umbrella: scene(
    '#e9e2fb',
    `<circle cx="320" cy="190" r="170" fill="#ddd2f7"/><path d="M320 52v222c0 34-48 34-48 0" fill="none" stroke="#2b3a67" stroke-width="11" stroke-linecap="round"/><path d="M176 192a144 126 0 0 1 288 0c-28-26-68-26-96 0-28-26-68-26-96 0-28-26-68-26-96 0z" fill="#6a5ca6"/><path d="M320 66c34 30 48 76 48 126-28-26-68-26-96 0 0-50 14-96 48-126z" fill="#8d7bea"/>`,
  ),
  taxi: scene(
    '#bfe6f5',
    `<path d="M40 280V120h80v160M140 280V70h90v210M430 280V100h80v180M530 280V150h80v130" fill="#a5d6ea"/><path d="M0 280h640v80H0z" fill="#7486b8"/>
<rect x="292" y="108" width="56" height="26" rx="7" fill="#fff"/><path d="M214 196l40-66h132l44 66z" fill="#f6a821"/><path d="M240 194l28-48h46v48zM326 146h48l31 48h-79z" fill="#fff"/><rect x="150" y="192" width="340" height="78" rx="28" fill="#f6a821"/><g fill="#fff" stroke="#2b3a67" stroke-width="20"><circle cx="230" cy="270" r="23"/><circle cx="410" cy="270" r="23"/></g>`,
  ),
  /** A school bag and books. */
  school: scene(
    '#fff0c9',
    `<circle cx="120" cy="60" r="140" fill="#ffe7ab"/><path d="M0 296h640v64H0z" fill="#f5cf7a"/><path d="M250 96c0-44 60-44 60 0" fill="none" stroke="#2b3a67" stroke-width="11"/><path d="M190 296V170c0-108 180-108 180 0v126z" fill="#e2574c"/><rect x="220" y="196" width="120" height="76" rx="14" fill="#f79b8f"/><path d="M236 220h88" stroke="#fff" stroke-width="8" stroke-linecap="round"/>
<path d="M396 268h130v28H396z" fill="#4e8ef7"/><path d="M408 240h124v28H408z" fill="#2f9e86"/><path d="M392 212h122v28H392z" fill="#8d7bea"/>`,
  ),
};

/**
 * Derived from the object, so a new scene is accepted as a name at once and a misspelt one fails
 * to compile. This depends on scenes having no wider annotation: declared as a record with string
 * keys, it would turn this type into plain string.
 */
export type SceneName = keyof typeof scenes;
