"""The game's sounds, each a function that gets the chance that makes its variants differ."""
import math

from synth import (
    RATE,
    bandpass,
    crush,
    drive,
    fade,
    faster,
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
    pulse,
    reverse,
    room,
    soft_end,
    tone,
    vibrato,
)

EFFECTS = {}


# What cracks when it is struck or breaks. Wax, cloth, paper, water, beasts and ghosts are soft.
HARD = ("metal", "bell", "stove", "machine", "wood", "stone", "glass", "clay", "bone")


# Where a body of each sounds with all that its owner does (Hz), and how long: from 0, as cushions, to 1, as bells.
BODIES = {
    "beast": ((420, 1000), 0.75),
    "bell": ((660, 1320, 2640), 0.985),
    "bone": ((950, 1900), 0.93),
    "clay": ((560, 1500), 0.93),
    "cloth": ((330, 2400), 0.3),
    "feathers": ((1100, 3000), 0.4),
    "ghost": ((500, 1250), 0.96),
    "glass": ((1850, 5200), 0.98),
    "light": ((220, 660, 1980), 0.9),
    "machine": ((750, 1500, 3000), 0.85),
    "metal": ((620, 1650, 4300), 0.975),
    "paper": ((1800, 4200), 0.3),
    "powder": ((2300, 6000), 0.6),
    "slime": ((300, 640), 0.9),
    "stone": ((240, 1150), 0.8),
    "stove": ((520, 1050, 3400), 0.95),
    "wax": ((430, 900), 0.7),
    "wood": ((390, 780), 0.92),
}


def resounding(sound, material, strength=0.8):
    """By which one knows of what somebody is made, whatever he does."""
    places, long = BODIES[material]
    body = mix(*[(level(bandpass(sound, hz, long)), 0.8**i) for i, hz in enumerate(places)])
    return mix((level(sound), 1.0), (level(body), strength))


def effect(variants=1, peak=0.8, loud=None, hard=False):
    """With loud, the loudest 400 ms are so loud (LUFS), whatever the peak. What is hard, struck, fired or burst, has a crack
    and air above it: as much as it has below, or so many dB less than the whole in its first 50 ms."""

    def register(function):
        EFFECTS[function.__name__] = (function, variants, peak, loud, hard)
        return function

    return register


# Parts that many sounds share.


def burst(seconds, chance, start, end, decay=None, resonance=0.1):
    """Noise that gets duller."""
    return fade(lowpass(noise(seconds, chance.random()), glide(seconds, start, end), resonance), 0.001, decay=decay)


def shreds(chance, seconds, start, end):
    """Torn noise: it gets duller, and is now strong, now weak, from one thousandth of a second to the next."""
    torn, strength = [], 1.0
    for i, value in enumerate(burst(seconds, chance, start, end, resonance=0.3)):
        if i % 44 == 0 and i:
            strength = chance.choice((0.15, 0.5, 1.0))
        torn.append(value * strength)
    return level(torn)


def short_lived(sound, seconds=0.08):
    """What is struck in a fight: its tones rub against each other and are dead at once. Those that ring belong to rewards and music."""
    rubbing = mix((level(sound), 0.6), (level(faster(sound, 0.8)), 0.45))
    return level(fade(rubbing, 0.0003, 0.012, decay=seconds))


def thump(seconds, start, end):
    return fade(tone(seconds, glide(seconds, start, end)), 0.002)


def rough(chance, seconds, start, end, wildness=0.35):
    """A blow on what isn't a drum: it has a pitch, but no tone, since that staggers all the time."""
    steps = lowpass(noise(seconds, chance.random()), 0.8 * start)
    strongest = max(map(abs, steps))
    return fade(tone(seconds, [hz * (1 + wildness * way / strongest) for hz, way in zip(glide(seconds, start, end), steps)]), 0.001)


def click(chance, hz=3000, seconds=0.02):
    return fade(bandpass(noise(seconds, chance.random()), hz * chance.uniform(0.95, 1.05), 0.7), 0.0005)


def whoosh(seconds, chance, low, high, resonance=0.5):
    """Air that comes and goes."""
    middle = glide(seconds, low, high, low)
    air = lowpass(lowpass(noise(seconds, chance.random()), middle, resonance, "band"), [hz * 1.3 for hz in middle])
    size = len(air)
    return [value * (1 - abs(2 * i / size - 1)) ** 1.5 for i, value in enumerate(air)]


def bar(hz, seconds, seed=0):
    """A small bar of metal over a box, struck with a small hammer: its tones aren't in step, and the high ones are soon gone."""
    hammer = fade(bandpass(noise(0.014, seed), 2300, 0.4), 0.0008)
    return mix(
        (fade(tone(seconds, hz), 0.002), 0.62),
        (fade(tone(seconds * 0.8, hz * 1.004), 0.004), 0.2),  # beats against it
        (fade(tone(seconds * 0.5, hz * 2.76), 0.001), 0.34),
        (fade(tone(seconds * 0.25, hz * 5.4), 0.001), 0.12),
        (fade(tone(min(0.09, seconds), hz / 2, "triangle"), 0.001), 0.22),  # the box
        (level(hammer), 0.35),
    )


def small_bell(name, decay, ratio, depth, seed=0):
    return mix(
        (fade(modulated(decay * 1.6, note(name), ratio, depth, decay / 4), 0.002), 0.25), (bar(note(name), decay * 1.3, seed), 0.5)
    )


def chime(names, spacing, decay=0.5, ratio=3.5, depth=1.2):
    """Bells one after the other."""
    return mix(
        *[
            (small_bell(name, decay, ratio, depth, i), 1 - 0.06 * (len(names) - 1 - i), i * spacing)
            for i, name in enumerate(names)
        ]
    )


def given(names, spacing, decay=0.5):
    """What one gets says so at once: two bells are struck together with all their weight, and the others follow, ever softer."""
    places = [0, 0, *(spacing * i for i in range(1, len(names) - 1))]
    return mix(
        *[
            (small_bell(name, decay if at else 0.6 * decay, 2, 1, i), 0.52 * 0.82 ** (i - 2) if at else 1, at)
            for i, (name, at) in enumerate(zip(names, places))
        ]
    )


def blip(names, spacing, seconds=0.09, shape="triangle"):
    return mix(*[(fade(tone(seconds, note(name), shape), 0.003), 0.6, i * spacing) for i, name in enumerate(names)])


def creak(chance, seconds, slow, quick, hz):
    """Something sticks and slips, ever quicker, and each time the wood answers."""
    slips, at = [], 0.0
    while at < seconds:
        slips.append((fade(bandpass(noise(0.025, chance.random()), hz * chance.uniform(0.93, 1.07), 0.85), 0.0005), chance.uniform(0.6, 1), at))
        at += chance.uniform(0.85, 1.15) / (slow * (quick / slow) ** (at / seconds))
    return level(mix(*slips))


def shards(chance, count, seconds, low, high):
    """Many small bells, more at the beginning."""
    return mix(
        *[
            (
                fade(tone(chance.uniform(0.04, 0.15), chance.uniform(low, high)), 0.001),
                chance.uniform(0.1, 0.5),
                seconds * chance.random() ** 2,
            )
            for _ in range(count)
        ]
    )


def rubble(chance, count, seconds, low, high):
    """Many small knocks."""
    return mix(
        *[
            (
                burst(chance.uniform(0.03, 0.09), chance, chance.uniform(low, high), low / 2, resonance=0.4),
                chance.uniform(0.2, 0.7),
                seconds * chance.random() ** 1.5,
            )
            for _ in range(count)
        ]
    )


def push(seconds):
    """What one feels in the chest: a few waves between 120 and 60 Hz, and no more."""
    return fade(tone(seconds, glide(seconds, 125, 58)), 0.003, 0.3 * seconds)


def roar_of(chance, seconds, start, end, churn=23, hold=0.0):
    """A cloud of fire: noise that churns while it gets duller."""
    fire = lowpass(noise(seconds, chance.random()), glide(seconds, start, end), 0.15)
    slow = lowpass(noise(seconds, chance.random()), churn)
    strongest = max(map(abs, slow))
    return fade([value * (0.55 + 0.45 * way / strongest) for value, way in zip(fire, slow)], 0.002, hold)


# Guns, whose shots are in guns.py. Their crack, above 5 kHz, comes from `torn` in synth.py.

# How far it is below the whole (dB), as their first 50 ms are heard.
GUN, MILD_GUN, BLAST, END = -7, -9, -10, -15


def died_away(sound, seconds=0.22, open=14000, muffled=2600):
    """In any room what is high is gone first (Hz)."""
    way = glide(seconds, open, muffled)
    return lowpass(sound, way + [muffled] * max(0, len(sound) - len(way)))


@effect(variants=3, hard=True)
def blade(chance):
    """Through the air, with a ring of steel."""
    pitch = chance.uniform(0.94, 1.06)
    return room(
        mix(
            (burst(0.03, chance, 5200 * pitch, 1500), 0.7),
            (whoosh(0.15, chance, 600 * pitch, 2900 * pitch, 0.6), 1.3),
            (click(chance, 2400 * pitch, 0.03), 0.7),
            (fade(modulated(0.3, 1900 * pitch, 2.76, 1.2, 0.07), 0.001), 0.3),
        ),
        0.6,
        0.2,
        0.12,
    )


@effect(variants=3)
def gun_charge(chance):
    """A whistle that climbs and beats ever faster: no shot and no blow holds a tone, so that one hears it among them."""
    seconds, pitch = 0.9, chance.uniform(0.97, 1.03)
    rising = [hz * pitch for hz in glide(seconds, 130, 230, 560)]
    whistle = tone(seconds, [4 * hz for hz in rising], "triangle")
    phase, beats = 0.0, []
    for at, value in enumerate(whistle):
        phase += (9 + 17 * at / len(whistle)) / RATE
        beats.append(value * (0.55 + 0.45 * math.sin(2 * math.pi * phase)))
    hum = lowpass(tone(seconds, rising, "saw"), glide(seconds, 500, 5000), 0.4)
    climb = mix((hum, 0.3), (beats, 0.6))
    louder_and_louder = [value * min(i / length(0.015), 0.5 + 0.5 * i / len(climb)) for i, value in enumerate(climb)]
    return louder_and_louder + fade(tone(0.14, 2240 * pitch, "triangle"), 0.001)


