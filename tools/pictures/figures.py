"""Common enemies: a body on two feet with a face, as text, in all its poses."""
from canvas import Canvas
from palette import LETTERS, RAMPS

WIDTH, HEIGHT = 26, 26
# How low it is, how far it is squeezed, and its feet.
HOPS = ((1, 1, 0), (-1, 0, 1), (-3, 0, 2), (-2, 0, 2), (0, 0, 1), (1, 1, 0))
FEET = ("..lL....lL..\n.lLL...lLL..", "..lL..lL....\n.lLL.lLL....", "....lL..lL..\n...lLL.lLL..")


def figure(body, face, eyes, side, low=0, squash=0, feet=0, lean=0):
    """One picture, with its face on the right (1) or left (-1) side, or from behind without one."""
    canvas = Canvas(WIDTH, HEIGHT)
    left = (WIDTH - len(body[0])) // 2 + lean
    canvas.draw(7, 24, FEET[feet], LETTERS)
    middle = len(body) // 2
    rows = body[: middle - squash] + body[middle:]
    top = 24 - len(rows) + low
    canvas.draw(left, top, "\n".join(rows), LETTERS)
    if face:
        lines = face.split()
        across = left + (len(body[0]) - len(lines[0])) // 2 + side
        canvas.draw(across, top + eyes - squash, "\n".join(mirror(lines, side)), LETTERS)
    return canvas


def mirror(lines, side):
    return lines if side > 0 else [line[::-1] for line in lines]


def pool(half, ramp):
    """What is left of it on the floor."""
    canvas = Canvas(WIDTH, HEIGHT)
    for y, width in ((23, half - 4), (24, half - 1), (25, half)):
        for x in range(13 - width, 13 + width):
            canvas.set(x, y, RAMPS[ramp][1 if y == 25 or x in (13 - width, 12 + width) else 2])
    return canvas


def pieces(canvas, step, spread):
    """Falls apart: each piece of four by four pixels flies its own way."""
    result = Canvas(WIDTH, HEIGHT)
    for y in range(HEIGHT):
        for x in range(WIDTH):
            if canvas.get(x, y)[3]:
                column, row = x // 4 - 3, y // 4 - 4
                across = (2 * column + row % 2) * step * spread // 4
                across = min(max(across, 1 - x // 4 * 4), WIDTH - 5 - x // 4 * 4)  # none leaves the picture
                down = max(0, step * step - (3 - row) * step)
                if y + down < HEIGHT:
                    result.set(x + across, y + down, canvas.get(x, y))
                elif (x + y) % 2:
                    result.set(x + across, HEIGHT - 1, canvas.get(x, y))
    return result


def dying(hurt, ramp):
    frames = [hurt, hurt.moved(0, -1)]
    for step in range(1, 5):
        canvas = pool(4 + 2 * step, ramp) if ramp else Canvas(WIDTH, HEIGHT)
        canvas.paste(pieces(hurt, step, 2), 0, 0)
        frames.append(canvas)
    return frames + ([pool(12, ramp)] if ramp else [pieces(hurt, 5, 2)])


# The middle of each shard that a body breaks into, how fast it is thrown up, and how high on the others it comes to lie.
SHARDS = ((9, 9, 2, 1), (15, 8, 2, 2), (19, 12, 1, 0), (12, 13, 1, 0), (7, 15, 1, 0), (17, 17, 1, 0), (9, 20, 0, 0), (14, 21, 0, 0))


def shards(canvas):
    """The pixels of each, which has no straight edges."""
    parts = [[] for _ in SHARDS]
    for y in range(HEIGHT):
        for x in range(WIDTH):
            if canvas.get(x, y)[3]:
                far = [(x - left) ** 2 + (y - top) ** 2 + (x * 7 + y * 5) % 4 for left, top, _, _ in SHARDS]
                parts[far.index(min(far))].append((x, y))
    return parts


def heap(canvas, step):
    """Its shards fly up a little, and come down on each other."""
    result = Canvas(WIDTH, HEIGHT)
    for (middle, _, rise, lying), part in zip(SHARDS, shards(canvas)):
        across = round((middle - WIDTH / 2) * step * 0.2)
        floor = HEIGHT - 1 - lying - max((y for _, y in part), default=0)
        down = min(step * step - rise * step, max(0, floor))
        for x, y in part:
            result.set(x + across, y + down, canvas.get(x, y))
    return result


def within(canvas, other):
    """As large as the other picture: corners that can't be seen count, too."""
    taken = [(x, y) for y in range(HEIGHT) for x in range(WIDTH) if other.get(x, y)[3]]
    left, right = min(x for x, _ in taken), max(x for x, _ in taken)
    top, bottom = taken[0][1], taken[-1][1]
    result = Canvas(WIDTH, HEIGHT)
    for x, y in ((left, top), (right, bottom)):
        result.set(x, y, (0, 0, 0, 1))
    for y in range(top, bottom + 1):
        for x in range(left, right + 1):
            if canvas.get(x, y)[3]:
                result.set(x, y, canvas.get(x, y))
    return result


def death(hurt, ramp):
    """Leaves a heap. An enemy is as large as its picture, so that each takes up the same room as when it flies apart."""
    frames = dying(hurt, ramp)
    for step in range(1, 5 if ramp else 6):
        canvas = pool(4 + 2 * step, ramp) if ramp else Canvas(WIDTH, HEIGHT)
        canvas.paste(heap(hurt, step), 0, 0)
        frames[step + 1] = within(canvas, frames[step + 1])
    return frames


def strips(draw, busy):
    result = {}
    for direction, side, face in (
        ("front_right", 1, "usual"),
        ("front_left", -1, "usual"),
        ("back_right", 1, None),
        ("back_left", -1, None),
    ):
        hurt = face and "hurt"
        clips = {
            "idle": [draw(side, face, squash=squash) for squash in (0, 0, 1, 1)],
            "move": [draw(side, face, low=low, squash=squash, feet=feet) for low, squash, feet in HOPS],
            "hit": [draw(side, hurt, low=-1), draw(side, hurt)],
        }
        for name, frames in (clips | busy(side, face)).items():
            result[f"{name}_{direction}"] = frames
    return result
