"""Shots of guns that are things from the house: what is struck, shaken, torn, wound up or spilt."""
import math

from effects import MILD_GUN, burst, click, effect, rubble
from guns import EARTHEN, GLASS, IRON, WOOD, gun, ringing
from synth import bandpass, drive, fade, glide, highpass, level, lowpass, mix, noise, note, pulse, string, tone, vibrato


def row(chance, piece, times, fading=0.85, unevenness=0.1):
    """The same thing again and again, ever softer: at each of the times it is made anew."""
    return mix(*[(piece(i), fading**i, at * chance.uniform(1 - unevenness, 1 + unevenness)) for i, at in enumerate(times)])


# Wood, bone and cards.


@gun(hz=210, lasts=0.12, weight=0.22, softer=0.75, walls=0)
def shot_clog(chance):
    """Klip, klop."""
    return row(chance, lambda i: ringing(chance, (560, 415)[i], WOOD, 0.1), (0, 0.115), 0.8, 0)


@gun(hz=130, lasts=0.2, weight=0.22, softer=1)
def shot_bowling(chance):
    """The ball is there, and nine pins tumble over each other."""
    pins = row(chance, lambda i: ringing(chance, chance.uniform(880, 1350), WOOD, 0.06), [0.03 * i for i in range(10)], 0.9, 0.3)
    return mix((level(burst(0.05, chance, 1500, 250)), 0.9), (level(pins), 0.9))


@gun(hz=290, lasts=0.1, weight=0.4, softer=1, walls=0)
def shot_dicebox(chance):
    """Dice in a leather cup."""

    def die(_):
        return mix((click(chance, chance.uniform(1700, 2600), 0.012), 1.0), (ringing(chance, 700, WOOD, 0.02), 0.4))

    return row(chance, die, (0, 0.045, 0.075, 0.13, 0.16, 0.215), 0.72, 0.15)


@gun(hz=200, lasts=0.1, weight=0.25, softer=1, walls=0)
def shot_memento(chance):
    """A skeleton runs down its own ribs."""
    return row(chance, lambda i: ringing(chance, 1500 * 0.8**i, ((1, 1.0), (2.9, 0.35)), 0.05), [0.042 * i for i in range(6)], 0.75, 0.05)


@gun(hz=230, lasts=0.1, weight=0.25, softer=0.45, walls=0)
def shot_card(chance):
    """A thumb lets a pack of cards go, ever slower."""
    times, pause = [0.0], 0.009
    while times[-1] < 0.3:
        times.append(times[-1] + pause)
        pause *= 1.13
    return row(chance, lambda i: highpass(burst(0.014, chance, 5200 * 0.96**i, 1700), 500), times, 0.97, 0)


@gun(hz=320, lasts=0.09, weight=0.35, softer=1, walls=0)
def shot_snap(chance):
    """A mousetrap: the bar is down, and its spring still trembles."""
    snap = mix((click(chance, 3200, 0.008), 1.0), (ringing(chance, 930, WOOD, 0.03), 0.9))
    spring = pulse(ringing(chance, 1730, ((1, 1.0), (1.31, 0.7)), 0.4), 27, 0.9)
    return mix((level(snap), 1.0), (level(spring), 0.45, 0.01))


# Metal.


@gun(hz=150, lasts=0.18, weight=0.35, softer=0.71, walls=0)
def shot_anvil(chance):
    """The hammer strikes, and hops twice by itself."""
    return row(chance, lambda i: ringing(chance, 690, IRON, 0.45), (0, 0.14, 0.23), 0.55, 0)


@gun(hz=260, lasts=0.1, weight=0.4, softer=0.8, duller=1500, walls=0)
def shot_key(chance):
    """A large bunch of them, and each has its own tone."""
    bits = (1240, 1910, 1550, 2240, 1390, 1760)

    def bit(i):
        return mix((ringing(chance, bits[i], ((1, 0.8), (1.41, 0.6)), 0.09), 0.8), (click(chance, 2600, 0.008), 0.5))

    return row(chance, bit, (0, 0.035, 0.07, 0.12, 0.15, 0.21), 0.85)


