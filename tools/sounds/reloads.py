"""How guns are filled again: magazines, shells, strings, bottles, and whatever else there is in the castle."""
from effects import (
    burst,
    click,
    effect,
    fade,
    hit_metal,
    hit_wood,
    rubble,
    thump,
    whoosh,
)
from synth import bandpass, glide, highpass, level, mix, modulated, noise, note, pulse, room, tone, vibrato


def latch(chance, hz=1500):
    """What tells that it is closed."""
    return mix(
        (click(chance, hz, 0.04), 0.8), (thump(0.07, 250, 105), 0.4), (click(chance, 2700, 0.03), 1.3, 0.004)
    )


def kind(function):
    """Softer than a shot, and never twice the same. A catch is let go first, by which one hears that it begins."""

    def make(chance):
        return mix((level(click(chance, 2500, 0.05)), 1.0), (level(function(chance)), 0.8))

    make.__name__ = f"reload_{function.__name__}"
    return effect(variants=3, loud=-22)(make)


@kind
def rifle(chance):
    """A long magazine, and the bolt."""
    return mix(
        (click(chance, 1300, 0.03), 0.8),
        (burst(0.07, chance, 1500, 400), 0.5),
        (latch(chance, 1100), 0.9, 0.2),
        (whoosh(0.09, chance, 1300, 3000), 0.4, 0.34),
        (click(chance, 2300, 0.03), 0.7, 0.36),
        (latch(chance, 1700), 1.0, 0.46),
    )


@kind
def shells(chance):
    """One after the other, and closed with a jerk."""
    return mix(
        *[
            (
                mix((click(chance, 1700 + 120 * i, 0.025), 0.8), (thump(0.05, 280, 150), 0.5)),
                0.9,
                0.13 * i * chance.uniform(0.95, 1.05),
            )
            for i in range(3)
        ],
        (latch(chance, 1000), 1.3, 0.46),
        (burst(0.06, chance, 2400, 500), 0.6, 0.46),
    )


@kind
def drum(chance):
    """It is spun, and snaps in."""
    times, at, pause = [], 0.08, 0.022
    while at < 0.42:
        times.append(at)
        at += pause
        pause *= 1.12
    return mix(
        (click(chance, 1500, 0.03), 0.9),
        *[(click(chance, 2900, 0.012), 0.5, at) for at in times],
        (latch(chance, 1400), 1.1, 0.47),
    )


@kind
def string(chance):
    """A creak of wood and gut, and what is laid on it."""
    creak = bandpass(pulse(tone(0.34, glide(0.34, 120, 205), "saw"), 31, 0.7), glide(0.34, 600, 1300), 0.5)
    return mix(
        (hit_wood(chance), 0.4),
        (fade(creak, 0.05, 0.2), 0.9, 0.06),
        (click(chance, 2200, 0.02), 0.6, 0.42),
        (fade(tone(0.12, 190), 0.002), 0.3, 0.42),
    )


@kind
def bottle(chance):
    """Poured in, the higher the fuller, and a lid on top."""
    gulps = []
    for i in range(5):
        hz = (210 + 55 * i) * chance.uniform(0.95, 1.05)
        gulps.append((fade(tone(0.075, glide(0.075, hz, hz * 1.7)), 0.012), 0.8, 0.075 * i))
    pour = bandpass(noise(0.4, chance.random()), glide(0.4, 900, 2100), 0.3)
    return mix(
        *gulps,
        (fade(pour, 0.04, 0.25), 0.4),
        (fade(tone(0.06, glide(0.06, 620, 380)), 0.002), 0.8, 0.45),
        (click(chance, 1500, 0.02), 0.6, 0.45),
    )


@kind
def coals(chance):
    """A shovel full, and a breath over it."""
    return mix(
        (rubble(chance, 16, 0.2, 500, 2200), 0.9),
        (hit_metal(chance), 0.15, 0.02),
        (whoosh(0.34, chance, 280, 1500, 0.2), 1.6, 0.17),
        (rubble(chance, 7, 0.25, 2200, 4500), 0.25, 0.3),
    )


