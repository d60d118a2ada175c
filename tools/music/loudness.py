"""How loud something is to people, after ITU-R BS.1770."""
import functools

import numpy as np
from scipy import signal


@functools.cache
def ears(rate):
    """The head holds back low sounds, and makes those above 2 kHz louder."""

    def section(hz, q, gain, is_shelf):
        k = np.tan(np.pi * hz / rate)
        low = [1 + k / q + k * k, 2 * (k * k - 1), 1 - k / q + k * k]
        if not is_shelf:
            return [1, -2, 1, 1, low[1] / low[0], low[2] / low[0]]
        high = 10 ** (gain / 20)
        band = high**0.4996667741545416
        top = [high + band * k / q + k * k, 2 * (k * k - high), high - band * k / q + k * k]
        return [value / low[0] for value in top] + [1, low[1] / low[0], low[2] / low[0]]

    return np.array(
        [
            section(1681.974450955533, 0.7071752369554196, 3.999843853973347, True),
            section(38.13547087602444, 0.5003270373238773, 0, False),
        ]
    )


def blocks(sound, rate, seconds=0.4):
    """The loudness of each 0.4 s, beginning every 0.1 s."""
    sound = np.asarray(sound, np.float32)
    if sound.ndim == 1:
        sound = np.stack([sound, sound], 1) / np.sqrt(2)
    power = (signal.sosfilt(ears(rate), sound.T) ** 2).sum(0)
    size, hop = round(seconds * rate), round(0.1 * rate)
    total = np.concatenate([[0], np.cumsum(power)])
    if len(power) < size:
        return np.array([-0.691 + 10 * np.log10(total[-1] / size + 1e-12)])
    starts = np.arange(0, len(power) - size + 1, hop)
    return -0.691 + 10 * np.log10((total[starts + size] - total[starts]) / size + 1e-12)


def mean(levels):
    return 10 * np.log10(np.mean(10 ** (levels / 10)))


def lufs(sound, rate):
    """Of the whole, but for what is much quieter than the rest."""
    return of_blocks(blocks(sound, rate))


def of_blocks(levels):
    levels = levels[levels > -70]
    if not len(levels):
        return -70.0
    return mean(levels[levels > mean(levels) - 10])
