"""Pieces of music, and the parts that they are made of."""
import collections
import dataclasses
import math
import zlib

import numpy as np
from scipy import ndimage, signal

import courses
import drums
import loudness
import players
import score
import seams
import stage
import waves
from soloists import Soloist, Stroke
from waves import RATE

PIECES = {}  # by name: a function that makes the piece

# How loud the kinds are, in LUFS.
CALM, PLACE, FIGHT, BOSS = -21.0, -19.5, -17.0, -16.5
WAY_IN = CALM + 1.5
HIGHEST = 0.7  # before packing, which lets some strokes rise by a quarter

# By how many LU phrases swell, of a tune and of what accompanies it.
SUNG, PLAYED = 4.0, 1.5
TAKES = 3  # of each note
AFTER_SEAM = 0.003  # seconds: no stroke falls on the very moment in which a piece goes round
LEADS_ON = 2.0  # LU, by which the others grow in a phrase
HINT = -4.0  # LU beside the beat
# By how many LU the middle voices are louder where all is played hard.
FULLER = {"held": 2, "chords": 1.5}


def piece(kind):
    def keep(function):
        def make():
            music = function()
            music.name, music.kind = function.__name__, kind
            return music

        PIECES[function.__name__] = make
        return function

    return keep


class Part:
    """So many bars with chords of their own, mixed by themselves. Levels are in LU, beside the leading voice's 0.

    order tells which of its bars sound one after the other, if not all do, and higher by how many semitones each is raised:
    whoever plays takes part in both."""

    def __init__(self, owner, start, bars, chords, level=0.0, swell=0.0, course=None, key=None, order=None, higher=()):
        self.owner, self.start, self.bars = owner, start, bars
        self.key = score.Key(key) if key else owner.key
        self.order, self.higher = list(order or range(bars)), list(higher)
        self.chords = score.read_chords(chords, bars)
        self.level, self.swell, self.course = level, swell, course
        self.size = round(bars * owner.bar * RATE)
        self.dry = np.zeros((self.size + 3 * RATE, 2), np.float32)
        self.wet = np.zeros_like(self.dry)
        self.led = np.zeros((2, *self.dry.shape), np.float32)  # what of both is sung
        self.sung = 0  # how much of the tune sounds in each moment of a fight
        self.tunes, self.duets, self.lines = [], [], []  # for the checks

    def tune(self, instrument, line, level=0.0, octave=0, space=0.3, side=0.0, slow=1, gait=None):
        """slow is how many times as long all of its bars are. It has the piece's gait, or one of its own."""
        chords = [sum(self.chords[bar : bar + slow], []) for bar in range(0, self.bars, slow)]
        notes = score.read_tune(line, self.bars // slow, chords, self.key, self.owner.beats, octave)
        notes = (score.Gait(gait) if gait else self.owner.gait).walk(notes, self.owner.beats)
        notes = score.resolved(notes, chords, self.key)
        if slow == 1:
            self.tunes.append(notes)
        notes = [dataclasses.replace(note, start=note.start * slow, duration=note.duration * slow) for note in notes]
        self.play(instrument, notes, level - 2 * octave, space, side, "tune")  # low voices are easily covered
        return notes

    def reply(self, instrument, notes, level=0.0, octave=0, space=0.5, side=0.35):
        """Where the course has it, another one goes on with the tune."""
        if self.course and self.course.reply.strip(". "):
            self.play(instrument, score.in_octave(notes, octave), level, space, side, "reply")

    def second(self, instrument, notes, level=-5.0, octave=0, space=0.3, side=0.3):
        below = score.second_voice(notes, self.key, octave)
        self.duets.append(list(zip(notes, below)))
        self.play(instrument, below, level, space, side, "second")

    def melody(self, instrument, line, level=-6.0, space=0.4, side=0.3, who="held", octave=0):
        """Written as a tune, but sung as it stands there, in nobody's gait."""
        notes = score.read_tune(line, self.bars, self.chords, self.key, self.owner.beats, octave)
        self.lines.append(notes)
        self.play(instrument, notes, level, space, side, who)

    def harmony(self, instrument, line, level=-9.0, octave=0, space=0.3, side=0.0, who="held"):
        notes = score.read_harmony(line, self.bars, self.chords, self.owner.beats, octave)
        self.play(instrument, notes, level, space, side, who)

    def bass(self, instrument, line, level=-5.0, octave=0, space=0.05):
        octave += self.owner.bass_octave
        notes = score.read_bass(line, self.bars, self.chords, self.key, self.owner.beats, octave)
        for following in self.led_on_by(seams.WALK) if self.course else ():
            notes = seams.walk(notes, following, self.bars, self.key, self.owner.beats)
        self.play(instrument, notes, level, space, 0.0, "bass")

    def drums(self, line, level=-2.0, fills=True, space=0.14, crash=True, who="drums"):
        """They lead on to each phrase, and half-way there is a hint of it."""
        owner = self.owner
        notes = score.read_drums(line, self.bars, self.chords, owner.beats)
        if fills:
            steps = 12 if len(line.split("|")[0]) == 12 else 4 * owner.beats if owner.beats < 6 else 2 * owner.beats
            runs = [seams.run(self.rhythm(end), end, steps, owner.beats) for end in self.led_on_by(seams.RUN)]
            for fill in runs + [seams.roll(end, steps, owner.beats) for end in self.led_on_by(seams.ROLL)]:
                notes = [note for note in notes if not fill[0].start <= note.start < math.ceil(fill[-1].start)] + fill
            for middle in range(owner.phrase // 2, self.bars, owner.phrase):
                taken = {round(note.start * steps) for note in notes}
                free = {middle * steps - 2, middle * steps - 1} - taken
                notes += [score.Note(place / steps, 1 / steps, "s", growth=HINT) for place in sorted(free)]
        if crash:
            opens = ((bar, seams.OPENS.get(self.seam(bar))) for bar in range(0, self.bars, owner.phrase))
            notes += [score.Note(bar, 1, stroke) for bar, stroke in opens if stroke]
        self.play(self.owner.kit, notes, level, space, None, who=who)

    def tuned(self, note):
        pair = self.chords[self.order[int(note.start + 1e-6) % self.bars]]
        chord = pair[int((note.start + 1e-6) % 1 * len(pair))]
        return dataclasses.replace(note, pitches=[drums.tuned(drum, chord) for drum in note.pitches], chord=chord)

    def rhythm(self, bar):
        """Of the tune, in a bar."""
        tune = self.tunes[0] if self.tunes else []
        return {note.start - bar % self.bars for note in tune if 0 <= note.start - bar % self.bars < 1}

    def seam(self, bar):
        """How the band comes to what begins there."""
        phrase = (self.start + bar) % self.owner.bars // self.owner.phrase
        return seams.WAYS[(phrase + self.owner.tempo) % len(seams.WAYS)]

    def led_on_by(self, way):
        """Where phrases end so."""
        ends = range(self.owner.phrase, self.bars + 1, self.owner.phrase)
        return [following for following in ends if self.seam(following) == way]

    def play(self, instrument, notes, level=0.0, space=0.3, side=0.0, who="held"):
        """side is where it stands, from -1 to 1; each drum has its place. By who it is the course says when he plays."""
        owner, swell = self.owner, SUNG if who in courses.VOICES else PLAYED
        notes = self.heard(instrument, notes, who)
        owner.tracks += 1
        if not notes:
            return
        chance = np.random.default_rng(zlib.crc32(f"{instrument.__name__} {owner.tracks}".encode()))
        notes = sorted(notes, key=lambda note: note.start)
        touches = players.touches(notes, owner.beats, chance, swell, isinstance(instrument, drums.Kit))
        begins = [note.start * owner.bar + owner.late(note.start) + touch.late for note, touch in zip(notes, touches)]
        playing = self.in_lines if isinstance(instrument, Soloist) else self.in_takes
        track = playing(instrument, list(zip(notes, touches, begins)), side, who, chance)
        if self.course and who in courses.VOICES:
            track = stage.with_words(track)
            track = stage.with_front(track) if who == "tune" else track
        if owner.is_hard:
            track = self.hard(track, who)
            level += FULLER.get(who, 0)
        track = stage.with_shine(track, stage.SIZZLE if isinstance(instrument, drums.Kit) else stage.SHINE)
        track *= 10 ** ((level - loudness.lufs(track, RATE)) / 20)
        if self.course:
            track *= 10 ** (self.way(who) / 20)
            if who in ("tune", "reply"):
                self.sung = np.maximum(self.sung, stage.presence(track)[:, None])
            elif who in stage.GIVES_WAY:
                track *= 10 ** (-stage.GIVES_WAY[who] * self.sung / 20)
        self.dry += track
        self.wet += track * space
        if who in courses.VOICES:
            self.led += track, track * space

    def in_lines(self, instrument, played, side, _, chance):
        """By somebody who sings: of chords each has a line."""
        lines = [[] for _ in range(max(len(note.pitches) for note, *_ in played))]
        for note, touch, begin in played:
            seconds = note.duration * self.owner.bar * touch.length
            for line, pitch in zip(lines, sorted(note.pitches)):
                line.append(Stroke(max(AFTER_SEAM, begin), seconds, pitch, touch.level, touch.is_slurred))
        return instrument.play(lines, len(self.dry), side, chance)

    def in_takes(self, instrument, played, side, who, chance):
        """Note by note, each from some recordings of it."""
        track, takes, is_drums = np.zeros_like(self.dry), {}, isinstance(instrument, drums.Kit)
        for note, touch, begin in played:
            seconds = round(note.duration * self.owner.bar * touch.length, 2)
            variant = int(chance.integers(TAKES if is_drums or who in courses.VOICES or note.duration < 0.5 else 2))
            for pitch, later in players.rolled(instrument, note, self.owner.beats, chance):
                start = round(max(AFTER_SEAM, begin + later) * RATE)
                key = pitch, 0 if is_drums else seconds, variant, touch.is_slurred, touch.slide
                if key not in takes:
                    take = players.take(instrument, pitch if is_drums else score.hz(pitch), seconds, touch, chance)
                    place = drums.SIDES.get(pitch[0], 0.0) if side is None else side
                    takes[key] = [placed(sound, place) for sound in take]
                sound = touch.of(takes[key])[: len(track) - start]
                track[start : start + len(sound)] += sound
        return track

    def heard(self, instrument, notes, who):
        """What sounds of them in the part's order, course and keys, and to which chord each stroke of a drum is tuned there."""
        upbeat = courses.UPBEAT if who in courses.VOICES else 0
        if self.order != list(range(self.bars)):
            notes = self.in_order(notes, upbeat)
        if self.course:
            notes = self.course.played(who, notes, self.bars)
            for end in self.led_on_by(seams.BREATH) if who not in courses.VOICES else ():
                notes = seams.until(notes, end - 1 / self.owner.beats, end)
        notes = [self.tuned(note) for note in notes] if isinstance(instrument, drums.Kit) else notes
        return self.raised(notes, upbeat) if any(self.higher) else notes

    def in_order(self, notes, upbeat):
        """Nobody holds a note on where another bar follows than the one that he knows."""
        by_bar, result = collections.defaultdict(list), []
        for note in notes:
            by_bar[int(note.start + upbeat + 1e-6) % self.bars].append(note)
        for bar, written in enumerate(self.order):
            breaks = (i for i in range(bar + 1, self.bars) if self.order[i] != written + i - bar)
            end = next(breaks, self.bars)
            for note in by_bar[written]:
                place = (note.start - written + upbeat) % self.bars - upbeat
                duration = min(note.duration, end - bar - place)
                result.append(dataclasses.replace(note, start=(bar + place) % self.bars, duration=duration))
        return result

    def raised(self, notes, upbeat):
        """In other keys. What would sound on into the next one begins anew there."""
        waiting, result = notes[::-1], []
        while waiting:
            note = waiting.pop()
            bar = min(int(note.start + upbeat + 1e-6), self.bars - 1)
            way = self.higher[bar]
            end = next((i for i in range(bar + 1, self.bars) if self.higher[i] != way), math.inf)
            pitches = [pitch + way if isinstance(pitch, int) else drums.higher(pitch, way) for pitch in note.pitches]
            over = note.start + note.duration - end
            result.append(dataclasses.replace(note, pitches=pitches, duration=note.duration - max(0, over)))
            if over > 0.1:
                waiting.append(dataclasses.replace(note, start=end, duration=over))
        return result

    def hard(self, track, who):
        """So that a phone's loudspeaker has all of the band."""
        if who in stage.GRIT:
            return stage.with_grit(track, *stage.GRIT[who])
        return stage.with_words(track) if who in FULLER else track

    def way(self, who):
        """How loud he is in each moment of the course, in LU. It changes within a beat. Whoever accompanies leads on to the
        next phrase."""
        levels = self.course.levels(who, self.bars, self.size)
        if who not in courses.VOICES:
            levels += LEADS_ON * (np.linspace(0, self.bars / self.owner.phrase, self.size) % 1) ** 2
        levels = ndimage.uniform_filter1d(levels, round(self.owner.bar / self.owner.beats * RATE), mode="nearest")
        return np.pad(levels, (0, len(self.dry) - self.size), "edge")[:, None]

    def mixed(self):
        """Both at the part's own level. No fight's band covers its tune."""
        if self.course:
            self.dry, self.wet = (self.dry, self.wet) + self.led * stage.lift(self.led[0], self.dry - self.led[0])
        gain = 10 ** ((self.level - loudness.lufs(self.dry[: self.size], RATE)) / 20)
        ramp = np.linspace(self.swell, 0, len(self.dry), dtype=np.float32)[:, None]
        gain = gain * 10 ** (ramp / 20)
        return self.dry * gain, self.wet * gain


def placed(sound, side):
    if sound.ndim == 1:
        angle = (side + 1) * np.pi / 4
        return np.stack([sound * np.cos(angle), sound * np.sin(angle)], 1).astype(np.float32)
    return (sound * (1 - side, 1 + side) / np.sqrt(2)).astype(np.float32)


def phrase_of(beats):
    """In bars; waltzes have twice as many."""
    return 16 if beats == 3 else 8


class Piece:
    def __init__(
        self,
        bars,
        tempo,
        key,
        beats=4,
        swing=0.0,
        openings=(),
        ends=(),
        gait="",
        kit=drums.PLAIN,
        bass_octave=0,
        phrase=0,
        is_hard=False,
    ):
        self.bars, self.beats, self.swing = bars, beats, swing
        self.tempo = tempo
        self.bar = beats * 60 / tempo
        self.key, self.gait = score.Key(key), score.Gait(gait)
        # Pieces of one tempo can take over from each other anywhere in it.
        self.phrase = phrase or phrase_of(beats)
        self.openings, self.ends = openings, ends
        self.kit, self.bass_octave, self.is_hard = kit, bass_octave, is_hard
        self.parts = []
        self.tracks = 0
        self.name = self.kind = self.theme = None
        self.size = round(bars * self.bar * RATE)

    def part(self, bars, chords, **more):
        start = sum(part.bars for part in self.parts)
        self.parts.append(Part(self, start, bars, chords, **more))
        return self.parts[-1]

    def late(self, place):
        """The middle of each beat comes later when the piece swings, and takes along what lies around it."""
        within = place * self.beats % 1
        return self.swing * self.bar / self.beats * min(within, 1 - within)

    def finish(self, room=1.2, echo=0.5, is_near=False, timbre=stage.PLAIN):
        """What rings on after the end is heard at the beginning, so that it goes round without a seam."""
        dry, wet = np.zeros((2, self.size + 3 * RATE, 2), np.float32)
        for part in self.parts:
            start = round(part.start * self.bar * RATE)
            for whole, own in zip((dry, wet), part.mixed()):
                end = min(len(whole), start + len(own))
                whole[start:end] += own[: end - start]
            part.dry = part.wet = part.led = None
        self.sound = self.around(dry) + echo * self.around(signal.oaconvolve(wet, walls(room), axes=0))
        self.sound = stage.bring_near(self.sound, timbre) if is_near else stage.left_far(self.sound, timbre)
        return self

    def around(self, sound):
        result = np.array(sound[: self.size], np.float32)
        for start in range(self.size, len(sound), self.size):
            rest = sound[start : start + self.size]
            result[: len(rest)] += rest
        return result

    def at_level(self, level, highest=HIGHEST):
        """Ready to be packed. Peaks give way for some milliseconds."""
        sound = self.sound - self.sound.mean(0)
        for _ in range(8):
            sound *= 10 ** ((level - loudness.lufs(sound, RATE)) / 20)
            if np.abs(sound).max() <= highest:
                break
            sound *= self.way_for_peaks(sound, highest)[:, None]
        return sound

    def way_for_peaks(self, sound, highest, block=64, blocks=5):
        starts = np.arange(0, len(sound), block)
        peaks = np.maximum.reduceat(np.abs(sound).max(1), starts)
        gain = np.minimum(1, highest / (ndimage.maximum_filter1d(peaks, blocks, mode="wrap") + 1e-9))
        gain = ndimage.uniform_filter1d(gain, blocks - 2, mode="wrap")
        return np.interp(np.arange(len(sound)), starts + block / 2, gain, period=len(sound)).astype(np.float32)


def walls(seconds):
    """What a room gives back, different for each ear, duller with time."""
    chance = np.random.default_rng(5)
    t = waves.times(seconds * 1.2)[:, None]
    early = waves.passing(chance.normal(size=(len(t), 2)), 250, 7000, 1) * np.exp(-6.9 * t / (seconds * 0.6))
    late = waves.passing(chance.normal(size=(len(t), 2)), 180, 2600, 1) * np.exp(-6.9 * t / seconds)
    result = (0.5 * early + late) * np.clip(t / 0.018, 0, 1)
    return (result / np.sqrt((result**2).sum(0))).astype(np.float32)