@gun(hz=250, lasts=0.18, weight=0.31, softer=0.6, duller=1500, walls=0)
def shot_coins(chance):
    """One is thrown on the counter, and spins until it lies."""
    times, pause = [0.0], 0.085
    while times[-1] < 0.42:
        times.append(times[-1] + pause)
        pause = max(0.012, pause * 0.8)
    return row(chance, lambda i: ringing(chance, 1830, ((1, 0.6), (1.017, 0.4), (1.47, 0.5)), 0.14 * 0.93**i), times, 0.93, 0)


@gun(hz=65, lasts=0.2, weight=0.36, softer=0.55, walls=0)
def shot_gong(chance):
    """It blooms behind the blow, darker than anything else in the castle."""
    tones = ((1, 0.7), (1.48, 0.8), (1.73, 0.6), (2.36, 0.7), (3.11, 0.4), (4.27, 0.3))
    return mix((level(burst(0.07, chance, 1100, 200)), 1.0), (level(ringing(chance, 131, tones, 1.3, 0.3)), 1.0))


@gun(hz=180, lasts=0.12, weight=0.35, softer=1, walls=0)
def shot_bells(chance):
    """A tuning fork: a knock on the knee, and one pure tone."""
    fork = mix((fade(tone(0.9, 880), 0.001), 0.8), (fade(tone(0.9, 884), 0.001), 0.5), (fade(tone(0.09, 5500), 0.0005), 0.3))
    return mix((level(fork), 1.0), (burst(0.025, chance, 2600, 700), 0.9))


@gun(hz=240, lasts=0.14, weight=0.4, softer=0.75, duller=1600, walls=0)
def shot_chime(chance):
    """A music box: two teeth of the comb, and the wheel below."""
    first = chance.choice(("a6", "e6", "c#7"))
    tooth = [(fade(tone(0.3, note(name)), 0.0005), gain, at) for name, gain, at in ((first, 0.8, 0), ("a6", 0.6, 0.085), ("e7", 0.45, 0.17))]
    return mix(*tooth, (row(chance, lambda i: click(chance, 1500, 0.006), [0.021 * i for i in range(12)], 0.95, 0), 0.35))


@gun(hz=175, lasts=0.15, weight=0.14, softer=0.7, duller=1500, walls=0)
def shot_letterpress(chance):
    """A type falls on the paper, the carriage moves on by a tooth, and the bell tells of the end of the line."""
    return mix(
        (level(mix((click(chance, 1900, 0.014), 1.0), (ringing(chance, 420, IRON, 0.04), 0.6))), 1.0),
        (click(chance, 1100, 0.018), 0.9, 0.055),
        (fade(tone(0.3, 2093), 0.0005), 0.3, 0.075),
    )


@gun(hz=300, lasts=0.08, weight=0.4, softer=1, walls=0)
def shot_watch(chance):
    """Tick, tock."""
    return row(chance, lambda i: mix((ringing(chance, (2480, 1730)[i], GLASS, 0.03), 0.8), (click(chance, 2900, 0.006), 0.9)), (0, 0.16), 0.45, 0)


@gun(hz=220, lasts=0.13, weight=0.28, softer=0.7, duller=1700, walls=0)
def shot_timer(chance):
    """The eggs are done: trrring."""
    return row(chance, lambda i: ringing(chance, 1390, ((1, 0.6), (1.51, 0.5), (2.7, 0.4)), 0.07), [0.034 * i for i in range(10)], 0.96, 0)


@gun(hz=200, lasts=0.19, weight=0.2, softer=0.33, duller=1500, walls=0)
def shot_camera(chance):
    """The mirror, the shutter, and the flash that whistles while it fills again."""
    flash = tone(0.4, glide(0.4, 1100, 3100))
    return mix((click(chance, 1250, 0.03), 1.0), (click(chance, 2300, 0.014), 0.9, 0.07), (fade(flash, 0.03, 0.3), 0.08, 0.08))


@gun(hz=160, lasts=0.14, weight=0.25, softer=0.64, walls=0)
def shot_spring(chance):
    """Boing."""
    seconds = 0.42
    wobble = [hz * (1 + 0.16 * math.sin(i * 2 * math.pi * 17 / 44100)) for i, hz in enumerate(glide(seconds, 210, 420, 520))]
    coil = mix((tone(seconds, wobble, "saw"), 0.5), (tone(seconds, [3.02 * hz for hz in wobble]), 0.4))
    return mix((lowpass(fade(coil, 0.001, 0.1), 3200), 1.0), (click(chance, 1900, 0.012), 0.7))


