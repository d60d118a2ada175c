"""The great moments: the end of a boss or of the hero, a fall, a landing."""
import math

from effects import (
    BLAST,
    BREATH,
    blown,
    burst,
    chest,
    click,
    crack,
    cracks,
    effect,
    far_away,
    hit_metal,
    hit_wood,
    push,
    roar_of,
    rough,
    rubble,
    shards,
    shreds,
    splash,
    step,
    step_bone,
    thump,
    whoosh,
)
from synth import (
    bandpass,
    drive,
    fade,
    glide,
    highpass,
    length,
    level,
    loop,
    lowpass,
    mix,
    modulated,
    noise,
    note,
    room,
    soft_end,
    tone,
    vibrato,
)


# A boss's end.


@effect(variants=5, loud=-19, hard=BLAST)
def boss_burst(chance):
    """One of the many on its body, each in another place."""
    pitch = chance.uniform(0.75, 1.35)
    return blown(chance, 0.9, 0.8 / pitch)


def breaking(chance, seconds):
    """What holds him together tears and gives way: the part of the blast that a phone has, where it isn't sharp yet."""
    torn = lowpass(highpass(shreds(chance, seconds, 4200, 650), 450), 3000)
    return level(mix((level(torn), 1.0), (level(rough(chance, seconds, 1150, 480)), 0.5)))


def last_blast(chance, remains):
    """A crack, a breath, and the blast: he breaks and bursts part by part, then his heart, while fire stands above him, before what
    he was made of comes down."""
    roar = mix(
        (level(roar_of(chance, 2.7, 190, 55, 6, hold=0.4)), 0.8),
        (roar_of(chance, 2.7, 3600, 160, hold=0.4), 1.0),
    )
    blow = mix((level(crack(chance, 9000)), 1.0), (thump(0.04, 420, 150), 0.5))
    heart = mix((level(crack(chance, 5000)), 0.7), (chest(1.3), 0.33, 0.01), (breaking(chance, 0.9), 0.8, 0.01), (level(cracks(chance, 5, 0.6, 0.5)), 0.8, 0.02))
    return room(
        mix(
            (level(blow), 1.0),
            (chest(1.1), 0.22, BREATH),
            (breaking(chance, 0.8), 0.9, BREATH),
            (level(cracks(chance, 8, 1.1, 0.75)), 0.8, BREATH + 0.02),
            (level(heart), 0.85, 0.44),
            (level(roar), 0.28, BREATH),
            (level(remains), 0.2, 0.95),
        ),
        1.7,
        0.3,
        1.4,
    )


def scattered(chance, sound, count, seconds, first=0.0):
    """Many pieces, most of them early, the later the softer."""
    places = sorted(first + seconds * chance.random() ** 1.7 for _ in range(count))
    return mix(*[(sound(chance), chance.uniform(0.4, 1) * (1 - 0.7 * at / (first + seconds)), at) for at in places])


REMAINS = {
    "wax": lambda chance: scattered(chance, lambda c: burst(0.09, c, 1000, 190, resonance=0.3), 16, 1.3),
    "metal": lambda chance: scattered(chance, hit_metal, 18, 1.7),
    "stone": lambda chance: rubble(chance, 70, 1.8, 250, 2300),
    "wood": lambda chance: scattered(chance, hit_wood, 22, 1.3),
    "bone": lambda chance: scattered(chance, step_bone, 20, 1.5),
    "slime": lambda chance: scattered(chance, splash, 7, 1.1),
}

for material, remains in REMAINS.items():

    def make(chance, remains=remains):
        return last_blast(chance, remains(chance))

    make.__name__ = f"last_blast_{material}"
    effect(loud=-13, hard=BLAST)(make)


# The hero's end: a golden clock comes for him. Its times are those of the template Clockhair.
CLOCK_FLIGHT, CLOCK_SPIN, CLOCK_PAUSE = 1.2, 0.7, 0.3


def ticks(chance, times, hz=2100):
    """Of a large clock: each a little tooth and a little brass."""
    return mix(
        *[
            (
                mix(
                    (click(chance, hz * (1.25 if i % 2 else 1), 0.02), 1.0),
                    (fade(modulated(0.12, hz * (0.62 if i % 2 else 0.5), 2.76, 1.5, 0.02), 0.0005), 0.35),
                ),
                gain,
                at,
            )
            for i, (at, gain) in enumerate(times)
        ]
    )


@effect(loud=-22)
def clock_flight(chance):
    """From far away until it stands above him."""
    seconds = CLOCK_FLIGHT
    near = [(i / length(seconds)) ** 1.5 for i in range(length(seconds))]
    air = bandpass(noise(seconds, chance.random()), glide(seconds, 260, 500, 2300, 900), 0.35)
    brass = mix(
        *[
            (tone(seconds, vibrato(seconds, note(name), 0.004, 3 + i)), 0.3)
            for i, name in enumerate(("d5", "a5", "eb6"))
        ]
    )
    coming = [value * gain for value, gain in zip(mix((air, 1.6), (brass, 0.35)), near)]
    beats = [(0.18 * i, 0.15 + 0.5 * (0.18 * i / seconds) ** 1.5) for i in range(int(seconds / 0.18))]
    return room(mix((soft_end(coming, 0.12), 1.0), (ticks(chance, beats), 0.7)), 1.6, 0.35, 0.6)


