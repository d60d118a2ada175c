"""The game's music: every piece is a loop of whole bars.

A line is written bar by bar, divided by |. The words of a bar share its time equally: a note ("d4", "f4+a4" for
several), "-" to hold the one before, "." for silence; "!" after a note makes it louder. Numbers mean notes of the bar's
chord: 1 its root, 2 the next note above and so on, through the octaves.
"""
import functools
import math

import synth
from synth import (
    bandpass,
    fade,
    glide,
    highpass,
    length,
    louder,
    lowpass,
    mix,
    modulated,
    noise,
    note,
    string,
    tone,
    vibrato,
)

PIECES = {}
NAMES = ["c", "c#", "d", "eb", "e", "f", "f#", "g", "ab", "a", "bb", "b"]
CHORDS = {
    "": (0, 4, 7),
    "m": (0, 3, 7),
    "7": (0, 4, 7, 10),
    "m7": (0, 3, 7, 10),
    "maj7": (0, 4, 7, 11),
    "sus": (0, 5, 7),
    "m9": (0, 3, 7, 14),
    "dim": (0, 3, 6),
    "5": (0, 7),
}


# Instruments: (Hz, seconds) to a sound.


def sustained(sound, seconds, attack, release):
    """Holds its level and falls silent after the note's time."""
    rise, end = length(attack), length(seconds)
    factor = 0.01 ** (1 / length(release))
    result, gain = [], 1.0
    for i, value in enumerate(sound):
        if i < rise:
            value *= i / rise
        if i >= end:
            gain *= factor
        result.append(value * gain)
    return synth.soft_end(result)


def pad(hz, seconds):
    total = seconds + 0.9
    voices = mix(*[(tone(total, hz * detune, "saw"), 0.33) for detune in (0.9965, 1, 1.0038)])
    return sustained(lowpass(voices, min(1500, hz * 4)), seconds, 0.35, 0.9)


def choir(hz, seconds):
    total = seconds + 0.5
    voices = mix(
        (tone(total, vibrato(total, hz, 0.005, 5.1), "reed"), 0.5),
        (tone(total, vibrato(total, hz * 1.004, 0.006, 4.3), "saw"), 0.3),
    )
    return sustained(mix((bandpass(voices, 650, 0.3), 1.0), (bandpass(voices, 1150, 0.3), 0.6)), seconds, 0.15, 0.5)


def organ(hz, seconds):
    return sustained(tone(seconds + 0.12, hz, "organ"), seconds, 0.01, 0.12)


def lead(hz, seconds):
    total = seconds + 0.12
    return sustained(lowpass(tone(total, vibrato(total, hz, 0.005, 5.5), "pulse"), 3200), seconds, 0.008, 0.12)


def flute(hz, seconds):
    total = seconds + 0.15
    breath = bandpass(noise(total, hz), hz * 2, 0.7)
    return sustained(
        mix((tone(total, vibrato(total, hz, 0.006, 5), "triangle"), 0.8), (breath, 0.12)), seconds, 0.05, 0.15
    )


def chip(hz, seconds):
    return sustained(tone(seconds * 0.9 + 0.03, hz, "square"), seconds * 0.9, 0.002, 0.03)


def bass(hz, seconds):
    body = mix((tone(seconds + 0.06, hz, "saw"), 0.35), (tone(seconds + 0.06, hz), 0.25))
    size = len(body)
    return sustained(
        lowpass(body, [250 + 900 * math.exp(-6 * i / size) for i in range(size)], 0.3), seconds, 0.004, 0.06
    )


def round_bass(hz, seconds):
    return fade(
        mix((tone(seconds + 0.2, hz, "triangle"), 0.8), (tone(seconds + 0.2, hz * 2), 0.15)),
        0.006,
        decay=max(0.5, seconds * 2),
    )


def growl(hz, seconds):
    body = mix(
        (tone(seconds + 0.05, hz, "saw"), 0.5),
        (tone(seconds + 0.05, hz * 1.498, "saw"), 0.35),
        (tone(seconds + 0.05, hz * 2.003, "saw"), 0.3),
    )
    return sustained(lowpass(synth.drive(body, 2.5), 2100), seconds, 0.004, 0.05)


def guitar(hz, seconds):
    return louder(fade(string(max(seconds * 2, 1.4), hz, hz, 0.998), 0.001, decay=max(seconds * 5, 4)), 1.5)


def harpsichord(hz, seconds):
    return louder(fade(highpass(string(max(seconds * 1.5, 0.7), hz, hz, 0.998, 0.3), 250), 0.001, decay=3), 1.7)


def bell(hz, seconds):
    return fade(modulated(1.8, hz, 3.5, 1.1, 0.4), 0.002)


def music_box(hz, seconds):
    return fade(mix((modulated(1.2, hz, 4, 0.6, 0.12), 0.8), (tone(1.2, hz * 2.76), 0.08)), 0.001)


def marimba(hz, seconds):
    return fade(mix((tone(0.45, hz), 0.9), (fade(tone(0.1, hz * 4), 0.001), 0.3)), 0.002)


def stab(hz, seconds):
    return fade(lowpass(tone(0.35, hz, "saw"), glide(0.35, 3500, 500), 0.3), 0.004)


DRUMS = {
    "k": lambda: mix(
        (fade(tone(0.24, glide(0.24, 150, 48, 42)), 0.001), 1.0), (fade(bandpass(noise(0.02, 1), 2500), 0.0005), 0.3)
    ),
    "s": lambda: mix(
        (fade(lowpass(highpass(noise(0.19, 2), 900), 7000), 0.001), 0.6),
        (fade(tone(0.12, glide(0.12, 240, 170)), 0.001), 0.55),
    ),
    "h": lambda: louder(fade(highpass(noise(0.05, 3), 6500), 0.0005), 0.45),
    "o": lambda: louder(fade(highpass(noise(0.28, 4), 6000), 0.001), 0.4),
    "c": lambda: louder(fade(highpass(noise(1.4, 5), 4200), 0.002), 0.4),
    "t": lambda: fade(tone(0.3, glide(0.3, 165, 88)), 0.001),
    "u": lambda: fade(tone(0.28, glide(0.28, 230, 125)), 0.001),
    "w": lambda: fade(mix((tone(0.05, 1150), 0.5), (tone(0.04, 1730), 0.3)), 0.001),
    "x": lambda: louder(fade(bandpass(noise(0.08, 6), 5200, 0.2), 0.02), 1.2),
}


def drums(name, _):
    return louder(drum(name), 1.6)


@functools.cache
def drum(name):
    return DRUMS[name]()


# Reading lines.


def chord_note(chord, number):
    """The note in Hz; the chord's root lies in the octave of c2."""
    root = chord[:2] if chord[1:2] in ("#", "b") else chord[:1]
    steps = CHORDS[chord[len(root) :]]
    octave, index = divmod(number - 1, len(steps))
    return note(root.lower() + "2") * 2 ** (octave + steps[index] / 12)


def read_note(name, chord):
    """Hz, or a drum's name."""
    if name in DRUMS:
        return name
    return chord_note(chord, int(name)) if name.isdigit() else note(name)


def events(line, bars, chords):
    """(start, duration, notes, loudness), times in bars. The line and the chords are repeated as often as needed."""
    result = []
    written = line.split("|")
    for at in range(bars):
        words = written[at % len(written)].split()
        for i, word in enumerate(words):
            if word == "-" and result:
                start, duration, *rest = result[-1]
                result[-1] = (start, duration + 1 / len(words), *rest)
            elif word not in ".-":
                notes = [read_note(name, chords[at % len(chords)]) for name in word.strip("!").split("+")]
                result.append((at + i / len(words), 1 / len(words), notes, 1.3 if "!" in word else 1.0))
    return result


class Piece:
    def __init__(self, bars, tempo, beats=4):
        self.bars = bars
        self.bar = beats * 60 / tempo
        self.size = round(bars * self.bar * synth.RATE)
        self.dry = [0.0] * self.size
        self.wet = [0.0] * self.size

    def play(self, instrument, line, gain=0.5, chords="C", octave=0, space=0.3, swing=0.0):
        sounds = {}
        for start, duration, notes, loudness in events(line, self.bars, chords.split()):
            late = swing / 8 if round(start * 8) % 2 else 0
            for hz in notes:
                key = hz, round(duration, 4)
                if key not in sounds:
                    pitch = hz if isinstance(hz, str) else hz * 2**octave
                    sounds[key] = instrument(pitch, duration * self.bar * 0.97)
                self.add(sounds[key], (start + late) * self.bar, gain * loudness, space)

    def add(self, sound, seconds, gain, space):
        """What rings on after the end is heard at the beginning."""
        at = round(seconds * synth.RATE) % self.size
        for target, share in ((self.dry, gain), (self.wet, gain * space)):
            if share == 0:
                continue
            done = 0
            start = at
            while done < len(sound):
                part = sound[done : done + self.size - start]
                target[start : start + len(part)] = [
                    a + b * share for a, b in zip(target[start : start + len(part)], part)
                ]
                done += len(part)
                start = 0

    def finish(self, room=1.5, tail=1.4, loudness=0.13):
        # Twice round, so that the room is full of the end when the piece begins.
        lead_in = min(self.size, length(tail + 0.5))
        wet = synth.room(self.wet[-lead_in:] + self.wet, room, 2.0, tail)[lead_in : lead_in + self.size]
        sound = [a + b for a, b in zip(self.dry, wet)]
        strength = math.sqrt(sum(value * value for value in sound) / self.size)
        sound = [math.tanh(value * loudness / strength * 1.1) for value in sound]
        return sound


