"""What is struck to keep time. A drum makes a sound of (chance, notes), which makes no two strokes quite alike, and a kit says
which drum plays the letters of score.py for a band.

What rings, rings with the band: its pitch is the nearest one of those notes, which belong to the chord."""
import numpy as np

from waves import dying, ended, glide, noise, passing, sine, times

HIGHEST = 1000  # Hz, above which nobody hears that a drum has a pitch


def near(hz, notes):
    """The pitch of one of these notes, of twelve, that lies next to it. It may lie a little farther away if it comes first."""
    if not notes or hz > HIGHEST:
        return hz
    pitch = 69 + 12 * np.log2(hz / 440)
    ways = [(note - pitch + 6) % 12 - 6 for note in notes]
    return hz * 2 ** (min(ways, key=lambda way: abs(way) + 1.5 * ways.index(way)) / 12)


# --- What drums are made of ---


def skin(hz, seconds, bend=1.5, slap=0.3, edge=2500, wires=0.0, tone=1.0):
    """Falls to its pitch as the skin comes to rest; the wires below it buzz on."""

    def sound(chance, notes=()):
        t, tuned = times(seconds), near(hz, notes) * chance.uniform(0.996, 1.004)
        middle = chance.uniform(0.6, 1.5)  # how far from it the stick falls
        body = glide(seconds, tuned * bend * chance.uniform(0.93, 1.07), tuned, 20 + 24 * bend) * np.exp(-6.0 * t / seconds)
        for mode, share in ((1.59, 0.35), (2.14, 0.22), (2.65, 0.12)):
            body += middle * share * sine(seconds, tuned * mode, chance.uniform(0, 6)) * np.exp(-15 * t / seconds)
        edge_ = edge * chance.uniform(0.8, 1.25)
        hit = passing(noise(seconds, chance), edge_ * 0.5, edge_ * 1.8, 1) * np.exp(-170 * t)
        result = tone * body + slap * chance.uniform(0.8, 1.25) * hit
        if wires:
            result += wires * passing(noise(seconds, chance), 1100, 8500, 1) * np.exp(-7 * t / seconds)
        return ended(result * np.clip(t / 0.0012, 0, 1))

    return sound


def metal(partials, seconds, click=0.4, edge=3500):
    """Each of its partials, a pair of Hz and strength, is two that beat against each other. The first one rings longest."""

    def sound(chance, notes=()):
        t, lowest = times(seconds), partials[0][0]
        tuned, ring = near(lowest, notes) / lowest * chance.uniform(0.996, 1.004), 0
        for i, (hz, share) in enumerate(partials):
            both = sine(seconds, hz * tuned, chance.uniform(0, 6)) + 0.5 * sine(seconds, hz * tuned * 1.004)
            ring = ring + share * chance.uniform(0.7, 1.3) * both * np.exp(-(5 + 2.5 * i) * t / seconds)
        return ended(0.6 * ring + click * passing(noise(seconds, chance), edge * 0.6, edge * 1.8, 1) * np.exp(-140 * t))

    return sound


def block(hz, seconds=0.07, overtone=1.52, knock=0.2):
    """Wood and bone, which ring shortly."""

    def sound(chance, notes=()):
        t, tuned = times(seconds), near(hz, notes) * chance.uniform(0.993, 1.007)
        over = 0.3 * chance.uniform(0.6, 1.5) * sine(seconds, tuned * overtone)
        body = 0.6 * sine(seconds, tuned) + over * np.exp(-30 * t)
        return dying(body + knock * passing(noise(seconds, chance), hz, hz * 4, 1) * np.exp(-220 * t), seconds, 0.0006)

    return sound


def rattle(low, high, seconds, grains=1, attack=0.004):
    """Seeds, coins or chains: so many of them one after the other."""

    def sound(chance, notes=()):
        t = times(seconds)
        shape = np.zeros_like(t)
        for at in [0, *chance.uniform(0, seconds * 0.55, grains - 1)]:
            since = np.clip(t - at, 0, None)
            shape += chance.uniform(0.5, 1) * (t >= at) * np.clip(since / attack, 0, 1) * np.exp(-since * 9 / seconds)
        return 0.8 * ended(passing(noise(seconds, chance), low, high, 2) * shape)

    return sound


