"""The tiles of a floor, 16 by 16 pixels each, as the castle has them; other floors have them in their own colours.

Areas such as ceilings, pits and carpets need a tile for each shape of their edge. All of them are drawn by one function
that is told on which sides the area ends; the names are those of the lists of a tile grid."""
import random

from canvas import CLEAR, Canvas, blend, shade
from edges import EIGHT_SIDES, FOUR_SIDES, shapes
from palette import INK, LETTERS, RAMPS

SIZE = 16
DARKEST, DARK, STONE, LIGHT, PALE = RAMPS["stone"]
VIOLET = RAMPS["violet"]
LEATHER = RAMPS["leather"]
AMBER = RAMPS["amber"]

# --- Ceilings: the tops of walls. Their northern edge hides the lower half of the floor behind it. Pits are dark and smooth:
# tops are neither, so that one knows at a glance where one would fall, and where one stops ---

TOP, HATCHES = blend(DARKEST, DARK, 0.75), blend(DARK, STONE, 0.3)
HATCH = 8  # pixels from one to the next
SMOOTH_TOP = blend(DARKEST, INK, 0.45)  # where there are no pits
BACK_EDGE = 7


def ceiling(ends):
    tile = Canvas(SIZE, SIZE, TOP)
    for y in range(SIZE):
        for x in range(-y % HATCH, SIZE, HATCH):
            tile.set(x, y, HATCHES)
    first = BACK_EDGE if "N" in ends else 0
    light, dark = blend(STONE, LIGHT, 0.2), DARK

    def rim(left, top, width, height):
        tile.fill(left, top, width, height, dark)

    def edge(left, top, width, height):
        tile.fill(left, top, width, height, light)

    if "N" in ends:
        tile.fill(0, 0, SIZE, first, CLEAR)
        rim(0, first, SIZE, 3)
    if "S" in ends:
        rim(0, SIZE - 3, SIZE, 3)
    for side, inner, outer in (("W", 0, 0), ("E", SIZE - 3, SIZE - 1)):
        if side in ends:
            rim(inner, first, 3, SIZE - first)
        elif "N" + side in ends and "N" not in ends:
            rim(inner, 0, 3, BACK_EDGE + 3)
        if "S" + side in ends and "S" not in ends and side not in ends:
            rim(inner, SIZE - 3, 3, 3)
    if "N" in ends:
        edge(0, first, SIZE, 1)
    if "S" in ends:
        edge(0, SIZE - 1, SIZE, 1)
    for side, outer in (("W", 0), ("E", SIZE - 1)):
        if side in ends:
            edge(outer, first, 1, SIZE - first)
        elif "N" + side in ends and "N" not in ends:
            edge(outer, 0, 1, BACK_EDGE + 1)
        if "S" + side in ends and "S" not in ends and side not in ends:
            edge(outer, SIZE - 1, 1, 1)
    return tile


# --- Faces of walls, two rows high ---


def bricks(light, dark, dice):
    """Large blocks, from light at the top to dark."""
    tile = Canvas(SIZE, SIZE, blend(DARKEST, INK, 0.4))
    for row in range(2):
        color = blend(light, dark, row)
        for left in (-8 * (row % 2), 16 - 8 * (row % 2)) if row else (0,):
            stone = shade(color, dice.choice((0.95, 1, 1.05)))
            tile.fill(left, row * 8, 15, 7, stone)
            tile.fill(left, row * 8, 15, 1, shade(stone, 1.18))
            tile.fill(left, row * 8 + 6, 15, 1, shade(stone, 0.85))
    return tile


def upper_face(number):
    dice = random.Random(number)
    tile = bricks(blend(STONE, LIGHT, 0.15), STONE, dice)
    tile.fill(0, 0, SIZE, 4, blend(STONE, LIGHT, 0.55))  # the coping
    tile.fill(0, 0, SIZE, 1, LIGHT)
    tile.fill(0, 3, SIZE, 1, shade(STONE, 0.8))
    tile.fill(0, 4, SIZE, 1, shade(DARK, 0.9))
    if number == 3:  # a crack
        for x, y in ((9, 6), (9, 7), (10, 8), (10, 9), (9, 10), (8, 11), (8, 12)):
            tile.set(x, y, DARKEST)
    return tile


def lower_face(number):
    dice = random.Random(10 + number)
    tile = bricks(blend(STONE, DARK, 0.3), blend(STONE, DARK, 0.75), dice)
    tile.fill(0, 13, SIZE, 3, blend(DARK, DARKEST, 0.4))  # the plinth
    tile.fill(0, 13, SIZE, 1, blend(STONE, DARK, 0.5))
    if number == 3:  # moss
        for x, height in enumerate((0, 1, 2, 2, 3, 2, 1, 1, 0, 0, 0, 0, 1, 2, 1, 0)):
            tile.fill(x, SIZE - height, 1, height, blend(RAMPS["green"][0], DARK, 0.35))
    return tile