@gun(hz=120, lasts=0.16, weight=0.3, softer=1, walls=0)
def shot_glove(chance):
    """Leather on a chin, at the end of a spring that goes back."""
    smack = mix((burst(0.045, chance, 2100, 350), 1.0), (burst(0.02, chance, 4200, 1500), 0.6))
    coil = tone(0.35, vibrato(0.35, 165, 0.2, 23), "pulse")
    return mix((level(smack), 1.0), (level(fade(lowpass(coil, glide(0.35, 1500, 500)), 0.01)), 0.4, 0.03))


# Earthen things, glass, and what is in the kitchen.


@gun(hz=210, lasts=0.12, weight=0.2, softer=1, walls=0)
def shot_china(chance):
    """The good plates, all of them."""
    plates = mix(*[(ringing(chance, chance.uniform(1050, 1900), EARTHEN, 0.12), chance.uniform(0.5, 0.9), 0.26 * chance.random() ** 1.6) for _ in range(16)])
    return mix((ringing(chance, 1220, EARTHEN, 0.09), 0.9), (burst(0.03, chance, 5200, 1900), 0.7), (level(plates), 0.9))


@gun(hz=165, lasts=0.18, weight=0.36, softer=1, walls=0)
def shot_cinderpot(chance):
    """An iron pot says donk, and the coals in it crackle."""
    pot = ringing(chance, 345, ((1, 1.0), (1.52, 0.5), (2.44, 0.3)), 0.2)
    coals = mix(*[(click(chance, chance.uniform(2600, 4200), 0.006), chance.uniform(0.2, 0.6), 0.05 + 0.3 * chance.random()) for _ in range(16)])
    return mix((level(pot), 1.0), (burst(0.03, chance, 1900, 500), 0.6), (level(coals), 0.4))


@gun(hz=270, lasts=0.07, weight=0.4, softer=0.7, walls=0)
def shot_beans(chance):
    """One turn of the mill: crunch."""
    return row(chance, lambda i: burst(0.011, chance, chance.uniform(1300, 3300), 700, resonance=0.6), [0.0085 * i for i in range(14)], 0.9, 0.2)


@gun(hz=230, lasts=0.18, weight=0.36, softer=0.6, duller=1900, walls=0)
def shot_cork(chance):
    """Pop, and what foams after it."""
    pop = fade(tone(0.05, glide(0.05, 380, 1250)), 0.0008, 0.015)
    foam = mix(*[(fade(tone(0.012, chance.uniform(1100, 2900)), 0.001), chance.uniform(0.2, 0.7), 0.05 + 0.4 * chance.random()) for _ in range(70)])
    return mix((level(pop), 1.0), (click(chance, 1500, 0.012), 0.5), (level(foam), 0.55))


@gun(hz=140, lasts=0.15, weight=0.22, softer=0.64, walls=0)
def shot_splat(chance):
    """Something thick lands, and drips."""
    flat = lowpass(noise(0.2, chance.random()), glide(0.2, 2600, 240), 0.85)
    drips = [(fade(tone(0.05, glide(0.05, hz, 2 * hz)), 0.004), 0.6, at) for hz, at in ((260, 0.16), (340, 0.25), (230, 0.31))]
    return mix((level(fade(flat, 0.001, 0.02)), 1.0), *drips)


@gun(hz=190, lasts=0.12, weight=0.35, softer=0.42, walls=0)
def shot_bubbles(chance):
    """Glug after glug, each smaller and higher."""

    def bubble(i):
        hz = 330 * 1.22**i * chance.uniform(0.96, 1.04)
        return fade(tone(0.06, glide(0.06, hz, 1.9 * hz)), 0.002, 0.015)

    return row(chance, bubble, [0.048 * i for i in range(7)], 0.85, 0.05)