@kind
def paper(chance):
    """Shuffled, and knocked on the table."""
    return mix(
        *[(highpass(burst(0.022, chance, 6500, 2600), 900), 0.5 + 0.03 * i, 0.021 * i) for i in range(13)],
        (hit_wood(chance), 0.35, 0.36),
        (burst(0.04, chance, 2600, 700), 0.7, 0.36),
        (burst(0.04, chance, 2600, 700), 0.9, 0.45),
    )


@kind
def clockwork(chance):
    """Three turns of the key."""
    turns = [
        (
            mix((click(chance, 2300 + 60 * i, 0.014), 0.8), (click(chance, 1100, 0.012), 0.3)),
            0.8,
            0.14 * turn + 0.021 * i,
        )
        for turn in range(3)
        for i in range(5)
    ]
    return mix(
        *turns, (latch(chance, 1900), 0.8, 0.46), (fade(modulated(0.25, 1250, 2.76, 0.8, 0.05), 0.001), 0.15, 0.46)
    )


@kind
def handful(chance):
    """Small hard things run into a box."""
    return mix(
        *[
            (
                mix((fade(tone(0.035, chance.uniform(900, 2300)), 0.0008), 0.6), (click(chance, 2600, 0.01), 0.5)),
                chance.uniform(0.3, 0.9),
                0.4 * chance.random() ** 0.8,
            )
            for _ in range(22)
        ],
        (latch(chance, 950), 0.9, 0.46),
    )


@kind
def breath(chance):
    """A musician who is about to begin."""
    air = bandpass(noise(0.36, chance.random()), glide(0.36, 700, 1900), 0.25)
    return mix(
        (fade(air, 0.18, 0.14), 1.5),
        (fade(modulated(0.3, note("a5"), 1.5, 0.4, 0.06), 0.002), 0.14, 0.4),
        (click(chance, 1700, 0.02), 0.5, 0.4),
    )


@kind
def cloth(chance):
    """A strap is pulled tight."""
    return mix(
        (whoosh(0.2, chance, 500, 1900, 0.1), 1.6),
        (whoosh(0.14, chance, 700, 2600, 0.1), 1.5, 0.2),
        (burst(0.04, chance, 2200, 500), 1.0, 0.36),
        (click(chance, 1600, 0.02), 0.5, 0.38),
    )


@kind
def heave(chance):
    """Something heavy is lifted, and sits."""
    drag = bandpass(noise(0.28, chance.random(), 2600), 700, 0.2)
    return mix(
        (fade(pulse(drag, 26, 0.5), 0.03, 0.2), 1.0),
        (thump(0.16, 160, 55), 1.3, 0.33),
        (hit_metal(chance), 0.35, 0.33),
        (burst(0.05, chance, 1700, 400), 0.7, 0.33),
    )


@kind
def cell(chance):
    """A new glass is screwed in, and wakes up."""
    hum = mix((tone(0.34, glide(0.34, 180, 410), "triangle"), 0.6), (tone(0.34, glide(0.34, 271, 617)), 0.35))
    return mix(
        (latch(chance, 2000), 0.7),
        (latch(chance, 1500), 0.8, 0.13),
        (fade(hum, 0.12, 0.12), 0.7, 0.15),
        (fade(modulated(0.25, 1640, 2, 0.5, 0.06), 0.003), 0.2, 0.46),
    )


@kind
def magic(chance):
    """What was spent comes back, from all sides."""
    gather = mix(
        *[
            (fade(modulated(0.3, note(name), 2, 0.6, 0.1), 0.12), 0.4, 0.06 * i)
            for i, name in enumerate(("d5", "g5", "a5", "d6"))
        ]
    )
    return room(
        mix((gather, 0.5), (whoosh(0.42, chance, 800, 3600, 0.3), 1.0), (click(chance, 2400, 0.02), 0.4, 0.44)),
        0.9,
        0.3,
        0.2,
    )