def piece(function):
    PIECES[function.__name__] = function
    return function


# The dungeon. All its pieces have one tempo and sixteen bars, so that one can take over from another at any place.

TEMPO = 132
DARK = "Dm Dm Dm Dm Bb Bb Bb Bb Gm Gm Gm Gm A7 A7 A7 A7"


@piece
def dungeon_calm():
    """Wide chords, a few bells, a far heartbeat."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+5+6 - - - | - | - | - |" * 3 + "1+3+6 - - - | - | - | -", 0.2, DARK, 0, 0.5)
    p.play(
        round_bass, "1 - - - - - - . | . . . . . . . . |" * 7 + "1 - - - - - - . | . . . . 1 - - -", 0.35, DARK, 0, 0.2
    )
    p.play(
        bell,
        "d5 - - - | - - a4 - | f5 - - - | e5 - - - | d5 - - - | - - f5 - | bb4 - - - | . . . . |"
        "g5 - - - | - - d5 - | bb4 - - - | a4 - - - | c#5 - - - | - - e5 - | g5 - - - | . . . .",
        0.13,
        space=0.9,
    )
    p.play(drums, "k . . . . . . . | . . . . . . . .", 0.2, space=0.5)
    return p.finish(1.8, 2.2, 0.09)


@piece
def dungeon_intro():
    """The way in: a pulse that promises more."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+5+6 - - - | - | - | - |" * 3 + "1+3+6 - - - | - | - | -", 0.16, DARK, 0, 0.5)
    p.play(bass, "1 . 1 1 . 1 1 .", 0.3, DARK)
    p.play(marimba, "7 . . 8 . . 9 . | . . 8 . . . 7 .", 0.2, DARK, 0, 0.6)
    p.play(drums, "k . . h . . h . | k . . h . h k .", 0.35, space=0.2)
    p.play(drums, ". | . | . | . . . . . . u t", 0.35)
    return p.finish(1.5, 1.6, 0.105)


FIGHT_A = "Dm Dm Bb Bb F F C C Dm Dm Bb Bb Gm Gm A7 A7"


@piece
def dungeon_fight_a():
    p = Piece(16, TEMPO)
    p.play(drums, "k h s h k k s h | k h s h . k s o", 0.55, space=0.12)
    p.play(drums, "c" + " . | " * 15 + ". . . . . . . . . . u u t t t t", 0.5, space=0.2)
    p.play(bass, "1 1 4 1 1 4 1 4", 0.42, FIGHT_A, 0, 0.05)
    p.play(stab, "7+8+9 . . 7+8+9 . . 7+8+9 . | . . 7+8+9 . . . 7+8+9 .", 0.12, FIGHT_A, 0, 0.4)
    p.play(
        lead,
        "d5! - - a4 d5 e5 f5 - | e5 - d5 - a4 - - - | bb4! - - f4 bb4 c5 d5 - | c5 - bb4 - f4 - - - |"
        "a4! - - c5 f5 - e5 - | d5 - c5 - a4 - - - | g4! - - c5 e5 - d5 - | c5 - d5 - e5 - - - |"
        "f5! - e5 d5 a5 - - - | g5 - f5 - e5 - d5 - | f5! - d5 bb4 f5 - - - | e5 - d5 - c5 - bb4 - |"
        "bb4! - - d5 g5 - f5 - | e5 - d5 - bb4 - g4 - | a4! - - c#5 e5 - g5 - | f5 - e5 - c#5 - a4 -",
        0.2,
        space=0.35,
    )
    return p.finish(1.1, 0.8, 0.14)


FIGHT_B = "Dm Dm C C Bb Bb A A Dm Dm F F Gm Gm A7 A7"


@piece
def dungeon_fight_b():
    """Heavier: the riff leads."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . h k s . h . k k h . s . h h | k . h k s . h k . k h . s . s s", 0.55, space=0.12)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.5, space=0.2)
    p.play(growl, "1! - 1 . 1 4 . 1 - 1 . 1 3 - 2 -", 0.24, FIGHT_B, 0, 0.08)
    p.play(organ, "4+5+6 - - - | - - - -", 0.04, FIGHT_B, 1, 0.4)
    p.play(
        lead,
        ". . . . . . . . | . . a4 d5 f5 - e5 d5 | e5! - - - c5 - - - | . . g4 c5 e5 - d5 c5 |"
        "d5! - - - bb4 - - - | . . f4 bb4 d5 - c5 bb4 | c#5! - - - e5 - - - | a5 - g5 - f5 - e5 - |"
        "f5! - d5 - a5 - f5 - | e5 f5 e5 d5 a4 - - - | a5! - f5 - c6 - a5 - | g5 a5 g5 f5 c5 - - - |"
        "bb5! - g5 - d5 - g5 - | bb5 a5 g5 f5 d5 - - - | e5! - c#5 - a4 - c#5 - | e5 - g5 - bb5 - a5 -",
        0.17,
        space=0.35,
    )
    return p.finish(1.1, 0.8, 0.145)


# An old ground of eight chords, twice.
CASTLE = "Dm A Dm C F C Dm A Dm A Dm C F C A Dm"


@piece
def dungeon_fight_c():
    """A castle's dance, with an edge."""
    p = Piece(16, TEMPO)
    p.play(drums, "k h s h k h s h | k h s h k k s s", 0.5, space=0.12)
    p.play(bass, "1 . 1 3 4 . 3 .", 0.38, CASTLE, 0, 0.05)
    p.play(harpsichord, "7 8 9 10 9 8 7 8 9 10 11 10 9 8 9 8", 0.2, CASTLE, 0, 0.3)
    p.play(
        lead,
        "d5! - - e5 f5 - | e5! - - c#5 a4 - | d5! - - e5 f5 - | g5! - - f5 e5 - | f5! - - g5 a5 - | g5! - - e5 c5 - |"
        "f5! - e5 d5 - e5 | e5! - - - c#5 - | a5! - - g5 f5 - | e5! - - f5 g5 - | f5! - - e5 d5 - | e5! - - d5 c5 - |"
        "c6! - - bb5 a5 - | g5! - - a5 bb5 - | a5! - g5 f5 - e5 | d5! - - - - .",
        0.17,
        space=0.35,
    )
    return p.finish(1.2, 1.0, 0.135)


@piece
def dungeon_fight_d():
    """The same dance, faster on its feet."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . h . s . h k k . h . s . h h | k . h . s . h k . k h . s s u t", 0.5, space=0.12)
    p.play(growl, "1! . 1 1 . 1 3 . | 1! . 1 1 4 - 3 -", 0.2, CASTLE, 0, 0.06)
    p.play(organ, "4+5+6 . . 4+5+6 . . 4+5+6 .", 0.06, CASTLE, 1, 0.35)
    p.play(
        harpsichord,
        "d5 f5 a5 f5 d5 f5 a5 d6 | c#5 e5 a5 e5 c#5 e5 a5 c#6 | d5 f5 a5 f5 d5 a5 f5 d5 | c5 e5 g5 e5 c5 e5 g5 c6 |"
        "f5 a5 c6 a5 f5 a5 c6 f6 | e5 g5 c6 g5 e5 g5 c6 e6 | d6 a5 f5 d5 a5 f5 d5 a4 | c#5 e5 a5 c#6 e6 c#6 a5 e5 |"
        "d6 c6 bb5 a5 g5 f5 e5 d5 | c#5 d5 e5 f5 g5 a5 bb5 c#6 | d6 a5 f5 a5 d6 a5 f5 a5 | c6 g5 e5 g5 c6 g5 e5 g5 |"
        "a5 c6 f6 c6 a5 c6 f6 c6 | g5 c6 e6 c6 g5 c6 e6 c6 | e6 c#6 a5 g5 e5 c#5 a4 g4 | f4 a4 d5 f5 a5 - d6 -",
        0.33,
        space=0.3,
    )
    return p.finish(1.2, 1.0, 0.135)


# The mines: the same tempo, in a slower step, with picks on rock.

DEEP = "Em Em Em Em C C D D Am Am Am Am B7 B7 B7 B7"
SHIFT = "Em Em G D Em Em C B7 Am Am Em Em C D B7 B7"


def pick(_, seconds):
    """Iron on stone."""
    ring = mix((tone(0.22, 2130), 0.35), (tone(0.16, 3290), 0.2), (fade(bandpass(noise(0.04, 7), 3600), 0.0005), 0.9))
    return fade(ring, 0.0005)


@piece
def mines_calm():
    """Dripping water, and somebody far away who goes on digging."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+5+6 - - - | - | - | - |" * 3 + "1+3+6 - - - | - | - | -", 0.2, DEEP, 0, 0.6)
    p.play(round_bass, "1 - - - - - . . | . . . . . . . .", 0.35, DEEP, 0, 0.2)
    p.play(pick, ". . . . | . . . . | e4 . e4 . | . . . .", 0.08, space=1.2)
    p.play(
        marimba,
        ". . . b5 | . . . . | . e5 . . | . . . . | . . g5 . | . . . . | f#5 . . . | . . . . |"
        ". . e5 . | . . . . | . a5 . . | . . . c6 | . . b5 . | . . . . | . d#5 . . | . . . .",
        0.16,
        space=1.1,
    )
    return p.finish(2.0, 2.6, 0.085)


