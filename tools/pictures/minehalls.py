"""What lies on the floors of the halls in which the mines' bosses wait: flat, dim and worn, so that shots stand out above it."""
import math
import random

from canvas import CLEAR, Canvas, blend, shade
from palette import INK, RAMPS
from shapes import polygon

STONE, AMBER, LEATHER, TEAL, BLUE = (RAMPS[name] for name in ("stone", "amber", "leather", "teal", "blue"))


def polar(canvas):
    """Of all pixels, with how far they are from the middle, and in which direction, from 0 to 1."""
    for x, y in canvas.places():
        across, down = x + 0.5 - canvas.width / 2, y + 0.5 - canvas.height / 2
        yield x, y, math.hypot(across, down), math.atan2(down, across) / math.tau % 1


def wear(canvas, spots, seed):
    """Where many boots have gone the ground shows through."""
    dice = random.Random(seed)
    for _ in range(spots):
        left, top = dice.randrange(canvas.width), dice.randrange(canvas.height)
        for _ in range(dice.randrange(3, 14)):
            canvas.fill(left, top, dice.randrange(1, 4), 1, CLEAR)
            left, top = left + dice.randrange(-2, 3), top + dice.randrange(-1, 2)
    return canvas


def turntable(dust):
    """Turns engines towards the rails on both sides of the hall."""
    canvas, far, gauge = Canvas(552, 184), 86, 15
    iron, dark = blend(STONE[1], dust[2], 0.45), blend(STONE[0], dust[1], 0.4)
    middle = canvas.height // 2
    steel, wood = blend(STONE[2], dust[3], 0.4), blend(LEATHER[1], dust[1], 0.35)
    for x in range(4, canvas.width, 16):
        canvas.fill(x, middle - gauge - 6, 6, 2 * gauge + 12, wood)
        canvas.fill(x, middle - gauge - 6, 6, 1, shade(wood, 1.2))
    for x, y, away, turn in polar(canvas):
        if away > far:
            continue
        if away > far - 3:
            color = dark
        elif away > far - 12:  # yellow and black
            color = blend(AMBER[2], dust[1], 0.45) if int(turn * 48 + away / 14) % 2 else blend(INK, dust[1], 0.3)
        elif away > far - 14 or 40 < away < 42:
            color = dark
        else:
            color = iron if int(turn * 12 + (away > 41) / 2) % 2 else shade(iron, 0.9)
        canvas.set(x, y, color)
    for i in range(24):
        angle = math.tau * i / 24
        canvas.fill(round(canvas.width / 2 + math.cos(angle) * 66), round(middle + math.sin(angle) * 66), 2, 2, steel)
    for rail in (-gauge, gauge):
        canvas.fill(0, middle + rail - 2, canvas.width, 1, shade(steel, 1.2))
        canvas.fill(0, middle + rail - 1, canvas.width, 2, steel)
        canvas.fill(0, middle + rail + 1, canvas.width, 1, dark)
    return wear(canvas, 260, 3)


def mat(dust):
    """A strongman's, from the fair at the harbour: blue canvas within a rope, and an anchor."""
    canvas, far = Canvas(192, 192), 94
    cloth, pale = blend(BLUE[0], BLUE[1], 0.3), blend(STONE[3], BLUE[0], 0.6)
    cloth = blend(cloth, dust[1], 0.4)
    for x, y, away, turn in polar(canvas):
        if away > far:
            continue
        if away > far - 6:
            color = blend(LEATHER[3] if int(turn * 72 + away / 6) % 3 else LEATHER[1], dust[1], 0.45)
        elif away > far - 8:
            color = blend(INK, dust[1], 0.4)
        elif 70 < away < 74:
            color = pale
        else:
            color = cloth if int(turn * 8) % 2 else shade(cloth, 1.14)
        canvas.set(x, y, color)
    middle = 96
    canvas.fill(middle - 4, middle - 34, 8, 74, pale)
    canvas.fill(middle - 20, middle - 26, 40, 7, pale)
    for x, y, away, turn in polar(canvas):
        ring = math.hypot(x + 0.5 - middle, y + 0.5 - (middle - 42))
        hook = math.hypot(x + 0.5 - middle, y + 0.5 - (middle + 8))
        if 5 < ring < 11 or (28 < hook < 36 and y > middle + 14):
            canvas.set(x, y, pale)
    for side in (-1, 1):
        x, y = middle + side * 32, middle + 14
        polygon(canvas, [(x - 11, y + 4), (x + 11, y + 4), (x + side * 3, y - 12)], pale)
    return wear(canvas, 190, 4)


def pipe_ban(dust):
    """Painted on the floor of the powder's hall: a pipe, crossed out."""
    canvas, far = Canvas(176, 176), 86
    paint, pale = blend(AMBER[1], dust[1], 0.55), blend(STONE[3], dust[1], 0.55)
    middle = 88
    polygon(canvas, [(42, 74), (78, 74), (80, 104), (72, 116), (50, 116), (42, 106)], pale)  # its bowl
    polygon(canvas, [(76, 96), (112, 78), (140, 74), (140, 82), (116, 87), (78, 110)], pale)
    canvas.fill(46, 78, 28, 5, blend(INK, dust[1], 0.5))
    for i, (x, y) in enumerate(((60, 62), (66, 52), (58, 42), (66, 33))):  # smoke
        canvas.fill(x - 3, y - 3, 7 - i, 6 - i, pale)
    for x, y, away, _ in polar(canvas):
        slash = abs((x - middle) - (y - middle)) / math.sqrt(2)
        if far - 13 < away < far or (away < far and slash < 6):
            canvas.set(x, y, paint)
    return wear(canvas, 230, 5)
