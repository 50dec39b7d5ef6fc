import {
  AxisOptions,
  autoScaleAxis,
  axisGrid,
  axisLabels,
  bar,
  cartesianAxes,
  chart,
  fixedScaleAxis,
  line,
  node,
  stepAxis,
} from 'chartist';

import { ChartKind, ChartPoint } from './chart-point';

const BAR_WIDTH = 10;
const CORNER = 4;
const MARKER = 4;
/** Above the highest point: the amount stands there. */
const HEADROOM = 40;
const EDGE = 8;
const GAP = 6;

interface Plan {
  kind: ChartKind;
  points: readonly ChartPoint[];
  /** Writes a value on the vertical axis; without it there is none. */
  scaleLabel?: (value: number) => string;
}

/** Where things came to lie, in pixels from the top left. */
export interface Drawing {
  /** The top of each bar, or each point of the line. */
  marks: { x: number; y: number }[];
  /** The columns share this room evenly. */
  left: number;
  width: number;
}

/** Draws into an element that is laid out, in place of what was there. */
export function drawChart(place: HTMLElement, { kind, points, scaleLabel }: Plan): Drawing {
  const drawing: Drawing = { marks: [], left: 0, width: 0 };
  const labels = points.map(({ label }) => label);
  const values = points.map(({ value }) => (Number.isFinite(value) ? value : 0));
  // Below nothing where more was taken back than sold.
  const lowest = Math.min(0, ...values);
  const axes = (scaleRoom: number, x: Pick<AxisOptions, 'offset' | 'labelTransform'>) =>
    cartesianAxes([
      {
        id: 'x',
        side: 'bottom',
        type: stepAxis(),
        ticks: labels,
        showGrid: false,
        ...x,
        labelAlign: { horizontal: 'middle' },
      },
      {
        id: 'y',
        side: 'left',
        // Without round values to read, the greatest may fill the height.
        type: scaleLabel ? autoScaleAxis() : fixedScaleAxis(),
        divisor: 3,
        low: lowest,
        // A scale needs a height, also without any sales.
        high: Math.max(0, ...values) || (lowest ? 0 : 1),
        scaleMinSpace: 24,
        offset: scaleRoom,
        labelTransform: (value) => scaleLabel?.(Number(value)) ?? '',
      },
    ]);

  place.replaceChildren();
  let turned = false;
  let floor = 0;
  const drawn = chart(place, {
    data: { labels, series: [values] },
    axes: axes(0, { offset: 0 }),
    padding: { top: HEADROOM, right: EDGE, bottom: 0, left: scaleLabel ? 0 : EDGE },
    layers: [axisGrid(), kind === 'bars' ? bar() : line({ align: 'center' }), axisLabels({ labels: 'svg' })],
    on: {
      layout: ({ area }) => {
        drawing.left = area.x1;
        drawing.width = area.width;
        floor = area.y1;
      },
      compose: (part) => {
        if (part.role === 'bar') {
          const { valueIndex, x1: x, y1: zero, y2: end } = part.ctx;
          drawing.marks[valueIndex] = { x, y: end };
          const width = Math.min(BAR_WIDTH, (drawing.width / points.length) * 0.7);
          const column = { x: x - width / 2, width, rx: CORNER };
          const { colour } = points[valueIndex];
          return node('g', {}, '')
            .append(node('rect', { ...column, y: HEADROOM, height: floor - HEADROOM }, 'track'))
            .append(
              node(
                'rect',
                {
                  ...column,
                  y: Math.min(zero, end),
                  height: Math.abs(zero - end),
                  style: colour && `--colour: ${colour}`,
                },
                'bar',
              ),
            );
        }
        if (part.role === 'point') {
          const { valueIndex, x, y } = part.ctx;
          drawing.marks[valueIndex] = { x, y };
          return node('circle', { cx: x, cy: y, r: MARKER }, 'marker');
        }
        if (turned && part.role === 'label' && part.ctx.kind === 'axis' && part.ctx.axis.dimension === 'x') {
          const { x, y, width } = part.ctx;
          const end = x + width / 2 + GAP;
          return part.attr({ 'text-anchor': 'end', transform: `rotate(-45 ${end} ${y + GAP})`, x: end });
        }
        return undefined;
      },
    },
  }).detach();

  // How much room the texts need shows once they stand there, in the font and size of the phone.
  const sizes = (axis: string) =>
    [...place.querySelectorAll<SVGGraphicsElement>(`.ct-label.ct-${axis}`)].map((text) => text.getBBox());
  const widest = (boxes: DOMRect[]) => Math.max(0, ...boxes.map(({ width }) => width));
  const height = Math.max(0, ...sizes('horizontal').map((box) => box.height));
  const width = widest(sizes('horizontal')) + 2;
  const scaleRoom = scaleLabel ? widest(sizes('vertical')) + GAP : 0;
  const step = (place.clientWidth - scaleRoom - EDGE * 2) / points.length;
  const every = step < height ? Math.ceil(width / step) : 1;
  turned = every === 1 && step < width;
  drawn.update({
    axes: axes(scaleRoom, {
      offset: GAP + (turned ? (width + height) * Math.SQRT1_2 : height),
      labelTransform: (label, index) => (index % every ? null : label),
    }),
  });
  return drawing;
}