@effect(variants=4)
def gun_catch(chance):
    """What holds a charge snaps in, and rings."""
    hz = 620 * chance.uniform(0.97, 1.03)
    rise = tone(0.09, glide(0.09, hz * 0.6, hz), "triangle")
    return mix(
        (click(chance, chance.uniform(1500, 2300), 0.02), 0.8),
        (fade(rise, 0.002, 0.05), 0.7),
        (fade(tone(0.3, hz * 2, "triangle"), 0.002), 0.35, 0.07),
        (fade(tone(0.24, hz * chance.choice([3, 4, 5])), 0.002), 0.2, 0.07),
    )


@effect(peak=0.6)
def gun_charging_loop(chance):
    """A tone that beats, which the game raises."""
    seconds = 1.0
    whistle = tone(seconds * 1.25, 520, "triangle")
    hum = lowpass(tone(seconds * 1.25, 130, "saw"), 1100, 0.4)
    return loop(mix((pulse(whistle, 10, 0.75), 0.6), (hum, 0.4)), seconds)


@effect(variants=5)
def gun_fizzle(chance):
    """Hardly anything: a spring goes back, and some air."""
    hz = chance.uniform(240, 340)
    return mix(
        (click(chance, chance.uniform(900, 1600), 0.018), 0.8),
        (fade(tone(0.07, glide(0.07, hz * 1.6, hz)), 0.001), 0.5, 0.012),
        (fade(bandpass(noise(0.08, chance.random()), glide(0.08, 2600, 900), 0.2), 0.004), 0.5, 0.02),
    )


@effect(variants=4, hard=True)
def reload(chance):
    return mix(
        (click(chance, 2400, 0.05), 2.2),
        (burst(0.05, chance, 1800, 500), 0.25),
        (click(chance, 2600, 0.03), 0.5, 0.13),
        (whoosh(0.1, chance, 1500, 3200), 0.25, 0.15),
        (click(chance, 2600, 0.04), 1.5, 0.26),
        (thump(0.06, 240, 110), 0.4, 0.26),
    )


@effect()
def reload_perfect(chance):
    return room(mix((click(chance, 2200, 0.03), 0.8), (chime(["a5", "e6"], 0.05, 0.3), 0.8)), 0.7, 0.25, 0.2)


@effect(variants=3, hard=True)
def gun_empty(chance):
    return mix((click(chance, 1400, 0.03), 1.0), (click(chance, 2600, 0.02), 0.5, 0.035))


@effect()
def beam_loop(chance):
    seconds = 1.0
    hum = mix(
        (tone(seconds * 1.25, 110, "saw"), 0.5),
        (tone(seconds * 1.25, 166, "saw"), 0.35),
        (bandpass(noise(seconds * 1.25, chance.random()), 3200), 0.35),
    )
    return loop(lowpass(drive(pulse(hum, 30, 0.5), 1.5), 4200), seconds)


@effect(peak=0.6)
def spray_loop(chance):
    """A liquid under pressure."""
    jet = mix((bandpass(noise(1.5, chance.random()), 2300, 0.1), 1.0), (bubbles(chance), 0.4, 0.1), (bubbles(chance), 0.4, 0.7))
    return loop(pulse(jet[: length(1.5)], 11, 0.3), 1.2)


# Hits and explosions.


@effect(variants=8)
def hit_flesh(chance):
    return mix((burst(0.07, chance, 1500, 300), 1.0), (thump(0.08, 170 * chance.uniform(0.9, 1.1), 70), 0.9))


@effect(variants=5, hard=True)
def hit_metal(chance):
    hz = 900 * chance.uniform(0.8, 1.25)
    return mix(
        (click(chance, 5000, 0.02), 0.7),
        (fade(modulated(0.28, hz, 2.76, 2, 0.05), 0.001), 0.5),
        (fade(tone(0.22, hz * 3.93), 0.001), 0.2),
    )


@effect(variants=8, loud=-30)
def casing(chance):
    """A little brass that hops, and now and then rolls: warm below, a glint above, and little between, where it would prick."""
    hz, at, parts = chance.uniform(1250, 1750), 0.0, []
    for hop in range(chance.randint(2, 4)):
        hopping = hz * chance.uniform(0.97, 1.03)
        ring = mix((fade(tone(0.08, hopping), 0.0005), 0.6), (fade(tone(0.06, 4.3 * hopping), 0.0005), 0.35), (fade(tone(0.04, 0.47 * hopping), 0.0005), 0.3))
        parts += [(ring, 0.6 * 0.5**hop, at), (click(chance, 6500, 0.008), 0.25 * 0.6**hop, at)]
        at += chance.uniform(0.07, 0.12) * 0.7**hop
    return mix(*parts)


@effect(variants=8, hard=True)
def hit_stone(chance):
    """Heard at every shot that misses: dull, with some dust."""
    return mix(
        (burst(0.06, chance, 2600, 500), 1.0),
        (thump(0.05, chance.uniform(260, 380), 150), 0.5),
        (rubble(chance, 4, 0.12, 700, 2000), 0.5),
    )


@effect(variants=5, hard=True)
def hit_wood(chance):
    hz = 330 * chance.uniform(0.9, 1.1)
    grain = mix(*[(fade(tone(0.07 / ratio**0.5, hz * ratio), 0.0008), gain) for ratio, gain in ((1, 0.4), (2.3, 0.35), (3.62, 0.25), (5.1, 0.12))])
    return mix((grain, 1.0), (rough(chance, 0.05, 1.1 * hz, 0.7 * hz, 0.6), 0.5), (click(chance, 1800), 0.8))


def crack(chance, hz=7000):
    """What makes a blast hard: a few thousandths of a second of everything."""
    return mix(
        (fade(noise(0.03, chance.random()), 0.0003, decay=0.02), 1.0),
        (burst(0.09, chance, hz, 700, resonance=0.2), 0.9),
        (click(chance, 2600, 0.015), 0.7, 0.001),
    )


def cracks(chance, count, seconds, pitch=1.0):
    """What bursts one after the other: at uneven distances, each deeper and softer than the one before."""
    parts, at = [], 0.0
    for i in range(count):
        lower = pitch * chance.uniform(0.8, 1.25) * 0.88**i
        piece = mix(
            (burst(0.07, chance, 9000 * lower, 900 * lower, decay=0.06, resonance=0.2), 1.0),
            (thump(0.08, 330 * lower, 110 * lower), 0.45),
        )
        parts.append((level(piece), chance.uniform(0.9, 1.1) * 0.84**i, at))
        at += seconds / count * chance.choice((0.55, 0.8, 1.2, 1.5))
    return mix(*parts)


def chest(seconds):
    """A blow that falls, and is felt."""
    return fade(tone(seconds, glide(seconds, 120, 45)), 0.004, 0.13 * seconds)


# Seconds of near silence behind the first crack of a blast, by which the ear tells it from steam.
BREATH = 0.045


def blown(chance, seconds, depth):
    """A blast that is heard for so long: it cracks, and after a breath it strikes the chest, bursts on and burns; then what it
    has thrown up comes down, and dust settles. The deeper, the larger."""
    pitch = chance.uniform(0.9, 1.1) / depth
    fire = roar_of(chance, 1.1 * seconds, 2000 * pitch, 110, hold=0.12 * seconds)
    rumble = roar_of(chance, 1.4 * seconds, 260 * pitch, 55, 11, hold=0.2 * seconds)
    stones = fade(rubble(chance, round(30 * seconds), seconds, 300, 1900), decay=2 * seconds)
    dust = highpass(lowpass(noise(1.4 * seconds, chance.random()), glide(1.4 * seconds, 6500, 2200)), 900)
    further = cracks(chance, round(3 + 2.4 * depth), 0.4 * seconds, pitch**0.5)
    blow = mix((level(crack(chance, 9000)), 1.0), (rough(chance, 0.045, 420, 170), 0.9))
    whole = mix(
        (level(blow), 1.0),
        (chest(0.6 * depth**0.5), 0.27, BREATH),
        (level(further), 0.6, BREATH + 0.02),
        (level(fire), 0.12, BREATH),
        (level(rumble), 0.24, 0.3 * BREATH),
        (level(stones), 0.12, 0.3 * seconds),
        (level(fade(dust, 0.12)), 0.03, 2 * BREATH),
    )
    return died_away(room(whole, 1 + 0.3 * depth, 0.22, 0.4 * seconds), 0.4 * seconds, 16000, 1500)


@effect(variants=4, loud=-16, hard=BLAST)
def explosion_small(chance):
    return blown(chance, 1.2, 0.8)


@effect(variants=4, loud=-15, hard=BLAST)
def explosion(chance):
    return blown(chance, 1.65, 1.0)


@effect(variants=3, loud=-14.2, hard=BLAST)
def explosion_big(chance):
    return blown(chance, 2.4, 1.4)


def driven_off(chance, seconds, start, end):
    """A wave of air that runs away on all sides: it gets duller, and the ground throws it back ever later, which one hears as a sweep."""
    air = lowpass(noise(seconds, chance.random()), glide(seconds, start, end), 0.6)
    late = glide(seconds, 0.00018, 0.0042)  # seconds
    swept = []
    for i, value in enumerate(air):
        back = i - late[min(i, len(late) - 1)] * RATE
        whole = int(back)
        thrown = air[whole] + (air[whole + 1] - air[whole]) * (back - whole) if back >= 0 else 0
        swept.append(value + 0.85 * thrown)
    return level(swept)


@effect(variants=4, peak=0.9, loud=-14, hard=BLAST)
def blank(chance):
    """It cracks, and after a breath all air is driven off, which one feels; then some of it falls back."""
    pitch = chance.uniform(0.85, 1.18)
    blow = mix((level(crack(chance, 10000)), 1.0), (thump(0.07, 520 * pitch, 170), 0.6))
    wave = fade(driven_off(chance, 1.0, 5200 * pitch, 230), 0.03, 0.3)
    whole = mix((level(blow), 1.0), (chest(0.7), 0.3, BREATH), (wave, 0.43, BREATH))
    falls_back = mix((level(whoosh(0.35, chance, 180, 700 * pitch, 0.4)), 0.8), (rough(chance, 0.2, 150, 70), 0.8, 0.16))
    return room(mix((whole, 1.0), (level(falls_back), 0.14, 0.5)), 1.5, 0.25, 0.5)


