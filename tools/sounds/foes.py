"""What enemies fire with: a family for each kind of thing that they are. All are softer than the hero's guns, and none
has a gun's kick, so that one never takes one for the other."""
import math

import guns  # noqa: magic_shot is among EFFECTS
from effects import (
    EFFECTS,
    HARD,
    burst,
    click,
    effect,
    enemy_made_of,
    explosion_small,
    push,
    resounding,
    rough,
    rubble,
    shards,
    shreds,
    stomp,
    thump,
    voice,
    whoosh,
)
from synth import (
    RATE,
    bandpass,
    fade,
    faster,
    glide,
    highpass,
    length,
    level,
    lowpass,
    mix,
    modulated,
    noise,
    pulse,
    room,
    tone,
    vibrato,
)

SHOTS = {}


def shot(function):
    SHOTS[function.__name__] = function
    return function


def puff(chance, low=420, high=1500, seconds=0.13):
    """The air that all of them have in common."""
    return fade(whoosh(seconds, chance, low, high, 0.2), 0.004)


@shot
def wax(chance):
    """A flame that is blown at somebody. Its wick spits where wax sounds, or it would be lost in the air of a gun."""
    hz = chance.uniform(250, 330)
    spit = bandpass(noise(0.08, chance.random()), chance.uniform(850, 1000), 0.9)
    flame = bandpass(noise(0.2, chance.random()), glide(0.2, 1500, 650), 0.2)
    flutter = [value * (0.65 + 0.35 * math.sin(2 * math.pi * 43 * i / RATE)) for i, value in enumerate(flame)]
    return mix((fade(flutter, 0.006, decay=0.12), 1.5), (thump(0.09, hz * 1.5, hz * 0.6), 0.5), (level(fade(spit, 0.001, 0.045)), 1.8))


@shot
def metal(chance):
    """A tongue of iron is flicked."""
    hz = chance.uniform(480, 640)
    return mix(
        (fade(modulated(0.2, hz, 1.41, 2.2, 0.04), 0.001, decay=0.13), 0.6),
        (click(chance, 1900, 0.015), 0.6),
        (puff(chance), 0.6),
    )


@shot
def bell(chance):
    """A small one, struck once."""
    hz = chance.choice([880, 988, 1175]) * chance.uniform(0.99, 1.01)
    partials = ((1, 0.5), (2.0, 0.45), (2.4, 0.3), (3.01, 0.16), (4.5, 0.1))
    return mix(
        *[(fade(tone(0.5 / ratio**0.6, hz * ratio), 0.001), gain) for ratio, gain in partials],
        (click(chance, 2300, 0.012), 0.4),
    )


@shot
def stove(chance):
    """A cough of steam."""
    steam = highpass(bandpass(noise(0.26, chance.random()), glide(0.26, 3300, 1500), 0.15), 900)
    return mix(
        (fade(steam, 0.012, 0.03), 1.3),
        (thump(0.1, 190 * chance.uniform(0.9, 1.1), 90), 0.8),
        (burst(0.05, chance, 900, 300), 0.6),
    )


@shot
def machine(chance):
    """A lever goes down, and something is driven through paper."""
    return mix(
        (click(chance, 1250, 0.025), 0.8),
        (click(chance, 2700, 0.02), 1.0, 0.034),
        (burst(0.04, chance, 2200, 700, resonance=0.4), 0.7, 0.036),
        (fade(tone(0.05, chance.uniform(300, 350), "triangle"), 0.001), 0.5, 0.034),
    )


@shot
def wood(chance):
    """A peg jumps out of its hole."""
    hz = chance.uniform(400, 560)
    return mix(
        (fade(tone(0.09, glide(0.09, hz, hz * 1.12)), 0.001), 0.9),
        (fade(tone(0.05, hz * 2.71), 0.001), 0.35),
        (click(chance, 1500, 0.012), 0.5),
        (puff(chance, 350, 1000, 0.09), 0.4),
    )


@shot
def stone(chance):
    """A pebble and some sand."""
    return mix(
        (burst(0.05, chance, 3600, 900, resonance=0.3), 0.9),
        (fade(tone(0.05, 960 * chance.uniform(0.88, 1.14)), 0.001), 0.6),
        (thump(0.09, 240 * chance.uniform(0.85, 1.15), 95), 0.45),
        (rubble(chance, 7, 0.13, 1300, 3600), 0.45, 0.015),
    )


@shot
def glass(chance):
    """A splinter, hardly heard before it is here."""
    hz = chance.uniform(1500, 1900)
    return mix(
        (fade(modulated(0.2, hz, 3.46, 0.3, 0.06), 0.001), 0.6),
        (shards(chance, 5, 0.09, 5100, 7000), 0.3),
        (puff(chance, 900, 1900, 0.1), 0.4),
    )


