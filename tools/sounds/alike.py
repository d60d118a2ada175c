#!/usr/bin/env python3
"""tools/sounds/alike.py [EFFECT...]: by how much the recordings of an effect differ from each other, all or those named.

Two recordings differ by so many decibels as the thirds of octaves in their spectra do in the middle, however loud each
is. A thing that is struck again differs by LEAST or more. Fails when the recordings of an effect are on average more alike;
single pairs may be."""
import cmath
import concurrent.futures
import itertools
import math
import pathlib
import sys

import loudness

SOUNDS = pathlib.Path(__file__).parents[2] / "content" / "SFX.bnk" / "Sounds"
LEAST, AIM = 2.5, 3.4  # dB; packing and loudness take a little away
DEEPEST = 30  # dB below the strongest band, where nobody hears a difference
BANDS = [100 * 2 ** (i / 3) for i in range(21)]  # Hz
LONGEST = 1 << 15  # samples; what comes later is a tail

# Where a thing is hit decides which of its tones ring. Of these octaves each recording has some stronger and some weaker,
# and any two of them differ in four.
OCTAVES = [140 * 2**i for i in range(7)]
STRONGEST = 12  # dB
# Those come last that weaken neighbouring octaves: without all high ones a shot is muffled, without the middle ones hollow.
PLACES = (0, 1, 2, 3, 5, 7, 6, 4)


def transformed(values):
    """The spectrum of so many values as a power of two."""
    if len(values) == 1:
        return values
    even, odd = transformed(values[::2]), transformed(values[1::2])
    turn = cmath.exp(-2j * math.pi / len(values))
    turned, factor = [], 1
    for value in odd:
        turned.append(value * factor)
        factor *= turn
    return [a + b for a, b in zip(even, turned)] + [a - b for a, b in zip(even, turned)]


def spectrum(sound, rate):
    """How loud each band is (dB)."""
    size = min(LONGEST, 1 << max(12, (len(sound) - 1).bit_length()))
    powers = [abs(value) ** 2 for value in transformed((sound + [0.0] * size)[:size])[: size // 2]]
    edges = [round(hz * 2 ** (-1 / 6) * size / rate) for hz in (*BANDS, BANDS[-1] * 2 ** (1 / 3))]
    return [10 * math.log10(sum(powers[a : max(b, a + 1)]) + 1e-9) for a, b in zip(edges, edges[1:])]


def difference(one, other):
    loudest = max(one + other)
    apart = [a - b for a, b in zip(one, other) if max(a, b) > loudest - DEEPEST]
    middle = sum(apart) / len(apart)
    return sum(abs(value - middle) for value in apart) / len(apart)


def spread(spectra):
    pairs = [difference(one, other) for one, other in itertools.combinations(spectra, 2)]
    return sum(pairs) / len(pairs)


# Setting them apart.


def is_stronger(recording, octave):
    return bin(PLACES[recording % len(PLACES)] & (octave + 1)).count("1") % 2 == 0


def bell(hz, gain, rate):
    """A filter that raises an octave: (b0, b1, b2, a1, a2)."""
    turn, amplitude = 2 * math.pi * hz / rate, 10 ** (gain / 40)
    width = math.sin(turn) / 1.6
    a0 = 1 + width / amplitude
    middle = -2 * math.cos(turn) / a0
    return (1 + width * amplitude) / a0, middle, (1 - width * amplitude) / a0, middle, (1 - width / amplitude) / a0


def gain_at(filters, hz, rate):
    z = cmath.exp(-2j * math.pi * hz / rate)
    return sum(20 * math.log10(abs((b0 + b1 * z + b2 * z * z) / (1 + a1 * z + a2 * z * z))) for b0, b1, b2, a1, a2 in filters)


def filtered(sound, filters):
    for b0, b1, b2, a1, a2 in filters:
        result, s1, s2 = [], 0.0, 0.0
        for value in sound:
            out = b0 * value + s1
            s1 = b1 * value - a1 * out + s2
            s2 = b2 * value - a2 * out
            result.append(out)
        sound = result
    return sound


def struck_at(recording, gain, rate):
    return [bell(hz, gain if is_stronger(recording, octave) else -gain, rate) for octave, hz in enumerate(OCTAVES)]


def set_apart(sounds, rate):
    """The same recordings, each struck at another place if they are too much alike, and only as far as it takes."""
    spectra = [spectrum(sound, rate) for sound in sounds]
    for step in range(2 * STRONGEST + 1):
        places = [struck_at(recording, step / 2, rate) for recording in range(len(sounds))]
        changed = [
            [level + gain_at(filters, hz, rate) for level, hz in zip(levels, BANDS)]
            for levels, filters in zip(spectra, places)
        ]
        if spread(changed) >= AIM:
            break
    return [filtered(sound, filters) for sound, filters in zip(sounds, places)] if step else sounds


# What is in the game.


def measure(name):
    paths = sorted(path for path in SOUNDS.glob(f"{name}_*.ogg") if path.stem[len(name) + 1 :].isdigit())
    recordings = [loudness.read(path) for path in paths]
    return spread([spectrum(channels[0], rate) for channels, rate in recordings])


def check(names):
    """The number of effects whose recordings are too much alike."""
    wrong = 0
    with concurrent.futures.ProcessPoolExecutor() as pool:
        for name, apart in zip(names, pool.map(measure, names)):
            if apart < LEAST:
                wrong += 1
                print(f"{apart:6.1f} dB between the recordings of {name}")
    return wrong


def main():
    import effects
    import beams, blows, foes, gun_things, gun_voices, moments, reloads, roars, tells  # noqa: they add theirs

    several = [name for name, (_, variants, *_) in effects.EFFECTS.items() if variants > 1]
    names = sys.argv[1:] or several
    sys.exit(check(names) != 0)


if __name__ == "__main__":
    main()
