import * as leaflet from 'leaflet';
import 'leaflet/dist/leaflet.css';
import { deployment } from '@/core/known/deployment';
import type { Point } from '../position';

/** A point with the circle around it, in metres. */
interface Spot extends Point {
  radius?: number;
}

export interface Drawing {
  marker?: Spot;
  /** Stands above the marker. */
  label?: string;
  position?: Spot;
  /** A line from the position to the marker. */
  isJoined?: boolean;
}

/** One point is centred, at `zoom` when given; several are fitted into view. */
export interface Camera {
  points: Point[];
  zoom?: number;
}

const at = ({ latitude, longitude }: Point) => leaflet.latLng(latitude, longitude);
const circleStyle = { color: '#4285F4', opacity: 0.6, weight: 1, fillOpacity: 0.3, interactive: false };
const lineStyle = { color: '#999999', weight: 2, interactive: false };

/** The only way to the map library. Everything is made once, and then moved. */
export function drawMap(element: HTMLElement, on: { tap(point: Point): void; drag(isDragging: boolean): void }) {
  const map = leaflet.map(element, { center: [0, 0], zoom: 1, zoomControl: false, attributionControl: false });
  leaflet.tileLayer(deployment.mapTiles, { maxZoom: 19 }).addTo(map);
  map.on('click', ({ latlng }) => on.tap({ latitude: latlng.lat, longitude: latlng.wrap().lng }));
  map.on('dragstart dragend', ({ type }) => on.drag(type === 'dragstart'));
  let isZooming = false;
  map.on('zoomanim zoomend', ({ type }) => (isZooming = type === 'zoomanim'));
  const sizes = new ResizeObserver(() => map.invalidateSize());
  sizes.observe(element);

  const show = (layer: leaflet.Layer, isShown: unknown) => (isShown ? layer.addTo(map) : layer.remove());

  function spot(icon: leaflet.DivIconOptions) {
    const mark = leaflet.marker([0, 0], { icon: leaflet.divIcon(icon), interactive: false, keyboard: false });
    const circle = leaflet.circle([0, 0], { ...circleStyle, radius: 0 });
    return (now?: Spot) => {
      if (now) mark.setLatLng(at(now));
      if (now?.radius) circle.setLatLng(at(now)).setRadius(now.radius);
      show(mark, now);
      show(circle, now?.radius);
    };
  }

  const moveMarker = spot({ className: 'map-marker', iconSize: [30, 30], iconAnchor: [15, 36] });
  const movePosition = spot({ className: 'map-position', iconSize: [20, 20] });
  const line = leaflet.polyline([], lineStyle);
  // Given a text, a tooltip would take it for markup.
  const labelText = document.createElement('span');
  const label = leaflet.tooltip({ permanent: true, direction: 'top', offset: [0, -38], className: 'map-label' });

  return {
    draw({ marker, position, isJoined, label: text }: Drawing): void {
      moveMarker(marker);
      movePosition(position);
      if (marker && position) line.setLatLngs([at(position), at(marker)]);
      show(line, isJoined && marker && position);
      labelText.textContent = text ?? '';
      if (marker) label.setLatLng(at(marker)).setContent(labelText);
      show(label, marker && text);
    },

    look({ points, zoom }: Camera, animate: boolean): void {
      const motion = { animate, duration: 1 };
      if (points.length === 1) map.setView(at(points[0]!), zoom, motion);
      else map.fitBounds(leaflet.latLngBounds(points.map(at)), { ...motion, padding: [110, 130], maxZoom: 18 });
    },

    remove(): void {
      sizes.disconnect();
      // A zoom comes to its end in any case, and would fail there without the map.
      if (isZooming) map.once('zoomend', () => setTimeout(() => map.remove()));
      else map.remove();
    },
  };
}