@effect(variants=4)
def blank_small(chance):
    return room(mix((whoosh(0.4, chance, 350, 2600, 0.4), 1.4), (thump(0.35, 260, 60), 0.8)), 1.2, 0.35, 0.35)


@effect(variants=4)
def fire_ignite(chance):
    return mix((whoosh(0.5, chance, 250, 1700, 0.2), 1.6), (rubble(chance, 14, 0.5, 1500, 4000), 0.3, 0.05))


@effect(peak=0.5)
def fire_loop(chance):
    flames = mix(
        (lowpass(noise(2.4, chance.random()), 420), 1.0), (bandpass(noise(2.4, chance.random()), 900, 0.2), 0.3)
    )
    crackle = mix(
        *[
            (click(chance, chance.uniform(1500, 5000), 0.012), chance.uniform(0.2, 0.9), chance.uniform(0, 2.3))
            for _ in range(45)
        ]
    )
    return loop(mix((pulse(flames, 3, 0.3), 1.0), (crackle, 0.7))[: length(2.4)], 2.0)


# The hero's body.


@effect(variants=5, loud=-21)
def dodge_roll(chance):
    """A coat snaps, and he is over."""
    return mix(
        (shreds(chance, 0.035, 6000, 2200), 1.5),
        (burst(0.05, chance, 4200, 600), 2.2),
        (thump(0.05, 300, 130), 0.8),
        (whoosh(0.24, chance, 500, 1900, 0.3), 1.3),
        (burst(0.09, chance, 700, 200), 0.7, 0.2),
        (thump(0.08, 120, 60), 0.5, 0.2),
    )


@effect(variants=3, loud=-22)
def table_slide(chance):
    """On the seat of his trousers."""
    rub = bandpass(noise(0.34, chance.random(), 5200), glide(0.34, 700, 1250, 800), 0.3)
    return mix(
        (hit_wood(chance), 0.35),
        (fade(pulse(rub, 37, 0.35), 0.03, 0.22), 1.2, 0.02),
        (whoosh(0.3, chance, 500, 1600, 0.1), 0.7),
    )


def step(chance, seconds, start, end, knock, resonance=0.1):
    return mix(
        (burst(seconds, chance, start * chance.uniform(0.85, 1.15), end, resonance=resonance), 0.9),
        (thump(0.05, knock * chance.uniform(0.9, 1.1), knock / 2), 0.7),
    )


def trodden(chance, heel, sole):
    """The heel, and then the rest of the foot, which rolls and rubs a little."""
    at = chance.uniform(0.048, 0.07)
    rub = bandpass(noise(0.05, chance.random(), 7000), glide(0.05, sole, 0.7 * sole), 0.3)
    return mix((level(heel), 1.0), (lowpass(level(faster(heel, chance.uniform(1, 4))), 1.5 * sole), chance.uniform(0.3, 0.5), at), (level(fade(rub, 0.012)), 0.13, at - 0.02))


@effect(variants=8, peak=0.45)
def step_stone(chance):
    heel = mix((step(chance, 0.05, 2800, 700, 180), 0.8), (rough(chance, 0.03, 900 * chance.uniform(0.85, 1.2), 500), 0.5), (click(chance, 2200, 0.012), 0.4))
    return trodden(chance, heel, 1700)


@effect(variants=4, peak=0.45)
def step_water(chance):
    drop = 500 * chance.uniform(0.8, 1.3)
    return mix(
        (burst(0.05, chance, 1900, 500, resonance=0.3), 0.7),
        (whoosh(0.14, chance, 700, 2300, 0.2), 1.2),
        (fade(tone(0.08, glide(0.08, drop, drop * 2.2)), 0.01), 0.3, 0.04),
    )


@effect(variants=8, peak=0.4)
def step_carpet(chance):
    """Felt over boards."""
    boards = rough(chance, 0.05, 340 * chance.uniform(0.85, 1.2), 190)
    return trodden(chance, mix((step(chance, 0.07, 1100, 250, 110), 1.0), (boards, 0.5)), 900)


@effect(variants=5, peak=0.4)
def step_ice(chance):
    return trodden(chance, mix((step(chance, 0.05, 4200, 1500, 240), 0.8), (shards(chance, 3, 0.05, 1700, 3600), 0.35)), 2600)


@effect(variants=5, peak=0.4)
def step_grass(chance):
    """Blades that bend, each a little later than the one before."""
    blades = [(burst(0.02, chance, chance.uniform(1800, 3600), 900), chance.uniform(0.2, 0.6), 0.09 * chance.random()) for _ in range(9)]
    return mix((step(chance, 0.05, 900, 300, 90), 0.7), *blades)


@effect(variants=5, peak=0.45)
def step_bone(chance):
    return mix(
        *[(fade(tone(0.04, chance.uniform(700, 1500)), 0.001), 0.5, i * 0.022) for i in range(3)],
        (step(chance, 0.04, 3000, 900, 170), 0.6)
    )


@effect(variants=4, peak=0.45)
def step_slime(chance):
    start = 210 * chance.uniform(0.8, 1.2)
    return mix(
        (fade(tone(0.11, glide(0.11, start, start * 2.4)), 0.02), 0.6),
        (burst(0.12, chance, 800, 250, resonance=0.5), 0.8),
    )


# How the hero's wounds tear, each in another way: when each tear begins (seconds), and how high it is against the first one.
TEARS = (
    ((0, 1.0),),
    ((0, 1.0), (0.11, 0.62)),
    ((0, 0.7), (0.07, 1.15)),
    ((0, 1.25), (0.075, 0.95), (0.15, 0.65)),
    ((0, 0.8),),
    ((0, 0.75), (0.13, 1.0)),
)


@effect(variants=len(TEARS), loud=-11)
def hero_hurt(chance):
    """Something strikes, and then he tears: rough, and with no tone in it. Nothing else sounds like it."""
    tears, pitch = TEARS[(chance.variant - 1) % len(TEARS)], chance.uniform(0.94, 1.06)
    crack = bandpass(noise(0.08, chance.random()), 1300 * pitch * tears[0][1], 0.6)  # by which he is heard through a blast
    strike = mix((burst(0.045, chance, 6500, 1300), 1.4), (thump(0.13, 270 * pitch, 62), 0.55), (level(fade(crack, 0.001, 0.035)), 0.4))
    rips = []
    for number, (at, height) in enumerate(tears):
        ends = tears[number + 1][0] if number + 1 < len(tears) else 0.34
        rips.append((rip(chance, ends - at, height * pitch), 1.0, 0.035 + at))
    return mix((level(strike), 1.0), (level(mix(*rips)), 0.95))


def rip(chance, seconds, height):
    """Thread after thread gives way, ever more slowly: each is a snap between 500 and 3500 Hz."""
    threads, at, pause = [], 0.0, 0.009 / height
    while at < seconds:
        left = 1 - at / seconds
        snap = shreds(chance, 0.016, height * (1100 + 2400 * left), height * (500 + 700 * left))
        threads.append((snap, (0.45 + 0.55 * left) * chance.uniform(0.75, 1), at))
        at += pause * chance.uniform(0.85, 1.15)
        pause *= 1.06
    return mix(*threads)


@effect()
def hero_death(chance):
    """What has held him up gives way string by string, and he sinks."""
    strings = [
        (fade(lowpass(tone(seconds, glide(seconds, hz, hz, 0.97 * hz, 0.3 * hz), "saw"), glide(seconds, 3200, 260), 0.3), 0.004, 0.12), 0.32, at)
        for hz, seconds, at in ((440, 0.7, 0), (523, 0.85, 0.05), (330, 1.0, 0.11), (222, 1.2, 0.02), (219, 1.2, 0))
    ]
    blow = mix((burst(0.07, chance, 5200, 700), 0.9), (rough(chance, 0.35, 300, 60), 1.0))
    breath = whoosh(0.7, chance, 350, 1500, 0.3)
    falls = mix((rough(chance, 0.2, 170, 60), 0.8), (burst(0.12, chance, 1300, 250), 0.5))
    return room(mix((level(blow), 1.0), (level(mix(*strings)), 0.6), (breath, 0.4, 0.1), (falls, 0.6, 0.62)), 1.4, 0.35, 0.7)


@effect()
def fall_whistle(chance):
    return room(
        fade(mix((tone(0.9, glide(0.9, 1100, 240)), 0.8), (whoosh(0.9, chance, 2500, 900), 0.5)), 0.03), 1.2, 0.3, 0.3
    )


@effect(variants=3)
def throw(chance):
    return whoosh(0.28, chance, 700, 2600)


@effect(variants=3, loud=-24)
def pocket(chance):
    """A flap, and something small in the hand."""
    return mix(
        (whoosh(0.11, chance, 700, 2400, 0.1), 1.3),
        (burst(0.035, chance, 2300, 700), 0.7, 0.075),
        (click(chance, 1500, 0.02), 0.6, 0.085),
    )


@effect(variants=5, loud=-24)
def gun_change(chance):
    """A hand closes around the grip, leather lets go of it, and it lies in the other hand."""
    return mix(
        (burst(0.035, chance, 2300, 600), 1.0),
        (rough(chance, 0.06, 330, 170), 0.7),
        (whoosh(0.1, chance, 800, 2200, 0.2), 0.8, 0.01),
        (click(chance, 2600, 0.015), 0.5, 0.075),
        (burst(0.03, chance, 1600, 500), 0.4, 0.085),
    )


@effect(variants=3, loud=-24)
def item_refuse(chance):
    """Two dull knocks, the second one lower: nothing comes of it."""
    knocks = [mix((rough(chance, 0.09, hz, 0.7 * hz), 1.0), (click(chance, 3.2 * hz, 0.02), 0.7)) for hz in (330, 250)]
    return mix((knocks[0], 1.0), (knocks[1], 0.9, 0.1))