def cymbal(seconds, edge, speed, gain):
    def sound(chance, notes=()):
        t = times(seconds)
        plate = sum(
            np.sign(np.sin(2 * np.pi * hz * chance.uniform(0.99, 1.01) * t)) for hz in (317, 465, 543, 811, 1109, 1427)
        )
        both = passing(0.35 * noise(seconds, chance) + 0.11 * plate, edge)
        return gain * ended(both * np.exp(-t * speed) * np.clip(t / 0.0008, 0, 1))

    return sound


def together(*strokes):
    """(drum, strength) each, at nearly the same time."""

    def sound(chance, notes=()):
        played = [share * drum(chance, notes) for drum, share in strokes]
        result = np.zeros(max(map(len, played)) + 600)
        for part in played:
            late = int(chance.integers(0, 600))
            result[late : late + len(part)] += part
        return result

    return sound


# --- Those that every band has ---


def kick(chance, notes=()):
    click = passing(noise(0.3, chance), 1800, 4500, 1) * np.exp(-times(0.3) * 260)
    body = glide(0.3, 150 * chance.uniform(0.95, 1.05), near(48, notes), 42)
    return dying(body, 0.34, 0.001) + 0.35 * chance.uniform(0.8, 1.2) * click


def snare(chance, notes=()):
    t = times(0.24)
    wires = passing(noise(0.24, chance), chance.uniform(750, 1100), 9000, 1) * np.exp(-t * chance.uniform(19, 24))
    return 0.75 * wires + 0.55 * glide(0.24, 250, near(178, notes) * chance.uniform(0.99, 1.01), 60) * np.exp(-t * 32)


def tom(high, low):
    def sound(chance, notes=()):
        tuned = near(low, notes) / low * chance.uniform(0.996, 1.004)
        head = passing(noise(0.34, chance), 300, 1800, 1) * np.exp(-times(0.34) * 70)
        return dying(glide(0.34, high * tuned, low * tuned, 36), 0.36, 0.001) + 0.3 * chance.uniform(0.7, 1.4) * head

    return sound


def clap(chance, _=()):
    t = times(0.2)
    hands = sum(
        np.exp(-np.clip(t - at, 0, None) * 90) * (t >= at) for at in (0, 0.011 * chance.uniform(0.8, 1.2), 0.024)
    )
    return 0.55 * passing(noise(0.2, chance), 900, 3800, 1) * hands * np.exp(-t * 12)


def shaker(chance, _=()):
    t = times(0.09)
    return 0.9 * passing(noise(0.09, chance), 4200, 9500, 1) * np.sin(np.pi * np.clip(t / 0.085, 0, 1)) ** 2


def pick(chance, _=()):
    """Iron on stone."""
    t, tuned = times(0.3), chance.uniform(0.97, 1.03)
    ring = 0.35 * sine(0.3, 2130 * tuned) + 0.2 * sine(0.3, 3290 * tuned) + 0.12 * sine(0.3, 4870 * tuned)
    return ended(0.7 * ring * np.exp(-t * 26) + 0.8 * passing(noise(0.3, chance), 2500, 6000, 1) * np.exp(-t * 130))


def hammer(chance, notes=()):
    """Iron on an anvil, with the floor below."""
    t, tuned = times(0.5), near(587, notes) / 587 * chance.uniform(0.996, 1.004)
    ring = sum(g * sine(0.5, hz * tuned) for hz, g in ((587, 0.3), (1340, 0.3), (2215, 0.2), (3170, 0.12)))
    return ended(ring * np.exp(-t * 14) * 0.8 + 0.8 * glide(0.5, 190, near(62, notes), 30) * np.exp(-t * 16))


