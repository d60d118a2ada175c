"""What the scripts that draw guns have in common."""
import math

from canvas import Canvas
from palette import LETTERS, RAMPS, WHITE


def drawn(rows, width=24, height=16, back=0, up=0, colors=None, below=12):
    """The muzzle climbs: what lies further to the front is drawn higher."""
    canvas = Canvas(width, height)
    top = height - below
    for number, line in enumerate((rows.translate(colors) if colors else rows).split()):
        for x, letter in enumerate(line):
            if letter in LETTERS:
                canvas.set(3 + x - back, top + number - up * x // 9, LETTERS[letter])
    return canvas


def turned(canvas, degrees, below=7):
    """About the grip."""
    middle = canvas.height - below
    result = Canvas(canvas.width, canvas.height)
    sine, cosine = math.sin(math.radians(degrees)), math.cos(math.radians(degrees))
    for y in range(canvas.height):
        for x in range(canvas.width):
            across, down = x - 7, y - middle
            column, row = round(7 + across * cosine + down * sine), round(middle + down * cosine - across * sine)
            if 0 <= column < canvas.width and 0 <= row < canvas.height:
                result.set(x, y, canvas.get(column, row))
    return result


def flash(step, spikes=((0, 1), (42, 0.7), (-42, 0.7)), size=1, ramp="blue"):
    """At the muzzle: a ball with spikes."""
    side = round(20 * size)
    canvas = Canvas(side, side)
    for y in range(side):
        for x in range(side):
            across, down = x - 4, y - (side - 1) / 2
            angle = math.degrees(math.atan2(down, across))
            spike = max(math.exp(-(((angle - middle) / 14) ** 2)) * length for middle, length in spikes)
            reach = size * ((4.5, 4, 2.5)[step] + (9, 11, 8)[step] * spike)
            depth = math.hypot(across, down) / reach
            if depth < 1:
                canvas.set(x, y, WHITE if depth < 0.55 and step < 2 else RAMPS[ramp][3 if depth < 0.8 else 2])
    return canvas


def swings(rows, kick, climb, **size):
    """A shot: back, up, and down again."""
    return [
        drawn(rows, back=kick, up=climb, **size),
        drawn(rows, back=kick + 1, up=climb + 1, **size),
        drawn(rows, back=1, up=1, **size),
        drawn(rows, **size),
    ]


# --- Guns that share a sheet: each has the strips idle_NAME, fire_NAME and reload_NAME ---

SIZE = {"width": 30, "height": 26}


def strips_of(name, rows, kick=2, climb=1):
    gun = drawn(rows, **SIZE)
    return {
        f"idle_{name}": [gun],
        f"fire_{name}": swings(rows, kick, climb, **SIZE),
        f"reload_{name}": [turned(gun, -degrees) for degrees in (0, 15, 30, 35, 35, 20, 0)],
    }


def living(name, picture, kick=2):
    """Strips of a gun that is drawn by a function."""
    return {
        f"idle_{name}": [picture],
        f"fire_{name}": [picture.moved(-kick, -1), picture.moved(-kick - 1, -1), picture.moved(-1, 0), picture],
        f"reload_{name}": [turned(picture, -degrees) for degrees in (0, 15, 30, 35, 35, 20, 0)],
    }


HANDLE = """
    .mMm
    .mMl
    mMml
    mml.
    .l.."""


def held(rows, width=22):
    """The body of a gun with a handle below its eighth row, where the hand is."""
    body = rows.split()
    grip = min(len(line) - len(line.lstrip(".")) for line in body[-4:])
    free = min(len(line) - len(line.lstrip(".")) for line in body)
    body = [line[max(0, min(free, grip - 2)) :].ljust(width, ".") for line in body]
    body = ["." * width] * (8 - len(body)) + body
    handle = HANDLE.split()
    lines = []
    for number in range(12):
        line = body[number] if number < len(body) else "." * width
        grip = handle[number - 7].ljust(width, ".") if number >= 7 else "." * width
        lines.append("".join(a if a != "." else b for a, b in zip(line, grip)))
    return "\n".join(lines)


def shot(rows, turns=1, size=16):
    """What a gun fires, in the middle of its frame; with more turns it spins by quarters."""
    lines = rows.split()
    frames = []
    for _ in range(turns):
        canvas = Canvas(size, size)
        canvas.draw((size - len(lines[0])) // 2, (size - len(lines)) // 2, "\n".join(lines), LETTERS)
        frames.append(canvas)
        lines = ["".join(column) for column in zip(*lines[::-1])]
    return frames