# Things to collect.


def coin(chance):
    """A thin disc that lands among others: two tones close together, two far away, and the edge that scrapes."""
    hz = chance.choice([1290, 1450, 1630, 1720]) * chance.uniform(0.98, 1.02)
    partials = ((1, 0.6), (1.017, 0.35), (1.47, 0.25), (2.09, 0.1), (4.1, 0.12))
    return mix(
        *[(fade(tone(0.26 / ratio, hz * ratio), 0.001), strength) for ratio, strength in partials],
        (click(chance, 2200, 0.012), 0.6),
        (fade(tone(0.03, hz / 3.1), 0.001), 0.35),
    )


def coins(chance, count, spacing):
    return mix(*[(coin(chance), chance.uniform(0.4, 0.7), i * spacing * chance.uniform(0.8, 1.2)) for i in range(count)])


@effect(variants=5, peak=0.55)
def coin_small(chance):
    """Into the purse."""
    return mix((coins(chance, 2, 0.05), 1.0), (burst(0.05, chance, 1500, 500), 0.35, 0.07))


@effect(variants=3, peak=0.6)
def coin_large(chance):
    return coins(chance, 5, 0.045)


@effect(peak=0.65)
def coin_spill(chance):
    return coins(chance, 18, 0.05)


@effect(variants=3, peak=0.65)
def key(chance):
    """Iron on a ring, which swings once more."""

    def bit(hz):
        return mix((fade(modulated(0.16, hz, 1.41, 1.1, 0.04), 0.001), 0.6), (click(chance, 2600, 0.01), 0.5))

    swings = [(bit(chance.uniform(1250, 2000)), chance.uniform(0.4, 0.8), at) for at in (0, 0.045, 0.11, 0.19, 0.24)]
    return mix(*swings, (chime(["d6", "a6"], 0.1, 0.35), 0.5, 0.12))


@effect(variants=3, peak=0.7)
def ammo(chance):
    """A box of it is shaken into the bag."""
    shells = [(casing_tap(chance), chance.uniform(0.3, 0.6), 0.03 + 0.035 * i * chance.uniform(0.7, 1.3)) for i in range(6)]
    return mix(
        (hit_wood(chance), 0.7),
        (thump(0.07, 200, 90), 0.6),
        *shells,
        (bar(note("g4"), 0.2), 0.45, 0.1),
        (bar(note("d5"), 0.28), 0.5, 0.17),
    )


def casing_tap(chance):
    hz = chance.uniform(1500, 2300)
    return mix((fade(tone(0.05, hz), 0.001), 0.6), (fade(tone(0.03, hz * 1.62), 0.001), 0.35), (click(chance, 2400, 0.008), 0.5))


@effect(variants=4, loud=-20)
def heart_low(chance):
    """Two dull beats, with enough above them for small speakers and for a fight. No two are quite alike."""
    pitch, pause = chance.uniform(0.94, 1.07), chance.uniform(0.175, 0.21)

    def beat(seconds, hz):
        hz *= pitch
        return mix(
            (thump(seconds, hz, hz * 0.56), 1.0),
            (fade(tone(seconds, 500 * pitch), 0.004, decay=0.2), 0.9),
            (fade(tone(seconds, 750 * pitch), 0.004, decay=0.15), 0.7),
            (burst(0.05, chance, 1600, 400, resonance=0.4), 0.35),
        )

    return mix((beat(0.16, 75), 1.0), (beat(0.2, 62), chance.uniform(0.55, 0.8), pause))


@effect(variants=3, peak=0.7)
def heart(chance):
    """Two warm beats below bells, of which the first one is all that a fight leaves."""
    beats = mix((thump(0.12, 260, 130), 0.8), (burst(0.04, chance, 1900, 500), 0.4), (thump(0.12, 220, 110), 0.45, 0.14))
    return room(mix((beats, 1.0), (given(["f5", "c6", "a5", "f6"], 0.08), 1.0)), 1.0, 0.2, 0.35)


@effect(variants=3, peak=0.7)
def item_get(chance):
    """A hand that closes, and bells."""
    grip = mix((burst(0.04, chance, 2600, 700), 0.8), (click(chance, 1600, 0.02), 0.6), (thump(0.07, 290, 140), 0.5))
    return room(mix((level(grip), 0.55), (given(["d5", "a5", "f#5", "d6"], 0.075, 0.45), 1.0)), 1.0, 0.2, 0.3)


@effect(peak=0.75)
def item_great(chance):
    return room(
        mix(
            (chime(["d5", "a5", "d6", "f#6", "a6"], 0.09, 0.7, ratio=2, depth=1.2), 1.0),
            (fade(tone(1.0, note("d4"), "organ"), 0.03), 0.3),
        ),
        1.3,
        0.4,
        0.6,
    )


@effect(variants=3, peak=0.75)
def weapon_get(chance):
    """A hand closes around it at once, it rings, and it is cocked."""
    return room(
        mix(
            (burst(0.05, chance, 3200, 700), 1.0),
            (click(chance, 1900, 0.03), 1.0),
            (thump(0.1, 270, 110), 0.7),
            (given(["a4", "e5", "a5"], 0.09), 0.9),
            (click(chance, 2600, 0.03), 0.4, 0.15),
            (click(chance, 1500, 0.05), 0.6, 0.24),
            (thump(0.06, 240, 110), 0.3, 0.24),
        ),
        0.9,
        0.25,
        0.3,
    )


@effect(peak=0.7)
def purchase(chance):
    return mix(
        (hit_wood(chance), 0.5), (coins(chance, 4, 0.05), 0.6, 0.03), (chime(["e6"], 0, 0.6), 0.6, 0.22)
    )


@effect(variants=3, peak=0.6)
def refuse(chance):
    """Knocks on wood behind which there is nothing."""
    return mix((tapped(chance, "eb4", dull=True), 1.0), (tapped(chance, "d4", dull=True), 0.9, 0.12))


@effect(peak=0.75)
def power_up(chance):
    return room(
        mix(
            (fade(lowpass(tone(0.7, glide(0.7, 150, 600), "saw"), glide(0.7, 400, 4500), 0.3), 0.1), 0.5),
            (chime(["a5", "c#6", "e6"], 0.08, 0.4, ratio=2), 0.6, 0.35),
        ),
        1.1,
        0.35,
        0.4,
    )


# Doors, chests and furniture.


@effect(variants=3)
def chest_open(chance):
    """The latch springs, its lid creaks and falls back, and something in it gleams."""
    latch = mix((click(chance, 1300, 0.04), 1.0), (faster(hit_metal(chance), -5), 0.5), (rough(chance, 0.08, 330, 150), 0.7))
    return room(
        mix(
            (level(latch), 1.0),
            (creak(chance, 0.3, 35, 85, 760), 0.4, 0.07),
            (hit_wood(chance), 0.45, 0.39),
            (rough(chance, 0.15, 170, 70), 0.5, 0.39),
            (shards(chance, 14, 0.5, 1500, 3300), 0.22, 0.4),
        ),
        1.0,
        0.3,
        0.3,
    )


@effect()
def unlock(chance):
    return mix(
        *[(click(chance, 2400 + 300 * i, 0.025), 0.6, 0.08 * i) for i in range(4)],
        (click(chance, 1300, 0.06), 1.0, 0.4),
        (thump(0.08, 200, 90), 0.6, 0.4)
    )


@effect(variants=2, loud=-21)
def lock_rattle(chance):
    """It has been shaken by many hands."""
    shakes = [
        mix((click(chance, 1700, 0.03), 0.8), (lowpass(hit_metal(chance), 2600), 0.4), (thump(0.06, 230, 110), 0.5))
        for _ in range(3)
    ]
    return mix(*[(shake, 1 - 0.2 * i, 0.085 * i) for i, shake in enumerate(shakes)])


@effect(hard=True)
def lock_break(chance):
    """The key turns no more."""
    return mix(
        (click(chance, 2600, 0.03), 0.8),
        (hit_metal(chance), 0.8, 0.09),
        (rubble(chance, 5, 0.2, 1500, 3500), 0.5, 0.1),
        (fade(lowpass(tone(0.25, glide(0.25, 220, 130), "square"), 1200), 0.005), 0.3, 0.1),
    )


@effect(variants=4)
def door_open(chance):
    return room(
        mix(
            (click(chance, 1300, 0.04), 1.0),
            (burst(0.05, chance, 2100, 500), 0.8),
            (rough(chance, 0.12, 260, 120), 0.7),
            (burst(0.22, chance, 900, 250), 0.4, 0.03),
            (rough(chance, 0.14, 150, 80), 0.6, 0.13),
            (click(chance, 800, 0.03), 0.3, 0.13),
        ),
        1.1,
        0.3,
        0.3,
    )


@effect(variants=3)
def gate_open(chance):
    chain = mix(*[(hit_metal(chance), 0.35, 0.055 * i) for i in range(9)])
    return room(mix((chain, 0.8), (lowpass(noise(0.6, chance.random()), 350), 0.5)), 1.2, 0.3, 0.3)


@effect(peak=0.85, variants=3, hard=True)
def gate_slam(chance):
    return room(
        mix((thump(0.3, 150, 40), 1.1), (burst(0.14, chance, 3000, 250), 0.8), (hit_metal(chance), 0.6)), 1.3, 0.4, 0.5
    )


@effect(variants=4, peak=0.85, hard=BLAST)
def gate_spit(chance):
    """A gate flies open, and all that it has swallowed comes out at once, with a croak behind it."""
    hz = 74 * chance.uniform(0.88, 1.14)
    gush = bandpass(noise(0.5, chance.random()), glide(0.5, 2100, 1500, 520), 0.4)
    throat = tone(0.5, glide(0.5, hz, 1.25 * hz, 0.6 * hz), "saw")
    croak = mix((bandpass(throat, glide(0.5, 750, 1150, 480), 0.6), 1.0), (bandpass(throat, glide(0.5, 1700, 2200, 1100), 0.6), 0.6))
    return room(
        mix(
            (level(crack(chance, 6500)), 1.0),
            (hit_wood(chance), 0.9),
            (thump(0.16, 330, 90), 0.5),
            (level(fade(pulse(gush, 31, 0.7), 0.004, 0.06)), 0.75, 0.012),
            (level(fade(drive(croak, 2), 0.01, 0.2)), 0.5, 0.03),
        ),
        1.2,
        0.25,
        0.3,
    )


