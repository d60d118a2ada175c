"""What is heard in the heroes' pasts: each place has a piece of its own, and so has whoever waits in it."""
from music import Piece, bass, bell, choir, drums, growl, guitar, harpsichord, lead, marimba, music_box, organ, pad, piece, round_bass, stab

# --- The soldier ---

WATCH = "Em Em Em Em C C C C Am Am Am Am B7 B7 B7 B7"
THROUGH = "Em Em F F Em Em G F# Em Em F F C C B7 B7"


@piece
def watch_calm():
    """A clock, which nobody winds, and something behind the wall that keeps time with it."""
    p = Piece(16, 92)
    p.play(pad, "1+3 - - - | - | - | - . . .", 0.17, WATCH, 0, 0.7)
    p.play(drums, "w . . . w . . . | w . . . w . . k", 0.16, space=0.8)
    p.play(round_bass, "1 - - - . . . . | . . . . . . 1 -", 0.32, WATCH, 0, 0.4)
    p.play(
        bell,
        "e5 - - - | . . b4 . | g4 - - - | . . . . | e5 - - - | . . g5 . | c5 - - - | . . . . |"
        "a4 - - - | . . e5 . | c5 - - - | . . . . | d#5 - - - | . . f#5 . | b4 - - - | . . . .",
        0.11,
        space=1.0,
    )
    return p.finish(2, 2.6, 0.085)


@piece
def boss_unlit():
    """It has never needed a light to find anybody."""
    p = Piece(16, 148)
    p.play(drums, "k . k s . k k s . k k s . s k s | k . k s . k k s . k k s s s s s", 0.5, space=0.14)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.45, space=0.2)
    p.play(growl, "1! . 1 1 . 1 1 . 1! . 1 1 . 3 2 1", 0.22, THROUGH, 0, 0.08)
    p.play(choir, "4+6 - - - | - - - . | 5+7 - - - | - - - .", 0.13, THROUGH, 0, 0.7)
    p.play(
        lead,
        "e5! - - - f5 - e5 - | b4 - - - . . b4 d5 | f5! - - - a5 - f5 - | e5 - c5 - . . . . |"
        "e5! - - - g5 - b5 - | a5 - g5 - e5 - - - | g5! - b5 - d6 - b5 - | a#5 - f#5 - c#5 - - - |"
        "b5! - - - c6 - b5 - | g5 - e5 - . . e5 g5 | c6! - - - a5 - f5 - | c6 - b5 - a5 - f5 - |"
        "e5! - g5 - c6 - e6 - | d6 - c6 - g5 - e5 - | d#5! - f#5 - a5 - b5 - | d#6 - - - b5 - - -",
        0.17,
        space=0.5,
    )
    return p.finish(1.4, 1.3, 0.145)


# --- The convict. The first two have one tempo, since the guests go on dancing for a while ---

NIGHT_OUT = "Gm7 C7 F D7 Gm7 C7 F F Bb Bb F D7 Gm7 C7 F D7"
ON_THE_HOUSE = "Am Am G G F F E7 E7 Am Am Dm Dm F F E7 E7"


@piece
def club_dance():
    """Four on the floor, and a band that is paid by the bottle."""
    p = Piece(16, 124)
    p.play(drums, "k h s h k h s o", 0.46, space=0.12, swing=0.5)
    p.play(round_bass, "1 2 3 4 5 4 3 2", 0.5, NIGHT_OUT, 0, 0.06, swing=0.5)
    p.play(organ, ". 5+6+7 . 5+6+7 . . 5+6+7 .", 0.055, NIGHT_OUT, 0, 0.25, swing=0.5)
    p.play(
        lead,
        ". . d5 f5 g5 - f5 - | e5 - c5 - . . . . | . . a4 c5 f5 - a5 - | f#5 - d5 - . . . . |"
        ". . d5 f5 bb5 - a5 g5 | e5 - g5 - bb5 - - - | a5 - f5 - c5 - d5 - | f5 - - - . . . . |"
        "bb5 - - a5 g5 - f5 - | d5 - f5 - . . d5 eb5 | f5 - - c5 a4 - c5 - | f#5 - a5 - c6 - - - |"
        "bb5 - g5 - d5 - g5 - | e5 - g5 - bb5 - c6 - | a5 - - - f5 - - - | . . f#5 - a5 - d5 -",
        0.12,
        space=0.4,
        swing=0.5,
    )
    return p.finish(1.3, 1.0, 0.11)


@piece
def club_fight():
    """The band has left, but for the drummer, who is under the stage."""
    p = Piece(16, 124)
    p.play(drums, "k k s h k k s s | k h s k . k s o", 0.52, space=0.12)
    p.play(growl, "1! . 1 . 3 . 4 . | 1! . 1 . 4 3 2 1", 0.2, NIGHT_OUT, 0, 0.06)
    p.play(stab, "5+6+7! . . 5+6+7 . . 5+6+7 .", 0.1, NIGHT_OUT, 0, 0.3)
    p.play(guitar, ". . 7 8 . 9 8 7", 0.2, NIGHT_OUT, 0, 0.3)
    return p.finish(1.2, 0.9, 0.135)


