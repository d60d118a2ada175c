#!/usr/bin/env python3
"""tools/sounds/heard.py RUN.wav: what a run posted that was written with --sound RUN.wav.

For each event: how often it was heard, and how often not; its loudness (LUFS); the sounds that were chosen. Those that
were never heard come last. The loudness is that of the recording in the 400 ms from the event's beginning, less what was
heard just before: the middle of all times when nothing else began, or else of all."""
import collections
import sys

import loudness

FAINT = ("Play_MUS_", "Play_AMB_", "Play_CHR_footstep", "Play_WPN_casing")  # they hide nothing


def read_posts(path, rate):
    """The sample in which each event was posted, its name, and its sound, if any."""
    with open(path) as file:
        for line in file:
            seconds, event, clip = line.rstrip("\n").split("\t")
            yield round(float(seconds) * rate), event, clip


def measure(posts, heard, size, others):
    """How loud an event is that was posted at these samples."""
    alone = [at for at in posts if sum(abs(at - other) < size for other in others) <= 1]
    last = len(heard) - 1
    added = sorted(heard[min(at + size, last)] - 2 * heard[min(at, last)] + heard[max(at - size, 0)] for at in alone or posts)
    return loudness.in_lufs(added[len(added) // 2] / size)


def main():
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    channels, rate = loudness.read(sys.argv[1])
    heard, size = loudness.power_sums(channels, rate), round(loudness.BLOCK * rate)
    posts = list(read_posts(f"{sys.argv[1]}.txt", rate))
    others = [at for at, event, clip in posts if clip != "-" and not event.startswith(FAINT)]
    places, clips = collections.defaultdict(list), collections.defaultdict(set)
    for at, event, clip in posts:
        if clip != "-":
            places[event].append(at)
            clips[event].add(clip)
    counts = collections.Counter(event for _, event, _ in posts)
    print(" heard  silent    LUFS")
    for event in sorted(counts, key=lambda event: (-len(places[event]), event)):
        level = f"{measure(places[event], heard, size, others):7.1f}" if places[event] else " " * 7
        names = ", ".join(sorted(clips[event]))
        print(f"{len(places[event]):6} {counts[event] - len(places[event]):7} {level}  {event:40} {names}".rstrip())


if __name__ == "__main__":
    main()
