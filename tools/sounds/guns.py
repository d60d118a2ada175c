"""Guns that are really something else: one hears the thing itself, and what it does. Below each lies a kick, as heavy as the thing,
so that the shot is felt when it is fired. What is heard later is softer, or one would miss the next shot. All are equally loud."""
import math

import effects
from effects import MILD_GUN, burst, click, creak, died_away, effect, push, rough, rubble, shards, splash, step_slime, voice, whoosh
from synth import RATE, bandpass, crush, drive, fade, faster, glide, highpass, length, level, lowpass, mix, noise, note, pulse, room, string, tone, vibrato
from tells import rung

def kick(chance, weight):
    """How it jumps in the hand."""
    return mix(
        (rough(chance, 0.17 * weight**0.5, 400 / weight, 120 / weight**0.5, 0.4), 0.8),
        (push(0.15 * weight**0.5), 0.35 * weight**0.5),
        (burst(0.06 * weight, chance, 2800 / weight, 500 / weight, resonance=0.2), 0.4),
    )


def gun(weight=1.0, own=1.0):
    """With own, how strong the thing is beside its kick."""

    def register(function):
        def make(chance):
            whole = mix((level(kick(chance, weight)), 0.6), (level(function(chance)), own, 0.004))
            return died_away(room(whole, 0.9, 0.25, 0.3), 0.16, muffled=2300)

        make.__name__, make.__doc__ = f"shot_{function.__name__}", function.__doc__
        effect(variants=6, loud=-17.5, hard=MILD_GUN)(make)
        return function

    return register


def near(chance, hz):
    """Struck again, a thing is hardly another one."""
    return hz * chance.uniform(0.97, 1.03)


def one_after_the_other(sounds, pauses, softer):
    """Each so many decibels softer than the one before."""
    parts, at = [], 0.0
    for i, sound in enumerate(sounds):
        parts.append((level(sound), 10 ** (-softer * i / 20), at))
        at += pauses[i % len(pauses)]
    return mix(*parts)


# Of wood.


@gun(1.4)
def bowling(chance):
    """A ball, and the pins that it throws over."""
    pins = [(rung(near(chance, hz), 0.09, (1, 1.0), (2.41, 0.5)), 0.42 * 0.85**i, 0.05 + 0.034 * i * chance.uniform(0.9, 1.1)) for i, hz in enumerate((880, 1040, 790, 1160, 930))]
    return mix((rung(near(chance, 190), 0.12, (1, 1.0), (1.8, 0.6)), 1.0), *pins)


@gun(0.9)
def clog(chance):
    """Clip, clop."""
    return one_after_the_other([rung(near(chance, hz), 0.08, (1, 1.0), (1.72, 0.7), (2.9, 0.3)) for hz in (690, 520)], (0.085,), 7)


@gun(0.7)
def snap(chance):
    """A mousetrap: the bar comes down, and its spring sings."""
    spring = fade(tone(0.2, vibrato(0.2, near(chance, 310), 0.12, 46), "saw"), 0.001)
    return mix((click(chance, 2400, 0.02), 1.0), (rung(1250 * chance.uniform(0.78, 1.28), 0.035, (1, 1.0), (1.6, chance.uniform(0.3, 0.9))), 0.9), (level(lowpass(spring, 2400)), chance.uniform(0.2, 0.36), 0.012))


@gun(0.6, 1.6)
def racket(chance):
    """Forty strings at once, and the frame, wherever it is hit."""
    hz = 470 * chance.uniform(0.8, 1.25)
    bed = rung(hz, 0.06, (1, chance.uniform(0.5, 1)), (2.0, chance.uniform(0.1, 1)), (3.1, chance.uniform(0.1, 0.9)))
    frame = level(click(chance, chance.uniform(900, 3400), 0.025))
    return mix((bed, 0.8), (frame, 0.7), (fade(string(0.16, chance.choice((1.5, 2, 3)) * hz, chance.random()), 0.001), chance.uniform(0.2, 0.7)))


@gun(1.1)
def letterpress(chance):
    """A lever, the type, and the sheet that comes out."""
    stroke = mix((level(click(chance, 1050, 0.03)), 1.0), (rung(near(chance, 360), 0.06, (1, 1.0), (2.76, 0.5)), 0.7))
    sheet = fade(bandpass(noise(0.12, chance.random(), 6000), glide(0.12, 1100, 1900), 0.3), 0.02)
    return mix((stroke, 1.0), (stroke, 0.4, 0.07), (level(sheet), 0.16, 0.1))


# Of metal.


