"""A small canvas for the scripts that draw the game's pictures: whole pixels, colours of four numbers from 0 to 255."""
import pathlib
import struct
import zlib

CONTENT = pathlib.Path(__file__).parents[2] / "content"
CLEAR = (0, 0, 0, 0)


class Canvas:
    """Room is how far a figure may reach beyond it, to both sides and upwards: places there are below 0, or beyond the width. It
    is saved with the rest, so the frame in sprites.yaml is as much larger, and its origin lies as much further to the right."""

    def __init__(self, width, height, fill=CLEAR, room=(0, 0)):
        self.width, self.height, self.room = width, height, room
        self.left, self.top, self.right = -room[0], -room[1], width + room[0]
        self.span = self.right - self.left
        self.pixels = [fill] * (self.span * (height - self.top))

    def set(self, x, y, color):
        """Replaces a pixel; what lies outside is left out."""
        if self.left <= x < self.right and self.top <= y < self.height:
            self.pixels[(y - self.top) * self.span + x - self.left] = color

    def get(self, x, y):
        return self.pixels[(y - self.top) * self.span + x - self.left]

    def places(self):
        """Of all pixels, row by row."""
        return ((x, y) for y in range(self.top, self.height) for x in range(self.left, self.right))

    def empty(self):
        """Another one of the same size."""
        return Canvas(self.width, self.height, room=self.room)

    def fill(self, left, top, width, height, color):
        for y in range(top, top + height):
            for x in range(left, left + width):
                self.set(x, y, color)

    def draw(self, left, top, rows, palette):
        """Draws a picture from text, a letter for each pixel; letters without a colour stay clear."""
        for y, row in enumerate(rows.split()):
            for x, letter in enumerate(row):
                if letter in palette:
                    self.set(left + x, top + y, palette[letter])

    def paste(self, other, left, top):
        """Draws another picture here, but for what is clear in it."""
        for x, y in other.places():
            if other.get(x, y)[3]:
                self.set(left + x, top + y, other.get(x, y))

    def moved(self, across, down):
        """The same size, with everything at another place."""
        result = self.empty()
        result.paste(self, across, down)
        return result

    def mirrored(self):
        result = self.empty()
        for x, y in self.places():
            result.set(self.width - 1 - x, y, self.get(x, y))
        return result

    def recoloured(self, change):
        """With other colours in place of some, as exchange() of the palette gives them."""
        result = self.empty()
        result.pixels = [change.get(pixel, pixel) for pixel in self.pixels]
        return result

    def outlined(self, ink):
        """As the game outlines its figures."""
        result = Canvas(self.width + 2, self.height + 2)
        for across, down in ((0, 1), (2, 1), (1, 0), (1, 2)):
            result.paste(self.recoloured({pixel: ink for pixel in self.pixels if pixel[3]}), across, down)
        result.paste(self, 1, 1)
        return result

    @staticmethod
    def load(path, has_alpha=False):
        """A PNG that the game has written, or one of these scripts; solid unless its alpha is wanted."""
        file = pathlib.Path(path).read_bytes()
        at, data = 8, b""
        while at < len(file):
            (size,) = struct.unpack(">I", file[at : at + 4])
            kind, chunk = file[at + 4 : at + 8], file[at + 8 : at + 8 + size]
            if kind == b"IHDR":
                width, height, _, color = struct.unpack(">IIBB", chunk[:10])
            if kind == b"IDAT":
                data += chunk
            at += 12 + size
        values = 4 if color == 6 else 3
        picture, data, length = Canvas(width, height), zlib.decompress(data), width * values
        picture.pixels = []
        above = bytearray(length)
        for y in range(height):
            way, row = data[y * (length + 1)], bytearray(data[y * (length + 1) + 1 : (y + 1) * (length + 1)])
            for i in range(length) if way else ():
                left, up = (row[i - values] if i >= values else 0), above[i]
                corner = above[i - values] if i >= values else 0
                guess = left + up - corner
                nearest = min((left, up, corner), key=lambda value: abs(guess - value))
                row[i] = (row[i] + (0, left, up, (left + up) // 2, nearest)[way]) & 255
            alpha = 3 if has_alpha and values == 4 else None
            picture.pixels += [(*row[i : i + 3], row[i + alpha] if alpha else 255) for i in range(0, length, values)]
            above = row
        return picture

    def save(self, path):
        """As a PNG below content/."""

        def chunk(kind, data):
            return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))

        rows = b"".join(
            b"\0" + bytes(value for pixel in self.pixels[at : at + self.span] for value in pixel)
            for at in range(0, len(self.pixels), self.span)
        )
        header = struct.pack(">IIBBBBB", self.span, self.height - self.top, 8, 6, 0, 0, 0)
        file = CONTENT / path
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_bytes(
            b"\x89PNG\r\n\x1a\n"
            + chunk(b"IHDR", header)
            + chunk(b"IDAT", zlib.compress(rows, 9))
            + chunk(b"IEND", b"")
        )


def shade(color, factor):
    """Darker below 1, lighter above; the alpha stays."""
    return tuple(min(255, round(value * factor)) for value in color[:3]) + (color[3],)


def blend(color, other, part):
    return tuple(round(a + (b - a) * part) for a, b in zip(color, other))


def sided(name, frames):
    """To the right, and mirrored to the left."""
    return {f"{name}_right": frames, f"{name}_left": [frame.mirrored() for frame in frames]}


def save_strips(folder, strips):
    """Saves lists of pictures of one size, each side by side as one file."""
    for name, frames in strips.items():
        across, above = frames[0].room
        strip = Canvas(frames[0].span * len(frames), frames[0].height + above)
        for number, frame in enumerate(frames):
            strip.paste(frame, number * frame.span + across, above)
        strip.save(f"{folder}/{name}.png")