@gun(hz=120, lasts=0.16, weight=0.18, softer=0.8, walls=0)
def shot_spade(chance):
    """Steel goes into gravel, and a clod falls off."""
    cut = pulse(bandpass(noise(0.1, chance.random(), 6500), glide(0.1, 2700, 1300), 0.45), 90, 0.6)
    clods = rubble(chance, 12, 0.25, 300, 900)
    return mix((level(fade(cut, 0.001, 0.03)), 1.0), (ringing(chance, 1010, IRON, 0.16), 0.3), (level(clods), 0.7, 0.12))


@gun(hz=110, lasts=0.14, weight=0.34, softer=1, walls=0)
def shot_cloth(chance):
    """An umbrella opens: fwoomp, and its ribs catch."""
    cover = lowpass(noise(0.13, chance.random()), glide(0.13, 350, 1700, 500), 0.4)
    ribs = row(chance, lambda i: click(chance, 1900, 0.008), (0.085, 0.1, 0.118), 0.8, 0)
    return mix((level(fade(cover, 0.004, 0.03)), 1.0), (level(ribs), 0.6))


@gun(hz=95, lasts=0.15, weight=0.24, softer=0.8, duller=1500, walls=0)
def shot_shoe(chance):
    """A soft sole comes down, and squeaks on the floor."""
    squeak = tone(0.13, glide(0.13, 1050, 1650, 1400), "reed")
    return mix((level(burst(0.05, chance, 900, 250)), 1.0), (fade(pulse(squeak, 75, 0.6), 0.01, 0.05), 0.3, 0.06))


@gun(hz=260, lasts=0.13, weight=0.4, softer=0.75, duller=1900, walls=0)
def shot_longquill(chance):
    """A pen crosses something out: two strokes of its split nib."""

    def stroke(i):
        scratch = pulse(bandpass(noise(0.11, chance.random()), glide(0.11, (1700, 2600)[i], (2900, 1500)[i]), 0.75), 115, 0.9)
        return level(fade(scratch, 0.001, 0.06))

    return row(chance, stroke, (0, 0.13), 0.7, 0)


# Strings and toys.


@gun(hz=165, lasts=0.12, weight=0.18, softer=1, walls=0)
def shot_racket(chance):
    """Ponk on taut strings, and ponk on the court."""
    strings = ringing(chance, 505, ((1, 1.0), (1.59, 0.7), (2.14, 0.4)), 0.07)
    court = mix((ringing(chance, 300, ((1, 1.0), (1.9, 0.3)), 0.06), 1.0), (burst(0.02, chance, 1300, 400), 0.4))
    return mix((level(strings), 1.0), (level(court), 0.6, 0.21))


def strum(chance, names, spacing=0.022):
    return mix(*[(fade(string(0.5, note(name), chance.random()), 0.0005, 0.05), 0.8, i * spacing) for i, name in enumerate(names)])


@gun(hz=130, lasts=0.14, weight=0.22, softer=0.64, walls=0)
def shot_harp(chance):
    """A lute, strummed with the thumb."""
    return strum(chance, ("d4", "a4", "d5", "f#5"))


@gun(hz=210, lasts=0.13, weight=0.5, softer=0.33, walls=0)
def shot_arcade(chance):
    """Another life: four square notes."""
    return mix(*[(fade(tone(0.05, note(name), "square"), 0.0005, 0.04), 0.7, 0.042 * i) for i, name in enumerate(("c5", "g5", "c6", "e6", "g6"))])


@gun(hz=170, lasts=0.12, weight=0.18, softer=0.22, walls=0)
def shot_drill(chance):
    """It has found a head, and eats its way in."""
    seconds = 0.34
    motor = drive(tone(seconds, glide(seconds, 95, 260, 205), "saw"), 3)
    teeth = bandpass(noise(seconds, chance.random()), 1500, 0.2)
    return fade(mix((bandpass(motor, 1100, 0.3), 1.0), (pulse(teeth, 62, 1.0), 0.6)), 0.001, 0.25)


@gun(hz=190, lasts=0.15, weight=0.35, softer=0.38, walls=0)
def shot_fizz(chance):
    """A small rocket whistles up, and bursts into stars."""
    whistle = tone(0.24, glide(0.24, 900, 2700), "triangle")
    stars = mix(*[(burst(0.01, chance, 5200, 1800), chance.uniform(0.3, 0.9), 0.27 + 0.16 * chance.random()) for _ in range(16)])
    return mix((burst(0.05, chance, 3200, 700), 1.0), (fade(whistle, 0.002, 0.2), 0.8), (level(stars), 0.8))


