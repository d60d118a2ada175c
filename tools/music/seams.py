"""How a band comes from one phrase to the next, in turns: its drums run ahead with the tune's rhythm, its bass walks on to the
next root, all but the singer hold their breath, or one drum rolls."""
import dataclasses

import score

RUN, WALK, BREATH, ROLL = WAYS = "run", "walk", "breath", "roll"
# What the next phrase begins with beside its beat. A cymbal at each would be heard as a seam.
OPENS = {RUN: "c", ROLL: "b", BREATH: "b"}

BEGINS, GROWS, SOFTLY = -2.5, 5.0, -5.0  # LU beside the beat


def run(rhythm, following, steps, beats):
    """The drums run ahead with the rhythm that the tune will have, from the high ones to the low ones, and grow."""
    begin = steps - 2 * steps // beats
    rest = steps - begin
    places = {begin + int(place * rest) for place in rhythm} | {begin, steps - 1}
    while len(places) <= rest // 2:
        places.add(max(set(range(begin, steps)) - places))
    return [stroke(place, (place - begin) / rest, "suut", BEGINS, following, steps) for place in sorted(places)]


def roll(following, steps, beats):
    """From hardly anything."""
    begin = steps - 2 * steps // beats
    return [stroke(place, (place - begin) / (steps - begin), "t", SOFTLY, following, steps) for place in range(begin, steps)]


def stroke(place, part, letters, begins, following, steps):
    growth = begins + (GROWS + BEGINS - begins) * part
    return score.Note(following - 1 + place / steps, 1 / steps, letters[int(len(letters) * part)], growth=growth)


def walk(notes, following, bars, key, beats):
    """Four steps of the key, up to the note that comes."""
    begin = following - 2 / beats
    aim = next(note for note in notes if note.start >= following % bars - 1e-6).pitches[0]
    scale = {(key.root + step) % 12 for step in key.steps}
    below = [pitch for pitch in range(aim - 8, aim) if pitch % 12 in scale][-4:]
    last = [note for note in notes if note.start < begin - 1e-6][-1]
    steps = [
        dataclasses.replace(last, start=begin + i / 2 / beats, duration=0.45 / beats, pitches=[pitch])
        for i, pitch in enumerate(below)
    ]
    return until(notes, begin, following) + steps


def until(notes, silence, end):
    """Without those between these moments. Whoever holds a note ends it there."""
    return [
        dataclasses.replace(note, duration=min(note.duration, silence - note.start)) if note.start < silence else note
        for note in notes
        if not silence - 1e-6 <= note.start < end - 1e-6
    ]