@piece
def mines_intro():
    """The shift begins: picks in step."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+5+6 - - - | - | - | - |" * 3 + "1+3+6 - - - | - | - | -", 0.14, DEEP, 0, 0.5)
    p.play(pick, "e4 . . . e4 . . . | e4 . . . e4 . e4 .", 0.13, space=0.5)
    p.play(bass, "1 . . 1 . . 1 .", 0.32, DEEP)
    p.play(guitar, "4+5 . . 5+6 . . 4+5 . | . . 5+6 . . . 4+5 .", 0.14, DEEP, 0, 0.5)
    p.play(drums, "k . . . t . . . | k . . k t . u .", 0.35, space=0.25)
    return p.finish(1.5, 1.6, 0.105)


@piece
def mines_fight_a():
    """A work song at a run."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . t . s . t k | k . t k s . u t", 0.52, space=0.15)
    p.play(pick, ". . e4 . . . e4 . | . . e4 . . e4 e4 .", 0.14, space=0.4)
    p.play(growl, "1! . . 1 . 1 3 . | 1! . . 1 . 2 3 4", 0.2, SHIFT, 0, 0.06)
    p.play(guitar, "4+5+6 . 4+5+6 . . 4+5+6 . 4+5+6", 0.13, SHIFT, 0, 0.25)
    p.play(
        lead,
        "e5! - - b4 e5 - f#5 g5 | - - f#5 - e5 - b4 - | d5! - - b4 g4 - b4 d5 | - - c#5 - d5 - - - |"
        "e5! - - b4 e5 - g5 b5 | - - a5 - g5 - e5 - | g5! - - e5 c5 - e5 g5 | f#5 - d#5 - b4 - - - |"
        "a5! - - e5 c5 - e5 a5 | - - b5 - c6 - a5 - | b5! - - g5 e5 - g5 b5 | - - a5 - g5 - f#5 - |"
        "e5! - g5 - c6 - b5 - | a5 - f#5 - d5 - a4 - | d#5! - f#5 - b5 - a5 - | f#5 - - - b4 - - -",
        0.18,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.14)


@piece
def mines_fight_b():
    """The carts are loose."""
    p = Piece(16, TEMPO)
    p.play(drums, "k h h k s h h h k h k h s h t u", 0.5, space=0.12)
    p.play(pick, "e4 . . . . . . . e4 . . e4 . . . .", 0.12, space=0.4)
    p.play(bass, "1 1 . 1 4 . 1 . 1 1 . 1 3 . 4 .", 0.38, DEEP, 0, 0.05)
    p.play(stab, "7+8+9 . . . . . 7+8+9 . | . . 7+8+9 . . . . .", 0.12, DEEP, 0, 0.4)
    p.play(
        marimba,
        "e5 g5 b5 g5 e5 g5 b5 e6 | b5 g5 e5 b4 e5 g5 b5 g5 | e5 g5 b5 g5 e5 g5 b5 e6 | d6 b5 g5 e5 g5 b5 d6 b5 |"
        "c5 e5 g5 e5 c5 e5 g5 c6 | g5 e5 c5 g4 c5 e5 g5 e5 | d5 f#5 a5 f#5 d5 f#5 a5 d6 | a5 f#5 d5 a4 d5 f#5 a5 f#5 |"
        "a4 c5 e5 a5 e5 c5 a5 c6 | a5 e5 c5 a4 c5 e5 a5 e5 | a4 c5 e5 a5 c6 a5 e5 c5 | e5 a5 c6 e6 c6 a5 e5 c5 |"
        "b4 d#5 f#5 a5 f#5 d#5 b5 a5 | f#5 d#5 b4 a4 b4 d#5 f#5 a5 | b5 a5 f#5 d#5 b5 a5 f#5 d#5 | b4 d#5 f#5 a5 b5 - - -",
        0.26,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.14)


# The catacombs: a choir that has had time to practise, a music box and frost.

COLD = "Cm Cm Cm Cm Ab Ab Ab Ab Fm Fm Fm Fm G7 G7 G7 G7"
DANCE = "Cm Cm Ab Bb Cm Cm Ab G7 Fm Fm Cm Cm Ab Fm G7 G7"


@piece
def catacombs_calm():
    """Voices from the walls, and something that was wound up long ago."""
    p = Piece(16, TEMPO)
    p.play(choir, "1+3+5 - - - | - | - | - . . .", 0.17, COLD, 0, 0.9)
    p.play(round_bass, "1 - - - - - . . | . . . . . . . .", 0.3, COLD, 0, 0.2)
    p.play(
        music_box,
        "c6 . g5 . | eb5 . . . | . . . . | . . d6 . | c6 . ab5 . | eb5 . . . | . . . . | . . . . |"
        "ab5 . f5 . | c5 . . . | . . . . | . . g5 . | f5 . d5 . | b4 . . . | . . . . | . . . .",
        0.15,
        space=1.2,
    )
    return p.finish(2.2, 2.8, 0.085)


@piece
def catacombs_intro():
    """Somebody knocks from below."""
    p = Piece(16, TEMPO)
    p.play(choir, "1+3+5 - - - | - | - | - . . .", 0.13, COLD, 0, 0.7)
    p.play(drums, "k . k . . . . . | k . k . . . t .", 0.4, space=0.4)
    p.play(bass, "1 . 1 . . . . . | 1 . 1 . . . 3 .", 0.3, COLD)
    p.play(music_box, "7 9 8 . 7 9 8 . | . . . . 7 . . .", 0.13, COLD, 0, 0.8)
    return p.finish(1.6, 1.8, 0.105)


@piece
def catacombs_fight_a():
    """A dance of the dead, in step."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . h s . h k . | k h h s . k s t", 0.52, space=0.15)
    p.play(bass, "1 . 1 3 . 1 4 . | 1 . 1 3 . 4 3 2", 0.38, DANCE, 0, 0.05)
    p.play(organ, "4+5+6 . . 4+5+6 . . 4+5+6 .", 0.06, DANCE, 0, 0.35)
    p.play(
        music_box,
        "c6! - g5 eb5 - g5 c6 - | d6 - eb6 - d6 c6 g5 - | ab5! - c6 eb6 - c6 ab5 - | bb5 - d6 - f6 d6 bb5 - |"
        "c6! - g5 eb5 - g5 c6 - | eb6 - d6 - c6 bb5 g5 - | ab5! - c6 - eb6 - c6 - | b5 - d6 - g5 - - - |"
        "f6! - c6 ab5 - c6 f6 - | ab6 - g6 - f6 eb6 c6 - | eb6! - c6 g5 - c6 eb6 - | g6 - f6 - eb6 d6 c6 - |"
        "ab5! - c6 - eb6 - ab6 - | f6 - c6 - ab5 - f5 - | b5! - d6 - f6 - d6 - | g6 - - - g5 - - -",
        0.24,
        space=0.5,
    )
    return p.finish(1.3, 1.2, 0.14)


@piece
def catacombs_fight_b():
    """They have found their drums."""
    p = Piece(16, TEMPO)
    p.play(drums, "k k h s k . h s k k h s k t t u", 0.5, space=0.12)
    p.play(growl, "1! . 1 1 . 1 1 . | 1! . 1 1 . 3 4 3", 0.2, COLD, 0, 0.06)
    p.play(choir, "4+5+6 - . . 4+5+6 . . . | . . . . . . . .", 0.16, COLD, 0, 0.5)
    p.play(
        harpsichord,
        "c5 eb5 g5 eb5 c5 eb5 g5 c6 | g5 eb5 c5 g4 c5 eb5 g5 eb5 | c5 eb5 g5 eb5 c5 g5 c6 eb6 | d6 c6 g5 eb5 d5 c5 g4 eb5 |"
        "ab4 c5 eb5 c5 ab4 c5 eb5 ab5 | eb5 c5 ab4 eb4 ab4 c5 eb5 c5 | ab4 c5 eb5 ab5 c6 ab5 eb5 c5 | eb6 c6 ab5 eb5 c5 ab4 c5 eb5 |"
        "f4 ab4 c5 f5 c5 ab4 c5 f5 | ab5 f5 c5 ab4 c5 f5 ab5 c6 | f5 ab5 c6 f6 c6 ab5 f5 c5 | ab5 f5 c5 ab4 f4 ab4 c5 f5 |"
        "g4 b4 d5 f5 d5 b4 g5 f5 | d5 b4 g4 f4 g4 b4 d5 f5 | g5 f5 d5 b4 g5 f5 d5 b4 | g4 b4 d5 f5 g5 - b5 -",
        0.3,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.14)


# The forge: hammers in step, and metal that runs.

GLOW = "Em Em Em Em C C C C Am Am Am Am B7 B7 B7 B7"
STRIKE = "Em Em G D Em Em C B7 Am Am Em Em C D B7 B7"


@piece
def forge_calm():
    """Fires that are never let out, and one hammer far away."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+3 - - - | - | - | - . . .", 0.16, GLOW, 0, 0.6)
    p.play(round_bass, "1 - - . 1 - . . | . . . . . . . .", 0.32, GLOW, 0, 0.2)
    p.play(drums, "k . . . . . t . | . . . . . . . .", 0.2, space=0.9)
    p.play(
        marimba,
        "e5 . . b4 | . . g4 . | . . . . | . . . . | c5 . . g4 | . . e4 . | . . . . | . . . . |"
        "a4 . . e5 | . . c5 . | . . . . | . . . . | b4 . . f#5 | . . d#5 . | . . . . | . . . .",
        0.2,
        space=0.9,
    )
    return p.finish(2, 2.4, 0.085)


