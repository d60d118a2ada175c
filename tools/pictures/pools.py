"""Ground that is not floor: what flows, bubbles, freezes or grows there, as areas with all shapes of their edges.

    lava=pool(burning, 3, shore=slag)
    stream=pool(water, 3)                      # nothing beside it: it lies on the floor

Where an area moves, its strip has all shapes once for each frame; the floor's sprites.yaml tells how many there are."""
import math

from canvas import CLEAR, Canvas
from edges import EIGHT_SIDES, shapes
from floortiles import SIZE

# How far the edge wanders along a tile; the same where tiles meet.
WANDER = (0, 0, 1, 1, 2, 2, 1, 1, 0, 0, 0, 1, 1, 1, 0, 0)
ROUND = 7


def depth(ends, x, y):
    """How many pixels lie between this one and the edge of the area; round in its corners."""
    away = {"N": y, "S": SIZE - 1 - y, "W": x, "E": SIZE - 1 - x}
    along = {"N": x, "S": x, "W": y, "E": y}
    best = min((away[side] - WANDER[along[side]] for side in "NSWE" if side in ends), default=SIZE)
    for up in "NS":
        for aside in "WE":
            across, down = away[aside], away[up]
            if up in ends and aside in ends and across < ROUND and down < ROUND:
                best = min(best, round(ROUND - math.hypot(ROUND - across, ROUND - down)))
            elif up + aside in ends and up not in ends and aside not in ends:
                best = min(best, round(math.hypot(across, down)))
    return best


def pool(paint, frames=1, shore=None, margin=2):
    """paint(x, y, depth, frame) and shore(x, y, depth) give colours; without a shore the floor shows beside the area."""

    def draw(ends, frame):
        tile = Canvas(SIZE, SIZE)
        for y in range(SIZE):
            for x in range(SIZE):
                inside = depth(ends, x, y) - margin
                if inside >= 0:
                    tile.set(x, y, paint(x, y, inside, frame))
                else:
                    tile.set(x, y, shore(x, y, inside + margin) if shore else CLEAR)
        return tile

    return [tile for frame in range(frames) for tile in shapes(EIGHT_SIDES, lambda ends: draw(ends, frame))]


def ripple(x, y, frame, frames=3):
    """From 0 to 1: waves that go on into the next tile and begin anew after the last frame."""
    turn = 2 * math.pi / SIZE
    shift = 2 * math.pi * frame / frames
    return 0.5 + 0.25 * (math.sin(turn * (x + 2 * y) + shift) + math.sin(turn * (2 * x - y) - shift + 1.3))
