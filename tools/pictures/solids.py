"""Turns solid things and draws them as the game sees the world: from the south and above, so that what is higher and
what is farther away both lie farther up."""
import math

from canvas import Canvas

DEPTH = 0.7  # of a thing's depth that is seen
STEP = 0.45  # between the points of a surface, in pixels
VIEW = (0, -1, 1)


class Solid:
    """Points of surfaces, each with its normal and its colours from dark to light. x is east, y north and z up."""

    def __init__(self):
        self.points = []

    def add(self, point, normal, ramp):
        self.points.append((point, normal, ramp))

    def box(self, corner, size, ramp_at):
        """ramp_at(across, along, face) gives the colours of a place on one of the six faces."""
        for axis in range(3):
            first, second = [other for other in range(3) if other != axis]
            for side in (0, 1):
                normal = [0, 0, 0]
                normal[axis] = 2 * side - 1
                for across in steps(size[first]):
                    for along in steps(size[second]):
                        point = list(corner)
                        point[axis] += side * size[axis]
                        point[first] += across
                        point[second] += along
                        self.add(point, normal, ramp_at(across, along, normal))

    def drum(self, radius, length, ramp_at, lid_at, bulge=0.0):
        """Stands on its end; wider in the middle by the bulge. Places are shares of the way round and of the height."""
        for along in steps(length):
            wide = radius + bulge * math.sin(math.pi * along / length)
            for turn in steps(math.tau * wide):
                angle = turn / wide
                normal = (math.cos(angle), math.sin(angle), 0)
                self.add((normal[0] * wide, normal[1] * wide, along), normal, ramp_at(angle / math.tau, along / length))
        for height, up in ((0, -1), (length, 1)):
            for across in steps(2 * radius):
                for along in steps(2 * radius):
                    x, y = across - radius, along - radius
                    if math.hypot(x, y) <= radius:
                        self.add((x, y, height), (0, 0, up), lid_at(x / radius, y / radius))

    def turned(self, axis, degrees, pivot=(0, 0, 0)):
        """A copy that has turned about an axis through the pivot, 0 for x, 1 for y, 2 for z."""
        first, second = [(1, 2), (2, 0), (0, 1)][axis]
        sine, cosine = math.sin(math.radians(degrees)), math.cos(math.radians(degrees))

        def turn(vector, center):
            result = list(vector)
            a, b = vector[first] - center[first], vector[second] - center[second]
            result[first] = center[first] + a * cosine - b * sine
            result[second] = center[second] + a * sine + b * cosine
            return result

        copy = Solid()
        copy.points = [(turn(point, pivot), turn(normal, (0, 0, 0)), ramp) for point, normal, ramp in self.points]
        return copy

    def moved(self, x=0, y=0, z=0):
        copy = Solid()
        copy.points = [((p[0] + x, p[1] + y, p[2] + z), normal, ramp) for p, normal, ramp in self.points]
        return copy

    def squeezed(self, factor):
        """To a part of its height."""
        copy = Solid()
        copy.points = [((x, y, z * factor), normal, ramp) for (x, y, z), normal, ramp in self.points]
        return copy

    def draw(self, width, height, origin, room=(0, 0)):
        """The origin is the pixel, from the lower left corner, on which the point (0, 0, 0) lies."""
        canvas, nearest = Canvas(width, height, room=room), {}
        for (x, y, z), normal, ramp in self.points:
            if sum(a * b for a, b in zip(normal, VIEW)) <= 0.01:
                continue
            column, row = math.floor(origin[0] + x), height - 1 - math.floor(origin[1] + y * DEPTH + z)
            near = z - y
            if nearest.get((column, row), -math.inf) < near:
                nearest[column, row] = near
                canvas.set(column, row, ramp[light(normal, len(ramp))])
        return canvas


def light(normal, count):
    """What looks up is bright, what looks at the viewer is dim, and the left is a little lighter than the right."""
    value = 0.3 + 0.62 * max(0, normal[2]) - 0.12 * normal[0] + 0.08 * max(0, -normal[1])
    return max(0, min(count - 1, round(value * (count - 1))))


def steps(length):
    count = max(1, math.ceil(length / STEP))
    return [length * (i + 0.5) / count for i in range(count)]