@piece
def forge_intro():
    """Somebody has seen the visitors, and everybody picks up a tool."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+3 - - - | - | - | - . . .", 0.13, GLOW, 0, 0.5)
    p.play(drums, "k . . t k . t . | k . . t k . t t", 0.42, space=0.3)
    p.play(bass, "1 . . 1 . . 1 . | 1 . . 1 . . 2 3", 0.32, GLOW)
    p.play(marimba, "4 . 5 . 6 . 5 . | 4 . 5 . 6 . . .", 0.16, GLOW, 0, 0.6)
    return p.finish(1.5, 1.6, 0.105)


@piece
def forge_fight_a():
    """The hammers set the pace."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . t s k k t s | k . t s k t s s", 0.52, space=0.12)
    p.play(growl, "1! . 1 1 . 1 3 . | 1! . 1 1 . 4 3 2", 0.2, STRIKE, 0, 0.05)
    p.play(stab, "4+5+6 . . . . . 4+5+6 .", 0.08, STRIKE, 0, 0.3)
    p.play(
        lead,
        "e5! - - b4 e5 - g5 - | f#5 - e5 - d5 - b4 - | g5! - - d5 g5 - b5 - | a5 - f#5 - d5 - - - |"
        "e5! - - b4 e5 - g5 - | b5 - a5 - g5 - e5 - | c6! - b5 - g5 - e5 - | d#5 - f#5 - b5 - - - |"
        "a5! - - e5 a5 - c6 - | b5 - a5 - e5 - c5 - | b5! - - g5 e5 - g5 - | b5 - e6 - - - b5 - |"
        "c6! - g5 - e5 - c5 - | d6 - a5 - f#5 - d5 - | b5! - f#5 - d#5 - f#5 - | b5 - - - a5 - f#5 -",
        0.2,
        space=0.4,
    )
    return p.finish(1.2, 1.1, 0.14)


@piece
def forge_fight_b():
    """Hotter."""
    p = Piece(16, TEMPO)
    p.play(drums, "k k t s k t k s k k t s k s t u", 0.5, space=0.1)
    p.play(bass, "1 1 . 1 1 . 1 3 | 1 1 . 1 4 . 3 2", 0.36, GLOW, 0, 0.05)
    p.play(guitar, "4+5 . 4+5 4+5 . 4+5 . . | 4+5 . 4+5 4+5 . . . .", 0.12, GLOW, 0, 0.25)
    p.play(
        marimba,
        "e5 g5 b5 g5 e5 b4 e5 g5 | b5 g5 e5 b4 g4 b4 e5 g5 | e5 g5 b5 e6 b5 g5 e5 g5 | f#5 e5 d5 b4 g4 b4 d5 e5 |"
        "c5 e5 g5 e5 c5 g4 c5 e5 | g5 e5 c5 g4 e4 g4 c5 e5 | c5 e5 g5 c6 g5 e5 c5 e5 | d5 c5 b4 g4 e4 g4 b4 c5 |"
        "a4 c5 e5 c5 a4 e4 a4 c5 | e5 c5 a4 e4 c4 e4 a4 c5 | a4 c5 e5 a5 e5 c5 a4 c5 | b4 a4 g4 e4 c4 e4 g4 a4 |"
        "b4 d#5 f#5 d#5 b4 f#4 b4 d#5 | f#5 d#5 b4 f#4 d#4 f#4 b4 d#5 | b4 d#5 f#5 b5 f#5 d#5 b4 d#5 | f#5 a5 b5 - d#6 - b5 -",
        0.28,
        space=0.3,
    )
    return p.finish(1.1, 0.9, 0.14)


# The abyss: a musical box that somebody forgot to stop, and below it the lamplighter's waltz.

NIGHT = "Dm Dm Dm Dm Bb Bb Bb Bb Gm Gm Gm Gm A7 A7 A7 A7"
FALL = "Dm C Bb A7 Dm C Gm A7 Bb C Dm F Gm Bb A7 A7"


@piece
def abyss_calm():
    """Everything that was ever put out, and how quiet it is."""
    p = Piece(16, TEMPO)
    p.play(choir, "1+3 - - - | - | - | - . . .", 0.14, NIGHT, 0, 0.8)
    p.play(round_bass, "1 - - - | . . . . | . . . . | . . . .", 0.3, NIGHT, 0, 0.5)
    p.play(
        music_box,
        "d6 . a5 | . f5 . | e5 . . | . . . | d6 . bb5 | . f5 . | d5 . . | . . . |"
        "g5 . bb5 | . d6 . | g6 . . | . . . | e6 . c#6 | . a5 . | c#6 . . | . . .",
        0.17,
        space=1.0,
    )
    return p.finish(2, 2.6, 0.085)


@piece
def abyss_intro():
    """Something below has heard the visitors."""
    p = Piece(16, TEMPO)
    p.play(choir, "1+3+5 - - - | - | - | - . . .", 0.14, NIGHT, 0, 0.7)
    p.play(drums, "k . . . . . k . | . . . . k . t .", 0.4, space=0.6)
    p.play(bass, "1 . . 1 . . 1 . | . . . . 1 . 2 .", 0.3, NIGHT)
    p.play(music_box, "7 . 9 . 8 . | . . 7 . . .", 0.14, NIGHT, 0, 0.9)
    return p.finish(1.6, 1.8, 0.105)


