"""Chests, seen from the front and a little from above: what players open, and what opens by itself."""
from canvas import Canvas
from palette import INK, RAMPS, WHITE

WIDTH, HEIGHT = 26, 23
LID, FRONT = 8, 9
CHESTS = {
    "wood": ("leather", "stone"),
    "blue": ("blue", "stone"),
    "green": ("green", "amber"),
    "redgold": ("red", "amber"),
    "black": ("stone", "violet"),
    "coop": ("teal", "stone"),
    "synergy": ("violet", "blue"),
    "rat": ("amber", "red"),
}
MIMICS = ("wood", "blue", "green", "redgold", "black")  # those that may be alive


class Chest:
    """Seen from the front and a little from above."""

    def __init__(self, name):
        wood, metal = CHESTS[name]
        self.wood = RAMPS[wood][:4]
        if name == "black":
            self.wood = (INK,) + RAMPS["stone"][:3]
        self.metal = RAMPS[metal][-4:]

    def panel(self, canvas, left, top, width, height, inset=()):
        """Planks with bands of metal, lit from above and from the left."""
        for y in range(height):
            margin = inset[y] if y < len(inset) else 0
            for x in range(margin, width - margin):
                is_band = x in (3, 4, width - 5, width - 4) or x in (margin, width - 1 - margin)
                ramp = self.metal if is_band else self.wood
                shade = 3 if y == 0 else 1 if y == height - 1 or x == width - 1 - margin else 2
                if not is_band and y % 3 == 2:
                    shade = 1
                if x == width - 4 and y:
                    shade = 1
                canvas.set(left + x, top + y, ramp[shade])

    def clasp(self, canvas, top):
        middle = WIDTH // 2 - 2
        canvas.fill(middle, top, 4, 5, self.metal[2])
        canvas.fill(middle, top, 4, 1, self.metal[3])
        canvas.fill(middle, top + 4, 4, 1, self.metal[1])
        canvas.fill(middle + 1, top + 2, 2, 1, INK)

    def closed(self, squeeze=0):
        """Flatter, or taller when the squeeze is negative."""
        canvas = Canvas(WIDTH, HEIGHT)
        top = HEIGHT - FRONT - LID + squeeze
        self.panel(canvas, 2, HEIGHT - FRONT + squeeze, WIDTH - 4, FRONT - squeeze)
        self.panel(canvas, 1, top, WIDTH - 2, LID, (3, 1, 0))
        canvas.fill(2, top + LID, WIDTH - 4, 1, self.wood[0])
        self.clasp(canvas, top + LID - 2)
        return canvas

    def opened(self, step, glow=0):
        """The lid goes up and shows its inside; steps from 1 to 3."""
        canvas = Canvas(WIDTH, HEIGHT)
        front = HEIGHT - FRONT
        back = (0, 6, 4, 5)[step]
        height = (0, 3, 6, 8)[step]
        lid = front - back - height
        for y in range(height):
            margin = (2, 1)[y] if y < 2 else 0
            for x in range(1 + margin, WIDTH - 1 - margin):
                is_edge = y == 0 or x in (1 + margin, WIDTH - 2 - margin)
                canvas.set(x, lid + y, self.metal[3 if y == 0 else 2] if is_edge else self.wood[0 if y > 1 else 1])
        for y in range(front - back, front):
            for x in range(2, WIDTH - 2):
                canvas.set(x, y, INK if x in (2, WIDTH - 3) or y > front - 2 else self.wood[0])
        if glow:
            for y in range(front - back, front - 1):
                for x in range(5, WIDTH - 5):
                    near = abs(x - WIDTH / 2 + 0.5) / 8 + (front - 1 - y) / 7
                    if near < glow:
                        canvas.set(x, y, WHITE if near < glow - 0.7 else RAMPS["amber"][3 if near < glow - 0.35 else 2])
        self.panel(canvas, 2, front, WIDTH - 4, FRONT)
        canvas.fill(WIDTH // 2 - 2, front, 4, 2, self.metal[2])
        return canvas

    def battered(self):
        """Holds by its last band: boards are split, and the lid has slipped."""
        canvas, whole = Canvas(WIDTH, HEIGHT), self.closed()
        for x in range(WIDTH):
            slip = 1 if x > 15 else 0
            for y in range(slip, HEIGHT):
                canvas.set(x, y, whole.get(x, y - slip if y < HEIGHT - FRONT + slip else y))
        for left, top, length, down in ((6, 8, 6, 1), (16, 17, 5, -1), (5, 19, 4, 1), (14, 10, 4, 1)):
            for step in range(length):
                y = top + down * (step // 2)
                canvas.set(left + step, y, INK)
                canvas.set(left + step, y + 1, self.wood[0] if step % 3 else self.wood[3])
        canvas.fill(7, 16, 3, 2, INK)  # a hole
        canvas.set(10, 16, self.wood[3])
        return canvas

    def broken(self, step):
        """Splinters and bent bands."""
        canvas = Canvas(WIDTH, HEIGHT)
        whole = self.closed()
        for x in range(WIDTH):
            torn = HEIGHT - 3 - (x * 5 % 7) // (1 + step)
            if 7 < x < 18:
                torn = max(torn, HEIGHT - 3)
            for y in range(torn, HEIGHT):
                canvas.set(x, y, whole.get(x, y))
        if step == 0:
            for number in range(12):
                x, y = 3 + number * 7 % 20, 2 + number * 5 % 13
                canvas.fill(x, y, 2, 1, self.wood[2 + number % 2])
        return canvas