@piece
def boss_house():
    """The house band plays what the owner likes, and he likes it loud."""
    p = Piece(16, 146)
    p.play(drums, "k . h s . h k . | k . s h . s k u", 0.5, space=0.14)
    p.play(drums, "w . w . . w . w | . w . w . . w .", 0.2, space=0.2)
    p.play(bass, "1! . . 3 . . 4 . | 1! . . 3 . 4 3 2", 0.4, ON_THE_HOUSE, 0, 0.05)
    p.play(marimba, "7 8 . 9 7 . 8 9 | . 8 7 . 9 8 7 .", 0.24, ON_THE_HOUSE, 0, 0.3)
    p.play(stab, ". . 4+5+6 . 4+5+6! . . . | 4+5+6 . . 4+5+6 . . 4+5+6! .", 0.1, ON_THE_HOUSE, 0, 0.3)
    p.play(
        lead,
        "a5! - e5 - c5 - e5 - | a5 - b5 c6 b5 - a5 - | g5! - d5 - b4 - d5 - | g5 - a5 b5 a5 - g5 - |"
        "f5! - c5 - a4 - c5 - | f5 - g5 a5 g5 - f5 - | e5! - - - g#5 - b5 - | d6 - b5 - g#5 - e5 - |"
        "c6! - a5 - e5 - a5 - | c6 - b5 a5 e5 - - - | d6! - a5 - f5 - a5 - | d6 - c6 bb5 a5 - - - |"
        "c6! c6 a5 - f5 - a5 - | c6 c6 a5 - c6 - f6 - | e6! - d6 - b5 - g#5 - | e5 - g#5 - b5 - - -",
        0.17,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.145)


# --- The robot ---

SLEEP = "F F Dm Dm Bb Bb C C F F Dm Dm Gm Gm C7 C7"
LAST_ROUND = "Dm Dm A7 A7 Dm Dm Gm A7 F F C C Gm Dm A7 Dm"


@piece
def hall_calm():
    """A lullaby for those who were never tired."""
    p = Piece(16, 88)
    p.play(pad, "1+3 - - - | - - - .", 0.14, SLEEP, 0, 0.7)
    p.play(drums, "x . . . . . x . | . . . . x . . .", 0.14, space=0.7)
    p.play(round_bass, "1 - - - | . . . .", 0.3, SLEEP, 0, 0.4)
    p.play(
        music_box,
        "c6 - a5 - f5 - a5 - | c6 - - - . . . . | a5 - f5 - d5 - f5 - | a5 - - - . . . . |"
        "bb5 - f5 - d5 - f5 - | d6 - - - . . . . | c6 - g5 - e5 - g5 - | c6 - - - . . . . |"
        "f6 - c6 - a5 - c6 - | f6 - - - e6 - - - | d6 - a5 - f5 - a5 - | d6 - - - . . . . |"
        "bb5 - d6 - g5 - bb5 - | d5 - - - . . . . | e5 - g5 - bb5 - c6 - | e6 - - - . . . .",
        0.16,
        space=0.9,
    )
    return p.finish(2, 2.6, 0.085)


@piece
def boss_closing():
    """The last waltz has been played; this is what makes people leave."""
    p = Piece(16, 152)
    p.play(drums, "k . s . k . s . | k . s . k s s s", 0.5, space=0.12)
    p.play(drums, "c" + " . | " * 7 + ". |" + "c" + " . | " * 7 + ". . . . . . . .", 0.42, space=0.2)
    p.play(round_bass, "1! . 3 . 1 . 3 . | 1! . 3 . 4 3 2 1", 0.55, LAST_ROUND, 0, 0.05)
    p.play(organ, ". 5+6+7 . 5+6+7 . 5+6+7 . 5+6+7", 0.07, LAST_ROUND, 0, 0.2)
    p.play(harpsichord, "7 . 8 . 9 . 8 .", 0.15, LAST_ROUND, 0, 0.3)
    p.play(
        lead,
        "d5! d5 f5 - a5 - f5 - | d6 - a5 - f5 - d5 - | e5! e5 g5 - a5 - g5 - | c#6 - a5 - e5 - c#5 - |"
        "d5! d5 f5 - a5 - d6 - | f6 - e6 d6 a5 - f5 - | bb5! - g5 - d6 - bb5 - | a5 - g5 - e5 - c#5 - |"
        "c6! - a5 c6 f6 - c6 - | a5 - c6 - f5 - - - | e6! - c6 e6 g6 - e6 - | c6 - g5 - e5 - - - |"
        "d6! - bb5 - g5 - bb5 - | a5 - f5 - d5 - f5 - | e5! g5 c#6 e6 g6 - e6 - | d6! - a5 - d5 - - -",
        0.17,
        space=0.35,
    )
    return p.finish(1.2, 0.9, 0.145)