@piece
def abyss_fight_a():
    """It falls, and takes everybody along."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . h s . k h . | k k h s . k s t", 0.52, space=0.15)
    p.play(growl, "1! . 1 . 1 1 . 1 | 1! . 1 1 . 3 2 .", 0.2, FALL, 0, 0.06)
    p.play(choir, "4+5+6 - - - | - - - -", 0.14, FALL, 0, 0.6)
    p.play(
        organ,
        "a5! - f5 - d5 - f5 - | g5 - e5 - c5 - e5 - | f5! - d5 - bb4 - d5 - | e5 - c#5 - a4 - - - |"
        "d6! - a5 - f5 - a5 - | c6 - g5 - e5 - g5 - | bb5! - g5 - d5 - g5 - | a5 - e5 - c#5 - - - |"
        "bb5! - - f5 d5 - f5 - | c6 - - g5 e5 - g5 - | d6! - - a5 f5 - a5 - | f6 - e6 - d6 - c6 - |"
        "bb5! - g5 - d5 - g5 - | d6 - bb5 - f5 - bb5 - | c#6! - a5 - e5 - a5 - | e6 - - - c#6 - a5 -",
        0.12,
        space=0.4,
    )
    return p.finish(1.3, 1.1, 0.14)


@piece
def abyss_fight_b():
    """The musical box, wound up too far."""
    p = Piece(16, TEMPO)
    p.play(drums, "k k h s k . h s k k h s k s t u", 0.5, space=0.12)
    p.play(bass, "1 1 . 1 1 . 1 4 | 1 1 . 1 3 . 2 1", 0.36, FALL, 0, 0.05)
    p.play(stab, "4+5+6 . . 4+5+6 . . 4+5+6 .", 0.09, FALL, 0, 0.3)
    p.play(
        music_box,
        "d6 a5 f5 a5 d6 f6 a6 f6 | e6 c6 g5 c6 e6 g6 e6 c6 | d6 bb5 f5 bb5 d6 f6 d6 bb5 | c#6 a5 e5 a5 c#6 e6 g6 e6 |"
        "f6 d6 a5 d6 f6 a6 f6 d6 | e6 c6 g5 c6 e6 g6 e6 c6 | d6 bb5 g5 bb5 d6 g6 d6 bb5 | e6 c#6 a5 c#6 e6 a6 e6 c#6 |"
        "f6 d6 bb5 d6 f6 bb6 f6 d6 | g6 e6 c6 e6 g6 c7 g6 e6 | a6 f6 d6 f6 a6 d7 a6 f6 | a6 f6 c6 f6 a6 c7 a6 f6 |"
        "bb6 g6 d6 g6 bb6 g6 d6 g6 | bb6 f6 d6 f6 bb6 f6 d6 f6 | a6 e6 c#6 e6 a6 e6 c#6 e6 | g6 e6 c#6 a5 c#6 e6 g6 a6",
        0.2,
        space=0.4,
    )
    return p.finish(1.2, 1, 0.14)


# The last boss: a waltz for the lamplighter, a march for the giant, and for the flame whatever is left of both.

WALTZ = "Dm Dm Gm Gm A7 A7 Dm Dm Bb Bb F F Gm Gm A7 A7"
MARCH = "Cm Cm Ab Ab Fm Fm G7 G7 Cm Eb Ab Fm Cm Ab G7 G7"
LAST = "Em C G B7 Em C Am B7 C D Em G Am C B7 B7"


@piece
def dize_waltz():
    """May I have this dance?"""
    p = Piece(16, 132)
    p.play(drums, "k . s . s h | k . s t s h", 0.5, space=0.15)
    p.play(bass, "1 . 4 . 4 . | 1 . 4 . 3 2", 0.4, WALTZ, 0, 0.05)
    p.play(harpsichord, ". 4+5+6 . 4+5+6 . 4+5+6", 0.1, WALTZ, 0, 0.3)
    p.play(choir, "4+6 - - - - - | - - - - - -", 0.12, WALTZ, 0, 0.6)
    p.play(
        organ,
        "d5! - - f5 - a5 | d6 - - a5 - f5 | g5! - - bb5 - d6 | g6 - f6 - d6 - |"
        "e6! - - c#6 - a5 | c#6 - e6 - g6 - | f6! - - d6 - a5 | d6 - - - a5 - |"
        "bb5! - - d6 - f6 | bb6 - a6 - f6 - | a6! - - f6 - c6 | f6 - - - c6 - |"
        "d6! - - bb5 - g5 | bb5 - d6 - g6 - | e6! - c#6 - a5 - | c#6 - e6 - a6 -",
        0.14,
        space=0.4,
    )
    return p.finish(1.3, 1.0, 0.15)


@piece
def dize_march():
    """Something large has both hands on the edge."""
    p = Piece(16, 126)
    p.play(drums, "k . k . s . . k k . k . s . t t | k . k . s . . k k . k s s t u u", 0.58, space=0.25)
    p.play(drums, "c" + " . | " * 3 + ". |" + "c" + " . | " * 3 + ". |" + "c" + " . | " * 3 + ". |" + "c" + " . | " * 3 + ".", 0.5, space=0.3)
    p.play(growl, "1! - . 1 1! - . 1 | 1! - . 1 3! - 2! -", 0.27, MARCH, 0, 0.06)
    p.play(choir, "4+6+8! - - - | 4+6+8 - - -", 0.26, MARCH, 0, 0.7)
    p.play(
        organ,
        "c5! - - - - - eb5 - | g5 - - - eb5 - c5 - | ab5! - - - - - g5 - | eb5 - - - c5 - - - |"
        "f5! - - - ab5 - c6 - | f6 - - - c6 - ab5 - | g5! - - - b5 - d6 - | f6 - d6 - b5 - g5 - |"
        "c6! - - - g5 - eb5 - | eb6 - - - bb5 - g5 - | c6! - - - ab5 - eb5 - | ab5 - c6 - f6 - - - |"
        "g6! - - - eb6 - c6 - | ab5 - c6 - eb6 - ab6 - | g6! - - - f6 - d6 - | b5 - d6 - g6 - - -",
        0.15,
        space=0.5,
    )
    return p.finish(1.3, 1.2, 0.15)


@piece
def dize_last():
    """All the lights there ever were."""
    p = Piece(16, 172)
    p.play(drums, "k h k h s h k k h k k h s h s h", 0.52, space=0.12)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . u u t t", 0.5, space=0.2)
    p.play(growl, "1! 1 . 1 1 . 1 1 1! 1 . 1 3 . 4 .", 0.24, LAST, 0, 0.06)
    p.play(choir, "4+6+8 - - -", 0.26, LAST, 0, 0.7)
    p.play(music_box, "7 9 10 9 7 9 10 12", 0.12, LAST, 0, 0.4)
    p.play(
        lead,
        "e5! - g5 - b5 - e6 - | c6 - - - g5 - e5 - | d6! - b5 - g5 - d5 - | d#5 - f#5 - b5 - - - |"
        "g6! - e6 - b5 - g5 - | e6 - c6 - g5 - c6 - | a5! - c6 - e6 - a6 - | f#6 - d#6 - b5 - - - |"
        "g6! - - - e6 - c6 - | a6 - - - f#6 - d6 - | b6! - - - g6 - e6 - | d6 - g6 - b6 - - - |"
        "c7! - a6 - e6 - c6 - | g6 - e6 - c6 - g5 - | f#6! - b6 - d#6 - f#6 - | b5 d#6 f#6 a6 b6 - - -",
        0.16,
        space=0.4,
    )
    return p.finish(1.3, 1.0, 0.15)


SHOP = "Gm7 C7 Fmaj7 Dm7 Gm7 C7 Fmaj7 F7 Bbmaj7 Bdim Am7 D7 Gm7 C7 Fmaj7 C7"


@piece
def dungeon_shop():
    """A shuffle behind the counter."""
    p = Piece(16, TEMPO)
    p.play(drums, "x . x x x . x x", 0.35, space=0.1, swing=0.33)
    p.play(drums, "k . . w . . k w", 0.35, space=0.1, swing=0.33)
    p.play(round_bass, "1 - 2 - 3 - 4 -", 0.45, SHOP, 0, 0.05)
    p.play(guitar, ". . 6+7+8 . . . 6+7+8 .", 0.18, SHOP, 0, 0.2, 0.33)
    p.play(
        marimba,
        "d5 - f5 g5 - bb5 - a5 | g5 - e5 - c5 - - . | a4 - c5 e5 - a5 - g5 | f5 - d5 - a4 - - . |"
        "d5 - f5 g5 - bb5 - d6 | c6 - bb5 - g5 - e5 - | f5 - - a5 - c6 - a5 | eb5 - - - . . . . |"
        "d5 - f5 - a5 - bb5 - | b5 - ab5 - f5 - d5 - | c5 - e5 - g5 - a5 - | f#5 - a5 - c6 - d6 - |"
        "bb5 - - g5 - d5 - f5 | e5 - - g5 - bb5 - g5 | a5 - - f5 - c5 - a4 | . . g4 - c5 - e5 -",
        0.3,
        space=0.3,
        swing=0.33,
    )
    return p.finish(0.9, 0.6, 0.11)


@piece
def dungeon_secret():
    """A music box that somebody left running."""
    p = Piece(16, TEMPO)
    chords = "Bbmaj7 Bbmaj7 C C Am7 Am7 Dm9 Dm9 Bbmaj7 Bbmaj7 C C Ab Ab Gm9 A7"
    p.play(pad, "1+5+6+7 - - -", 0.13, chords, 0, 0.6)
    p.play(
        music_box,
        "f5 . a5 . d6 . c6 . | a5 - - - . . . . | e5 . g5 . c6 . d6 . | e6 - - - . . . . |"
        "c5 . e5 . a5 . g5 . | e5 - - - . . . . | f5 . e5 . a5 . d6 . | - - - - . . . . |"
        "d6 . c6 . a5 . f5 . | d5 - - - . . . . | g5 . c6 . e6 . g6 . | c6 - - - . . . . |"
        "eb6 . c6 . ab5 . eb5 . | c5 - - - . . . . | d5 . g5 . bb5 . a5 . | c#6 - e6 - . . . .",
        0.3,
        space=0.7,
    )
    return p.finish(1.8, 2.4, 0.085)


ARCADE = "C Am F G C Am Dm G F G Em Am F G C G"


@piece
def dungeon_arcade():
    p = Piece(16, TEMPO)
    p.play(drums, "k h s h k k s h", 0.5, space=0)
    p.play(chip, "1 4 1 4 1 4 3 4", 0.12, ARCADE, 0, 0)
    p.play(chip, "7 8 9 7 8 9 7 8 9 7 8 9 10 9 8 7", 0.05, ARCADE, 0, 0)
    p.play(
        chip,
        "e5 - g5 e5 c6 - b5 g5 | a5 - e5 - c5 - - . | f5 - a5 f5 c6 - a5 f5 | g5 - d5 - b4 - - . |"
        "e5 - g5 e5 c6 - d6 e6 | c6 - a5 - e5 - - . | d5 f5 a5 d6 c6 a5 f5 d5 | g5 - b5 - d6 - - . |"
        "c6 - - a5 f5 - a5 - | b5 - - g5 d5 - g5 - | g5 - - e5 b4 - e5 - | a5 - - - c6 - - - |"
        "a5 c6 a5 f5 a5 c6 a5 f5 | b5 d6 b5 g5 b5 d6 b5 g5 | c6 - g5 - e5 - g5 - | b5 - - . g5 - - .",
        0.16,
        space=0,
    )
    return [round(value * 24) / 24 for value in p.finish(0.5, 0.2, 0.12)]


# The hub.


@piece
def hub():
    """A fire, a guitar, and time to think."""
    p = Piece(16, 96)
    chords = "G Em C D G Em Am7 D Em Em C G Am7 Am7 D D7"
    p.play(guitar, "1 5 7 8 6 7 8 7", 0.42, chords, 0, 0.3)
    p.play(round_bass, "1 - - - - - 3 -", 0.3, chords, 0, 0.1)
    p.play(drums, ". . x . . . x x", 0.22, space=0.2)
    p.play(
        flute,
        ". | . . b4 d5 | e5 - - d5 | a4 - - - | b4 - d5 g5 | f#5 - e5 - | c5 - e5 - | d5 - - - |"
        "g5 - - f#5 | e5 - b4 - | c5 - e5 g5 | d5 - b4 - | c5 - - d5 | e5 - c5 - | d5 - - - | f#5 - a4 -",
        0.2,
        space=0.6,
    )
    return p.finish(1.4, 1.3, 0.105)


@piece
def hub_elevator():
    """What one hears between floors."""
    p = Piece(8, 108)
    chords = "Fmaj7 Fmaj7 Gm7 C7 Am7 D7 Gm7 C7"
    p.play(drums, "k . w x . x w . k x . w . x x .", 0.28, space=0.1)
    p.play(round_bass, "1 - . 1 3 - . 3", 0.42, chords, 0, 0.05)
    p.play(guitar, ". 6+7+8 . 6+7+8 . . 6+7+8 .", 0.17, chords, 0, 0.2)
    p.play(
        flute,
        "c5 - - e5 a5 - g5 - | e5 - c5 - - - . . | d5 - - f5 bb5 - a5 - | g5 - e5 - - - . . |"
        "g5 - - e5 c5 - e5 - | f#5 - a5 - - - . . | bb5 - a5 g5 f5 - d5 - | e5 - g5 - - - . .",
        0.17,
        space=0.4,
    )
    return p.finish(1.0, 0.7, 0.1)


@piece
def hub_magic():
    """Harp and voices for the one who trades in curses."""
    p = Piece(8, 92)
    chords = "Em F Em Dm Em F G F"
    p.play(guitar, "4 5 6 7 8 9 10 9 8 7 6 5 4 5 6 5", 0.3, chords, 0, 0.5)
    p.play(choir, "4+6+8 - - -", 0.22, chords, 0, 0.7)
    p.play(
        bell,
        "b5 - - - | c6 - a5 - | g5 - - - | f5 - a5 - | b5 - - - | f5 - a5 - | d6 - - - | c6 - - -",
        0.11,
        space=0.9,
    )
    return p.finish(1.8, 2.2, 0.1)


# Great moments.

BOSS = "Em Em Em Em C C D D Em Em G G Am Am B7 B7"


@piece
def boss():
    p = Piece(16, 152)
    p.play(drums, "k . k h s . k h . k k h s . h h | k . k h s . k h . k k h s s u t", 0.55, space=0.12)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.5, space=0.2)
    p.play(growl, "1! 1 . 1 1 . 1 . 1! 1 . 1 3 - 2 -", 0.25, BOSS, 0, 0.06)
    p.play(choir, "4+6+8 - - - | - - - -", 0.2, BOSS, 0, 0.6)
    p.play(
        organ,
        "e5! - - - b4 - e5 - | g5 - f#5 - e5 - d#5 - | e5! - - - b4 - e5 - | g5 - a5 - b5 - - - |"
        "c6! - b5 - g5 - e5 - | c5 - e5 - g5 - - - | d5! - f#5 - a5 - d6 - | c6 - a5 - f#5 - - - |"
        "b5! - - g5 e5 - g5 - | b5 - c6 - b5 - a5 - | g5! - - d5 b4 - d5 - | g5 - a5 - b5 - d6 - |"
        "c6! - a5 - e5 - a5 - | c6 - b5 - a5 - g5 - | f#5! - - - b5 - - - | d#6 - c6 - b5 - a5 -",
        0.13,
        space=0.4,
    )
    return p.finish(1.3, 1.0, 0.15)


FURY = "Cm Cm Ab Ab Fm Fm G7 G7 Cm Bb Ab G7 Cm Bb Ab G7"


@piece
def boss_fury():
    """For those who rise a second time."""
    p = Piece(16, 164)
    p.play(drums, "k h k h s h k h k h k k s h s h", 0.52, space=0.12)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . u u t t", 0.5, space=0.2)
    p.play(growl, "1! 1 1 . 1 1 . 1 1! 1 1 . 3 . 4 .", 0.24, FURY, 0, 0.06)
    p.play(choir, "4+6+8 - - -", 0.24, FURY, 0, 0.6)
    p.play(stab, "7 9 8 9 7 9 8 9 7 9 8 9 10 9 8 7", 0.14, FURY, 0, 0.25)
    p.play(
        lead,
        "g5! - - - eb5 - c5 - | d5 - eb5 - g5 - - - | ab5! - - - eb5 - c5 - | bb4 - c5 - eb5 - - - |"
        "f5! - ab5 - c6 - ab5 - | g5 - f5 - eb5 - f5 - | g5! - - - b5 - - - | d6 - b5 - g5 - f5 - |"
        "eb6! - - d6 c6 - g5 - | d6! - - c6 bb5 - f5 - | c6! - - bb5 ab5 - eb5 - | b5! - - c6 d6 - g5 - |"
        "eb6! - c6 - g5 - c6 - | d6! - bb5 - f5 - bb5 - | c6! - ab5 - eb5 - ab5 - | b5! d6 b5 g5 f5 d5 b4 g4",
        0.16,
        space=0.35,
    )
    return p.finish(1.3, 1.0, 0.15)


TOLL = "Cm G7 Cm Eb Fm Fm G7 G7 Cm Eb Bb G7 Ab Fm G7 G7"


@piece
def boss_cold():
    """For those who hold services below the ground: an organ that has been waiting for this."""
    p = Piece(16, 148)
    p.play(drums, "k . h s . h k . | k . k s h . s t | k . h s . h k . | k k h s k s u t", 0.54, space=0.14)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.5, space=0.2)
    p.play(bell, "7 - - - - - - - | . . . . . . . . | 9 - - - - - - - | . . . . . . . .", 0.2, TOLL, 0, 0.9)
    p.play(growl, "1! . 1 1 . 1 1 . | 1! . 1 1 3 . 4 3", 0.23, TOLL, 0, 0.06)
    p.play(choir, "4+6+8 - - - | - - - -", 0.2, TOLL, 0, 0.7)
    p.play(
        organ,
        "c6! b5 c6 - g5 - eb5 - | f5 eb5 d5 - g5 - - - | c6! b5 c6 - eb6 - c6 - | bb5 ab5 g5 - eb5 - - - |"
        "ab5! g5 f5 - c6 - ab5 - | f5 g5 ab5 - c6 - f6 - | d6! c6 b5 - d6 - g5 - | f6 d6 b5 g5 f5 d5 b4 g4 |"
        "g5! - c6 - eb6 - d6 c6 | bb5! - eb6 - g6 - f6 eb6 | d6! - bb5 - f5 - bb5 d6 | b5! - d6 - g6 - f6 d6 |"
        "eb6! c6 ab5 c6 eb6 c6 ab5 eb5 | f6! c6 ab5 c6 f6 c6 ab5 f5 | g6! d6 b5 d6 g6 d6 b5 g5 | g5 ab5 b5 c6 d6 eb6 f6 g6",
        0.12,
        space=0.45,
    )
    return p.finish(1.5, 1.3, 0.15)


SHAFT = "Am Am F G Am Am F E7 Dm Dm Am Am F G E7 E7"


@piece
def boss_deep():
    """For what the miners dug up: picks in step, and a lamp that swings."""
    p = Piece(16, 144)
    p.play(drums, "k . x . k k x . | k . x . k . x t | k . x . k k x . | k k x s k s t u", 0.55, space=0.14)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.45, space=0.2)
    p.play(growl, "1! 1 . 1 . 1 1 . | 1! 1 . 1 3 . 4 3", 0.24, SHAFT, 0, 0.06)
    p.play(guitar, "7 9 8 9 7 10 9 8", 0.3, SHAFT, 0, 0.3)
    p.play(stab, ". . 4+5+6 . . . 4+5+6 .", 0.1, SHAFT, 1, 0.3)
    p.play(
        lead,
        "a5! - - e5 a5 - c6 - | b5 - a5 - e5 - - - | f5! - - c5 f5 - a5 - | g5 - b5 - d6 - - - |"
        "c6! - - b5 a5 - e5 - | a5 - b5 - c6 - e6 - | f6! - e6 - c6 - a5 - | g#5 - b5 - e6 - - - |"
        "d6! - a5 - f5 - a5 - | d6 - e6 - f6 - d6 - | e6! - c6 - a5 - c6 - | e6 - d6 - c6 - a5 - |"
        "f5! a5 c6 a5 f5 a5 c6 f6 | g5! b5 d6 b5 g5 b5 d6 g6 | e6! - d6 - b5 - g#5 - | e5 g#5 b5 d6 e6 - - -",
        0.15,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.15)


LISTS = "D A7 D G D Em A7 A7 Bm F#m G D Em A7 D A7"


@piece
def boss_joust():
    """For a knight who has come second: a fanfare that he has paid for himself."""
    p = Piece(16, 138)
    p.play(drums, "k . s s k . s . | k . s s k s s s", 0.5, space=0.16)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.45, space=0.2)
    p.play(bass, "1! . 3 . 1 . 3 .", 0.38, LISTS, 0, 0.05)
    p.play(harpsichord, "7 9 8 9 7 9 8 9", 0.22, LISTS, 0, 0.3)
    p.play(organ, "4+5+6 . 4+5+6 4+5+6 . . 4+5+6 .", 0.05, LISTS, 1, 0.3)
    p.play(
        lead,
        "d5! d5 d5 - a5 - - - | g5 f#5 e5 - a5 - - - | f#5! f#5 f#5 - d6 - - - | b5 a5 g5 - d6 - - - |"
        "a5! - f#5 - d5 - f#5 a5 | g5 - b5 - e6 - d6 - | c#6! - b5 - a5 - g5 - | e5 f#5 g5 a5 b5 c#6 d6 e6 |"
        "d6! - b5 - f#5 - b5 - | c#6 - a5 - f#5 - - - | b5! - g5 - d5 - g5 - | a5 - f#5 - d5 - - - |"
        "e5! g5 b5 g5 e6 - d6 - | c#6! e6 a5 c#6 e6 - g6 - | f#6! - d6 - a5 - d6 - | e6 c#6 a5 g5 e5 - a5 -",
        0.16,
        space=0.4,
    )
    return p.finish(1.2, 0.9, 0.145)


MARCH = "Gm Gm Eb F Gm Gm Cm D7 Bb F Gm D7 Eb Cm D7 D7"


@piece
def boss_march():
    """For a machine that has been told to hold the line, and its canary, which sings along."""
    p = Piece(16, 140)
    p.play(drums, "k . s s k . s . | k . s s k s s s", 0.52, space=0.14)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.45, space=0.2)
    p.play(growl, "1! . 1 . 1 . 1 1 | 1! . 1 . 3 . 2 .", 0.23, MARCH, 0, 0.06)
    p.play(organ, ". . 4+5+6 . . . 4+5+6 .", 0.06, MARCH, 1, 0.3)
    p.play(flute, ". . . . . . . . | . . . . 13 14 13 14 | 15 - . . . . . . | . . . . . . . .", 0.14, MARCH, 0, 0.7)
    p.play(
        lead,
        "g5! - d5 - g5 - bb5 - | a5 - g5 - d5 - - - | bb5! - g5 - eb5 - g5 - | a5 - c6 - f5 - - - |"
        "g5! - d5 - g5 - bb5 - | d6 - c6 - bb5 - g5 - | eb6! - c6 - g5 - c6 - | f#5 - a5 - d6 - - - |"
        "d6! - - bb5 f5 - bb5 - | c6 - - a5 f5 - a5 - | bb5! - a5 g5 d5 - g5 - | a5 - f#5 - d5 - - - |"
        "g5! bb5 eb6 bb5 g5 bb5 eb6 g6 | eb6! c6 g5 c6 eb6 c6 g5 eb5 | f#5! - a5 - c6 - a5 - | d6 - c6 - a5 - f#5 -",
        0.15,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.15)


COILS = "E E F F E E F E Am Am F F E F E E"


@piece
def boss_coils():
    """For something long that goes round and round, and glows."""
    p = Piece(16, 150)
    p.play(drums, "k x . x s . x x | k . x x s x t u", 0.52, space=0.14)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.42, space=0.2)
    p.play(bass, "1! . 1 1 . 1 2 . | 1! . 1 1 3 . 2 .", 0.38, COILS, 0, 0.05)
    p.play(marimba, "7 8 7 9 8 7 10 9", 0.24, COILS, 0, 0.35)
    p.play(choir, "4+6+8 - - - | - - - -", 0.14, COILS, 0, 0.6)
    p.play(
        lead,
        "e5! - f5 e5 ab5 - f5 e5 | b5 - a5 ab5 f5 - e5 - | f5! - a5 f5 c6 - a5 f5 | c6 - b5 a5 f5 - - - |"
        "e6! - d6 c6 b5 - ab5 - | b5 - c6 b5 a5 - ab5 - | a5! c6 f6 c6 a5 c6 f6 a6 | ab6! - e6 - b5 - - - |"
        "a5! - b5 c6 e6 - c6 - | b5 - a5 - e5 - - - | f5! - a5 c6 f6 - c6 - | e6 - c6 - a5 - f5 - |"
        "e5! ab5 b5 e6 b5 ab5 e5 ab5 | f5! a5 c6 f6 c6 a5 f5 a5 | ab5! - b5 - d6 - b5 - | f6 e6 d6 c6 b5 a5 ab5 f5",
        0.15,
        space=0.4,
    )
    return p.finish(1.3, 1.1, 0.145)


CORTEGE = "Bm Bm Em Bm G A F#7 F#7 Bm D G D Em Bm F#7 F#7"


@piece
def boss_cortege():
    """A funeral that is late for the next one."""
    p = Piece(16, 158)
    p.play(drums, "k . h s . h k . | k k h s . h s t", 0.5, space=0.14)
    p.play(drums, "w . w w . w w .", 0.25, space=0.3)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.45, space=0.2)
    p.play(bass, "1! . 3 . 1 . 3 2", 0.38, CORTEGE, 0, 0.05)
    p.play(bell, "7 - - - - - - - | . . . . . . . .", 0.16, CORTEGE, 0, 0.9)
    p.play(stab, ". . 4+5+6 . . . 4+5+6 .", 0.1, CORTEGE, 1, 0.3)
    p.play(
        organ,
        "b5! - - f#5 b5 - d6 - | c#6 - b5 - f#5 - - - | g5! - - e5 b5 - g5 - | f#5 - d5 - b4 - - - |"
        "d6! - - b5 g5 - b5 - | e6 - - c#6 a5 - c#6 - | c#6! - bb5 - f#5 - bb5 - | e6 - c#6 - bb5 - - - |"
        "f#6! - d6 - b5 - d6 f#6 | a5! - d6 - f#6 - d6 - | g6! - d6 - b5 - d6 - | f#6 - e6 - d6 - a5 - |"
        "g5! b5 e6 b5 g5 b5 e6 g6 | f#6! d6 b5 d6 f#6 d6 b5 f#5 | bb5! - c#6 - e6 - c#6 - | f#6 e6 c#6 bb5 f#5 e5 c#5 bb4",
        0.12,
        space=0.4,
    )
    return p.finish(1.3, 1.1, 0.15)


WARD = "Dm Dm Bb C Dm Dm Gm A7 F C Dm A7 Bb Gm A7 A7"


@piece
def boss_ward():
    """Orders at a sickbed. The pulse is steady until the last bar."""
    p = Piece(16, 146)
    p.play(drums, "k . k s . k s . | k . k s . s s s", 0.54, space=0.12)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.45, space=0.2)
    p.play(chip, "a5 . . . | " * 15 + "a5 - - -", 0.05, space=0.5)
    p.play(growl, "1! 1 . 1 . 1 1 . | 1! 1 . 1 3 . 2 .", 0.25, WARD, 0, 0.06)
    p.play(choir, "4+6+8 - - - | - - - -", 0.16, WARD, 0, 0.5)
    p.play(
        lead,
        "d5! d5 . d5 f5 - a5 - | g5 - f5 - d5 - - - | bb5! bb5 . bb5 d6 - f6 - | e6 - c6 - g5 - - - |"
        "d6! - a5 - f5 - a5 - | d6 - e6 - f6 - d6 - | g6! - d6 - bb5 - d6 - | c#6 - e6 - a5 - - - |"
        "a5! c6 f6 c6 a5 c6 f6 a6 | g6! e6 c6 e6 g6 e6 c6 g5 | f6! - d6 - a5 - d6 - | e6 - c#6 - a5 - - - |"
        "d6! - bb5 - f5 - bb5 d6 | bb5! - g5 - d5 - g5 bb5 | a5! - c#6 - e6 - g6 - | e6 - c#6 - bb5 - a5 -",
        0.15,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.15)


CRADLE = "Fm Fm Bbm Bbm C7 C7 Fm Fm Ab Ab Eb Eb Bbm C7 Fm C7"


@piece
def boss_lullaby():
    """It was meant to help children sleep."""
    p = Piece(32, 172, 3)
    p.play(drums, "k . s . s . | k . s . s . | k . s . s . | k . s s t u", 0.52, space=0.14)
    p.play(drums, "c" + " . | " * 15 + ". |" + "c" + " . | " * 15 + ". . . . . .", 0.45, space=0.2)
    p.play(growl, "1! . 1 . 1 . | 1! . 1 . 3 2", 0.22, CRADLE, 0, 0.06)
    p.play(choir, "4+6+8 - - | - - -", 0.18, CRADLE, 0, 0.7)
    p.play(
        music_box,
        "c6! - - ab5 - f5 | c6 - - - - - | bb5! - - f5 - c#6 | bb5 - - - - - | e6! - c6 - bb5 - | g5 - - bb5 - c6 |"
        "ab5! - - f5 - - | - - - . . . | eb6! - - c6 - ab5 | eb6 - - - f6 - | g6! - eb6 - bb5 - | eb6 - - - - - |"
        "f6! - c#6 - bb5 - | e6 - c6 - g5 - | f6! - c6 - ab5 - | g5 - bb5 - e6 -",
        0.34,
        space=0.5,
    )
    p.play(
        lead,
        ". | " * 16 + "f5! ab5 c6 f6 c6 ab5 | c6 ab5 f5 c5 f5 ab5 | f5! bb5 c#6 f6 c#6 bb5 | c#6 bb5 f5 c#5 f5 bb5 |"
        "e5! g5 bb5 c6 bb5 g5 | e6 c6 bb5 g5 e5 g5 | ab5! - f5 - c5 - | f5 - ab5 - c6 - | ab5! c6 eb6 ab6 eb6 c6 |"
        "eb6 c6 ab5 eb5 ab5 c6 | g5! bb5 eb6 g6 eb6 bb5 | eb6 bb5 g5 eb5 g5 bb5 | bb5! - c#6 - f6 - | e6 - c6 - bb5 - |"
        "ab5! - c6 - f6 - | e6 - g6 - c6 -",
        0.12,
        space=0.4,
    )
    return p.finish(1.4, 1.3, 0.145)


@piece
def victory():
    p = Piece(8, 120)
    chords = "D A Bm G D A G A"
    p.play(drums, "k . . x s . x k . k . x s . x x", 0.4, space=0.15)
    p.play(round_bass, "1 - . 1 3 - 4 -", 0.42, chords, 0, 0.05)
    p.play(organ, "4+5+6 - - 4+5+6 - - - .", 0.04, chords, 1, 0.4)
    p.play(guitar, "7 8 9 8 7 8 10 9", 0.25, chords, 0, 0.3)
    p.play(
        lead,
        "f#5! - - a5 d6 - a5 - | c#6 - - b5 a5 - e5 - | d5! - - f#5 b5 - f#5 - | a5 - g5 - d5 - - . |"
        "f#5! - a5 - d6 - e6 - | e6 - c#6 - a5 - - . | b5! - a5 g5 b5 - d6 - | c#6 - - - a5 - - .",
        0.15,
        space=0.4,
    )
    return p.finish(1.1, 0.8, 0.12)


@piece
def title():
    """The door of the dungeon, seen from outside."""
    p = Piece(12, 84)
    chords = "Dm Bb F C Dm Bb Gm A Dm Bb Gm A7"
    p.play(choir, "4+6+8 - - -", 0.2, chords, 0, 0.7)
    p.play(round_bass, "1 - - - - - - 3", 0.4, chords, 0, 0.2)
    p.play(guitar, "4 6 8 9 10 9 8 6", 0.32, chords, 0, 0.4)
    p.play(drums, "k . . . . . t . | k . . . . . t u", 0.35, space=0.6)
    p.play(
        bell,
        "a5 - - - d6 - - - | f6 - - - d6 - - - | c6 - - - a5 - - - | g5 - - - - - - - |"
        "a5 - - - d6 - - - | f6 - - - bb5 - - - | g5 - - - bb5 - - - | a5 - - - - - - - |"
        "d6 - c6 - a5 - f5 - | d5 - f5 - bb5 - - - | g5 - bb5 - d6 - - - | c#6 - - - e6 - - -",
        0.13,
        space=0.8,
    )
    return p.finish(1.8, 2.2, 0.11)


@piece
def farewell():
    """Endings, good and bad."""
    p = Piece(8, 76)
    chords = "F C Dm Bb F C Gm7 C"
    p.play(guitar, "4 6 8 9 8 6 9 8", 0.42, chords, 0, 0.5)
    p.play(pad, "1+5+6 - - -", 0.12, chords, 0, 0.6)
    p.play(
        flute,
        "a5 - - g5 | e5 - c5 - | f5 - - e5 | d5 - - - | c6 - - a5 | g5 - e5 - | bb5 - a5 g5 | e5 - - -",
        0.17,
        space=0.7,
    )
    return p.finish(1.7, 2.0, 0.095)


@piece
def space():
    """Far from home, among machines."""
    p = Piece(8, 112)
    chords = "Am Am F F C C G Em"
    p.play(bass, "1 1 4 1 1 4 1 1 4 1 1 4 1 1 4 4", 0.3, chords, 0, 0.05)
    p.play(stab, "7 9 8 10 9 8 7 9 8 10 9 8 11 10 9 8", 0.13, chords, 0, 0.5)
    p.play(pad, "4+5+6 - - - | - - - -", 0.15, chords, 1, 0.5)
    p.play(drums, "k . h . s . h . k k h . s . h h", 0.42, space=0.2)
    p.play(
        lead,
        "e5 - - - - - a5 - | g5 - e5 - - - . . | f5 - - - - - c6 - | a5 - f5 - - - . . |"
        "g5 - - - - - e5 - | c5 - e5 - g5 - - - | b5 - - - a5 - g5 - | e5 - - - b4 - - -",
        0.12,
        space=0.6,
    )
    return p.finish(1.5, 1.5, 0.12)


# The sewer: a slow bass, drops that fall in time, and brass from the next bend.

DRAIN = "Gm Gm Gm Gm Eb Eb Cm Cm Gm Gm Gm Gm Cm Cm D7 D7"


def drop(hz, seconds):
    """Falls into deep water."""
    return fade(mix((tone(0.12, hz), 0.5), (tone(0.07, hz * 1.5), 0.3)), 0.0005)


@piece
def sewer_calm():
    """The water is always somewhere else."""
    p = Piece(16, TEMPO)
    p.play(pad, "1+3+5 - - - | - | - | - |" * 4, 0.17, DRAIN, 0, 0.7)
    p.play(round_bass, "1 - - - . . . 1 | . . . . . . . .", 0.34, DRAIN, 0, 0.2)
    p.play(drop, ". . d6 . . . . g5 | . . . . bb5 . . . | . . . . . . d6 . | . . . . . . . .", 0.11, space=1.4)
    p.play(marimba, ". . . . | g4 . bb4 . | . d5 . . | . . . . | . eb5 . . | . g4 . . | c5 . . eb5 | . . . .", 0.15, space=1.2)
    return p.finish(2.0, 2.4, 0.088)


@piece
def sewer_fight():
    """Something large comes round the bend."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . t . s . k . | k k t . s . t u", 0.5, space=0.2)
    p.play(drop, ". . . d6 . . g5 . | . bb5 . . . . d6 .", 0.1, space=0.6)
    p.play(growl, "1! . 1 . 1 . 3 4 | 1! . 1 . 2 . 1 .", 0.2, DRAIN, 0, 0.06)
    p.play(stab, ". . 4+5+6 . . 4+5+6 . . | . . 4+5+6 . 5+6+7 . . .", 0.13, DRAIN, 0, 0.35)
    p.play(
        lead,
        "g4! - bb4 - d5 - g5 - | f5 - d5 - bb4 - - - | g4! - bb4 - d5 - eb5 - | d5 - - - . . . . |"
        "eb5! - g5 - bb5 - g5 - | f5 - eb5 - d5 - - - | c5! - eb5 - g5 - eb5 - | d5 - c5 - bb4 - - - |"
        "g5! - d5 - bb4 - d5 - | g5 - a5 - bb5 - - - | g5! - d5 - bb4 - d5 - | f5 - eb5 - d5 - - - |"
        "c5! - eb5 - g5 - c6 - | bb5 - g5 - eb5 - - - | d5! - f#5 - a5 - c6 - | a5 - f#5 - d5 - - -",
        0.18,
        space=0.4,
    )
    return p.finish(1.2, 0.9, 0.14)