@effect(variants=3)
def stone_slide(chance):
    grind = bandpass(noise(1.1, chance.random(), glide(1.1, 900, 1500, 700)), 380, 0.2)
    return room(
        mix(
            (fade(pulse(grind, 17, 0.5), 0.08, 0.7), 1.5),
            (rubble(chance, 24, 1.0, 400, 1600), 0.4),
            (thump(0.25, 90, 40), 1.0, 0.95),
        ),
        1.4,
        0.35,
        0.5,
    )


@effect(variants=3, loud=-27)
def tablet_read(chance):
    """A hand wipes the dust off a stone."""
    wipe = bandpass(noise(0.3, chance.random(), 5000), glide(0.3, 900, 1700, 1100), 0.3)
    return mix((thump(0.12, 170, 90), 0.6), (fade(wipe, 0.03, 0.14), 0.9, 0.03), (rubble(chance, 7, 0.25, 900, 2600), 0.3, 0.1))


@effect(variants=3, loud=-22, hard=True)
def brazier_flip(chance):
    """An iron basket falls, and its coals roll out."""
    basket = [(faster(hit_metal(chance), -7), 0.9 - 0.3 * i, at) for i, at in enumerate((0, 0.13, 0.21))]
    return mix(*basket, (whoosh(0.4, chance, 300, 1700, 0.2), 0.9), (rubble(chance, 14, 0.45, 700, 2200), 0.5, 0.1))


@effect(variants=3, loud=-23, hard=True)
def cart_enter(chance):
    """Boots land on the boards of an iron box."""
    return mix((hit_wood(chance), 0.7), (thump(0.16, 150, 70), 0.9), (faster(hit_metal(chance), -10), 0.5, 0.01), (hit_wood(chance), 0.5, 0.12))


@effect(variants=3, loud=-24)
def climb(chance):
    """Hands and boots on the rungs."""
    rungs = [(mix((hit_wood(chance), 0.8), (step(chance, 0.05, 1800, 500, 150), 0.5)), 0.6 + 0.1 * (i % 2), 0.15 * i * chance.uniform(0.95, 1.05)) for i in range(4)]
    return mix(*rungs)


@effect(variants=3, loud=-25)
def clothes(chance):
    """Out of one coat and into another."""
    return mix(
        (whoosh(0.25, chance, 700, 2600, 0.1), 1.0), (whoosh(0.3, chance, 500, 2100, 0.1), 1.0, 0.2), (burst(0.05, chance, 2400, 800), 0.6, 0.42)
    )


@effect(variants=3)
def switch(chance):
    return mix(
        (click(chance, 1500, 0.02), 0.8), (click(chance, 900, 0.06), 0.7), (rough(chance, 0.08, 260, 110), 0.8, 0.01), (click(chance, 1900, 0.03), 0.5, 0.07)
    )


@effect(variants=5, loud=-19, hard=True)
def table_flip(chance):
    """A boot cracks against its edge, which one hears above any band, and its top slams on the floor."""
    lands, pitch = chance.uniform(0.17, 0.22), chance.uniform(0.85, 1.2)
    return mix(
        (hit_wood(chance), 0.8),
        (level(burst(0.11, chance, 5600 * pitch, 900)), 0.9),
        (level(knock(chance, 1500 * pitch)), 0.9),
        (thump(0.08, 260 * pitch, 110), 0.4),
        (whoosh(0.2, chance, 350, 1300 * pitch), 0.4),
        (hit_wood(chance), 0.7, lands),
        (thump(0.2, 140 * pitch, 55), 0.7, lands),
        (rubble(chance, chance.randint(4, 9), 0.2, 600, 1800), 0.5, lands + 0.02),
    )


@effect(variants=5, hard=True)
def wood_break(chance):
    return mix(
        (burst(0.09, chance, 4200, 600), 0.8),
        *[(hit_wood(chance), 0.7, 0.035 * i * chance.uniform(0.6, 1.4)) for i in range(5)]
    )


@effect(variants=5, hard=True)
def pot_break(chance):
    return mix(
        (burst(0.07, chance, 4500, 900), 0.8),
        (shards(chance, 14, 0.25, 900, 2600), 0.7),
        (rubble(chance, 10, 0.3, 1200, 3500), 0.5),
    )


@effect(variants=4, hard=True)
def glass_break(chance):
    """A pane: it bursts, and its pieces fall on each other, most of them large."""
    pieces = [(shards(chance, 9, 0.12, low, 2 * low), 0.8 - 0.15 * i, 0.09 * i * chance.uniform(0.8, 1.2)) for i, low in enumerate((1500, 1900, 2300, 2700))]
    return mix((burst(0.05, chance, 6000, 1500), 0.7), (rough(chance, 0.06, 900, 500), 0.4), *pieces)


@effect(variants=4, hard=True)
def rock_break(chance):
    return mix(
        (thump(0.16, 140, 50), 1.0), (burst(0.15, chance, 2600, 300), 0.8), (rubble(chance, 18, 0.4, 500, 2200), 0.6)
    )


@effect(variants=3)
def crystal(chance):
    return room(
        mix((chime(["g#5", "d#6", "b5"], 0.04, 0.5, 2.4), 0.6), (shards(chance, 24, 0.5, 1900, 4300), 0.5)),
        1.0,
        0.35,
        0.4,
    )


# Wonders and machines.


@effect(variants=3)
def teleport(chance):
    rise = mix((tone(0.6, glide(0.6, 300, 2400), "triangle"), 0.5), (tone(0.6, glide(0.6, 452, 3620)), 0.3))
    return room(mix((pulse(fade(rise, 0.05, 0.4), 24, 0.7), 1.0), (whoosh(0.6, chance, 600, 4000), 0.6)), 1.2, 0.4, 0.4)


@effect()
def shrine(chance):
    choir = mix(*[(tone(1.6, vibrato(1.6, note(name), 0.006, 5), "reed"), 0.25) for name in ("d4", "a4", "d5", "f5")])
    return room(
        mix((lowpass(fade(choir, 0.3, 0.5), 1600), 0.9), (chime(["d6", "a6"], 0.2, 0.9, 2), 0.4, 0.2)), 1.7, 0.5, 0.9
    )


@effect()
def shield_on(chance):
    return room(
        mix((fade(modulated(0.6, 330, 1.5, 3, 0.2), 0.03), 0.6), (whoosh(0.4, chance, 700, 3500), 0.6)), 1.0, 0.3, 0.3
    )


@effect()
def shield_off(chance):
    return soft_end(reverse(fade(modulated(0.45, 300, 1.5, 3, 0.15), 0.01)), 0.05)


@effect(variants=3, peak=0.8, hard=True)
def thunder(chance):
    roll = mix(
        *[(burst(0.9, chance, 1100, 70), chance.uniform(0.4, 1), 0.16 * i + 0.1 * chance.random()) for i in range(7)]
    )
    return room(mix((burst(0.15, chance, 9000, 1500), 0.9), (drive(roll, 1.4), 1.0, 0.05)), 1.8, 0.4, 1.0)


@effect(variants=3)
def bell(chance):
    hz = note("d4")
    partials = [(1, 0.5), (2, 0.8), (2.4, 0.6), (3, 0.35), (4.1, 0.25), (5.4, 0.15)]
    return room(
        mix(*[(fade(tone(2.2 / ratio**0.4, hz * ratio), 0.002), gain) for ratio, gain in partials]), 1.7, 0.35, 0.7
    )


@effect(variants=6, peak=0.6)
def tick(chance):
    """A tooth of brass falls on the next one, in a case of wood."""
    hz = 1250 * chance.uniform(0.94, 1.06)
    tooth = mix(*[(fade(tone(0.05 / ratio**0.5, hz * ratio), 0.0005), gain) for ratio, gain in ((1, 0.5), (1.59, 0.35), (2.74, 0.3))])
    return mix((tooth, 0.8), (click(chance, 2700, 0.015), chance.uniform(0.7, 1)), (rough(chance, 0.035, 0.33 * hz, 0.25 * hz), 0.4, 0.002))


@effect()
def computer(chance):
    return crush(blip(["c6", "g5", "e6", "c7"], 0.06, 0.055, "square"), 5)


@effect(peak=0.5)
def engine_loop(chance):
    motor = mix(
        (tone(1.25, 62, "saw"), 0.6),
        (tone(1.25, 93.5, "square"), 0.3),
        (bandpass(noise(1.25, chance.random()), 1300, 0.3), 0.5),
    )
    return loop(lowpass(drive(pulse(motor, 31, 0.6), 1.6), 1900), 1.0)


@effect(peak=0.5)
def jet_loop(chance):
    return loop(
        mix((bandpass(noise(1.5, chance.random()), 900, 0.1), 1.0), (lowpass(noise(1.5, chance.random()), 220), 1.2)),
        1.2,
    )


@effect(peak=0.5)
def cart_loop(chance):
    wheels = mix(*[(hit_metal(chance), 0.3, 0.3 * i + d) for i in range(4) for d in (0, 0.07)])
    rumble = lowpass(noise(1.5, chance.random()), 260)
    return loop(mix((rumble, 1.6), (wheels, 0.5))[: length(1.5)], 1.2)


@effect()
def brake(chance):
    squeal = mix((tone(0.7, vibrato(0.7, 1900, 0.01, 23)), 0.4), (tone(0.7, vibrato(0.7, 2630, 0.01, 19)), 0.3))
    return fade(mix((squeal, 1.0), (bandpass(noise(0.7, chance.random()), 2500, 0.3), 0.4)), 0.05, 0.3)


@effect(variants=3)
def splash(chance):
    return mix(
        (whoosh(0.5, chance, 500, 2800, 0.1), 1.3),
        (burst(0.3, chance, 2600, 500), 0.5),
        (shards(chance, 8, 0.4, 500, 1300), 0.3, 0.1),
    )