@gun(1.5)
def anvil(chance):
    """A smith's blow, which rings."""
    return mix((rung(near(chance, 620), 0.42, (1, 0.8), (1.51, 0.7), (2.67, 0.6), (4.1, 0.3)), 1.0), (click(chance, 3000, 0.015), 0.7))


@gun(0.8)
def bells(chance):
    """One in each hand."""
    hand = [rung(near(chance, note(name)), 0.3, (1, 1.0), (2.0, 0.7), (3.0, 0.5), (4.2, 0.25)) for name in ("b5", "g5")]
    return one_after_the_other(hand, (0.06,), 6)


@gun(1.6)
def gong(chance):
    """It takes a moment until all of it has heard of the blow."""
    hz = near(chance, 104)
    skin = mix(*[(fade(tone(0.75 / ratio**0.3, hz * ratio), 0.002 + 0.004 * ratio), gain) for ratio, gain in ((1, 0.9), (1.48, 0.7), (2.09, 0.7), (2.91, 0.5), (4.2, 0.35), (5.7, 0.2))])
    return mix((level(skin), 0.8), (rough(chance, 0.08, 420, 210), 0.9))


@gun(0.7)
def chime(chance):
    """Tubes of brass that hang in the wind: one is struck, and touches the next."""
    hz = near(chance, note("e6"))
    return one_after_the_other([rung(hz * step, 0.26, (1, 1.0), (2.76, 0.5)) for step in (1, 1.335, 1.122)], (0.055,), 7)


@gun(0.6)
def key(chance):
    """A lock snaps, and the others on the ring swing against it."""
    swings = [(rung(chance.uniform(1800, 2500), 0.05, (1, 1.0), (1.43, 0.7)), 0.33 * 0.7**i, 0.04 + 0.034 * i) for i in range(4)]
    return mix((click(chance, 1250, 0.03), 1.0), (rung(near(chance, 830), 0.05, (1, 1.0), (1.9, 0.6)), 0.6), *swings)


@gun(0.7)
def coins(chance):
    """A fistful, of which the first ones hit."""
    return one_after_the_other([effects.coin(chance) for _ in range(4)], (0.03, 0.045), 4)


@gun(1.2)
def spade(chance):
    """Into the ground, which crumbles off it."""
    blade = rung(near(chance, 1450), 0.12, (1, 0.8), (1.37, 0.6), (2.2, 0.3))
    return mix((blade, 0.6), (burst(0.07, chance, 3200, 500, resonance=0.4), 1.0), (level(rubble(chance, 18, 0.3, 350, 1100)), 0.3, 0.05))


@gun(0.9)
def drill(chance):
    """The one that nobody wants to hear at night."""
    pitch = [near(chance, 1) * hz for hz in glide(0.26, 520, 760, 430)]
    motor = pulse(tone(0.26, pitch, "square"), 88, 0.6)
    return mix((level(lowpass(fade(motor, 0.001, 0.05), 3000)), 0.8), (level(click(chance, 1500, 0.03)), 0.9))


# Clockworks.


@gun(0.6)
def timer(chance):
    """The egg is ready: its clapper runs."""
    hz = near(chance, 1900)
    beats = [rung(hz * (1, 1.06)[i % 2], 0.07, (1, 1.0), (2.4, 0.4)) for i in range(8)]
    return one_after_the_other(beats, (0.031,), 3.5)


@gun(0.6)
def watch(chance):
    """Wound up by its crown, tooth by tooth."""
    teeth = [mix((click(chance, near(chance, 1700 + 160 * i), 0.008), 1.0), (rung(near(chance, 880), 0.02, (1, 1.0), (2.7, 0.6)), 0.7)) for i in range(7)]
    return one_after_the_other(teeth, (0.019, 0.019, 0.019, 0.05), 2.5)


@gun(0.8)
def cuckoo(chance):
    """He comes out, and says his name."""
    pitch = chance.uniform(0.98, 1.02)
    calls = [fade(mix((tone(seconds, hz * pitch, "triangle"), 1.0), (bandpass(noise(seconds, chance.random()), hz * pitch, 0.85), 0.5)), 0.004, 0.03) for hz, seconds in ((784, 0.09), (622, 0.16))]
    return mix((rung(490, 0.03, (1, 1.0), (2.3, 0.6)), 0.6), (one_after_the_other(calls, (0.11,), 8), 1.0))