@shot
def clay(chance):
    """Somebody blows across a jar."""
    hz = chance.uniform(225, 290)
    hollow = mix(
        (tone(0.17, glide(0.17, hz, hz * 1.25), "triangle"), 0.4),
        *[(level(bandpass(noise(0.17, chance.random()), hz * ratio, 0.85)), gain) for ratio, gain in ((1.1, 0.7), (2.9, 0.6), (5.2, 0.3))],
    )
    return mix((fade(hollow, 0.005, 0.02), 1.0), (click(chance, 1000, 0.015), 0.5))


@shot
def bone(chance):
    """Three knuckles."""
    hz = chance.uniform(780, 1050)
    return mix(
        *[(fade(tone(0.045, hz * step), 0.0008), 0.7 - 0.15 * i, 0.024 * i) for i, step in enumerate((1, 1.27, 0.88))],
        *[(click(chance, hz * 2.2, 0.01), 0.4, 0.024 * i) for i in range(3)],
    )


@shot
def cloth(chance):
    """A corner of it cracks."""
    return mix(
        (whoosh(0.16, chance, 320, 1300, 0.1), 1.6),
        (burst(0.035, chance, 2600, 1000), 0.9, 0.09),
        (thump(0.06, 170, 90), 0.4, 0.09),
    )


@shot
def paper(chance):
    """A sheet is torn out and thrown."""
    rip = highpass(noise(0.15, chance.random(), glide(0.15, 2500, 7000)), 1300)
    return mix((fade(pulse(rip, 71, 0.8), 0.004, 0.06), 0.6), (whoosh(0.13, chance, 900, 2800, 0.1), 0.8, 0.05))


@shot
def slime(chance):
    """It spits."""
    hz = chance.uniform(190, 260)
    return mix(
        (fade(tone(0.1, glide(0.1, hz, hz * 2.8)), 0.012), 0.8, 0.02),
        (burst(0.06, chance, 2600, 700, resonance=0.5), 1.2),
        (rough(chance, 0.07, 4 * hz, 6 * hz, 0.6), 0.5, 0.015),
        (fade(tone(0.05, glide(0.05, hz * 1.8, hz * 3.6)), 0.006), 0.35, 0.09),
    )


@shot
def ghost(chance):
    """A breath that has a note in it."""
    hz = chance.uniform(390, 500)
    breath = bandpass(noise(0.34, chance.random()), vibrato(0.34, hz * 2, 0.05, 11), 0.85)
    note = tone(0.34, glide(0.34, hz * 0.9, hz, hz * 0.72), "triangle")
    return room(mix((fade(breath, 0.03, 0.05), 1.6), (fade(note, 0.04, 0.04), 0.22)), 1.2, 0.35, 0.2)


@shot
def beast(chance):
    """Teeth, and what was behind them."""
    return mix((voice(chance, 170, 620, 1500, 0.08), 0.9), (burst(0.09, chance, 2600, 800, resonance=0.3), 0.7, 0.02))


@shot
def feathers(chance):
    """A stroke of the wing, and a quill flies."""
    quill = bandpass(noise(0.09, chance.random()), glide(0.09, 1400, 3400), 0.6)
    return mix((whoosh(0.12, chance, 500, 1500, 0.2), 1.2), (level(fade(quill, 0.002, 0.02)), 0.7, 0.05))


@shot
def powder(chance):
    """A spark that jumps out of it with a hiss."""
    sparks = [(click(chance, chance.uniform(1600, 3600), 0.01), chance.uniform(0.4, 1), 0.09 * chance.random()) for _ in range(8)]
    hiss = fade(highpass(noise(0.16, chance.random()), 2400), 0.002, 0.01)
    return mix((level(mix(*sparks)), 0.9), (level(hiss), 0.35), (thump(0.07, 420 * chance.uniform(0.9, 1.1), 200), 0.5))


@shot
def light(chance):
    """The last one that burns below: a furnace door flies open, a great pipe speaks, and its flame goes out over the floor."""
    hz = chance.choice([98, 110, 117])
    pipe = lowpass(mix(*[(tone(0.3, glide(0.3, hz * ratio * 1.06, hz * ratio), "saw"), gain) for ratio, gain in ((1, 0.7), (1.5, 0.5), (2.01, 0.4))]), 1500, 0.2)
    flame = bandpass(noise(0.3, chance.random()), glide(0.3, 2600, 500), 0.3)
    flutter = [value * (0.6 + 0.4 * math.sin(2 * math.pi * 31 * i / RATE)) for i, value in enumerate(flame)]
    return mix(
        (level(fade(pipe, 0.004, 0.08, decay=0.2)), 0.9),
        (level(fade(flutter, 0.002, decay=0.12)), 0.7),
        (shreds(chance, 0.04, 4200, 700), 0.6),
        (push(0.2), 0.6),
    )