@effect()
def bubbles(chance):
    def bubble():
        start = chance.uniform(180, 420)
        return fade(tone(0.09, glide(0.09, start, start * 2.3)), 0.02)

    return mix(*[(bubble(), chance.uniform(0.3, 0.7), 0.07 * i) for i in range(9)])


@effect(variants=5, hard=True)
def cork(chance):
    """It is out of the bottle, whose neck answers, and some air follows."""
    neck = 420 * chance.uniform(0.9, 1.12)
    return mix(
        (click(chance, 1700, 0.025), 0.9),
        (fade(tone(0.08, glide(0.08, 0.7 * neck, 2 * neck)), 0.0015), 0.55),
        (rough(chance, 0.06, 2.1 * neck, 2.8 * neck, 0.6), 0.45),
        (burst(0.08, chance, 2900, 700, resonance=0.3), 0.4, 0.008),
    )


@effect(hard=True)
def hook(chance):
    return mix(
        (click(chance, 1500, 0.03), 0.8),
        (whoosh(0.2, chance, 800, 2400, 0.4), 0.8),
        (hit_metal(chance), 0.8, 0.13),
        (pulse(hit_metal(chance), 40), 0.4, 0.19),
    )


@effect(peak=0.45)
def fuse_loop(chance):
    return loop(pulse(highpass(noise(0.9, chance.random(), 9000), 2800), 19, 0.5), 0.7)


# Surroundings.


@effect(peak=0.35)
def rain_loop(chance):
    drops = mix(
        *[
            (click(chance, chance.uniform(1500, 6000), 0.01), chance.uniform(0.2, 0.8), chance.uniform(0, 8.4))
            for _ in range(400)
        ]
    )
    return loop(
        mix((highpass(lowpass(noise(8.5, chance.random()), 5000), 500), 0.35), (drops, 0.5))[: length(8.5)], 8.0
    )


# The air of a place is heard for minutes. It comes round so late that nobody waits for the next drop.
AIR = 29.0
AIR_WITH_END = AIR + 0.5


def now_and_then(chance, least, most):
    """When something happens there that keeps to no beat."""
    at = chance.uniform(0.3, most)
    while at < AIR - 1:
        yield at
        at += chance.uniform(least, most)


def surroundings(*parts):
    return loop(mix(*parts)[: length(AIR_WITH_END)], AIR)


@effect(peak=0.3)
def night_loop(chance):
    def chirp():
        return fade(pulse(tone(0.3, 3900 * chance.uniform(0.97, 1.03)), 42), 0.03, 0.15)

    crickets = mix(*[(chirp(), chance.uniform(0.15, 0.3), at) for at in now_and_then(chance, 0.6, 1.3)])
    return surroundings((lowpass(noise(AIR_WITH_END, chance.random()), 280), 0.7), (crickets, 0.5))


@effect(peak=0.35)
def drip_loop(chance):
    """Old stone that has all the time in the world: a drop here and there, now and then two, never in step."""
    seconds = 23.0

    def drop(distance):
        hz = chance.uniform(750, 1900)
        fall = fade(tone(0.09, glide(0.09, hz, hz * chance.uniform(1.2, 1.5))), 0.002)
        return lowpass(room(fall, 1.7, 0.4 + 0.6 * distance, 0.8), 5000 - 3200 * distance)

    drops, at = [], 1.1
    while at < seconds - 1:
        distance = chance.random()
        for echo in range(chance.choice([1, 1, 1, 2])):
            drops.append((drop(distance), (1 - 0.75 * distance) * chance.uniform(0.4, 0.8), at + 0.19 * echo * chance.uniform(0.7, 1.6)))
        at += chance.choice([0.7, 1.6, 2.9, 4.3]) * chance.uniform(0.75, 1.3)
    air = lowpass(noise(seconds + 0.5, chance.random()), 180)
    return loop(mix((air, 0.5), (mix(*drops), 0.8))[: length(seconds + 0.5)], seconds)


def wind(chance, seconds, low, high):
    """It rises and falls, no gust like the last one, and ends as it began."""
    gusts = [hz for _ in range(round(seconds / 5)) for hz in (high * chance.uniform(0.7, 1), low * chance.uniform(1, 1.3))]
    return lowpass(noise(seconds, chance.random()), glide(seconds, low, *gusts[:-1], low), 0.6, "band")


def far_away(sound, hz=1400):
    return lowpass(room(sound, 1.8, 0.7, 1.0), hz)


@effect(peak=0.3)
def hearth_loop(chance):
    """A fire that somebody looks after."""
    crackle = mix(
        *[
            (click(chance, chance.uniform(900, 3500), 0.015), chance.uniform(0.1, 0.6), at + chance.expovariate(4))
            for at in now_and_then(chance, 0.2, 2)
            for _ in range(chance.randint(3, 14))
        ]
    )
    return surroundings((lowpass(noise(AIR_WITH_END, chance.random()), 260), 0.8), (crackle, 0.5))


@effect(peak=0.3)
def mines_loop(chance):
    """Somebody still digs, a long way off, and rests between."""
    picks = mix(
        *[
            (far_away(hit_metal(chance)), chance.uniform(0.3, 0.55), at + 0.9 * stroke * chance.uniform(0.95, 1.05))
            for at in now_and_then(chance, 5, 8)
            for stroke in range(chance.randint(2, 4))
        ]
    )
    return surroundings((wind(chance, AIR_WITH_END, 110, 190), 1.2), (picks, 0.6))


@effect(peak=0.3)
def tomb_loop(chance):
    """Wind that has been down there for long."""
    return surroundings((wind(chance, AIR_WITH_END, 220, 420), 1.0), (wind(chance, AIR_WITH_END, 500, 820), 0.3))


@effect(peak=0.3)
def forge_loop(chance):
    """The furnaces breathe, and now and then a hammer falls."""
    blows = mix(
        *[
            (far_away(hit_metal(chance), 1000), chance.uniform(0.4, 0.65), at + 1.1 * blow)
            for at in now_and_then(chance, 4, 7)
            for blow in range(chance.randint(1, 3))
        ]
    )
    fire = pulse(lowpass(noise(AIR_WITH_END, chance.random()), 330), 9 / AIR, 0.5)
    return surroundings((fire, 1.0), (blows, 0.6))


@effect(peak=0.3)
def abyss_loop(chance):
    """Below everything."""
    deep = mix(
        (tone(AIR_WITH_END, vibrato(AIR_WITH_END, 55, 0.01, 0.4)), 0.5),
        (tone(AIR_WITH_END, vibrato(AIR_WITH_END, 82, 0.012, 0.3)), 0.25),
    )
    return surroundings((deep, 0.6), (wind(chance, AIR_WITH_END, 130, 300), 0.9))


@effect(peak=0.3)
def sewer_loop(chance):
    """Water that goes somewhere."""
    flow = mix(
        (bandpass(noise(AIR_WITH_END, chance.random()), 700, 0.1), 0.5),
        (lowpass(noise(AIR_WITH_END, chance.random()), 300), 0.6),
    )
    gurgle = mix(*[(bubbles(chance), chance.uniform(0.1, 0.3), at) for at in now_and_then(chance, 0.7, 3)])
    return surroundings((pulse(flow, 17 / AIR, 0.3), 1.0), (gurgle, 0.5))


@effect(peak=0.25)
def office_loop(chance):
    """Lamps that hum, and a machine that nobody has switched off."""
    hum = mix(
        (tone(AIR_WITH_END, 100, "triangle"), 0.4),
        (tone(AIR_WITH_END, 200.5), 0.2),
        (bandpass(noise(AIR_WITH_END, chance.random()), 1100), 0.15),
    )
    machine = mix(*[(computer(chance), chance.uniform(0.05, 0.08), at) for at in now_and_then(chance, 5, 11)])
    return surroundings((hum, 1.0), (machine, 1.0))


@effect(peak=0.25)
def club_loop(chance):
    """People who talk behind a wall of other people, and their glasses."""
    seconds = 13.0
    talk = mix(
        *[
            (voice(chance, chance.choice([110, 130, 190, 230]), chance.uniform(420, 750), chance.uniform(950, 1700), 0.16), chance.uniform(0.2, 0.7), chance.uniform(0, seconds))
            for _ in range(150)
        ]
    )
    glasses = mix(*[(shards(chance, 3, 0.03, 2200, 3800), chance.uniform(0.2, 0.6), chance.uniform(0.3, seconds - 0.5)) for _ in range(7)])
    crowd = bandpass(noise(seconds + 0.5, chance.random()), 480, 0.1)
    return loop(mix((crowd, 0.35), (lowpass(room(talk, 1.5, 0.6, 0.6), 1100), 0.9), (lowpass(glasses, 3500), 0.12))[: length(seconds + 0.5)], seconds)


def squeal(chance, seconds):
    """A rat who has bet on somebody."""
    hz = chance.uniform(650, 1050)
    cry = tone(seconds, glide(seconds, hz, hz * chance.uniform(1.2, 1.7), hz * chance.uniform(0.8, 1.1)), "saw")
    return fade(bandpass(cry, chance.uniform(1300, 2300), 0.6), 0.03, 0.4 * seconds)


def claps(chance, count, start, seconds):
    """Paws that meet, none when another one does."""
    return [(click(chance, chance.uniform(900, 2200), 0.02), chance.uniform(0.2, 0.7), start + chance.uniform(0, seconds)) for _ in range(count)]


@effect(peak=0.3)
def ring_loop(chance):
    """Benches full of rats: they talk all at once, some squeal, clap or stamp, and it rises and falls."""
    seconds = 16.0
    talk = [
        (voice(chance, chance.choice([180, 220, 280, 350]), chance.uniform(480, 900), chance.uniform(1300, 2300), 0.16), chance.uniform(0.2, 0.7), chance.uniform(0, seconds))
        for _ in range(240)
    ]
    squeals = [(squeal(chance, chance.uniform(0.2, 0.45)), chance.uniform(0.15, 0.5), chance.uniform(0, seconds - 0.6)) for _ in range(13)]
    stamping = [
        (burst(0.09, chance, 420, 120), chance.uniform(0.7, 1), start + 0.36 * step + chance.uniform(0, 0.05))
        for start in (2.1, 9.6)
        for step in range(7)
        for _ in range(3)
    ]
    crowd = mix((bandpass(noise(seconds + 0.5, chance.random()), 620, 0.1), 0.5), (bandpass(noise(seconds + 0.5, chance.random()), 1500, 0.1), 0.22))
    people = mix(*talk, *squeals, *stamping, *claps(chance, 40, 4.6, 2.6), *claps(chance, 30, 12.5, 2))
    hall = lowpass(room(people, 1.7, 0.6, 0.7), 2600)
    return loop(mix((pulse(crowd, 3 / seconds, 0.55), 0.45), (hall, 0.8))[: length(seconds + 0.5)], seconds)


