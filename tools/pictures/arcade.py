"""Rows of openings in the walls of a floor: pieces of two tiles, between two ends."""
from canvas import Canvas
from floortiles import SIZE

# Of the rows of an opening, from its top, how far it reaches from the middle.
HALVES = (3, 4, 5, 5, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6)
TOP = 7


def arcade(upper, lower, inside, edge, shadow):
    """inside(x, y) is the colour behind the middle piece's opening, whose first row is 0; edge and shadow are of the stone round it."""
    wall = Canvas(SIZE, 2 * SIZE)
    wall.paste(upper, 0, 0)
    wall.paste(lower, 0, SIZE)
    middle, left = Canvas(SIZE, 2 * SIZE), Canvas(SIZE, 2 * SIZE)
    middle.paste(wall, 0, 0)
    left.paste(wall, 0, 0)
    middle.fill(8 - HALVES[0], TOP - 1, 2 * HALVES[0], 1, edge)
    for row, half in enumerate(HALVES):
        y = TOP + row
        middle.fill(8 - half - 1, y, 1, 1, edge)
        middle.fill(8 + half, y, 1, 1, shadow)
        for x in range(8 - half, 8 + half):
            middle.set(x, y, shadow if row == 0 or x == 8 - half else inside(x, row))
    sill = TOP + len(HALVES)
    middle.fill(0, sill, SIZE, 2, edge)
    middle.fill(0, sill + 2, SIZE, 1, shadow)
    left.fill(9, 4, 5, 2 * SIZE - 6, edge)  # a pillar
    left.fill(12, 4, 2, 2 * SIZE - 6, shadow)
    left.fill(8, 4, 7, 2, edge)
    left.fill(8, 2 * SIZE - 5, 7, 3, edge)
    left.fill(8, 2 * SIZE - 2, 7, 1, shadow)
    tiles = {}
    for name, piece in (("", middle), ("Left", left), ("Right", left.mirrored())):
        for part, top in (("top", 0), ("bottom", SIZE)):
            tile = Canvas(SIZE, SIZE)
            for y in range(SIZE):
                for x in range(SIZE):
                    tile.set(x, y, piece.get(x, top + y))
            tiles[f"arcade_{part}{name}"] = [tile]
    return tiles