def at_edge(tile, is_left):
    """The end of a wall is lit or in its own shadow."""
    edge = Canvas(SIZE, SIZE)
    edge.paste(tile, 0, 0)
    for y in range(SIZE):
        for x in (0, 1) if is_left else (14, 15):
            outer = x in (0, 15)
            edge.set(x, y, shade(tile.get(x, y), (1.25 if is_left else 0.7) if outer else (1.1 if is_left else 0.85)))
    return edge


def parapet():
    """A wall of a single row."""
    tile = upper_face(0)
    tile.fill(0, 12, SIZE, 4, blend(DARK, DARKEST, 0.4))
    tile.fill(0, 12, SIZE, 1, blend(STONE, DARK, 0.5))
    return tile


# --- Floors ---

SLAB = blend(DARK, STONE, 0.22)
PLANK = blend(LEATHER[1], DARK, 0.45)


def slabs(number):
    dice = random.Random(20 + number)
    tile = Canvas(SIZE, SIZE, shade(SLAB, 0.82))
    layouts = (
        [(0, 0, 16, 16)],
        [(0, 0, 16, 16)],
        [(0, 0, 16, 8), (0, 8, 16, 8)],
        [(0, 0, 9, 16), (9, 0, 7, 16)],
        [(0, 0, 8, 8), (8, 0, 8, 8), (0, 8, 16, 8)],
        [(0, 0, 16, 16)],
    )
    for left, top, width, height in layouts[number]:
        color = shade(SLAB, dice.choice((0.97, 1, 1.03)))
        tile.fill(left, top, width - 1, height - 1, color)
        tile.fill(left, top, width - 1, 1, shade(color, 1.07))
    if number == 5:  # broken
        for x, y in ((4, 15), (4, 14), (5, 13), (6, 12), (6, 11), (7, 10), (9, 9), (8, 9), (10, 8)):
            tile.set(x, y, shade(SLAB, 0.75))
    else:
        for _ in range(2):
            tile.fill(dice.randrange(2, 12), dice.randrange(3, 13), dice.choice((1, 2)), 1, shade(SLAB, 0.9))
    return tile


def planks(number):
    dice = random.Random(40 + number)
    tile = Canvas(SIZE, SIZE, shade(PLANK, 0.72))
    for row in range(4):
        color = shade(PLANK, dice.choice((0.94, 1, 1.05)))
        tile.fill(0, row * 4, SIZE, 3, color)
        tile.fill(0, row * 4, SIZE, 1, shade(color, 1.1))
        tile.fill(dice.randrange(1, 12), row * 4 + 2, 4, 1, shade(color, 0.9))
        if (row + number) % 4 == 0:
            joint = 4 + 4 * (number % 3)
            tile.fill(joint, row * 4, 1, 3, shade(PLANK, 0.72))
            tile.set(joint - 2, row * 4 + 1, LIGHT if number == 0 else shade(PLANK, 1.35))
    return tile


def mosaic(ends):
    """A part of a square set into the floor: a frame around pale stones."""
    tile = Canvas(SIZE, SIZE, blend(SLAB, STONE, 0.35))
    for y in range(0, SIZE, 4):
        for x in range(0, SIZE, 4):
            if (x + y) // 4 % 2:
                tile.fill(x, y, 4, 4, blend(SLAB, VIOLET[0], 0.35))
    frame = shade(SLAB, 0.72)
    for side, place in (("N", (0, 0, 16, 4)), ("S", (0, 12, 16, 4)), ("W", (0, 0, 4, 16)), ("E", (12, 0, 4, 16))):
        if side in ends:
            tile.fill(*place, frame)
    for side, place in (("N", (0, 1, 16, 1)), ("S", (0, 14, 16, 1)), ("W", (1, 0, 1, 16)), ("E", (14, 0, 1, 16))):
        if side in ends:
            tile.fill(*place, blend(SLAB, STONE, 0.7))
    return tile


