"""What grows and gathers along the edges of rooms: creepers on the tops of side walls and southern ones, webs in corners, and
what marks a way to the north."""
import random

from canvas import Canvas, blend
from floortiles import SIZE
from palette import INK, RAMPS

GREEN, STONE = RAMPS["green"], RAMPS["stone"]


def creeper(side, seed, leaf):
    """Along the edge of the tile on that side, or over the ridge of a southern wall."""
    dice, tile = random.Random(seed), Canvas(SIZE, SIZE)
    dark, light = blend(leaf[0], INK, 0.25), blend(leaf[0], leaf[1], 0.7)
    for along in range(1, SIZE - 1):
        reach = dice.choice((1, 2, 2, 3, 4, 5, 7)) if 2 < along < 13 else 1
        for inwards in range(reach):
            x, y = {"E": (15 - inwards, along), "S": (along, 6 + inwards)}[side]
            if dice.random() < 0.8:
                tile.set(x, y, light if dice.random() < 0.4 else dark)
    return tile


def web(is_left):
    """Spun between two walls."""
    tile = Canvas(SIZE, SIZE)
    thread = blend(STONE[3], STONE[2], 0.5)
    for reach in (5, 9, 13):
        for x in range(reach + 1):
            y = reach - x
            sag = 1 if 1 < x < reach - 1 else 0
            tile.set(x, max(0, y - sag), thread)
    for step in range(13):
        tile.set(step, 0, thread)
        tile.set(0, step, thread)
        if step < 8:
            tile.set(step, step, thread)
    return tile if is_left else tile.mirrored()


def doorstone(stone):
    """Lies in the floor on both sides of a door: feet have worn the sign on it."""
    tile = Canvas(SIZE, SIZE)
    for y in range(2, 14):
        for x in range(2, 14):
            off = abs(x - 7.5) + abs(y - 7.5)
            is_edge = x in (2, 13) or y in (2, 13)
            if is_edge and (x * 7 + y * 3) % 5 == 0:
                continue
            color = stone[1] if is_edge or 4 < off < 6 else stone[2]
            tile.set(x, y, blend(color, stone[3], 0.4) if off < 2 or (not is_edge and x + y < 9) else color)
    return tile


def wreath(leaf, stone):
    """Hangs beside doors, until it falls."""
    dice, tile = random.Random(4), Canvas(SIZE, SIZE)
    for y in range(SIZE):
        for x in range(SIZE):
            distance = ((x - 7.5) ** 2 + (y - 7) ** 2) ** 0.5
            if 2.6 < distance < 5.2 and dice.random() < 0.88:
                tile.set(x, y, leaf[1] if x + y < 13 and dice.random() < 0.6 else leaf[0])
    tile.fill(7, 11, 2, 3, stone[3])  # its ribbon
    tile.set(6, 13, stone[3])
    tile.set(9, 14, stone[2])
    return tile


def edges(leaf=GREEN, stone=STONE):
    """The tiles by their names. Leaves have two colours or more, from dark to light, the stone four."""
    return {
        "creeper_left": [creeper("E", 1, leaf)],
        "creeper_right": [creeper("E", 2, leaf)],
        "creeper_south": [creeper("S", 3, leaf)],
        "web": [web(True), web(False)],
        "doorstone": [doorstone(stone)],
        "wreath": [wreath(leaf, stone)],
    }