@gun(0.9)
def camera(chance):
    """A curtain falls, the bulb bursts, and something inside loads again with a whistle."""
    whistle = fade(tone(0.3, glide(0.3, 900, 2400), "triangle"), 0.06)
    return mix((click(chance, 900, 0.02), 0.8), (burst(0.05, chance, 5000, 1200), 1.0), (click(chance, 1500, 0.02), 0.5, 0.045), (whistle, 0.14, 0.05))


@gun(1.0)
def spring(chance):
    """It jumps out of its box, and wobbles."""
    wobble = [220 * (1 + 0.5 * math.exp(-7 * i / RATE) * math.sin(2 * math.pi * 21 * i / RATE)) for i in range(length(0.42))]
    coil = lowpass(tone(0.42, [near(chance, 1) * hz for hz in wobble], "saw"), 1900, 0.3)
    return mix((level(fade(coil, 0.001)), 1.0), (click(chance, 1900, 0.02), 0.6))


@gun(1.1)
def glove(chance):
    """A fist on a spring."""
    reach = fade(tone(0.13, glide(0.13, 160, 620), "pulse"), 0.002, 0.02)
    leather = mix((burst(0.05, chance, 1900, 400, resonance=0.3), 1.0), (rough(chance, 0.08, 240, 120), 0.9))
    return mix((level(leather), 1.0), (level(lowpass(reach, 1800)), 0.4, 0.02))


# Small hard things.


@gun(0.6)
def beans(chance):
    """A turn of the mill."""
    crank = fade(creak(chance, 0.2, 60, 110, near(chance, 1500)), 0.001, 0.05)
    return mix((crank, 0.8), (level(rubble(chance, 14, 0.12, 800, 2100)), 0.6), (rung(near(chance, 1080), 0.03, (1, 1.0)), 0.5))


@gun(0.8)
def dicebox(chance):
    """Three dice on a table."""
    hops, pause, parts = 9, 0.05, []
    at = 0.0
    for hop in range(hops):
        parts.append((rung(near(chance, (1350, 1620, 1120)[hop % 3]), 0.028, (1, 1.0), (1.58, 0.6)), 0.78**hop, at))
        at, pause = at + pause * chance.uniform(0.6, 1.2), pause * 0.8
    return mix(*parts)


@gun(0.8)
def memento(chance):
    """A skull chatters."""
    teeth = [mix((rung(near(chance, 760), 0.025, (1, 1.0), (1.31, 0.8), (2.9, 0.5)), 1.0), (click(chance, 1900, 0.008), 0.5)) for _ in range(5)]
    return one_after_the_other(teeth, (0.042,), 3.5)


@gun(0.7)
def china(chance):
    """The good cup."""
    cup = rung(near(chance, 1750), 0.09, (1, 1.0), (1.66, 0.6), (2.5, 0.4))
    return mix((cup, 0.8), (burst(0.035, chance, 5500, 1800), 0.9), (level(shards(chance, 16, 0.2, 1300, 2800)), 0.36, 0.02))


@gun(0.5)
def card(chance):
    """It snaps off a thumb, and turns as it flies."""
    hz = near(chance, 1500)
    turns = [burst(0.014, chance, 1.5 * hz * 0.94**i, 700) for i in range(8)]
    return mix((click(chance, hz, 0.025), 1.0), (one_after_the_other(turns, (0.021,), 1.5), 0.3, 0.02))


# Soft things, and what is in bottles.


@gun(1.3)
def shoe(chance):
    """A pillow, after which feathers fly."""
    flump = lowpass(burst(0.16, chance, 1000, 200), 700)
    return mix((level(flump), 1.0), (rough(chance, 0.09, 230, 110), 0.7), (level(whoosh(0.25, chance, 350, 800, 0.1)), 0.12, 0.03))


@gun(1.0)
def cloth(chance):
    """An umbrella: its ribs run up, and it stands full of wind."""
    ribs = [(click(chance, 1100 + 130 * i, 0.01), 0.6 - 0.05 * i, 0.013 * i) for i in range(6)]
    sail = pulse(burst(0.22, chance, 1300, 350, resonance=0.3), 33, 0.6)
    return mix((burst(0.05, chance, 2400, 500), 1.0), *ribs, (level(sail), 0.4, 0.04))


@gun(0.8)
def cork(chance):
    """Then it foams."""
    foam = highpass(lowpass(noise(0.3, chance.random(), 9000), 4200), 1500)
    return mix((level(effects.cork(chance)), 1.0), (level(fade(foam, 0.03)), 0.13, 0.03))