@effect(variants=5, peak=0.5)
def crowd_jumps(chance):
    """All of them are on their feet at once, and sit down again one by one."""
    seconds = 1.5
    cries = [
        (voice(chance, chance.uniform(230, 420), chance.uniform(650, 950), chance.uniform(1400, 2200), chance.uniform(0.3, 0.8)), chance.uniform(0.3, 0.8), chance.expovariate(9))
        for _ in range(34)
    ]
    squeals = [(squeal(chance, chance.uniform(0.3, 0.6)), chance.uniform(0.2, 0.5), chance.expovariate(5)) for _ in range(6)]
    air = fade(bandpass(noise(seconds, chance.random()), glide(seconds, 1300, 700), 0.1), 0.03, 0.3)
    whole = mix((air, 0.9), (mix(*cries, *squeals, *claps(chance, 30, 0.15, 1.1)), 0.6))
    return lowpass(room(whole, 1.6, 0.4, 0.5), 3800)


@effect(peak=0.25)
def cockpit_loop(chance):
    """A small ship, and nothing around it."""
    hum = mix((tone(7.5, vibrato(7.5, 64, 0.006, 0.3), "triangle"), 0.5), (tone(7.5, vibrato(7.5, 96.5, 0.006, 0.4)), 0.25))
    return loop(mix((hum, 0.5), (lowpass(noise(7.5, chance.random()), 420), 0.7), (wind(chance, 7.5, 700, 900), 0.12)), 7.0)


@effect(peak=0.3)
def valley_loop(chance):
    """Wind in high grass."""
    grass = highpass(wind(chance, 11.5, 900, 2300), 600)
    return loop(mix((wind(chance, 11.5, 200, 420), 0.9), (grass, 0.35)), 11.0)


@effect(peak=0.6)
def quake_loop(chance):
    return loop(
        pulse(
            mix(
                (lowpass(noise(2.4, chance.random()), 130), 2.5), (lowpass(rubble(chance, 60, 2.2, 200, 900), 900), 0.6)
            )[: length(2.4)],
            9,
            0.4,
        ),
        2.0,
    )


@effect(peak=0.4)
def acid_loop(chance):
    return loop(
        mix(
            (highpass(noise(1.9, chance.random()), 3500), 0.3), (bubbles(chance), 0.4, 0.1), (bubbles(chance), 0.4, 0.9)
        )[: length(1.9)],
        1.6,
    )


# Enemies.


@effect(variants=5, loud=-24)
def enemy_shot(chance):
    """A dart leaves a pipe in the wall. Soft, so that one hears one's own gun above it."""
    hz = 620 * chance.uniform(0.85, 1.18)
    pipe = bandpass(noise(0.11, chance.random()), glide(0.11, 1.25 * hz, hz), 0.85)
    return mix((level(fade(pipe, 0.003, 0.015)), 1.0), (rough(chance, 0.05, hz, 0.6 * hz), 0.5), (lowpass(click(chance, 1900, 0.012), 2600), 0.5))


def knock(chance, hz=1400):
    """What tells of a hit, also on small speakers."""
    hz *= chance.uniform(0.85, 1.2)
    return mix((fade(tone(0.05, hz, "triangle"), 0.001), 0.8), (click(chance, hz * 1.3, 0.03), 0.6))


@effect(variants=5, loud=-23)
def enemy_hurt(chance):
    start = 330 * chance.uniform(0.85, 1.2)
    cry = lowpass(fade(tone(0.13, glide(0.13, start, start * 1.3, start * 0.6), "pulse"), 0.004), 2600)
    return wounded(chance, mix((cry, 0.5), (hit_flesh(chance), 0.5)))


def wounded(chance, cry):
    """Something tears in him, he has a body, and what he is made of cries."""
    return mix((shreds(chance, 0.03, 5200, 1300), 0.7), (thump(0.08, 290, 105), 0.16), (level(cry), 0.8))


@effect(variants=5, loud=-17.3, hard=END)
def enemy_death(chance):
    """Of wax: he cries, and drips."""
    start = 400 * chance.uniform(0.85, 1.2)
    cry = lowpass(fade(tone(0.4, glide(0.4, start, start * 1.2, start * 0.25), "pulse"), 0.004), 2300)
    return felled(chance, mix((knock(chance, 1100), 0.8), (cry, 0.7)), step_slime)


def felled(chance, end, piece):
    """Somebody drops with all his weight, and the last small pieces of him hop away."""
    weight = mix(
        (rough(chance, 0.2, 390 * chance.uniform(0.9, 1.1), 95, 0.6), 0.75),
        (fade(lowpass(noise(0.2, chance.random()), glide(0.2, 2300, 380), 0.2), 0.001, 0.025), 1.0),
        (rough(chance, 0.09, 900 * chance.uniform(0.9, 1.1), 420, 0.6), 0.5),
    )
    hops, at = [], chance.uniform(0.12, 0.15)
    for hop in range(3):
        hops.append((level(piece(chance)), 0.36 * 0.5**hop, at))
        at += chance.uniform(0.07, 0.1) * 0.8**hop
    # What one feels in the chest, and no hit has.
    drop = mix((push(0.42), 1.0), (rough(chance, 0.5, 200 * chance.uniform(0.9, 1.1), 55, 0.4), 0.9, 0.012))
    return mix((level(weight), 0.5), (level(end), 0.75), (level(drop), 0.8), *hops)


def enemy_made_of(name, hurt, death):
    """How it sounds when somebody of this material is hit, and when he breaks."""

    def fall(chance):
        return felled(chance, death(chance), hurt)

    def hit(chance):
        cry = hurt(chance)
        return wounded(chance, short_lived(cry, 0.11) if name in HARD else cry)

    def end(chance):
        return mix((knock(chance), 0.6), (fall(chance), 0.9))

    for kind, function, loud, hard in (("hurt", hit, -23, True), ("death", end, -17.3, END)):

        def make(chance, function=function):
            return resounding(function(chance), name)

        make.__name__ = f"enemy_{kind}_{name}"
        effect(variants=5, loud=loud, hard=name in HARD and hard)(make)


enemy_made_of("metal", hit_metal, lambda chance: mix((gate_slam(chance), 0.5), *[(hit_metal(chance), 0.5, 0.06 * i) for i in range(4)]))
enemy_made_of("wood", hit_wood, lambda chance: wood_break(chance))
enemy_made_of("stone", hit_stone, lambda chance: rock_break(chance))
enemy_made_of("glass", lambda chance: mix((shards(chance, 6, 0.1, 1200, 1950), 1.0), (shards(chance, 4, 0.06, 5200, 7500), 0.5)), lambda chance: glass_break(chance))
enemy_made_of("clay", lambda chance: shards(chance, 5, 0.08, 900, 2200), lambda chance: pot_break(chance))
enemy_made_of("bone", lambda chance: step_bone(chance), lambda chance: mix(*[(step_bone(chance), 0.8, 0.05 * i) for i in range(6)]))
enemy_made_of("cloth", lambda chance: burst(0.1, chance, 3000, 900), lambda chance: mix((whoosh(0.35, chance, 900, 3500, 0.1), 1.2), (burst(0.15, chance, 4000, 800), 0.6)))
enemy_made_of("slime", lambda chance: step_slime(chance), lambda chance: mix((splash(chance), 0.6), (step_slime(chance), 0.8)))


@effect(variants=4, loud=-20)
def spawn_mark(chance):
    """Somebody is about to come: two knocks from below, and a whistle that climbs above the band and trembles, away
    from a tone that stays where phones are loud."""
    hz, beats = chance.uniform(1080, 1220), chance.uniform(19, 24)
    knocks = [(mix((thump(0.1, 420, 190), 0.7), (level(click(chance, 2.6 * hz, 0.03)), 1.0)), 1.0, at) for at in (0, 0.11)]
    whistle = mix(*[(tone(0.42, glide(0.42, hz * part, 2.2 * hz * part), "triangle"), gain) for part, gain in ((1, 0.6), (1.5, 0.35))], (tone(0.42, 1.6 * hz, "triangle"), 0.5))
    return room(mix(*knocks, (fade(pulse(whistle, beats, 0.75), 0.003, 0.3), 0.6, 0.01)), 1.0, 0.25, 0.2)


@effect(variants=5, loud=-20, hard=True)
def spawn_appear(chance):
    """The air cracks open at once, and somebody comes down on his feet."""
    pitch = chance.uniform(0.85, 1.18)
    return mix(
        (burst(0.08, chance, 4800 * pitch, 700), 1.0),
        (knock(chance, 1000), 1.1),
        (thump(0.16, 520 * pitch, 130), 0.9),
        (whoosh(0.3, chance, 500, 2200 * pitch), 0.5),
        (thump(0.2, 200 * pitch, 60), 0.8, 0.12),
    )


@effect(variants=4, loud=-19)
def dash(chance):
    """Feet push off, by which one is warned, and the air follows."""
    return mix(
        (burst(0.06, chance, 4200, 700), 1.3),
        (knock(chance, 760), 0.8),
        (thump(0.09, 260, 100), 0.5),
        (whoosh(0.32, chance, 450, 2500), 1.0),
    )


@effect(variants=4, peak=0.85, hard=True)
def stomp(chance):
    return room(
        mix(
            (thump(0.35, 110 * chance.uniform(0.8, 1.25), 30), 1.3),
            (burst(0.2, chance, chance.uniform(900, 2200), 150), chance.uniform(0.5, 1)),
            (rubble(chance, chance.randint(5, 18), 0.35, 400, chance.uniform(1200, 2600)), 0.4, 0.05),
        ),
        1.3,
        0.3,
        0.35,
    )