# The rat's lair: somebody walks on tiptoe, and stops whenever one listens.

TIPTOE = "Am Am Dm Dm Am Am E7 E7 Am Am F F Bdim E7 Am E7"


@piece
def burrow_calm():
    """All of it fits into his sleeves."""
    p = Piece(16, TEMPO)
    p.play(round_bass, "1 . . 3 . . 2 . | 1 . 4 . . . . .", 0.36, TIPTOE, 0, 0.15)
    p.play(marimba, ". . 4 . 5 . . . | . . 6 . 5 . 4 .", 0.16, TIPTOE, 0, 0.5)
    p.play(
        flute,
        "a4 . c5 . e5 . eb5 . | d5 . . . . . . . | f5 . d5 . a4 . ab4 . | a4 . . . . . . . |"
        "a4 . c5 . e5 . g5 . | f#5 . f5 . e5 . . . | g#4 . b4 . d5 . f5 . | e5 - . . . . . . |"
        "a5 . e5 . c5 . a4 . | . . . . b4 . c5 . | f5 . c5 . a4 . f4 . | . . . . g4 . a4 . |"
        "b4 . d5 . f5 . ab5 . | g#5 . e5 . b4 . . . | a4 . . . c5 . . . | e5 . eb5 . d5 . b4 .",
        0.15,
        space=0.9,
    )
    return p.finish(2.0, 1.8, 0.09)


