#!/usr/bin/env python3
"""tools/sounds/loudness.py FILE...: how loud recordings are (.wav or .ogg), after ITU-R BS.1770.

Prints the loudness of the whole (LUFS), that of the loudest 400 ms, which is what a short sound is as loud as, and the
highest peak (dB). Elsewhere a recording is a list of channels, each a list of numbers from -1 to 1."""
import array
import itertools
import math
import subprocess
import sys
import wave

SILENCE = -100.0
BLOCK, STEP = 0.4, 0.1  # seconds


def read(path):
    """The channels of a file, and its rate."""
    is_packed = str(path).endswith(".ogg")
    file = subprocess.Popen(["oggdec", "-Q", "-o", "-", path], stdout=subprocess.PIPE).stdout if is_packed else path
    with wave.open(file, "rb") as recording:
        count, rate = recording.getnchannels(), recording.getframerate()
        values = array.array("h", recording.readframes(recording.getnframes() or 1 << 30))
    return [[value / 32768 for value in values[channel::count]] for channel in range(count)], rate


def weighting(rate):
    """Two filters, for the head and for what ears don't hear: (b0, b1, b2, a1, a2)."""
    k, q, high = math.tan(math.pi * 1681.974450955533 / rate), 0.7071752369554196, 10 ** (3.999843853973347 / 20)
    band, a0 = high**0.4996667741545416, 1 + k / q + k * k
    b = (high + band * k / q + k * k, 2 * (k * k - high), high - band * k / q + k * k)
    yield *(value / a0 for value in b), 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0
    k, q = math.tan(math.pi * 38.13547087602444 / rate), 0.5003270373238773
    a0 = 1 + k / q + k * k
    yield 1.0, -2.0, 1.0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0


def weighted(sound, rate):
    for b0, b1, b2, a1, a2 in weighting(rate):
        result, s1, s2 = [], 0.0, 0.0
        for value in sound:
            out = b0 * value + s1
            s1 = b1 * value - a1 * out + s2
            s2 = b2 * value - a2 * out
            result.append(out)
        sound = result
    return sound


def power_sums(channels, rate):
    """What has been heard up to each sample."""
    sums = [0.0] * (max(len(channel) for channel in channels) + 1)
    for channel in channels:
        power = itertools.accumulate((value * value for value in weighted(channel, rate)), initial=0.0)
        sums = [a + b for a, b in zip(sums, power)]
    return sums


def energies(channels, rate):
    """Of each 400 ms, a new one every 100 ms."""
    size, step = round(BLOCK * rate), round(STEP * rate)
    sums = power_sums(channels, rate)
    last = len(sums) - 1
    return [(sums[min(at + size, last)] - sums[at]) / size for at in range(0, max(1, last - size + step), step)]


def in_lufs(energy):
    return -0.691 + 10 * math.log10(energy) if energy > 1e-10 else SILENCE


def loudest(channels, rate):
    return in_lufs(max(energies(channels, rate)))


def whole(channels, rate):
    """Without pauses and very quiet places."""
    return gated(energies(channels, rate))


def gated(blocks):
    for limit in (lambda heard: 10 ** ((-70 + 0.691) / 10), lambda heard: sum(heard) / len(heard) / 10):
        if blocks:
            least = limit(blocks)
            blocks = [block for block in blocks if block > least]
    return in_lufs(sum(blocks) / len(blocks)) if blocks else SILENCE


def peak(channels):
    return 20 * math.log10(max(max(map(abs, channel)) for channel in channels) or 1e-5)


def main():
    for path in sys.argv[1:] or sys.exit(__doc__):
        channels, rate = read(path)
        blocks = energies(channels, rate)
        print(f"{gated(blocks):7.1f} LUFS {in_lufs(max(blocks)):7.1f} loudest {peak(channels):6.1f} dB  {path}")


if __name__ == "__main__":
    main()