@effect(loud=-21)
def clock_spin(chance):
    """The hands run back to where he began, slower and slower, and stop with a lock's clack."""
    times, at, pause = [], 0.0, 0.018
    while at < CLOCK_SPIN - 0.07:
        times.append((at, 0.8 - 0.3 * at))
        at += pause
        pause *= 1.055
    air = noise(CLOCK_SPIN, chance.random(), glide(CLOCK_SPIN, 5200, 900))
    wheel = fade(lowpass(air, 2600, 0.3), 0.04, CLOCK_SPIN * 0.7)
    lock = mix((click(chance, 900, 0.05), 1.2), (thump(0.12, 210, 80), 1.0), (hit_metal(chance), 0.4))
    strain = fade(
        lowpass(
            mix((tone(CLOCK_PAUSE, note("d3"), "saw"), 0.4), (tone(CLOCK_PAUSE, note("eb3"), "saw"), 0.3)), 700
        ),
        CLOCK_PAUSE * 0.7,
        CLOCK_PAUSE * 0.2,
    )
    return room(
        mix((ticks(chance, times, 1700), 0.8), (wheel, 0.12), (lock, 1.0, CLOCK_SPIN), (strain, 0.25, CLOCK_SPIN)), 1.3, 0.3, 0.4
    )


@effect(loud=-9.5, hard=True)
def clock_shot(chance):
    """The one shot that counts, in a very large and empty place."""
    shot = drive(
        mix(
            (crack(chance, 11000), 1.6),
            (thump(0.5, 230, 34), 1.3),
            (roar_of(chance, 0.7, 4200, 120), 1.0),
        ),
        2.4,
    )
    hz = note("d3")
    toll = mix(
        *[
            (fade(tone(2.6 / ratio**0.5, hz * ratio), 0.002), gain)
            for ratio, gain in ((1, 0.6), (2, 0.6), (2.4, 0.4), (3, 0.2), (4.2, 0.15))
        ]
    )
    return room(mix((level(shot), 1.0), (level(toll), 0.22, 0.02)), 2.0, 0.5, 1.8)


@effect(variants=3, loud=-22)
def body_fall(chance):
    """Knees first, then the rest."""
    return mix(
        (burst(0.09, chance, 900, 200), 0.7),
        (thump(0.1, 130, 60), 0.8),
        (burst(0.2, chance, 1300, 180), 1.0, 0.17),
        (thump(0.2, 110 * chance.uniform(0.9, 1.1), 42), 1.4, 0.17),
        (whoosh(0.18, chance, 500, 1500, 0.1), 0.5, 0.08),
        (rubble(chance, 4, 0.2, 900, 2500), 0.2, 0.2),
    )


# Falls and landings.


@effect(variants=3, loud=-20)
def pit_slip(chance):
    """The edge gives way, and the air takes him."""
    down = glide(0.95, 1500, 1100, 320)
    air = bandpass(noise(0.95, chance.random()), down, 0.4)
    size = len(air)
    rushing = [value * math.sin(math.pi * (i / size) ** 0.6) for i, value in enumerate(air)]
    return room(
        mix(
            (step(chance, 0.08, 3200, 700, 170), 1.0),
            (rubble(chance, 9, 0.4, 700, 2800), 0.5),
            (rushing, 1.9, 0.06),
            (fade(lowpass(tone(0.8, glide(0.8, 330, 105), "triangle"), 900), 0.08, 0.2), 0.22, 0.08),
        ),
        1.6,
        0.4,
        0.7,
    )


@effect(variants=3, loud=-24)
def pit_bottom(chance):
    """What comes up from down there when he has arrived."""
    return lowpass(
        room(
            mix(
                (thump(0.3, 120, 38), 1.4),
                (burst(0.2, chance, 1500, 150), 0.9),
                (rubble(chance, 9, 0.4, 300, 1300), 0.5, 0.05),
            ),
            2.0,
            0.9,
            1.1,
        ),
        1500,
    )


@effect(variants=3, loud=-17, hard=True)
def hero_landing(chance):
    """Both feet, and all that he carries."""
    return room(
        mix(
            (crack(chance, 3200), 0.35),
            (step(chance, 0.07, 2600, 500, 190), 1.0),
            (step(chance, 0.07, 2200, 450, 170), 0.9, 0.028),
            (thump(0.28, 125, 38), 1.5),
            (burst(0.3, chance, 1600, 160), 0.8, 0.01),
            (hit_metal(chance), 0.12, 0.05),
            (rubble(chance, 8, 0.35, 700, 2600), 0.25, 0.06),
        ),
        1.2,
        0.3,
        0.35,
    )


# The end of a story.


