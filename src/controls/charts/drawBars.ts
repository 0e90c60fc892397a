/*
 * Draws a bar chart on a canvas with Chart.js, writes each bar's figure above it and reports the
 * bar being pointed at. Colours and font come from the canvas's computed style, so the canvas must
 * already be in the page with its styles. A plugin made for each chart shares the bars, the font
 * and the `point` callback with it.
 */
import { BarController, BarElement, CategoryScale, Chart, LinearScale, type Plugin } from 'chart.js';

Chart.register(BarController, BarElement, CategoryScale, LinearScale);

export interface Bar {
  label: string;
  value: number;
  /** By default the accent. */
  color?: string | null;
  /** Written above the bar. */
  figure?: string | null;
}

/** The value axis, from zero. */
export interface Axis {
  max: number;
  /**
   * With a `max` of 100 and a `step` of 25, labels stand at 0, 25, 50, 75 and 100.
   */
  step: number;
  /** What stands at a value; by default its number. */
  textOf?(value: number): string;
}

/** A bar and the middle of its top, in pixels of the canvas. */
export interface PointedBar {
  index: number;
  x: number;
  y: number;
}

/** Draws until the returned function is called. `point` hears which bar the finger or the mouse is on. */
export function drawBars(
  canvas: HTMLCanvasElement,
  bars: readonly Bar[],
  axis: Axis,
  point: (bar: PointedBar | undefined) => void,
): () => void {
  const style = getComputedStyle(canvas);
  const token = (name: string) => style.getPropertyValue(name).trim();
  const font = { family: style.fontFamily, size: parseFloat(style.fontSize) };
  const ticks = { color: token('--ink-3'), font };
  // An empty colour counts as none, just like null.
  const colors = bars.map(({ color }) => color || token('--accent'));

  const ownParts: Plugin<'bar'> = {
    id: 'figuresAndPointer',
    afterDatasetsDraw(chart) {
      const pen = chart.ctx;
      pen.save();
      pen.font = `600 ${font.size}px ${font.family}`;
      pen.fillStyle = token('--ink');
      pen.textAlign = 'center';
      pen.textBaseline = 'bottom';
      // A bar higher than `max` would have its top outside the chart area; the limit keeps its
      // figure 5 px above that area, inside the 30 px of padding.
      for (const [index, { x, y }] of chart.getDatasetMeta(0).data.entries())
        pen.fillText(bars[index]?.figure ?? '', x, Math.max(y, chart.chartArea.top) - 5);
      pen.restore();
    },
    // Runs after Chart.js has updated its active elements, and calls `point` on every event it
    // handles, also with undefined when no bar is active.
    afterEvent(chart) {
      const [active] = chart.getActiveElements();
      canvas.style.cursor = active ? 'pointer' : '';
      point(active && { index: active.index, x: active.element.x, y: Math.max(active.element.y, chart.chartArea.top) });
    },
  };

  const chart = new Chart(canvas, {
    type: 'bar',
    data: {
      labels: bars.map(({ label }) => label),
      datasets: [
        {
          data: bars.map(({ value }) => value),
          backgroundColor: colors,
          hoverBackgroundColor: colors,
          maxBarThickness: 35,
          borderRadius: 6,
        },
      ],
    },
    options: {
      animation: false,
      maintainAspectRatio: false,
      layout: { padding: { top: 30 } },
      scales: {
        x: { ticks, grid: { display: false }, border: { display: false } },
        y: {
          min: 0,
          max: axis.max,
          ticks: {
            ...ticks,
            stepSize: axis.step,
            autoSkip: false,
            callback: value => axis.textOf?.(Number(value)) ?? value,
          },
          grid: { color: token('--line'), tickColor: 'transparent' },
          border: { display: false, dash: [4, 4] },
        },
      },
    },
    plugins: [ownParts],
  });
  // Chart.js refuses a second chart on a canvas until the first one is destroyed.
  return () => chart.destroy();
}