def carpet(ends, cloth=VIOLET):
    """Dim, so that nobody takes it for fire."""
    ground = blend(cloth[0], DARKEST, 0.35)
    tile = Canvas(SIZE, SIZE, ground)
    for x, y in ((4, 4), (12, 12)):
        for dx, dy in ((0, -1), (-1, 0), (1, 0), (0, 1)):
            tile.set(x + dx, y + dy, blend(ground, STONE, 0.35))
    band, trim, fringe = blend(cloth[0], DARK, 0.45), blend(LEATHER[3], DARK, 0.55), shade(ground, 0.7)
    for depth, color in ((4, band), (2, trim), (1, fringe)):
        for side, place in (
            ("N", (0, 0, 16, depth)),
            ("S", (0, 16 - depth, 16, depth)),
            ("W", (0, 0, depth, 16)),
            ("E", (16 - depth, 0, depth, 16)),
        ):
            if side in ends:
                tile.fill(*place, color)
        for y, x, side in ((0, 0, "NW"), (0, 16 - depth, "NE"), (16 - depth, 0, "SW"), (16 - depth, 16 - depth, "SE")):
            if side in ends and side[0] not in ends and side[1] not in ends:
                tile.fill(x, y, depth, depth, color)
    return tile


def threshold(is_north_south):
    tile = Canvas(SIZE, SIZE)
    color = blend(SLAB, STONE, 0.5)
    for at in (2, 7, 12):
        place = (0, at, 16, 3) if is_north_south else (at, 0, 3, 16)
        tile.fill(*place, color)
        tile.fill(place[0], place[1], place[2] if is_north_south else 1, 1 if is_north_south else 16, shade(color, 1.2))
    return tile


# --- Pits: their northern wall, which fades, and the kerb around them ---


def pit(ends, row=0):
    """The rows count from the northern edge."""
    tile = Canvas(SIZE, SIZE, INK)
    if "N" in ends or row:
        depth = row * 2
        for line in range(2):
            color = blend(blend(STONE, DARK, 0.6), INK, min(1, (depth + line) / 3.2))
            for left in (0, 8) if line % 2 else (-4, 4, 12):
                tile.fill(left, line * 8, 7, 7, color)
                tile.fill(left, line * 8, 7, 1, shade(color, 1.15))
    for side, x in (("W", 0), ("E", 14)):
        if side in ends:
            tile.fill(x, 0, 2, SIZE, blend(INK, DARKEST, 0.6))
    return tile


def kerb(ends):
    """Lies on the floor around; the sides are those where the pit is."""
    tile = Canvas(SIZE, SIZE)
    color, light, joint = blend(STONE, LIGHT, 0.1), blend(STONE, LIGHT, 0.6), DARKEST
    for side, place in (("N", (0, 0, 16, 4)), ("S", (0, 12, 16, 4)), ("W", (0, 0, 4, 16)), ("E", (12, 0, 4, 16))):
        if side in ends:
            tile.fill(*place, color)
    for side, x, y in (("NW", 0, 0), ("NE", 12, 0), ("SW", 0, 12), ("SE", 12, 12)):
        if side in ends and side[0] not in ends and side[1] not in ends:
            tile.fill(x, y, 4, 4, color)
            tile.fill(x, y, 4, 1, light)
    for side, place in (("N", (0, 0, 16, 1)), ("S", (0, 12, 16, 1)), ("W", (0, 0, 1, 16)), ("E", (12, 0, 1, 16))):
        if side in ends:
            tile.fill(*place, light)
    for side, places in (
        ("N", ((7, 0, 1, 4), (15, 0, 1, 4))),
        ("S", ((7, 12, 1, 4), (15, 12, 1, 4))),
        ("W", ((0, 7, 4, 1), (0, 15, 4, 1))),
        ("E", ((12, 7, 4, 1), (12, 15, 4, 1))),
    ):
        if side in ends:
            for place in places:
                tile.fill(*place, joint)
    return tile


# --- Shadows, in two steps ---

SHADOW_STEPS = ((6, 70), (3, 120))  # how far they reach, and how dark they are


def shadow(sides, corners=()):
    tile = Canvas(SIZE, SIZE)
    for reach, alpha in SHADOW_STEPS:
        color = INK[:3] + (alpha,)
        for side, place in (
            ("N", (0, 0, 16, reach)),
            ("S", (0, 16 - reach, 16, reach)),
            ("W", (0, 0, reach - 1, 16)),
            ("E", (17 - reach, 0, reach - 1, 16)),
        ):
            if side in sides:
                tile.fill(*place, color)
        for corner, x in (("NW", 0), ("NE", 17 - reach)):
            if corner in corners:
                for y in range(reach):
                    width = reach - 1 - y * (reach - 1) // reach
                    tile.fill(x if corner == "NW" else 16 - width, y, width, 1, color)
    return tile