def timpani(chance, notes=()):
    t, hz = times(0.8), near(110, notes)
    return ended(
        0.85 * glide(0.8, 1.06 * hz * chance.uniform(0.995, 1.005), hz, 20) * np.exp(-t * 5.5)
        + 0.3 * passing(noise(0.8, chance), 80, 700, 1) * np.exp(-t * 50)
    )


DRUMS = {
    "k": kick,
    "s": snare,
    "h": cymbal(0.07, 6500, 70, 0.8),
    "o": cymbal(0.3, 6000, 11, 0.6),
    "c": cymbal(1.8, 3800, 2.8, 0.75),
    "r": cymbal(0.5, 5200, 9, 0.42),
    "t": tom(165, 88),
    "u": tom(230, 125),
    "w": block(1150, 0.07, 1.504, 0),
    "x": shaker,
    "p": pick,
    "m": hammer,
    "b": timpani,
    "l": clap,
}
# Where they stand on the stage, from left to right.
SIDES = {"h": 0.3, "o": 0.3, "r": -0.35, "c": 0.2, "t": -0.3, "u": 0.15, "w": -0.4, "x": 0.45, "p": 0.35, "m": -0.15}


class Kit:
    """Plays the letters with drums of its own; what it hasn't is that of every band."""

    __name__ = "drums"  # by which its chance is drawn

    def __init__(self, **own):
        self.drums = DRUMS | {"b": own.get("k", timpani)} | own

    def __call__(self, stroke, _, chance):
        letter, *notes = stroke
        return 1.6 * self.drums[letter](chance, notes)


def tuned(letter, chord):
    """A stroke with the notes at which its drum may ring: the chord's root, and its fifth."""
    return (letter, chord.root % 12, *(note for note in chord.notes if note == (chord.root + 7) % 12))


def higher(stroke, semitones):
    letter, *notes = stroke
    return (letter, *((note + semitones) % 12 for note in notes))


PLAIN = Kit()

# --- Kits of bosses ---

GONG = metal(((98, 0.6), (147, 0.5), (211, 0.5), (317, 0.4), (463, 0.3), (689, 0.2)), 2.6, 0.1, 900)
TRIANGLE = metal(((3900, 0.2), (5230, 0.15), (7100, 0.1)), 0.9, 0.15, 7000)
TAMBOURINE = rattle(5200, 11000, 0.14, 4)
TAIKO = skin(62, 0.75, 1.35, 0.5, 900)
BIG_DRUM = skin(52, 0.6, 1.25, 0.15, 500)
FIELD_DRUM = skin(165, 0.3, 1.15, 0.35, 2400, 0.7, 0.8)

