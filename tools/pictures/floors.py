"""What the scripts that draw floors share. A floor has the tiles of the castle on a ramp of its own, and pictures of its own
in place of some and besides:

    floor = Floor("dungeons/base_mines", ramp)
    floor.save(floor=[gravel(i) for i in range(6)], beam=rows(BEAM, **floor.letters))
"""
import math
import random

from canvas import CLEAR, CONTENT, Canvas, blend, save_strips, shade
from edges import FOUR_SIDES, shapes
from floortiles import SIZE, TILES, at_edge
from palette import INK, LETTERS, RAMPS

STONES = RAMPS["stone"]
STEPS = [INK, *STONES]
# The names of the castle's tiles that every floor has.
COMMON = ("ceiling", "mosaic", "carpet", "pit", "kerb", "face_upper", "face_upper_left", "face_upper_right", "face_lower")
COMMON += ("face_lower_left", "face_lower_right", "face_parapet", "floor", "planks", "threshold")
COMMON += ("bones", "pebbles", "scratches")


def brightness(color):
    return color[0] * 0.3 + color[1] * 0.55 + color[2] * 0.15


def ramp_towards(dark, light, *parts):
    """Five steps of the castle's stone, each blended with a part of another ramp: (its colour, how much), from dark to light."""
    return [INK] + [blend(stone, color, part) for stone, (color, part) in zip(STONES, (dark, light, *parts))]


class Floor:
    def __init__(self, folder, ramp):
        """The ramp has six colours, which take the places of ink and the five steps of the castle's stone."""
        self.folder, self.ramp = folder, ramp
        # For decoration drawn as text.
        self.letters = {str(step): ramp[step] for step in range(1, 6)} | {"k": INK}

    def color(self, color):
        """The colour as bright as before on the other ramp."""
        light = brightness(color)
        for low, high, new_low, new_high in zip(STEPS, STEPS[1:], self.ramp, self.ramp[1:]):
            if light <= brightness(high):
                part = max(0, light - brightness(low)) / (brightness(high) - brightness(low))
                return blend(new_low, new_high, part)[:3] + (color[3],)
        return self.ramp[-1][:3] + (color[3],)

    def recolored(self, tile):
        result = Canvas(tile.width, tile.height)
        result.pixels = [self.color(pixel) if pixel[3] else CLEAR for pixel in tile.pixels]
        return result

    def save(self, upper=None, lower=None, **own):
        """upper and lower are the faces of walls, four of each; they bring their edges along."""
        for name, faces in (("upper", upper), ("lower", lower)):
            if faces:
                own |= {f"face_{name}": faces, f"face_{name}_left": [at_edge(faces[0], True)]}
                own[f"face_{name}_right"] = [at_edge(faces[0], False)]
        common = {name: [self.recolored(tile) for tile in TILES[name]] for name in COMMON if name not in own}
        save_strips(f"{self.folder}/Tiles.sprites", common | {"ao": TILES["ao"]} | own)

    def save_doors(self, *more):
        """The castle's doors in a frame of this floor's stone."""
        for name in ("Gate", "SideGate", *more):
            source = CONTENT / f"dungeons/base_castle/Doors/{name}.sprites"
            for file in source.glob("*.png"):
                picture = Canvas.load(file, has_alpha=True)
                picture.pixels = [
                    self.color(pixel) if pixel[3] and max(pixel[:3]) - min(pixel[:3]) < 40 else pixel for pixel in picture.pixels
                ]
                picture.save(f"{self.folder}/Doors/{name}.sprites/{file.name}")
            settings = CONTENT / f"{self.folder}/Doors/{name}.sprites/sprites.yaml"
            if not settings.exists():
                settings.write_text(f"from: ../../../base_castle/Doors/{name}.sprites/sprites.yaml\n")


def save_wall_lamp(folder, flames, front, side, aside=0, side_flames=None):
    """A light on a wall, from the front and from the side: rows of seven letters, a flame for each frame above the rest.
    The one from the side may stand off the wall by some pixels, and have flames of its own."""

    def lamp(flame, foot, left=1):
        picture = Canvas(9, 14)
        picture.draw(left, 0, f"{flame} {foot}", LETTERS)
        return picture

    from_side = [lamp(flame, side, 1 + aside) for flame in side_flames or flames]
    save_strips(folder, {"front": [lamp(flame, front) for flame in flames], "side": from_side})


# --- Rock that nobody has cut ---


