"""Building blocks of sounds. A sound is a list of numbers from -1 to 1, RATE of them a second."""
import functools
import math
import random

import alike
import loudness

RATE = 44100
TABLE_SIZE = 2048


def length(seconds):
    return max(1, round(seconds * RATE))


# Sources. A pitch is a number of Hz, or one for every sample: glide().


def glide(seconds, *values):
    """Goes through the values in equal times, by equal ratios."""
    samples = length(seconds)
    result = []
    for part, (start, end) in enumerate(zip(values, values[1:])):
        begin, stop = (samples * p // (len(values) - 1) for p in (part, part + 1))
        ratio = (end / start) ** (1 / max(1, stop - begin))
        value = start
        for _ in range(stop - begin):
            result.append(value)
            value *= ratio
    return result


def vibrato(seconds, hz, depth, speed):
    step = 2 * math.pi * speed / RATE
    return [hz * (1 + depth * math.sin(i * step)) for i in range(length(seconds))]


PARTIALS = {
    "sine": lambda n: n == 1,
    "triangle": lambda n: n % 2 and (-1) ** (n // 2) / n**2,
    "square": lambda n: n % 2 / n,
    "pulse": lambda n: math.sin(math.pi * n / 4) / n,
    "saw": lambda n: 1 / n,
    "organ": lambda n: {1: 1, 2: 0.7, 3: 0.4, 4: 0.35, 6: 0.2, 8: 0.15}.get(n, 0),
    "reed": lambda n: {1: 0.8, 2: 1, 3: 0.7, 4: 0.5, 5: 0.45, 6: 0.2, 7: 0.15, 9: 0.1}.get(n, 0),
}


@functools.cache
def wave_table(shape, partials):
    table = [0.0] * TABLE_SIZE
    for n in range(1, partials + 1):
        weight = PARTIALS[shape](n)
        if weight:
            step = 2 * math.pi * n / TABLE_SIZE
            table = [value + weight * math.sin(i * step) for i, value in enumerate(table)]
    peak = max(map(abs, table))
    return [value / peak for value in table]


def tone(seconds, hz, shape="sine"):
    """No partial is above half the rate, at the highest pitch on the way."""
    highest = max(hz) if isinstance(hz, list) else hz
    partials = min(64, max(1, int(RATE / 2 / highest)))
    if partials > 8:
        partials = partials // 8 * 8  # so that neighbouring notes share their tables
    table = wave_table(shape, partials)
    if not isinstance(hz, list):
        step = hz * TABLE_SIZE / RATE
        return [table[int(i * step) % TABLE_SIZE] for i in range(length(seconds))]
    result, phase, scale = [], 0.0, TABLE_SIZE / RATE
    for value in hz:
        result.append(table[int(phase) % TABLE_SIZE])
        phase += value * scale
    return result


def modulated(seconds, hz, ratio, depth, decay):
    """One sine bends another: bells, chimes and metal."""
    step = 2 * math.pi * hz / RATE
    fall = math.exp(-1 / (decay * RATE))
    result, amount = [], depth
    for i in range(length(seconds)):
        result.append(math.sin(i * step + amount * math.sin(i * step * ratio)))
        amount *= fall
    return result


def noise(seconds, seed=0, hz=None):
    """White, or with a new value only hz times a second, which sounds like old machines."""
    chance = random.Random(seed)
    if hz is None:
        return [chance.uniform(-1, 1) for _ in range(length(seconds))]
    pitches = hz if isinstance(hz, list) else [hz] * length(seconds)
    result, phase, value = [], 1.0, 0.0
    for pitch in pitches:
        if phase >= 1:
            value, phase = chance.uniform(-1, 1), phase % 1
        result.append(value)
        phase += pitch / RATE
    return result


def string(seconds, hz, seed=0, damping=0.996, softness=0.5):
    """A plucked string: a burst that runs round and loses its edge."""
    chance = random.Random(seed)
    period = RATE / hz - softness
    size = int(period)
    fraction = period - size
    line = lowpass([chance.uniform(-1, 1) for _ in range(size + 1)], min(6000, hz * 12))
    middle = sum(line) / len(line)
    line = [value - middle for value in line]
    result, last = [], 0.0
    at, total = 0, len(line)
    for _ in range(length(seconds)):
        following = line[(at + 1) % total]
        value = line[at] * fraction + following * (1 - fraction)
        result.append(value)
        line[at] = damping * (softness * last + (1 - softness) * value)
        last = value
        at = (at + 1) % total
    return result


# Shapes in time.


def fade(sound, attack=0.002, hold=0.0, decay=None):
    """Rises, holds, and dies away to a thousandth until its end or within decay seconds."""
    size = len(sound)
    rise, level = length(attack), length(hold) if hold else 0
    fall = size - rise - level if decay is None else length(decay)
    factor = 0.001 ** (1 / max(1, fall))
    result = [value * i / rise for i, value in enumerate(sound[:rise])] + sound[rise : rise + level]
    gain = 1.0
    for value in sound[rise + level :]:
        result.append(value * gain)
        gain *= factor
    return soft_end(result)


def soft_end(sound, seconds=0.004):
    """So that the last value is zero."""
    size = min(len(sound), length(seconds))
    return sound[:-size] + [value * (size - 1 - i) / size for i, value in enumerate(sound[-size:])]


def soft_start(sound, seconds=0.0003):
    """So that it strikes at once, and yet doesn't click."""
    size = min(len(sound), length(seconds))
    return [value * i / size for i, value in enumerate(sound[:size])] + sound[size:]


def pulse(sound, hz, depth=1.0):
    step = 2 * math.pi * hz / RATE
    return [value * (1 - depth * (0.5 - 0.5 * math.cos(i * step))) for i, value in enumerate(sound)]


def reverse(sound):
    return sound[::-1]


# Colour.


def lowpass(sound, hz, resonance=0.0, kind="low"):
    """Two poles; hz may differ for every sample. The other kinds are "band" and "high"."""
    varies = isinstance(hz, list)
    damping = 2 - 1.9 * resonance
    result, low, band = [], 0.0, 0.0
    g = math.tan(math.pi * min(hz if not varies else hz[0], RATE * 0.45) / RATE)
    for i, value in enumerate(sound):
        if varies and i % 16 == 0:
            g = math.tan(math.pi * min(hz[min(i, len(hz) - 1)], RATE * 0.45) / RATE)
        high = (value - (damping + g) * band - low) / (1 + damping * g + g * g)
        band_now = g * high + band
        low_now = g * band_now + low
        band = g * high + band_now
        low = g * band_now + low_now
        result.append(low_now if kind == "low" else band_now if kind == "band" else high)
    return result


def highpass(sound, hz):
    return lowpass(sound, hz, kind="high")


def bandpass(sound, hz, resonance=0.5):
    return lowpass(sound, hz, resonance, kind="band")


def drive(sound, amount):
    return [math.tanh(value * amount) for value in sound]


PHONE = 400  # Hz, below which a phone's loudspeaker plays hardly anything
MOST_LOST = 7  # dB of a sound


def on_phone(sound):
    return lowpass(lowpass(sound, PHONE, 0.3, "high"), PHONE, 0.3, "high")


def carried(sound):
    """Gives a low sound overtones from which the ear knows it on a phone, as drums have them that are struck hard."""
    heard, kept = (10 ** (loudness.loudest([part], RATE) / 10) for part in (sound, on_phone(sound)))
    wanted = heard * 10 ** (-MOST_LOST / 10)
    if kept >= wanted:
        return sound
    low = lowpass(sound, PHONE / 2)
    strength = max(map(abs, low)) / 4
    struck = drive([value / strength + 0.3 for value in low], 1)  # 0.3 brings even overtones, too
    overtones = lowpass(on_phone(struck), 4 * PHONE)
    added = 10 ** (loudness.loudest([overtones], RATE) / 10)
    return mix((sound, 1.0), (overtones, math.sqrt((wanted - kept) / added)))


def carried_round(sound):
    """A loop, which comes to its end as it has begun."""
    return carried(sound + sound)[len(sound) :]


CRACKS = 5000  # Hz
FALL = 5.5  # dB from there to the next octave, in what is hard
FAINTEST = 26  # dB below the whole
CRACK, DUST = 0.006, 0.07  # seconds


def octave(sound, hz):
    """How strong a sound is from there to twice as many Hz, or as a whole."""
    size = min(alike.LONGEST, 1 << (len(sound) - 1).bit_length())
    powers = [abs(value) ** 2 for value in alike.transformed((sound + [0.0] * size)[:size])[: size // 2]]
    return sum(powers[round(hz * size / RATE) : round(2 * hz * size / RATE)] if hz else powers)


def struck(sound):
    """How hard it is struck at each moment: a crack at once, and dust that settles."""
    sudden, settling, usual = 0.0, 0.0, 0.0
    fall, rest, slow = (math.exp(-1 / (seconds * RATE)) for seconds in (CRACK, DUST, 3 * CRACK))
    for value in map(abs, highpass(sound, CRACKS / 4)):
        sudden, settling = max(value, sudden * fall), max(value, settling * rest)
        usual = sudden + (usual - sudden) * slow
        yield max(0, sudden - usual) + 0.2 * settling


def aired(sound, seed):
    """Gives a hard sound its crack: torn air and dust above 5 kHz, and nothing between 2 and 4, where it would be sharp."""
    dust = [value * strength for value, strength in zip(noise(len(sound) / RATE, seed), struck(sound))]
    faintest, below = octave(sound, 0) * 10 ** (-FAINTEST / 10), octave(sound, CRACKS / 2)
    for hz in (CRACKS, 2 * CRACKS):
        wanted, kept = max(below, faintest) * 10 ** (-FALL / 10), octave(sound, hz)
        if kept < wanted:
            air = lowpass(lowpass(highpass(highpass(highpass(dust, 1.2 * hz), 1.2 * hz), 1.2 * hz), 1.6 * hz), 1.6 * hz)
            sound = mix(sound, (air, math.sqrt((wanted - kept) / octave(air, hz))))
        below = max(wanted, kept)
    return sound


BEGINNING = 0.05  # seconds, by which the ear knows a shot
TEAR = 0.011


def energy(sound):
    return sum(value * value for value in sound)


def torn(sound, seed, below):
    """Gives a shot its crack: all above 5 kHz at once, so many dB below the whole as its first 50 ms are heard. Before it lies
    a moment of silence, over which packing smears it a little."""
    start = next(i for i, value in enumerate(sound) if abs(value) > 0.1 * max(map(abs, sound)))
    begun = sound[start : start + length(BEGINNING)]
    air = noise(4 * TEAR, seed)
    for _ in range(3):
        air = highpass(air, CRACKS)
    air = fade(lowpass(air, 2.6 * CRACKS), 0.0003, decay=3 * TEAR)
    share, kept = 10 ** (below / 10), energy(highpass(highpass(begun, 0.8 * CRACKS), 0.8 * CRACKS))
    missing = (share * energy(begun) - kept) / (1 - share)
    if missing > 0:
        sound = mix(sound, (air, math.sqrt(missing / energy(air)), start / RATE))
    return [0.0] * length(0.003) + sound


def crush(sound, bits=6, hz=None):
    """Fewer steps, and fewer values a second."""
    steps = 2 ** (bits - 1)
    hold = max(1, round(RATE / hz)) if hz else 1
    return [round(sound[i - i % hold] * steps) / steps for i in range(len(sound))]


# Putting sounds together.


def mix(*parts):
    """Each part is a sound, or (sound, gain), or (sound, gain, seconds from the start)."""
    parts = [part if isinstance(part, tuple) else (part,) for part in parts]
    parts = [
        (part[0], part[1] if len(part) > 1 else 1.0, round((part[2] if len(part) > 2 else 0) * RATE)) for part in parts
    ]
    result = [0.0] * max(start + len(sound) for sound, _, start in parts)
    for sound, gain, start in parts:
        result[start : start + len(sound)] = [a + b * gain for a, b in zip(result[start:], sound)]
    return result


def louder(sound, gain):
    return [value * gain for value in sound]


def echo(sound, seconds, feedback=0.4, times=4):
    return mix(*[(sound, feedback**i, seconds * i) for i in range(times + 1)])


def room(sound, size=1.0, amount=0.25, tail=0.4):
    """Echoes from all sides."""
    dry = sound + [0.0] * length(tail)
    wet = [0.0] * len(dry)
    for seconds in (0.0297, 0.0371, 0.0411, 0.0437):
        delay = length(seconds * size)
        feedback = 0.001 ** (seconds * size / max(tail, 0.05))
        line, damped = [0.0] * delay, 0.0
        for i, value in enumerate(dry):
            out = line[i % delay]
            damped += 0.5 * (out - damped)
            line[i % delay] = value + damped * feedback
            wet[i] += out
    for seconds in (0.005, 0.0017):
        delay = length(seconds * size)
        line = [0.0] * delay
        for i, value in enumerate(wet):
            out = line[i % delay]
            line[i % delay] = value + 0.5 * out
            wet[i] = out - 0.5 * line[i % delay]
    return [a + b * amount * 0.5 for a, b in zip(dry, wet)]


def loop(sound, seconds):
    """Lays the end over the beginning, so that it can go round for ever, and as loud there as elsewhere."""
    size, over = length(seconds), len(sound) - length(seconds)
    alike = likeness(sound[:over], sound[size : size + over])
    result = sound[:size]
    for i in range(over):
        there, here = math.sqrt(i / over), math.sqrt(1 - i / over)
        # Tones that are in step add up to more than noise does, others to less.
        result[i] = (sound[i] * there + sound[size + i] * here) / math.sqrt(max(0.3, 1 + 2 * there * here * alike))
    return result


def likeness(one, other):
    """1 for the same sound, 0 for two that have nothing to do with each other."""
    powers = sum(value * value for value in one) * sum(value * value for value in other)
    found = sum(a * b for a, b in zip(one, other)) / math.sqrt(powers or 1)
    return found if abs(found) > 0.2 else 0


def faster(sound, semitones):
    """Higher and shorter, or lower and longer."""
    step = 2 ** (semitones / 12)
    return [
        sound[int(at)] + (sound[int(at) + 1] - sound[int(at)]) * (at % 1)
        for at in (i * step for i in range(int((len(sound) - 1) / step)))
    ]


def make_loud(sound, lufs):
    """So that its loudest 400 ms are so loud; what would be cut off is rounded."""
    highest = 0.7  # packing adds some
    for _ in range(12):
        missing = lufs - loudness.loudest([sound], RATE)
        gain, peak = 10 ** (missing / 20), max(map(abs, sound))
        if abs(missing) < 0.2 and peak <= highest:
            break
        if peak * gain <= highest:
            sound = louder(sound, gain)
        else:
            sound = [highest * math.tanh(value * gain / highest) for value in sound]
    return sound


def level(sound, peak=0.8):
    """Takes out what can't be heard but moves the middle, and sets the highest peak."""
    highest = max(map(abs, sound)) or 1
    return [value * peak / highest for value in sound]


# Pitches.


def note(name):
    """Hz of "a4", "c#3", "bb5"."""
    steps = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}[name[0]]
    steps += name[1:].count("#") - name[1:].count("b")
    return 440 * 2 ** ((steps - 9 + 12 * (int(name[-1]) - 4)) / 12)
