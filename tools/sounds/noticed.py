#!/usr/bin/env python3
"""tools/sounds/noticed.py RUN.wav...: what one notices of a run that was written with --sound RUN.wav.

By which share of the hits, of the signs that foes appear, of what is fired at players and so on the sound rises within 60 ms
by 5 dB in one of its octaves: with good loudspeakers, and with that of a phone. A hit that follows another one within 0.12 s
is a part of it."""
import math
import re
import sys

import alike
import loudness

KINDS = {
    "hits": r"Play_ENM_struck_01",
    "kills": r"Play_ENM_death",
    "foes to come": r"Play_ENM_spawn_reticle_01",
    "foes who have come": r"Play_ENM_spawn_appear_01",
    "tables turned over": r"Play_OBJ_table_flip_01",
    "signs of bosses": r"Play_BOSS_tell_\w+",
    "shots": r"Play_ENM_shot_01|Play_WPN_king_\w+|Play_ANM_king_slam_01",
}
WINDOW, SIZE = 0.06, 4096  # seconds, values
OCTAVES = [200 * 2**i for i in range(6)]  # Hz
PHONE = 400
RISE, LEAST = 5, 0.03  # dB; the share of what sounds anyway below which nobody hears an octave
TOGETHER = 0.12  # seconds


def octaves(sound, at, rate):
    """How strong each is in the window from there."""
    part = sound[at : at + round(WINDOW * rate)]
    powers = [abs(value) ** 2 for value in alike.transformed(part + [0.0] * (SIZE - len(part)))[: SIZE // 2]]
    return [sum(powers[round(hz * SIZE / rate) : round(2 * hz * SIZE / rate)]) + 1e-4 for hz in OCTAVES]


def rises(sound, at, rate):
    """With good loudspeakers, and on a phone."""
    before, after = octaves(sound, at - round(WINDOW * rate), rate), octaves(sound, at, rate)
    heard = [hz for hz, a, b in zip(OCTAVES, before, after) if b > LEAST * sum(before) and 10 * math.log10(b / a) >= RISE]
    return bool(heard), any(hz >= PHONE for hz in heard)


def main():
    for path in sys.argv[1:] or sys.exit(__doc__):
        channels, rate = loudness.read(path)
        sound = [sum(values) / len(values) for values in zip(*channels)]
        posts = [line.rstrip("\n").split("\t") for line in open(f"{path}.txt")]
        for kind, events in KINDS.items():
            places, last = [], -1.0
            for seconds, event, clip in posts:
                if clip != "-" and re.fullmatch(events, event, re.IGNORECASE):
                    if float(seconds) - last >= TOGETHER:
                        places.append(float(seconds))
                    last = float(seconds)
            found = [rises(sound, round(at * rate), rate) for at in places if at > WINDOW]
            if found:
                whole, phone = (100 * sum(heard) / len(found) for heard in zip(*found))
                print(f"{whole:3.0f}%, {phone:3.0f}% on a phone, of {len(found):4} {kind}  {path}", flush=True)


if __name__ == "__main__":
    main()