def rock(number, ramp, is_upper):
    """A piece of a wall of boulders; the left and right thirds are the same in all, so that they go together."""
    stones = [(2, 3), (9, 1), (14, 6), (6, 8), (1, 12), (11, 13)] if is_upper else [(4, 2), (12, 3), (0, 8), (8, 8), (4, 14), (13, 13)]
    dice = random.Random(70 + number)
    stones = [(x + dice.choice((-1, 0, 1)), y + dice.choice((-1, 0, 1))) if 4 < x < 12 else (x, y) for x, y in stones]
    dark, light = (ramp[2], blend(ramp[3], ramp[4], 0.25)) if is_upper else (ramp[1], blend(ramp[2], ramp[3], 0.6))
    tile = Canvas(SIZE, SIZE)
    for y in range(SIZE):
        for x in range(SIZE):
            near = sorted(
                (math.hypot((x - sx + 8) % SIZE - 8, (y - sy) * 1.25), place, (x - sx + 8) % SIZE - 8, y - sy)
                for place, (sx, sy) in enumerate(stones)
            )
            distance, place, across, down = near[0]
            shine = 0.55 - 0.07 * across - 0.13 * down + 0.05 * (place % 3) - (0.2 * y / SIZE)
            color = blend(dark, light, max(0, min(1, round(shine * 4) / 4)))
            tile.set(x, y, blend(dark, INK, 0.5) if near[1][0] - distance < 1.1 else color)
    if is_upper:  # where it meets the ceiling
        for x in range(SIZE):
            depth = (2, 3, 3, 2, 2, 3, 4, 4, 3, 2, 2, 3, 3, 4, 3, 2)[x]
            tile.fill(x, 0, 1, depth, blend(ramp[3], ramp[4], 0.6))
            tile.set(x, 0, ramp[4])
            tile.set(x, depth, blend(ramp[1], INK, 0.3))
    else:
        for x in range(SIZE):
            depth = (2, 2, 3, 3, 2, 1, 2, 2, 3, 2, 1, 1, 2, 3, 3, 2)[x]
            tile.fill(x, SIZE - depth, 1, depth, blend(ramp[1], INK, 0.45))
    return tile


def loose_ground(number, color, stones, seed=60):
    """Earth or gravel: dents, and a few stones of the two colours in some tiles."""
    dice = random.Random(seed + number)
    tile = Canvas(SIZE, SIZE, color)
    for _ in range(7):
        x, y, width = dice.randrange(0, 14), dice.randrange(0, 15), dice.choice((2, 3, 4))
        tile.fill(x, y, width, 1, shade(color, dice.choice((0.88, 1.1))))
    if number % 3 == 2:
        for x, y, width, height in ((5, 6, 4, 3), (11, 11, 2, 2)):
            tile.fill(x, y, width, height, stones[0])
            tile.fill(x, y, width, 1, stones[1])
    return tile


# --- Rails, seen from the middle of the tile to the sides on which they go on ---


def rails(wood):
    """For the carts of a floor, all shapes."""
    return shapes(FOUR_SIDES, lambda ends: rail(ends, wood))


def rail(ends, wood):
    tile = Canvas(SIZE, SIZE)
    iron, shine = STONES[2], STONES[3]
    go_on = [side for side in "NESW" if side not in ends]
    corner = len(go_on) == 2 and (set(go_on) & set("NS")) and (set(go_on) & set("EW"))
    if corner:
        x0, y0 = (SIZE if "E" in go_on else -1), (SIZE if "S" in go_on else -1)
        for step in range(0, 91, 2):
            angle = math.radians(step)
            for radius in range(3, 14):
                if step % 24 in (10, 12, 14):
                    plot(tile, x0, y0, radius, angle, wood)
        for radius, color in ((4, iron), (5, shine), (11, iron), (12, shine)):
            for step in range(0, 181):
                plot(tile, x0, y0, radius, math.radians(step / 2), color)
        return tile
    pieces = go_on or ["E", "W"]
    if len(pieces) == 1:
        pieces = pieces + [{"N": "S", "S": "N", "E": "W", "W": "E"}[pieces[0]]]
    if set(pieces) & set("EW"):
        for x in (1, 6, 11):
            tile.fill(x, 2, 3, 13, wood)
            tile.fill(x, 2, 3, 1, shade(wood, 1.25))
    if set(pieces) & set("NS"):
        for y in (1, 6, 11):
            tile.fill(2, y, 13, 3, wood)
            tile.fill(2, y, 13, 1, shade(wood, 1.25))
    if set(pieces) & set("EW"):
        for y in (4, 11):
            tile.fill(0, y, SIZE, 2, iron)
            tile.fill(0, y, SIZE, 1, shine)
    if set(pieces) & set("NS"):
        for x in (4, 11):
            tile.fill(x, 0, 2, SIZE, iron)
            tile.fill(x, 0, 1, SIZE, shine)
    return tile


def plot(tile, x0, y0, radius, angle, color):
    """A point of a bend around a corner of the tile."""
    x = x0 + (-1 if x0 > 0 else 1) * radius * math.cos(angle)
    y = y0 + (-1 if y0 > 0 else 1) * radius * math.sin(angle)
    tile.set(round(x), round(y), color)