@gun(0.8)
def bubbles(chance):
    """The first one bursts, and the others follow it up."""

    def bubble(hz, seconds):
        return fade(tone(seconds, glide(seconds, hz, 1.9 * hz)), 0.004, 0.3 * seconds)

    rising = [bubble(near(chance, 380 * 1.17**i), 0.055) for i in range(6)]
    return mix((click(chance, 1600, 0.012), 0.8), (one_after_the_other(rising, (0.034, 0.05), 3.5), 1.0))


@gun(0.9)
def kettle(chance):
    """It whistles, and spits."""
    whistle = mix((tone(0.2, glide(0.2, 1500, 1720, 1650), "triangle"), 1.0), (tone(0.2, glide(0.2, 1530, 1760, 1690)), 0.8))
    return mix((level(fade(whistle, 0.006, 0.03)), 0.6), (burst(0.06, chance, 3600, 900), 0.8), (level(lowpass(splash(chance), 1800)), 0.2, 0.04))


@gun(1.3)
def cinderpot(chance):
    """Somebody knocks on a pot, in which there are embers."""
    pot = rung(near(chance, 225), 0.16, (1, 1.0), (2.32, 0.8), (4.25, 0.3))
    embers = [(click(chance, chance.uniform(1300, 2600), 0.012), 0.3 * chance.uniform(0.4, 1), 0.05 + 0.2 * chance.random()) for _ in range(9)]
    return mix((pot, 1.0), *embers)


@gun(1.0)
def splat(chance):
    return mix((level(step_slime(chance)), 1.0), (burst(0.06, chance, 1500, 350, resonance=0.6), 0.8), (level(faster(step_slime(chance), -5)), 0.3, 0.09))


@gun(2.0, 0.8)
def ram(chance):
    """An old cannon, which rolls back."""
    wheels = creak(chance, 0.3, 40, 24, 420)
    return mix((rough(chance, 0.3, 190, 55), 1.0), (burst(0.16, chance, 1600, 150), 0.9), (wheels, 0.13, 0.1))


# Animals.


@gun(0.7)
def adder(chance):
    """It strikes, and its tail rattles."""
    rattle = pulse(bandpass(noise(0.24, chance.random()), near(chance, 1900), 0.6), 52, 0.95)
    return mix((burst(0.04, chance, 4200, 1200), 1.0), (level(fade(rattle, 0.002, 0.02)), 0.5, 0.012))


@gun(0.7, 1.2)
def buzz(chance):
    """A hive that has been kicked."""
    bees = mix(*[(tone(0.32, vibrato(0.32, chance.uniform(205, 265), 0.05, chance.uniform(8, 16)), "saw"), 1.0) for _ in range(6)])
    return mix((level(fade(bandpass(bees, 900, 0.3), 0.001, 0.03)), 1.0), (rough(chance, 0.05, 700, 350), 0.7))


@gun(0.7, 1.2)
def cat(chance):
    """On whose tail one has stepped."""
    pitch = [near(chance, 1) * hz for hz in glide(0.3, 560, 1020, 700)]
    throat = tone(0.3, pitch, "saw")
    cry = mix((level(bandpass(throat, glide(0.3, 900, 1700, 1000), 0.7)), 1.0), (level(bandpass(throat, 2600, 0.6)), 0.25))
    return mix((fade(cry, 0.001, 0.03), 1.0), (burst(0.04, chance, 3800, 1200), 0.5))


@gun(0.8)
def eggs(chance):
    """A hen, who is proud of it."""
    calls = [voice(chance, near(chance, hz), 900, 1900, seconds) for hz, seconds in ((390, 0.05), (420, 0.05), (620, 0.14))]
    return mix((click(chance, 1900, 0.012), 0.6), (one_after_the_other(calls, (0.07,), 5), 1.0))


@gun(0.9, 1.2)
def frog(chance):
    """Once is enough."""
    croak = glide(0.19, 42, 74)
    phase, skin = 0.0, []
    for at, hz in enumerate(croak):
        phase = (phase + hz / RATE) % 1
        skin.append(math.exp(-6 * phase))
    throat = [value * gain for value, gain in zip(tone(0.19, near(chance, 310), "saw"), skin)]
    return fade(mix((level(bandpass(throat, 620, 0.8)), 1.0), (level(bandpass(throat, 1350, 0.8)), 0.6)), 0.001, 0.04)


@gun(0.8, 1.1)
def ghost(chance):
    """Boo."""
    pitch = [near(chance, 1) * hz for hz in vibrato(0.34, 290, 0.06, 9)]
    breath = bandpass(noise(0.34, chance.random()), [2 * hz for hz in pitch], 0.88)
    return mix((level(fade(tone(0.34, pitch, "triangle"), 0.003, 0.04)), 0.9), (level(fade(breath, 0.005, 0.03)), 0.6))


