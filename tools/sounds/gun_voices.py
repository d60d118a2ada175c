"""Shots of guns that sing, cry or are blown."""
from effects import burst, click
from guns import gun
from synth import bandpass, drive, fade, glide, highpass, level, lowpass, mix, noise, note, tone, vibrato


def mouth(seconds, pitch, *vowels):
    """A throat that goes through vowels, each the two ranges that are loudest in it."""
    throat = tone(seconds, pitch, "saw")
    first, second = zip(*vowels)
    return mix((bandpass(throat, glide(seconds, *first), 0.82), 1.0), (bandpass(throat, glide(seconds, *second), 0.85), 0.8))


def brass(seconds, pitch, dark, bright):
    """Lips that open: a horn is brighter, the harder it is blown."""
    return lowpass(tone(seconds, pitch, "saw"), glide(seconds, dark, bright, dark), 0.3)


@gun(hz=180, lasts=0.13, weight=0.2, softer=0.55, duller=1500, walls=0)
def shot_accordion(chance):
    """It is pulled out, and pushed together again: hee, haw."""

    def breath(names):
        return mix(*[(tone(0.17, vibrato(0.17, note(name) * beat, 0.01, 9), "reed"), 0.3) for name in names for beat in (1, 1.011)])

    return mix((fade(breath(("a4", "d5", "f#5")), 0.002, 0.12), 1.0), (fade(breath(("g4", "c#5", "e5")), 0.01, 0.12), 1.0, 0.18))


@gun(hz=200, lasts=0.14, weight=0.35, softer=0.29, walls=0)
def shot_bugle(chance):
    """Ta-taa."""
    first, second = brass(0.07, note("g4"), 900, 4200), brass(0.26, note("c5"), 1200, 4800)
    return mix((fade(first, 0.001, 0.05), 1.0), (fade(second, 0.003, 0.2), 1.0, 0.085), (burst(0.02, chance, 3200, 900), 0.4))


@gun(hz=115, lasts=0.2, weight=0.28, softer=0.27, walls=0)
def shot_trombone(chance):
    """The slide goes down, and so does everybody's mood: waah."""
    slide = vibrato(0.45, 1, 0.025, 6.5)
    pitch = [hz * way for hz, way in zip(glide(0.45, note("f3"), note("e3"), note("b2")), slide)]
    return mix((fade(brass(0.45, pitch, 700, 1900), 0.001, 0.3), 1.0), (burst(0.02, chance, 1600, 500), 0.4))


@gun(hz=260, lasts=0.12, weight=0.5, softer=0.4, walls=0)
def shot_cuckoo(chance):
    """The door flies open, and he says which hour it is."""
    calls = [(fade(mix((tone(0.11, note(name)), 0.8), (tone(0.11, 2 * note(name)), 0.15)), 0.003, 0.06), 1.0, at) for name, at in (("g5", 0.0), ("d#5", 0.15))]
    return mix((click(chance, 1100, 0.02), 0.9), *calls)


@gun(hz=230, lasts=0.11, weight=0.35, softer=0.3, walls=0)
def shot_cat(chance):
    """Somebody has stepped on its tail."""
    pitch = glide(0.4, 520, 880, 760, 430)
    return fade(mouth(0.4, pitch, (600, 1900), (1150, 1700), (1000, 1500), (480, 1000)), 0.001, 0.28)


@gun(hz=210, lasts=0.14, weight=0.31, softer=0.34, walls=0)
def shot_eggs(chance):
    """A shell cracks, and the hen has seen it: bu-gaaw."""
    shell = mix(*[(burst(0.008, chance, 4600, 1800), 0.9, at) for at in (0, 0.011, 0.019)])
    cluck = fade(mouth(0.06, glide(0.06, 390, 340), (700, 1300), (600, 1200)), 0.002, 0.03)
    cry = fade(mouth(0.2, glide(0.2, 480, 820, 610), (900, 1700), (1350, 2300), (900, 1900)), 0.004, 0.1)
    return mix((level(shell), 0.7), (level(cluck), 0.9), (level(cry), 0.9, 0.1))