@gun(hz=220, lasts=0.18, weight=0.2, softer=0.6, duller=1500, walls=0)
def shot_adder(chance):
    """It is good at sums: a key is pressed, and a snake's tail rattles the result."""
    keys = mix((click(chance, 1650, 0.014), 1.0), (ringing(chance, 610, WOOD, 0.03), 0.5))
    rattle = pulse(bandpass(noise(0.3, chance.random()), 1900, 0.6), 43, 1.0)
    return mix((level(keys), 1.0), (level(fade(rattle, 0.02, 0.2)), 0.7, 0.02))


@effect(loud=-17.5, hard=MILD_GUN)
def cricket_string(chance):
    """A single one, which the game tunes to his three notes: others would be out of tune."""
    return strum(chance, ("c#5",))


@gun(hz=210, lasts=0.12, weight=0.3, softer=0.35)
def shot_tongs(chance):
    """They snap shut, and a lump falls into the cup."""
    snap = mix((ringing(chance, 2450, ((1, 0.9), (1.52, 0.4)), 0.06), 1.0), (click(chance, 3300, 0.012), 0.8), (click(chance, 2600, 0.012), 0.7, 0.016))
    cup = ringing(chance, 1560, ((1, 1.0), (2.7, 0.45), (4.1, 0.2)), 0.22)
    return mix((level(snap), 1.0), (level(cup), 0.7, 0.07), (burst(0.03, chance, 2400, 700), 0.4, 0.07))


@gun(hz=150, lasts=0.15, weight=0.35, softer=0.35, walls=0)
def shot_ladle(chance):
    """It strikes the rim of a full pot: bong, and a gulp of soup."""
    pot = ringing(chance, 470, ((1, 1.0), (2.32, 0.6), (3.9, 0.35)), 0.3)
    hz = chance.uniform(240, 300)
    gulp = fade(tone(0.11, glide(0.11, hz, 0.7 * hz, 2.2 * hz)), 0.004, 0.05)
    return mix((level(pot), 1.0), (burst(0.03, chance, 3000, 900), 0.7), (level(gulp), 0.7, 0.09))


@gun(hz=170, lasts=0.13, weight=0.35, softer=0.35)
def shot_spyglass(chance):
    """One tube of brass runs out of the other, and stops."""
    slide = level(fade(bandpass(noise(0.09, chance.random()), glide(0.09, 900, 3000), 0.55), 0.001, 0.06))
    stop = mix((ringing(chance, 880, ((1, 0.8), (1.5, 0.5), (2.76, 0.4)), 0.16), 1.0), (click(chance, 1900, 0.02), 0.8))
    return mix((burst(0.03, chance, 3400, 800), 0.8), (slide, 0.7, 0.01), (level(stop), 0.9, 0.085))


@gun(hz=240, lasts=0.11, weight=0.35, softer=0.35)
def shot_sparklers(chance):
    """It spits, and its sparks crackle on."""
    sparks = [(click(chance, chance.uniform(1700, 5200), 0.012), chance.uniform(0.4, 1), 0.2 * chance.random() ** 1.5) for _ in range(20)]
    hiss = fade(highpass(noise(0.2, chance.random()), 2600), 0.001, 0.03)
    return mix((burst(0.05, chance, 5200, 900), 1.0), (level(mix(*sparks)), 0.9), (level(hiss), 0.3))


@gun(hz=200, lasts=0.12, weight=0.35, softer=0.4, walls=0)
def shot_orrery(chance):
    """Its wheels turn on by three teeth, and a planet rings."""
    teeth = [(click(chance, hz, 0.014), 0.9, 0.026 * i) for i, hz in enumerate((1500, 1750, 2100))]
    planet = ringing(chance, note("a5"), ((1, 1.0), (1.5, 0.3), (2.74, 0.25)), 0.3)
    return mix(*teeth, (burst(0.025, chance, 2600, 700), 0.6), (level(planet), 0.8, 0.055))