@piece
def burrow_fight():
    """He has been heard."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . h s k h s h | k h k s h k s u", 0.5, space=0.15)
    p.play(growl, "1! . 1 3 . 1 2 . | 1! . 4 . 3 . 2 1", 0.2, TIPTOE, 0, 0.05)
    p.play(stab, ". 4+5+6 . . 4+5+6 . . 4+5+6 | . 4+5+6 . . 5+6+7 . 4+5+6 .", 0.12, TIPTOE, 0, 0.3)
    p.play(
        lead,
        "a5! . c6 . e6 . eb6 . | d6 - c6 . a5 - . . | f5! . a5 . d6 . c#6 . | d6 - a5 . f5 - . . |"
        "a5! . c6 . e6 . g6 . | f#6 . f6 . e6 - c6 . | b5! . d6 . f6 . e6 . | d6 . b5 . g#5 - . . |"
        "a5! - e6 . c6 . a5 . | c6 - b5 . a5 - g5 . | f5! - c6 . a5 . f5 . | a5 - g5 . f5 - e5 . |"
        "b5! . d6 . f6 . ab6 . | g#6 - e6 . d6 . b5 . | a5! - c6 . e6 - a6 . | g#6 . e6 . d6 . b5 .",
        0.15,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.14)


# The cathedral: an organ that somebody has never stopped playing.

HYMN = "Dm Dm Bb Bb Gm Gm A7 A7 Dm Dm F F Gm Gm A7 A7"


@piece
def cathedral_calm():
    """Voices, and an organ two naves away."""
    p = Piece(16, TEMPO)
    p.play(choir, "1+3+5 - - - | - - - - |" * 8, 0.16, HYMN, 0, 0.9)
    p.play(round_bass, "1 - - - - - - - | - - - - . . . .", 0.3, HYMN, 0, 0.3)
    p.play(
        organ,
        "d5 . . . | f5 . . . | . . d5 . | bb4 . . . | g4 . bb4 . | d5 . . . | c#5 . . . | a4 . . . |"
        "d5 . . . | a5 . . . | . c5 . . | f5 . . . | g5 . . . | . d5 . . | e5 . c#5 . | a4 . . .",
        0.15,
        space=1.4,
    )
    return p.finish(2.2, 2.8, 0.088)


@piece
def cathedral_fight():
    """A fugue at a run."""
    p = Piece(16, TEMPO)
    p.play(drums, "k . h . s . h k | k . h k s . t u", 0.48, space=0.3)
    p.play(choir, "1+3+5! - - - | - - - - |" * 8, 0.1, HYMN, 0, 0.6)
    p.play(bass, "1 . 1 3 . 1 4 . | 1 . 1 3 . 4 3 2", 0.36, HYMN, 0, 0.06)
    p.play(
        lead,
        "d5! - a5 - f5 - d5 - | c#5 - d5 - e5 - f5 - | d5! - bb5 - f5 - d5 - | bb4 - c5 - d5 - f5 - |"
        "g5! - f5 - eb5 - d5 - | bb4 - d5 - g5 - - - | a5! - g5 - f5 - e5 - | c#5 - e5 - a5 - - - |"
        "d5! f5 a5 d6 a5 f5 d5 f5 | a5 d6 a5 f5 e5 f5 g5 e5 | f5! a5 c6 f6 c6 a5 f5 a5 | c6 f6 c6 a5 g5 a5 bb5 g5 |"
        "g5! bb5 d6 bb5 g5 bb5 d6 bb5 | a5 g5 f5 g5 a5 bb5 c6 d6 | c#6! - a5 - e5 - c#5 - | a4 - - - a5 - - -",
        0.18,
        space=0.5,
    )
    return p.finish(1.3, 1.0, 0.135)