@gun(hz=140, lasts=0.13, weight=0.2, softer=0.5, walls=0)
def shot_frog(chance):
    """Rib-bit: a throat that is opened so slowly that one could count."""

    def croak(seconds, slow, quick, hz):
        snaps = tone(seconds, glide(seconds, slow, quick), "saw")
        return level(fade(mix((bandpass(snaps, hz, 0.85), 1.0), (bandpass(snaps, 2.6 * hz, 0.85), 0.6)), 0.001, 0.7 * seconds))

    return mix((croak(0.09, 52, 70, 520), 1.0), (croak(0.13, 75, 130, 760), 0.8, 0.13))


@gun(hz=150, lasts=0.14, weight=0.35, softer=0.26, walls=0)
def shot_ghost(chance):
    """Hoo-ooh, out of a draught."""
    pitch = [hz * way for hz, way in zip(glide(0.45, 390, 660, 470, 350), vibrato(0.45, 1, 0.03, 7))]
    breath = bandpass(noise(0.45, chance.random()), [2 * hz for hz in pitch], 0.85)
    return fade(mix((tone(0.45, pitch), 0.9), (level(breath), 0.35)), 0.002, 0.25)


@gun(hz=190, lasts=0.12, weight=0.35, softer=0.77, walls=0)
def shot_megaphone(chance):
    """Hey! And then it howls at itself."""
    call = drive(level(bandpass(mouth(0.13, glide(0.13, 235, 190), (560, 1850), (420, 2100)), 1500, 0.3)), 5)
    howl = tone(0.3, glide(0.3, 1330, 1420), "triangle")
    return mix((fade(call, 0.001, 0.09), 1.0), (fade(howl, 0.12, 0.1), 0.6, 0.09))


@gun(hz=200, lasts=0.1, weight=0.18, softer=0.27, walls=0)
def shot_word(chance):
    """Bla, bli, blu: one hears that they talk, and about whom."""
    vowels = [((780, 1250), (700, 1150)), ((320, 2250), (300, 2100)), ((360, 850), (330, 750))]
    syllables = [
        (level(fade(mouth(0.075, glide(0.075, hz, 0.88 * hz), *vowels[i]), 0.002, 0.04)), 0.85**i, 0.1 * i) for i, hz in enumerate((165, 215, 140))
    ]
    return mix(*syllables, (burst(0.015, chance, 1500, 500), 0.4))


@gun(hz=150, lasts=0.12, weight=0.2, softer=0.36, walls=0)
def shot_buzz(chance):
    """Somebody has kicked the hive."""
    wasps = []
    for hz, turn in ((205, 1.3), (262, 0.8)):
        way = vibrato(0.42, chance.uniform(0.97, 1.03), 0.02, chance.uniform(11, 17))
        wasps.append((tone(0.42, [pitch * wing for pitch, wing in zip(glide(0.42, hz, turn * hz, hz), way)], "saw"), 0.5))
    return fade(bandpass(mix(*wasps), glide(0.42, 1500, 800), 0.2), 0.001, 0.3)


@gun(hz=240, lasts=0.17, weight=0.42, softer=0.35, walls=0)
def shot_kettle(chance):
    """The lid jumps, and it whistles that the water boils."""
    pitch = [hz * way for hz, way in zip(glide(0.42, 1150, 1900, 2050), vibrato(0.42, 1, 0.012, 24))]
    steam = highpass(noise(0.42, chance.random()), 2600)
    return mix((click(chance, 1000, 0.03), 0.9), (fade(tone(0.42, pitch), 0.002, 0.3), 0.9), (fade(steam, 0.002, 0.12), 0.1))


@gun(hz=230, lasts=0.11, weight=0.3, softer=0.4, walls=0)
def shot_opera(chance):
    """She has seen who looks at her: a high note, with all that she has."""
    pitch = [hz * way for hz, way in zip(glide(0.34, note("a4"), note("e5"), note("e5")), vibrato(0.34, 1, 0.022, 6.5))]
    return mix((fade(mouth(0.34, pitch, (850, 1350), (900, 1300)), 0.002, 0.2), 1.0), (burst(0.02, chance, 3000, 900), 0.5))