# In the order in which a floor's AOTileIndices name them.
SHADOWS = [shadow(sides) for sides in ("N", "S", "SE", "SW", "SWE", "W", "E", "WE")]
SHADOWS += [shadow("", ("NW",)), shadow("", ("NE",)), shadow("", ("NW", "NE")), shadow("E", ("NW",)), shadow("W", ("NE",))]
SHADOWS += [shadow(sides) for sides in ("NW", "NE", "NWE")]
SHADOWS += [shadow(sides) for sides in ("E", "W", "WE")]  # on the upper row of faces

# --- Decoration ---


def rows(text, **colors):
    """A picture in letters, 16 pixels wide and as many tiles high as needed, cut into its tiles."""
    lines = text.split()
    picture = Canvas(SIZE, -(-len(lines) // SIZE) * SIZE)
    picture.draw(0, 0, text, LETTERS | colors)
    tiles = []
    for top in range(0, picture.height, SIZE):
        tile = Canvas(SIZE, SIZE)
        tile.paste(picture, 0, -top)
        tiles.append(tile)
    return tiles


CLOTH = {"1": blend(VIOLET[0], DARKEST, 0.3), "2": blend(VIOLET[0], DARK, 0.35), "3": blend(LEATHER[3], STONE, 0.35)}
BANNER = """
................ ................ ................ ................ ..xzzzzzzzzzzx.. ...1222222221... ...1222222221...
...1233333321... ...1222222221... ...1222332221... ...1223333221... ...1223333221... ...1222332221... ...1222332221...
...1223333221... ...1222222221... ...1222222221... ...1222332221... ...1223113221... ...1222332221... ...1222222221...
...1222222221... ...1222222221... ...1233333321... ...1222112221... ...12211.1221... ...121....121... ...11......11...
................ ................ ................ ................
"""
SHIELD = """
................ ................ ................ ................ ................ ................ ..z..........z..
...zkttttttkz... ....tTTTTAat.... ....tTTTAaTt.... ....tTTAaTTt.... ....tTAaTTTt.... .....taTTTt..... ...z..tTTt..z...
..z....tt....z.. ................
"""
SLIT = """
................ ................ ................ ................ ................ ......kkkk...... ......kkkk......
......kssk...... ......kssk...... ......kssk...... ......kssk...... ......kssk...... ......kkkk...... .....zzzzzz.....
................ ................
"""
BONES = """
................ ................ ................ ................ ................ .......zzz...... ......zZZZz.....
......zkZkz..... ......zZZZz..... .......zkz...... ...z.........zz. ..zZzzzzzzzzZz.. ...z........zz... ................
................ ................
"""
PEBBLES = """
................ ................ ................ .....11......... ....1221........ .....33...11..... ...........3....
..1............. ..3.......1..... ..........121... ...........33... .....1.......... .....3.......... ................
................ ................
"""
STRAW = """
................ ................ ................ ................ ......2......... .......2...22.... ....22..22.2.....
......2222...... .....2..22.22... ...22....2...... ..........2..... ................ ................ ................
................ ................
"""
SCRATCHES = """
................ ................ ................ .........3...... ........3...3... .......3...3.... ......3...3..... .....3...3......
....3...3..3.... .......3..3..... .........3...... ................ ................ ................ ................
................
"""
# What lies on the floor hardly stands out.
DUST = {"1": shade(SLAB, 1.12), "2": blend(shade(SLAB, 1.3), LEATHER[3], 0.15), "3": shade(SLAB, 0.8)}

lower, upper = [lower_face(number) for number in range(4)], [upper_face(number) for number in range(4)]
TILES = {
    "ao": SHADOWS,
    "ceiling": shapes(EIGHT_SIDES, ceiling),
    "mosaic": shapes(FOUR_SIDES, mosaic),
    "carpet": shapes(EIGHT_SIDES, carpet),
    "pit": shapes(FOUR_SIDES, pit) + [pit(set(), 1), pit({"W"}, 1), pit({"E"}, 1)],
    "kerb": shapes(EIGHT_SIDES, kerb),
    "face_upper": upper,
    "face_upper_left": [at_edge(upper[0], True)],
    "face_upper_right": [at_edge(upper[0], False)],
    "face_lower": lower,
    "face_lower_left": [at_edge(lower[0], True)],
    "face_lower_right": [at_edge(lower[0], False)],
    "face_parapet": [parapet()],
    "floor": [slabs(number) for number in range(6)],
    "planks": [planks(number) for number in range(4)],
    "threshold": [threshold(True), threshold(False)],
    "banner": rows(BANNER, **CLOTH),
    "shield": rows(SHIELD),
    "slit": rows(SLIT),
    "bones": rows(BONES),
    "pebbles": rows(PEBBLES, **DUST),
    "straw": rows(STRAW, **DUST),
    "scratches": rows(SCRATCHES, **DUST),
}