@effect(variants=3)
def enemy_charge(chance):
    growl = mix((tone(0.9, glide(0.9, 70, 150), "saw"), 0.6), (tone(0.9, glide(0.9, 106, 224), "saw"), 0.4))
    size = len(growl)
    rising = [value * (i / size) for i, value in enumerate(pulse(growl, 22, 0.5))]
    return soft_end(lowpass(rising, glide(0.9, 500, 3200), 0.4), 0.05)


@effect()
def darken(chance):
    return room(
        fade(
            lowpass(
                mix((tone(1.3, glide(1.3, 220, 65), "saw"), 0.5), (tone(1.3, glide(1.3, 233, 69), "saw"), 0.5)),
                glide(1.3, 2500, 200),
            ),
            0.1,
            0.5,
        ),
        1.7,
        0.4,
        0.6,
    )


@effect(variants=3)
def lighten(chance):
    return room(
        mix((chime(["d5", "g5", "a5", "d6"], 0.09, 0.7, 2), 0.6), (whoosh(0.9, chance, 700, 4200), 0.4)), 1.4, 0.4, 0.5
    )


@effect(variants=3)
def ray(chance):
    beam = mix((tone(0.9, glide(0.9, 700, 180), "saw"), 0.6), (noise(0.9, chance.random(), 5000), 0.3))
    return room(drive(fade(lowpass(beam, glide(0.9, 6000, 900), 0.3), 0.004, 0.3), 1.8), 1.2, 0.3, 0.4)


@effect(variants=3, peak=0.85)
def roar(chance):
    pitch = vibrato(1.1, 82 * chance.uniform(0.9, 1.1), 0.06, 27)
    throat = mix((tone(1.1, pitch, "saw"), 0.7), (noise(1.1, chance.random(), 1600), 0.4))
    formed = mix(
        (bandpass(throat, glide(1.1, 350, 750, 300), 0.6), 1.2),
        (bandpass(throat, glide(1.1, 900, 1700, 800), 0.6), 0.7),
    )
    return room(fade(drive(formed, 2), 0.06, 0.5), 1.5, 0.3, 0.5)


# Animals and voices.


def voice(chance, hz, first, second, seconds=0.09):
    """A vowel by its two loudest ranges."""
    source = tone(seconds, vibrato(seconds, hz * chance.uniform(0.92, 1.08), 0.01, 6), "saw")
    return fade(mix((bandpass(source, first, 0.8), 1.0), (bandpass(source, second, 0.8), 0.6)), 0.008, seconds * 0.4)


@effect(variants=5, loud=-25)
def voice_low(chance):
    return voice(chance, 105, chance.choice([420, 560, 650]), chance.choice([900, 1200]))


@effect(variants=5, loud=-25)
def voice_high(chance):
    return voice(chance, 230, chance.choice([500, 700, 850]), chance.choice([1400, 1900]))


@effect(variants=3, peak=0.6)
def bark(chance):
    return mix((voice(chance, 330, 800, 1500, 0.13), 1.0), (burst(0.06, chance, 2500, 600), 0.3))


@effect(variants=2, peak=0.5)
def cluck(chance):
    return mix(*[(voice(chance, 480 + 90 * i, 1100, 2400, 0.06), 0.8, 0.09 * i) for i in range(3)])


@effect(variants=4, peak=0.6)
def screech(chance):
    seconds, start = chance.uniform(0.35, 0.6), chance.uniform(950, 1250)
    cry = tone(seconds, glide(seconds, start, start * chance.uniform(1.3, 1.8), start * chance.uniform(0.9, 1.3)), "saw")
    air = bandpass(noise(seconds, chance.random()), 3000)
    return room(
        fade(mix((bandpass(cry, chance.uniform(1800, 2600), 0.6), 1.0), (air, chance.uniform(0.1, 0.4))), 0.02, 0.2),
        1.2,
        0.3,
        0.3,
    )


@effect(variants=3, peak=0.5)
def munch(chance):
    return mix(*[(burst(0.06, chance, 3000, 500, resonance=0.4), 0.8, 0.11 * i) for i in range(3)])


@effect(variants=7, peak=0.6)
def hoot(chance):
    """A word of somebody with a beak: he has a throat, some breath, and says something else each time."""
    pitch, seconds = chance.uniform(290, 470), chance.uniform(0.08, 0.14)
    bend = glide(seconds, pitch * chance.uniform(0.75, 1.1), pitch, pitch * chance.uniform(0.65, 1.15))
    throat = mix((tone(seconds, bend, "reed"), 1.0), (tone(seconds, [1.007 * hz for hz in bend], "triangle"), 0.6))
    breath = bandpass(noise(seconds, chance.random()), [2 * hz for hz in bend], 0.7)
    vowel, bright = chance.choice(((480, 900), (560, 1200), (420, 1500), (650, 1100)))
    said = mix((level(bandpass(throat, vowel, 0.6)), 1.0), (level(bandpass(throat, bright, 0.7)), chance.uniform(0.35, 0.6)), (level(breath), 0.16))
    return lowpass(fade(said, 0.007, 0.35 * seconds, decay=0.65 * seconds), 2600)


# Menus.


def tapped(chance, name, seconds=0.13, dull=False):
    """A small piece of hard wood is set down on a board. All menus are made of it."""
    hz = note(name) * chance.uniform(0.995, 1.005)
    board = fade(lowpass(noise(0.03, chance.random()), 900 if dull else 1500), 0.0008)
    whole = mix(
        (fade(tone(seconds, hz), 0.0015), 0.7),
        (fade(tone(seconds * 0.7, hz * 1.51), 0.001), 0.2),
        (fade(tone(seconds * 0.5, hz * 2.71), 0.001), 0.16 if dull else 0.32),
        (level(board), 0.35),
        (level(click(chance, 1400 if dull else 2300, 0.008)), 0.2 if dull else 0.35),
    )
    return room(whole, 0.45, 0.12, 0.07)


def tapping(chance, names, spacing):
    return mix(*[(tapped(chance, name), 0.8 + 0.2 * i / len(names), i * spacing) for i, name in enumerate(names)])


def latch(chance):
    """Of brass."""
    return mix(
        (click(chance, 2300, 0.012), 0.7), (fade(tone(0.05, 1540 * chance.uniform(0.98, 1.02)), 0.001), 0.3), (thump(0.03, 320, 200), 0.5)
    )


@effect(variants=4, loud=-26)
def ui_select(chance):
    return tapped(chance, "a5", 0.08)


@effect(variants=3, loud=-22)
def ui_confirm(chance):
    return mix((tapping(chance, ["d5", "a5"], 0.06), 1.0), (latch(chance), 0.4, 0.06))


@effect(variants=3, loud=-24)
def ui_cancel(chance):
    return mix((tapped(chance, "a4", dull=True), 0.9), (tapped(chance, "d4", dull=True), 1.0, 0.065))


@effect(variants=3, loud=-24)
def ui_box(chance):
    """A peg goes into its hole."""
    return mix((latch(chance), 0.7), (tapped(chance, "e5", 0.1), 1.0, 0.03))


@effect(variants=5, loud=-26)
def ui_slide(chance):
    """One tooth further."""
    return mix((latch(chance), 0.6), (tapped(chance, "f#5", 0.05), 0.5), (burst(0.04, chance, 1800, 900), 0.3))


@effect(variants=2, loud=-22)
def ui_pause(chance):
    return tapping(chance, ["a5", "e5", "a4"], 0.055)


@effect(variants=3, loud=-22)
def ui_unpause(chance):
    return tapping(chance, ["a4", "e5", "a5"], 0.055)


@effect(variants=4, peak=0.45)
def ui_page(chance):
    """It is taken by its corner, bends, and lies down."""
    bend = [(burst(0.018, chance, chance.uniform(1500, 2800), 700), 0.25 + 0.35 * math.sin(math.pi * i / 9), 0.012 + 0.014 * i * chance.uniform(0.9, 1.1)) for i in range(9)]
    return mix((click(chance, 1700, 0.015), 0.6), *bend, (whoosh(0.16, chance, 700, 1900, 0.1), 0.7), (burst(0.04, chance, 1500, 400), 0.5, 0.15))


@effect(peak=0.55)
def ui_open(chance):
    return room(
        mix((whoosh(0.3, chance, 500, 2200, 0.2), 0.8), (chime(["d5", "a5"], 0.08, 0.3, 2), 0.4, 0.08)), 1.0, 0.25, 0.25
    )


@effect(peak=0.85)
def boss_intro(chance):
    hit = mix(
        (stomp(chance), 1.0),
        *[
            (fade(lowpass(tone(1.8, note(name), "saw"), glide(1.8, 3000, 400)), 0.01), 0.25)
            for name in ("d2", "d3", "ab3", "d4")
        ]
    )
    return room(drive(hit, 1.5), 1.7, 0.4, 0.8)


@effect(peak=0.7)
def game_over(chance):
    return room(
        mix(
            *[
                (fade(lowpass(tone(1.6, note(name), "reed"), 1500), 0.05, 0.2), 0.35, 0.32 * i)
                for i, name in enumerate(["a4", "f4", "d4", "c#4", "d3"])
            ]
        ),
        1.7,
        0.45,
        0.8,
    )


@effect(peak=0.65)
def secret(chance):
    return room(chime(["g#5", "d6", "c#6", "g6"], 0.13, 0.7, 2, 0.8), 1.6, 0.45, 0.6)


@effect(peak=0.7)
def cleared(chance):
    return room(
        mix(
            (chime(["a5", "d6", "f#6"], 0.1, 0.6, 2), 0.6),
            *[(fade(tone(0.9, note(name), "organ"), 0.01), 0.2, 0.2) for name in ("d4", "f#4", "a4")]
        ),
        1.3,
        0.35,
        0.5,
    )


@effect(variants=2, peak=0.5)
def ready(chance):
    return mix((latch(chance), 0.4), (chime(["e6", "b6"], 0.06, 0.3, 2), 1.0, 0.02))
