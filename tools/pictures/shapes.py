"""Shapes for large pictures, where drawing each pixel by hand would take too long."""
import math

from canvas import Canvas
from palette import RAMPS


def blob(canvas, cx, cy, rx, ry, ramp, power=2.0, flat=0.0, rim=True):
    """A rounded body, lit from above and a little from the left. The ramp is a name, or four colours."""
    colors = RAMPS[ramp] if isinstance(ramp, str) else ramp
    for y in range(int(cy - ry) - 1, int(cy + ry) + 2):
        for x in range(int(cx - rx) - 1, int(cx + rx) + 2):
            across, down = (x + 0.5 - cx) / rx, (y + 0.5 - cy) / ry
            depth = abs(across) ** power + abs(down) ** power
            if depth > 1:
                continue
            light = -0.38 * across - 0.62 * down + 0.6 * math.sqrt(1 - depth) + flat
            shade = 3 if light > 0.82 else 2 if light > 0.3 else 1
            if rim and light < -0.12:
                shade = 0
            canvas.set(x, y, colors[shade])


def polygon(canvas, points, color):
    """A flat shape with straight edges."""
    for y in range(canvas.top, canvas.height):
        cuts = []
        for (x0, y0), (x1, y1) in zip(points, points[1:] + points[:1]):
            if (y0 <= y + 0.5) != (y1 <= y + 0.5):
                cuts.append(x0 + (y + 0.5 - y0) * (x1 - x0) / (y1 - y0))
        for left, right in zip(sorted(cuts)[::2], sorted(cuts)[1::2]):
            for x in range(round(left), round(right)):
                canvas.set(x, y, color)


def mirrored(points, middle=100):
    """The same shape on the other side."""
    return [(2 * middle - x, y) for x, y in points]


def limb(canvas, points, widths, ramp, rim=False):
    """Thick and round, from one point to the next; two widths for one that grows thinner."""
    first, last = widths if isinstance(widths, tuple) else (widths, widths)
    lengths = [math.hypot(x1 - x0, y1 - y0) for (x0, y0), (x1, y1) in zip(points, points[1:])]
    gone = 0
    for (x0, y0), (x1, y1), length in zip(points, points[1:], lengths):
        count = max(1, math.ceil(length / 1.5))
        for i in range(count + 1):
            part = i / count
            width = first + (last - first) * (gone + length * part) / sum(lengths)
            blob(canvas, x0 + (x1 - x0) * part, y0 + (y1 - y0) * part, width, width, ramp, 2, 0, rim)
        gone += length


def portrait(picture, across, down, times=3):
    """A boss's picture, enlarged for his card."""
    canvas = Canvas(240, 270)
    for y in range(canvas.height):
        for x in range(canvas.width):
            column, row = (x - across) // times, (y - down) // times
            if 0 <= column < picture.width and 0 <= row < picture.height and picture.get(column, row)[3]:
                canvas.set(x, y, picture.get(column, row))
    return canvas