# Kettledrums and a tabor, as long as the candles last.
COURT = Kit(k=timpani, b=BIG_DRUM, s=FIELD_DRUM, h=TAMBOURINE, c=cymbal(1.4, 4800, 3.4, 0.5))
# What stands on a table: shakers, a mill and a wooden board.
TABLE = Kit(
    k=block(190, 0.16, 1.7, 0.5),
    s=rattle(2600, 9000, 0.16, 5),
    h=rattle(6000, 12000, 0.06),
    x=rattle(4200, 10500, 0.1, 3),
    c=TRIANGLE,
)
# Side drums that were paid by the hour.
FIELD = Kit(k=BIG_DRUM, s=FIELD_DRUM, h=rattle(3200, 8000, 0.05), c=cymbal(1.2, 3200, 4, 0.8))
# Slabs that are dropped, and the dust after them.
STONE = Kit(
    k=together((skin(46, 0.6, 1.7, 0.3, 300), 1), (rattle(160, 900, 0.4, 4), 0.7)),
    b=together((skin(55, 0.9, 1.5, 0.8, 420), 1), (rattle(200, 1300, 0.5, 6), 0.8)),
    s=together((block(240, 0.2, 1.4, 0.9), 1), (rattle(700, 3000, 0.25, 5), 0.5)),
    h=rattle(900, 2800, 0.09, 2),
    c=rattle(250, 1800, 1.1, 14),
)
# Nails on glass, and a heart that one shouldn't hear.
GLASS = Kit(
    k=skin(70, 0.35, 1.2, 0.05, 300),
    s=metal(((2480, 0.3), (4110, 0.2), (6930, 0.12)), 0.4, 0.3, 6000),
    h=metal(((5150, 0.2), (8300, 0.1)), 0.12, 0.3, 8000),
    c=TRIANGLE,
)
# Wet skins and a belly.
BELLY = Kit(
    k=skin(66, 0.42, 2.6, 0.05, 300),
    s=skin(150, 0.28, 2.2, 0.35, 700),
    h=rattle(1500, 4200, 0.06),
    c=rattle(300, 1600, 0.9, 9),
    x=block(420, 0.09, 1.9, 0.2),
)
# Pots, lids and spoons.
KITCHEN = Kit(
    k=metal(((138, 0.9), (287, 0.5), (611, 0.2)), 0.4, 0.4, 1500),
    s=metal(((690, 0.35), (1420, 0.3), (2230, 0.25), (3560, 0.2)), 0.3, 0.7, 4200),
    h=metal(((3300, 0.25), (5480, 0.2)), 0.08, 0.4, 7000),
    c=metal(((520, 0.3), (870, 0.3), (1510, 0.3), (2760, 0.25), (4330, 0.2)), 1.5, 0.5, 4500),
)
# Wheels and ratchets, wound too tight.
CLOCK = Kit(
    k=skin(58, 0.22, 2.2, 0.5, 3000),
    s=together((metal(((1730, 0.3), (2890, 0.2)), 0.15, 0.8, 4500), 1), (snare, 0.5)),
    h=block(3400, 0.03, 1.6, 0.4),
    w=block(2100, 0.05, 1.7, 0.4),
)
# Knuckles on oak, and a rusty latch.
KNOCK = Kit(
    k=block(130, 0.2, 1.9, 0.7),
    s=block(330, 0.13, 1.7, 0.8),
    h=block(1900, 0.04, 1.4, 0.3),
    w=together((block(210, 0.2, 1.8, 0.9), 1), (block(620, 0.1, 1.5, 0.5), 0.5)),
    c=rattle(900, 3600, 0.5, 6),
)
# Boots on planks, and a rope's end.
DECK = Kit(
    k=together((block(88, 0.25, 1.8, 0.5), 1), (skin(60, 0.3, 1.3, 0.2, 400), 0.8)),
    s=together((clap, 1.1), (block(260, 0.12, 1.6, 0.5), 0.6)),
    h=rattle(2400, 6200, 0.07, 2),
    c=rattle(500, 5200, 1.4, 3, 0.3),
)
# A parade, with tracks below it.
WAR = Kit(
    k=together((BIG_DRUM, 1), (metal(((172, 0.3), (391, 0.2)), 0.25, 0.5, 900), 0.6)),
    s=FIELD_DRUM,
    h=metal(((1240, 0.2), (2610, 0.15)), 0.07, 0.5, 3500),
    c=cymbal(1.6, 2600, 3, 0.9),
)
# Bones, in the dark.
BONES = Kit(
    k=skin(54, 0.55, 1.2, 0.25, 350),
    s=together(
        (block(760, 0.08, 1.43, 0.4), 1),
        (block(980, 0.07, 1.61, 0.4), 0.9),
        (skin(120, 0.3, 1.3, 0.2, 700), 0.7),
    ),
    h=block(1450, 0.05, 1.37, 0.2),
    c=rattle(700, 2400, 0.9, 16, 0.001),
)
# Heels and castanets.
HEELS = Kit(
    k=block(115, 0.18, 2.1, 0.9),
    s=rattle(1700, 4600, 0.13, 5, 0.001),
    h=block(2300, 0.04, 1.33, 0.4),
    c=together((clap, 1), (block(115, 0.2, 2.1, 0.9), 1)),
)
# Great drums behind the altar, and a small bell before it.
ALTAR = Kit(
    k=TAIKO,
    b=together((TAIKO, 1), (BIG_DRUM, 0.8)),
    s=together((skin(96, 0.5, 1.3, 0.3, 800), 1), (rattle(3500, 9000, 0.3, 7), 0.4)),
    h=metal(((4200, 0.16), (6700, 0.1)), 0.3, 0.05, 7000),
    c=GONG,
)
# Four hooves and a loose wheel.
HOOVES = Kit(
    k=block(160, 0.14, 1.6, 0.7),
    s=block(540, 0.09, 1.45, 0.5),
    h=block(720, 0.07, 1.45, 0.4),
    c=rattle(1500, 6000, 0.8, 9),
)
# Chains, and what hangs on them.
CHAINS = Kit(
    k=together((TAIKO, 1), (rattle(1800, 6000, 0.3, 6, 0.001), 0.3)),
    h=rattle(2100, 7000, 0.2, 5, 0.001),
    s=together((rattle(1500, 7000, 0.35, 9, 0.001), 1), (skin(105, 0.4, 1.3, 0.3, 700), 0.8)),
    c=GONG,
)
# Bellows, and hands as large as doors.
SCALES = Kit(
    k=TAIKO,
    s=together((TAIKO, 0.6), (hammer, 0.8)),
    h=rattle(600, 2600, 0.16, 1, 0.05),
    c=together((GONG, 1), (rattle(400, 3000, 1.5, 2, 0.2), 0.7)),
    t=skin(88, 0.5, 1.4, 0.4, 800),
    u=skin(118, 0.45, 1.4, 0.4, 900),
)
# A goblet drum, played by fingers, and bells on ankles.
GOBLET = Kit(
    k=skin(92, 0.42, 1.12, 0.2, 500),
    s=skin(340, 0.12, 1.1, 0.9, 3000, 0, 0.6),
    h=skin(430, 0.07, 1.05, 0.5, 3800, 0, 0.3),
    x=rattle(5500, 11500, 0.12, 4),
    t=skin(120, 0.3, 1.5, 0.3, 900),
    u=skin(190, 0.25, 1.4, 0.4, 1200),
    c=TRIANGLE,
)
# A press that never stops.
PRESS = Kit(
    k=together((kick, 1), (metal(((210, 0.4), (520, 0.3)), 0.2, 0.6, 1500), 0.7)),
    s=together((rattle(1200, 7500, 0.22, 1), 1), (metal(((830, 0.3), (1910, 0.3), (3050, 0.2)), 0.25, 0.4, 3000), 0.8)),
    h=rattle(3800, 9500, 0.04),
    c=rattle(1500, 9000, 1.2, 1, 0.02),
)
# A tin drum and a rattle.
NURSERY = Kit(
    k=skin(125, 0.22, 1.1, 0.3, 1600, 0.15),
    b=BIG_DRUM,
    s=skin(290, 0.16, 1.05, 0.4, 3200, 0.5, 0.5),
    h=rattle(4500, 9000, 0.07, 3),
    x=rattle(3000, 8000, 0.14, 6),
    c=metal(((2093, 0.3), (3136, 0.2), (4186, 0.2)), 1.0, 0.05, 5000),
)
# For dancing in long coats.
BALL = Kit(k=timpani, b=BIG_DRUM, s=TAMBOURINE, h=TRIANGLE, c=cymbal(1.8, 4200, 2.6, 0.6))
# Two hands on the edge of the world.
GIANT = Kit(
    k=together((TAIKO, 1), (BIG_DRUM, 1)),
    b=together((TAIKO, 1), (BIG_DRUM, 1), (rattle(200, 1500, 0.6, 8), 0.4)),
    s=together((hammer, 0.8), (TAIKO, 0.7), (snare, 0.5)),
    h=rattle(1200, 4000, 0.12, 3),
    c=GONG,
    t=skin(80, 0.5, 1.4, 0.4, 800),
    u=skin(108, 0.45, 1.4, 0.4, 900),
)
# Brushes, fingertips and a dropped spoon.
TIPTOE = Kit(
    k=skin(84, 0.25, 1.15, 0.1, 500),
    s=rattle(1800, 7500, 0.16, 1, 0.02),
    h=rattle(5200, 11000, 0.06, 1, 0.01),
    w=block(880, 0.08, 1.5, 0.2),
    c=metal(((2350, 0.25), (3970, 0.2), (6120, 0.1)), 0.7, 0.3, 6000),
)
# A ring: planks, gloves that slap, and a bucket.
RING = Kit(
    k=together((skin(74, 0.28, 1.5, 0.3, 900), 1), (block(110, 0.16, 1.7, 0.5), 0.6)),
    s=together((snare, 0.7), (clap, 0.8)),
    w=block(980, 0.08, 1.5, 0.3),
    c=together((cymbal(1.2, 4200, 4, 0.7), 1), (clap, 1)),
)
# Two feet, and no manners.
RAGE = Kit(
    k=together((kick, 1), (skin(62, 0.16, 1.8, 0.9, 3200), 0.7)),
    s=together((snare, 1), (skin(190, 0.25, 1.3, 0.6, 2600, 0.6), 0.8)),
    h=cymbal(0.11, 5200, 42, 0.9),
)
# A heart, and something that drags a foot.
HEART = Kit(
    k=skin(44, 0.5, 1.3, 0.05, 200),
    s=rattle(180, 900, 0.5, 1, 0.12),
    h=skin(58, 0.35, 1.2, 0.03, 200),
    c=rattle(120, 700, 1.8, 1, 0.5),
)
# A night club's, with brushes and a ride cymbal.
CLUB = Kit(
    k=skin(56, 0.3, 1.3, 0.2, 1400),
    s=rattle(1300, 8000, 0.19, 1, 0.012),
    h=cymbal(0.35, 5600, 11, 0.5),
    c=cymbal(1.9, 3600, 2.4, 0.6),
)
# Glasses that are cleared away, and chairs that are put up.
LAST_ORDERS = Kit(
    k=together((kick, 1), (block(120, 0.18, 1.7, 0.6), 0.6)),
    b=BIG_DRUM,
    h=metal(((2700, 0.2), (4480, 0.15), (7300, 0.1)), 0.1, 0.3, 7500),
    s=together((clap, 1), (snare, 0.5)),
    c=metal(((1980, 0.2), (3250, 0.2), (5170, 0.2), (7900, 0.1)), 1.2, 0.5, 7000),
)
# A typewriter, a stamp and the bell at the end of the line.
DESK = Kit(
    k=block(150, 0.15, 1.8, 0.9),
    b=BIG_DRUM,
    s=together((rattle(1500, 5200, 0.09, 2, 0.001), 1), (block(420, 0.08, 1.6, 0.6), 0.7)),
    h=together((block(1650, 0.035, 1.47, 0.5), 0.7), (rattle(3500, 8000, 0.03), 0.6)),
    w=together((block(1650, 0.04, 1.47, 0.5), 0.8), (rattle(3000, 8000, 0.03), 0.7)),
    c=metal(((2640, 0.4), (5290, 0.2), (7060, 0.1)), 1.3, 0.1, 6000),
)
# Coins that are counted, and a ledger that is shut.
COINS = Kit(
    k=together((block(98, 0.2, 1.9, 0.8), 1), (rattle(300, 1500, 0.12), 0.7)),
    b=BIG_DRUM,
    s=metal(((3150, 0.16), (4870, 0.14), (6420, 0.1)), 0.3, 0.25, 6000),
    h=metal(((4400, 0.12), (6900, 0.08)), 0.12, 0.2, 7000),
    c=together(
        (metal(((3150, 0.2), (4870, 0.2), (6420, 0.2)), 0.9, 0.2, 7000), 0.5),
        (rattle(4000, 11000, 0.8, 14, 0.004), 0.25),
    ),
)
# The furnace, and its door.
FURNACE = Kit(
    k=together((BIG_DRUM, 1), (rattle(150, 900, 0.3, 1, 0.03), 0.6)),
    s=together((hammer, 1), (rattle(1200, 5000, 0.2), 0.4)),
    h=rattle(2200, 6500, 0.09, 1, 0.02),
    c=together((hammer, 1), (rattle(300, 4000, 1.3, 1, 0.1), 0.9)),
)