def heavy(chance, function):
    """The same from somebody far larger: what he is made of leads. Behind it a howl falls, as no gun has it. Short, so that one
    hears each of many."""
    pitch = chance.uniform(0.92, 1.08)
    howl = lowpass(tone(0.16, glide(0.16, 420 * pitch, 150 * pitch), "saw"), glide(0.16, 2000, 600), 0.3)
    return mix(
        (level(faster(level(function(chance)), -5)), 1.0),
        (level(function(chance)), 0.45),  # as many know it from smaller ones
        (level(fade(howl, 0.003, 0.02)), 0.22),
        (push(0.12), 0.3),
    )


def great(weight):
    """A ring of large ones, or one that is larger than he who fires it."""

    def make(chance, function):
        body = level(heavy(chance, function))
        again = level(faster(body, -3))
        return mix((level(weight(chance))[: length(0.8)], 0.5), (body, 1.0), (again, 0.55, chance.uniform(0.07, 0.09)))

    return make


LARGE = [kind for kind in SHOTS if kind not in ("clay", "paper")]
SMALL = [kind for kind in SHOTS if kind != "light"]


def family(prefix, name, function, loud):
    def make(chance):
        return begun_sharply(resounding(function(chance), name), chance)

    make.__name__ = f"{prefix}_{name}"
    effect(variants=5, loud=loud, hard=name in HARD)(make)


def begun_sharply(sound, chance):
    """Between 2 and 4 kHz, where the band leaves room; too short to tire anybody."""
    return mix((level(sound), 1.0), (level(click(chance, chance.uniform(2400, 3300), 0.016)), 0.6))


def pushed(chance, shot):
    """One feels that it is fired at him: a short push below, and a breath of air above."""
    push_down = rough(chance, 0.07, 300, 130, 0.5)
    breath = fade(highpass(highpass(noise(0.07, chance.random()), 3200), 3200), 0.001, 0.008)
    return mix((level(shot), 0.8), (shreds(chance, 0.02, 5000, 1500), 0.5), (push_down, 0.24), (level(breath), 0.45))


for kind in SMALL:
    family("foe_shot", kind, lambda chance, function=SHOTS[kind]: pushed(chance, function(chance)), -21)
for kind in LARGE:
    for prefix, size, loud in (("boss_shot", heavy, -21), ("boss_blast", great(explosion_small), -19), ("boss_ring", great(stomp), -19)):
        family(prefix, kind, lambda chance, size=size, function=SHOTS[kind]: size(chance, function), loud)


# How those sound whom nothing else describes when they are hit, and when they end.


def sigh(chance, seconds, start, end):
    breath = bandpass(noise(seconds, chance.random()), glide(seconds, start, end), 0.85)
    return mix(
        (fade(breath, 0.012), 1.8), (fade(tone(seconds, glide(seconds, start / 2, end / 2), "triangle"), 0.02), 0.3)
    )


def squeal(chance, seconds, *pitches):
    pitch = chance.uniform(0.9, 1.15)
    cry = tone(seconds, glide(seconds, *[hz * pitch for hz in pitches]), "saw")
    return fade(mix((bandpass(cry, 900, 0.6), 1.0), (bandpass(cry, 2100, 0.7), 0.6)), 0.006, seconds * 0.3)


enemy_made_of(
    "ghost",
    lambda chance: sigh(chance, 0.17, chance.uniform(850, 1000), 620),
    lambda chance: room(sigh(chance, 0.7, chance.uniform(1000, 1200), 260), 1.4, 0.4, 0.4),
)
enemy_made_of(
    "beast",
    lambda chance: squeal(chance, 0.12, 420, 620, 480),
    lambda chance: mix((squeal(chance, 0.42, 520, 760, 380, 210), 1.0), (burst(0.2, chance, 1500, 250), 0.6, 0.1)),
)
enemy_made_of(
    "bell",
    lambda chance: fade(bell(chance), 0.001, decay=0.16),  # a hand lies on it
    lambda chance: mix(*[(faster(bell(chance), -3 * i - 2), 0.8 - 0.15 * i, 0.09 * i) for i in range(4)]),
)
enemy_made_of(
    "paper",
    lambda chance: highpass(burst(0.08, chance, 6500, 2200), 700),
    lambda chance: mix(
        *[(paper(chance), 0.9 - 0.25 * i, 0.12 * i) for i in range(3)], (whoosh(0.4, chance, 700, 3000), 1.2)
    ),
)


# Their guns.