@gun(0.8, 1.1)
def word(chance):
    """Three, and none of them kind."""
    vowels = chance.sample(((650, 1100), (320, 2100), (480, 900), (550, 1800)), 3)
    said = [voice(chance, 165 * chance.uniform(0.85, 1.2), *vowel, 0.055) for vowel in vowels]
    return one_after_the_other(said, (0.066,), 5)


# Those who play.


def blown_note(chance, seconds, pitch, bright, shape="saw"):
    """Lips first, and then the brass opens."""
    horn = lowpass(tone(seconds, [near(chance, 1) * hz for hz in pitch], shape), glide(seconds, 0.5 * bright, bright, 0.4 * bright), 0.3)
    return level(fade(horn, 0.004, 0.25 * seconds))


@gun(0.8, 1.2)
def bugle(chance):
    """The first two notes of an attack."""
    return one_after_the_other([blown_note(chance, seconds, glide(seconds, hz, hz), 4200, "reed") for hz, seconds in ((466, 0.07), (622, 0.17))], (0.06,), 6)


@gun(1.3, 1.2)
def trombone(chance):
    """Its slide goes out."""
    return blown_note(chance, 0.3, glide(0.3, 156, 150, 98), 1900)


@gun(0.9, 1.2)
def accordion(chance):
    """Both hands, and a push of the bellows."""
    reeds = mix(*[(tone(0.26, near(chance, hz), "reed"), 1.0) for hz in (294, 296.5, 370, 440, 444)])
    return mix((level(fade(lowpass(reeds, 3600), 0.003, 0.05)), 1.0), (whoosh(0.12, chance, 500, 1300, 0.1), 0.3))


@gun(1.0, 1.2)
def megaphone(chance):
    """Hey!"""
    shout = voice(chance, near(chance, 215), 780, 1750, 0.2)
    horn = bandpass(drive(level(shout), 7), 1500, 0.25)
    return mix((level(fade(horn, 0.002, 0.04)), 1.0), (fade(tone(0.3, near(chance, 2350)), 0.08), 0.06, 0.05))


@gun(0.6)
def harp(chance):
    """Three strings of a chord, by one finger."""
    strings = [fade(string(0.45, note(name), chance.random(), 0.993), 0.001) for name in ("c#5", "g#5", "c#6")]
    return one_after_the_other(strings, (0.045,), 6)


@gun(0.7)
def longquill(chance):
    """A nib scratches two words."""
    strokes = [fade(pulse(bandpass(noise(0.06, chance.random(), 5200), glide(0.06, *way), 0.5), 140, 0.7), 0.002, 0.01) for way in ((1500, 2300), (2100, 1300), (1400, 2100))]
    return one_after_the_other(strokes, (0.062,), 6)


# Fire and current.


@gun(0.9)
def fizz(chance):
    """A catherine wheel, which goes round and spits."""
    whistle = pulse(tone(0.3, glide(0.3, 950, 1500, 1200), "triangle"), 27, 0.9)
    sparks = [(click(chance, chance.uniform(1500, 3200), 0.01), 0.35 * (1 - at), at * 0.28) for at in (chance.random() for _ in range(14))]
    return mix((burst(0.06, chance, 4000, 900), 1.0), (level(fade(whistle, 0.002, 0.02)), 0.5), *sparks)


@gun(0.8)
def zap(chance):
    """Somebody has touched an eel: it crackles fifty times a second."""
    arc = pulse(drive(mix((tone(0.2, near(chance, 100), "saw"), 0.8), (noise(0.2, chance.random(), 2600), 0.6)), 3), 50, 0.95)
    return mix((level(fade(highpass(lowpass(arc, 4200), 300), 0.001, 0.03)), 1.0), (click(chance, 2600, 0.015), 0.6))


@gun(0.6)
def arcade(chance):
    """Four bits, and one life less."""
    steps = [hz for pitch in (1320, 990, 1180, 880, 740, 590, 440) for hz in [near(chance, pitch)] * length(0.022)]
    return fade(crush(tone(0.15, steps, "square"), 4, 11000), 0.0008, 0.02)


@effect(loud=-17.5, hard=MILD_GUN)
def cricket_string(chance):
    """A single one, which the game tunes to his three notes: others would be out of tune."""
    return room(mix((fade(string(0.7, note("c#5"), 1, 0.997), 0.001), 1.0), (click(chance, 1500, 0.01), 0.3)), 0.9, 0.25, 0.3)