@effect(loud=-14, hard=True)
def tunnel_break(chance):
    """The time around somebody who falls is of very thick glass."""
    falling = [
        (shards(chance, 26, 0.5, 1300 + 500 * i, 4200 + 700 * i), 0.75 - 0.15 * i, 0.05 + 0.42 * i) for i in range(4)
    ]
    return room(
        mix(
            (crack(chance, 8000), 1.0),
            (thump(0.6, 170, 32), 1.1),
            (roar_of(chance, 1.2, 2400, 120), 0.6),
            (rubble(chance, 22, 0.9, 900, 3600), 0.35, 0.05),
            *falling,
        ),
        1.9,
        0.5,
        1.8,
    )


@effect(peak=0.7)
def island_loop(chance):
    """An island goes down into the sea: rock far below, and the water that closes over it."""
    seconds = 6.0
    rock = lowpass(noise(seconds + 1, chance.random()), 95)
    stones = far_away(rubble(chance, 70, seconds, 150, 900), 700)[: length(seconds + 1)]
    water = lowpass(highpass(noise(seconds + 1, chance.random()), 250), glide(seconds + 1, 900, 1900, 1200, 1700, 900))
    waves = [value * (0.6 + 0.4 * math.sin(2 * math.pi * i / length(seconds / 2))) for i, value in enumerate(water)]
    stones += [0.0] * (length(seconds + 1) - len(stones))
    return loop(mix((rock, 2.2), (stones, 0.7), (waves, 0.45)), seconds)


@effect(variants=6, loud=-15, hard=BLAST)
def punch_landed(chance):
    """Leather on a jaw, the ring's boards below, and all who have come to see it: ooh!"""
    hz = chance.uniform(230, 290)
    smack = mix((burst(0.05, chance, 4200, 700, resonance=0.3), 1.0), (thump(0.12, hz, 85), 0.9), (push(0.2), 0.8))
    boards = mix(*[(thump(0.09, 190 * pitch, 110), 0.5, at) for pitch, at in ((1, 0.05), (0.8, 0.11))])
    throats = [
        (bandpass(tone(0.5, glide(0.5, low, 1.25 * low, 0.85 * low), "saw"), 620, 0.6), chance.uniform(0.5, 1), chance.uniform(0, 0.06))
        for low in (chance.uniform(110, 260) for _ in range(9))
    ]
    crowd = fade(mix(*throats, (bandpass(noise(0.5, chance.random()), 900, 0.4), 0.8)), 0.03, 0.12)
    return mix((level(smack), 1.0), (level(boards), 0.35), (level(crowd), 0.3, 0.05))


@effect(variants=5, loud=-20)
def punch_thrown(chance):
    """A sleeve snaps, and a glove goes through the air."""
    pitch = chance.uniform(0.85, 1.15)
    snap = mix((shreds(chance, 0.045, 6000, 1900), 1.0), (rough(chance, 0.06, 620 * pitch, 340), 0.5))
    return mix((level(snap), 1.0), (level(whoosh(0.2, chance, 480 * pitch, 2000 * pitch, 0.3)), 0.6, 0.015))


@effect(peak=0.7)
def wheel_loop(chance):
    """Spokes of embers go round one: each beats the air and is gone, and below them all hums the axle."""
    seconds, spokes = 4.0, 10
    size = length(seconds + 0.3)
    once = length(seconds / spokes)
    air = lowpass(highpass(noise(seconds + 0.3, chance.random()), 240), 2600)
    strengths = [chance.uniform(0.7, 1) for _ in range(spokes)]
    passes = [strengths[i // once % spokes] * math.sin(math.pi * (i % once) / once) ** 3 for i in range(size)]
    beats = [value * strength for value, strength in zip(air, passes)]
    hum = lowpass(mix((tone(seconds + 0.3, 82.5, "saw"), 0.6), (tone(seconds + 0.3, 123.75, "saw"), 0.4)), 700, 0.2)
    hum = [value * (0.5 + 0.5 * strength) for value, strength in zip(hum, passes)]
    embers = rubble(chance, 90, seconds, 1100, 3600)[:size]
    embers += [0.0] * (size - len(embers))
    return loop(mix((level(beats), 1.0), (level(hum), 0.45), (level(embers), 0.3)), seconds)


@effect(variants=3, loud=-15, hard=True)
def wheel_turn(chance):
    """The whole wheel is caught, and thrown round the other way."""
    pitch = chance.uniform(0.9, 1.1)
    crack = mix((shreds(chance, 0.07, 5200, 1100), 1.0), (rough(chance, 0.12, 760 * pitch, 330), 0.8))
    caught = mix((level(crack), 1.0), (rough(chance, 0.3, 210 * pitch, 62), 0.6), (push(0.25), 0.4))
    thrown = whoosh(0.45, chance, 420 * pitch, 2300 * pitch, 0.3)
    return room(mix((level(caught), 1.0), (level(thrown), 0.6, 0.06), (rubble(chance, 16, 0.4, 900, 3200), 0.3, 0.05)), 0.9, 0.2, 0.3)