@effect(variants=5, loud=-23)
def foe_gun_quill(chance):
    """A nib scratches, and a drop flies."""
    scratch = highpass(bandpass(noise(0.09, chance.random(), 5200), 2600, 0.3), 800)
    drop = chance.uniform(520, 700)
    return mix(
        (fade(pulse(scratch, 90, 0.6), 0.003), 0.9),
        (fade(tone(0.07, glide(0.07, drop, drop * 1.9)), 0.008), 0.5, 0.015),
    )


@effect(variants=5, loud=-23)
def foe_gun_mill(chance):
    """A turn of the crank, and a peppercorn."""
    return mix(
        (rubble(chance, 9, 0.11, 1100, 3000), 0.9),
        (fade(lowpass(noise(0.12, chance.random(), 1900), 1500), 0.004), 0.5),
        (fade(tone(0.05, chance.uniform(420, 520)), 0.001), 0.6, 0.08),
    )


@effect(variants=5, loud=-23)
def foe_gun_spyglass(chance):
    """One ring of brass slides into the next."""
    hz = chance.uniform(620, 760)
    slide = bandpass(noise(0.1, chance.random()), glide(0.1, 900, 2600), 0.5)
    sliding = mix(
        (fade(slide, 0.002, 0.03), 1.4),
        (fade(modulated(0.22, hz, 1.5, 1.2, 0.05), 0.001), 0.35, 0.07),
        (click(chance, 2100, 0.012), 0.35, 0.07),
    )
    return begun_sharply(sliding, chance)


# Volleys. Whoever fires on without a pause is heard as a whole: the game plays his first shot, and then one of these after
# the other. What he is made of has a rhythm of its own, by which one knows him: the seconds between its strokes, of which
# the last ones lead to the next figure, and the decibels of each.

RHYTHMS = {
    "wax": ((0.21, 0), (0.1, -7), (0.19, -3)),  # it flickers
    "metal": ((0.125, 0), (0.125, -6), (0.125, -3), (0.125, -7)),  # hammers
    "bell": ((0.3, 0), (0.3, -4)),
    "stove": ((0.19, 0), (0.15, -4), (0.11, -3), (0.08, -5)),  # steams off
    "machine": ((0.07, 0), (0.07, -7), (0.14, -2), (0.07, -7), (0.14, -3)),
    "wood": ((0.055, 0), (0.055, -3), (0.055, -5), (0.055, -6), (0.24, -7)),  # a beak on a trunk
    "stone": ((0.36, 0), (0.09, -5), (0.09, -3)),
    "glass": ((0.09, 0), (0.09, -3), (0.34, -6)),
    "clay": ((0.24, 0), (0.24, -5)),
    "bone": ((0.09, 0), (0.18, -2), (0.09, -6), (0.18, -3)),
    "cloth": ((0.17, 0), (0.17, -3), (0.17, -6)),
    "paper": ((0.05, 0), (0.05, -4), (0.22, -5), (0.05, -2), (0.15, -5)),
    "slime": ((0.13, 0), (0.26, -2), (0.13, -6)),
    "ghost": ((0.42, 0), (0.14, -7)),
    "light": ((0.34, 0), (0.11, -4), (0.11, -2)),  # a heavy horse
    "beast": ((0.13, -2), (0.4, 0)),  # barks
    "feathers": ((0.1, 0), (0.1, -4), (0.1, -2), (0.1, -6), (0.1, -4)),
    "powder": ((0.2, 0), (0.13, -2), (0.08, -3), (0.05, -5), (0.04, -6)),  # burns down
}
OTHERS = "metal"  # in whose rhythm guns are fired
# Where each figure goes (semitones from stroke to stroke), and from where.
WAYS = ((0, -1), (-3, 0), (3, -2), (-4, 2))
LONGEST_STROKE = 0.17  # seconds


def volley(name):
    single, _, _, loud, hard = EFFECTS[name]
    rhythm = RHYTHMS.get(name.rsplit("_", 1)[-1], RHYTHMS[OTHERS])

    def make(chance):
        pitch, way = WAYS[(chance.variant - 1) % len(WAYS)]
        strokes, at = [], 0.0
        for pause, gain in rhythm:
            seconds = min(LONGEST_STROKE, max(pause, 0.09))
            sound = faster(level(single(chance)), pitch)[: length(seconds)]
            strokes.append((fade(sound, 0.0005, seconds * 0.2, decay=seconds * 1.2), 10 ** (gain / 20), at))
            at, pitch = at + pause, pitch + way
        return mix(*strokes, ([0.0] * length(at), 0))

    make.__name__ = f"{name}_volley"
    effect(variants=len(WAYS), loud=loud or -21, hard=hard)(make)


for name in [name for name in EFFECTS if name.startswith(("foe_shot_", "boss_shot_", "foe_gun_"))]:
    volley(name)
for name in ("cork", "magic_shot"):
    volley(name)
