"""The bosses. Each has a theme of its own, and a layer that joins in when he is half beaten."""
from instruments import (
    accordion,
    bass,
    bell,
    brass,
    choir,
    chip,
    flute,
    glass,
    growl,
    guitar,
    harp,
    harpsichord,
    lead,
    marimba,
    music_box,
    organ,
    pluck_bass,
    round_bass,
    stab,
    strings,
    violin,
    whistle,
)
from piece import BOSS, PIECES, Band, Theme, fight, layer

LAYER = BOSS - 4


def boss(name, *theme, **more):
    """Makes the pieces `name` and `name`_layer."""
    both = Theme(*theme, **{"form": "ADB^"} | more)  # without a break, which no boss keeps to

    def make():
        music = fight(both)
        music.name, music.kind = name, BOSS
        return music

    def make_layer():
        music = layer(both)
        music.name, music.kind, music.quality = f"{name}_layer", LAYER, -1
        return music

    PIECES[name], PIECES[f"{name}_layer"] = make, make_layer


# --- The castle ---

# The candle king: a march with a train, carried by nobody.
boss(
    "boss_king",
    "C minor",
    138,
    "Cm Cm G7 Cm Fm Cm Ab G7 Cm Cm G7 Cm Fm Ab G7 Cm",
    "1--15---|5-4-3---|2--24---|3------.|4--46---|5-4-3---|3-2-1---|2------.|"
    "1--15---|a-7-5---|7--74---|5-4-3---|6-5-4---|a--76---|5-4-2-G-|1------.",
    "Eb Bb Eb Ab Eb Fm Bb Bb Eb Bb Cm Ab Fm Ab G G7",
    "3--35---|4-3-2---|3-4-5---|6------.|7--75---|6-5-4---|4-3-2---|4------.|"
    "3--35---|7-6-4---|5---a---|a--76---|6-5-4---|3---6---|5---2---|4---2---",
    Band(
        brass,
        strings,
        brass,
        (harpsichord, "x.xxx.x.", "x.xxx.xx", "1-2-3-2-", -9),
        (bass, "1.111.3.", "1.111.34", "1---3---", -4),
        ("k.sskks.|k.sskkss", "khsskkss", "k...s.ss", -2),
    ),
)

# Salt and Pepper: what one says, the other repeats an octave lower.
boss(
    "boss_brothers",
    "A minor",
    146,
    "Am Am E7 E7 E7 E7 Am Am Dm Dm Am Am F E7 Am E7",
    "5-5-a---|1-1-3---|7-7-b---|2-2-4---|b-b-7---|4-4-2---|a-a-5---|3-2-1---|"
    "a-a-d---|4-4-6---|5-5-c---|3-3-5---|c-b-a---|7-6-5---|3-2-1---|2---G---",
    "C G Am F C F G G C E7 Am F Dm F E E7",
    "5--65---|4------.|5--65---|3------.|7--65---|3-4-6---|4---2---|7------.|"
    "7--65---|7---b---|c--ba---|a---6---|4-5-6---|6---3---|2---5---|4---2---",
    Band(
        violin,
        accordion,
        marimba,
        (stab, "..x...x.", "..x..xx.", "..x...x.", -9),
        (pluck_bass, "1.0.1.3.", "1.0.113n", "1...3...", -3),
        ("k.h.s.hh|k.h.s.hk", "kxhxsxhh|kxhxskss", "k.h.s.h.", -3),
        warmth=accordion,
        colour=("drums", "x.xx..x.|..x..xx.", -10),
    ),
    form="ABD^",
)

# The knight who always comes second: a fanfare that he has paid for himself.
boss(
    "boss_joust",
    "D major",
    138,
    "D A7 D G D Em A7 A7 Bm F#m G D Em A7 D A7",
    "111-5---|432-5---|333-a---|654-a---|5-3-1-35|4-6-b-a-|7-6-5-4-|23456-7-|"
    "a-6-3-6-|7-5-3---|6-4-1-4-|5-3-1---|2-4-b-a-|7-5-b---|c-b-a---|b-7-5---",
    "Bm F#m G D Em Bm A A Bm F#m G D Em G A A7",
    "6---3---|5--43---|4-3-1---|3------.|4---6---|6--53---|5---2---|5------.|"
    "6---a---|7--65---|6---4---|5---3---|2-3-4---|6---a---|7---5---|4---2---",
    Band(
        brass,
        violin,
        brass,
        (harpsichord, "12321232", "12321232", "1-2-3-2-", -8),
        (bass, "1.3.1.3.", "1.3.113n", "1---3---", -4),
        ("k.ssk.s.|k.ssksss", "khssksss", "k...s.s.", -3),
        warmth=organ,
    ),
)

# --- The tomb ---

# Four paperweights, who land together or not at all.
boss(
    "boss_weights",
    "G minor",
    126,
    "Gm Gm Cm Cm D7 D7 Gm Gm Gm Gm Eb Eb Cm D7 Gm Gm",
    "1.1.1.1.|3-2-1---|4.4.4.4.|6-5-4---|5.5.5.5.|4-3-2---|3.2.1.G.|1---....|"
    "5.5.5.5.|a-7-5---|6.6.6.6.|a-7-6---|4-5-6-4-|5-4-2---|1.1.1.1.|1---....",
    "Bb F Gm Dm Eb Bb Cm F Bb F Gm Dm Eb Cm D D7",
    "5---3---|4---2---|3---1---|2---5---|6---3---|5---3---|4---6---|7------.|"
    "7--65---|7--64---|5--43---|5------.|6--53---|6---4---|5---7---|4---2---",
    Band(
        brass,
        organ,
        growl,
        (stab, "x.x.x.x.", "x.x.x.xx", "x...x...", -9),
        (growl, "1.1.1.1.", "1.1.1.14", "1...1...", -5),
        ("b...b...|b...b.b.", "b.s.b.s.|b.s.bsss", "b...s...", -2),
        second_octave=-1,
        quiet="b.......|....b...",
    ),
    room=1.6,
)

# The sleepless eye: it looks up, it looks down, it has seen everything.
boss(
    "boss_eye",
    "E minor",
    152,
    "Em Em C C Am Am B7 B7 Em Em G D Am C B7 B7",
    "5-65----|3------.|3-43----|1------.|1-21----|4------.|2-32----|G---2---|"
    "5-65----|5-6-5-3-|7-a7----|4------.|6-76----|6---3---|5-65----|4---2---",
    "G C G D Em Am D D G C Em Bm C Am B B7",
    "3---5---|6--53---|5-4-3---|2------.|1---3---|4--31---|2---4---|G------.|"
    "3---5---|6--53---|5---1---|2---5---|3---6---|6--54---|5---2---|4---2---",
    Band(
        whistle,
        violin,
        flute,
        (harp, "13231323", "13231323", "1-2-3-2-", -8),
        (bass, "11111111", "11111134", "1.1.1.1.", -5),
        ("k...s..k|k..ks...", "khhhshhk|khhkshhh", "k...s...", -3),
        warmth=choir,
        colour=(glass, "......3.|....1...", -9),
    ),
    room=1.8,
)

# The great blob: it would dance if it could get up.
boss(
    "boss_blob",
    "D minor",
    128,
    "Dm Dm Gm Gm A7 A7 Dm Dm Dm Dm Gm Bb Gm A7 Dm A7",
    "1-.1-.3-|3-.2-.1-|4-.4-.6-|6-.5-.4-|5-.5-.7-|4-.3-.2-|3-.2-.1-|1......|"
    "1-.1-.3-|5-.4-.3-|4-.4-.6-|a-.7-.6-|6-.5-.4-|5-.4-.2-|1......|E.......",
    "F C F Bb F Gm C C F C Dm Bb Gm Bb A A7",
    "3---5---|4---2---|3---7---|6------.|5---3---|4-5-6---|7---4---|2------.|"
    "3---5---|7--64---|5---a---|6------.|4---6---|3---1---|2---5---|4---2---",
    Band(
        brass,
        accordion,
        marimba,
        (marimba, "..x..x.x", "..x..xxx", "x...x...", -8),
        (round_bass, "1..3..1.", "1..3..4n", "1---3---", -3),
        ("k..k..s.|k..k.ts.", "k.hk.hs.|kxhkxtsu", "k...s...", -3),
        warmth=accordion,
        quiet="k..k..x.",
    ),
    swing=0.2,
    form="ABD^",
)

# Mother Larder: a song for the kitchen, and jars that ring.
boss(
    "boss_larder",
    "B minor",
    156,
    "Bm Bm Em Em F#7 F#7 Bm Bm Bm Bm Em Em G F#7 Bm F#7",
    "5-5-3-3-|5-5-3---|6-6-4-4-|6-6-4---|5-4-2-4-|5-4-2---|3-4-5-4-|3-2-1---|"
    "5-5-3-3-|5-5-a---|a-7-6-4-|6------.|6-5-3-1-|2-3-4-2-|1-3-1---|G-2-4---",
    "D A D G D Em A A D A Bm F#m G Em F# F#7",
    "3-3-5---|4-4-2---|5-5-7---|6------.|7-7-5---|6-6-4---|4-3-2---|4------.|"
    "3-3-5---|7-7-4---|5-5-a---|7--65---|6-6-3---|4-4-1---|2---5---|4---2---",
    Band(
        accordion,
        violin,
        accordion,
        (guitar, ".x.x.x.x", ".x.x.xxx", "..x...x.", -9),
        (bass, "1.3.1.3.", "1.3.1.3n", "1...3...", -4),
        ("k.s.k.s.|k.s.k.ss", "khshkhsh|khshkhss", "k...s...", -3),
        colour=(glass, "..3...1.|..2...3.", -8),
    ),
)

# The floating bomb: it counts.
boss(
    "boss_fuse",
    "Bb minor",
    150,
    "Bbm Bbm Ab Ab Gb Gb F7 F7 Bbm Bbm Ebm Ebm Gb F7 Bbm F7",
    "a-765---|5...5...|7-654---|4...4...|6-543---|3...3...|5-432---|2...5...|"
    "1.2.3.5.|a------.|4.5.6.a.|d------.|c-b-a---|7---5---|a.a.a.a.|b---7---",
    "Db Ab Bbm Gb Db Ab Gb Ab Db Ab Bbm Fm Gb Ebm F F7",
    "5-6-7---|7--64---|5-6-5-3-|3------.|5-6-7---|b--a7---|a--76---|7------.|"
    "7-a-c---|b---7---|a---5---|7--65---|6---3---|4---6---|5---7---|4---2---",
    Band(
        lead,
        strings,
        lead,
        (stab, "x..x..x.", "x..x..xx", "x...x...", -9),
        (bass, "1.111.11", "11111134", "1.1.1.1.", -5),
        ("k..ks...|k..ks..k", "khhkshhk|khhkshss", "k...s...", -2),
        colour=("drums", "w.w.w.w.", -8),
        quiet="w.w.w.w.|w.w.wwww",
    ),
    form="A^D^",  # a fuse only burns on
)

# The door: please knock first. It will go after you, it insists.
boss(
    "boss_door",
    "F major",
    134,
    "F C7 F Bb F Gm C7 C7 F C7 F Dm Gm C7 F C7",
    "5-5-a---|b-a-7---|a-b-c---|a------.|c-b-a-5-|6-5-4---|5-6-7---|5---....|"
    "5-5-a---|b-a-7---|a-b-c---|c-b-a---|d-c-b---|b-a-7---|a---....|..5.5.5.",
    "Dm A7 Dm Gm Dm Gm A7 A7 Dm C F Bb Gm Bb C C7",
    "6-7-a---|7--65---|6---a---|b--a6---|a---6---|4-5-6---|5---7---|3------.|"
    "6-7-a---|b--a7---|a---c---|d--ca---|b---6---|4---6---|5---7---|b---5---",
    Band(
        harpsichord,
        violin,
        flute,
        (harp, "1-3-2-3-", "12321232", "1-2-3-2-", -8),
        (pluck_bass, "1...3...", "1.3.1.3n", "1---3---", -3),
        ("k...s...|k.h.s.h.", "k.hhs.hh|khhhs.ss", "k...s...", -3),
        colour=("drums", "........|........|........|..w.w.w.", -5),
        quiet="........|..w.w.w.",
    ),
    form="ABD^",
)

# --- The mines ---

# The great gull: a song for pulling ropes, by somebody who would rather steal chips.
boss(
    "boss_gull",
    "E dorian",
    142,
    "Em Em D D Em Em D Em G G D D Em D Bm Em",
    "1-3-5-6-|5-3-1---|2-4-7-4-|4-3-2---|1-3-5-6-|a---5---|7-6-4-2-|1------.|"
    "7-7-5-3-|5-6-7---|4-4-2-G-|2-3-4---|5-6-5-3-|4-3-2-G-|2-4-5-2-|1------.",
    "G D Em Bm G A D D G D Em G A D Bm Bm",
    "7---5---|4--32---|3-4-5---|2------.|3-5-7---|6---4---|7---4---|2------.|"
    "7--65---|4-5-7---|a---5---|7--65---|6---4---|4-3-2---|5---2---|5------.",
    Band(
        accordion,
        whistle,
        accordion,
        (guitar, "..x...x.", "..x..xx.", "x...x...", -9),
        (bass, "1.1.3.1.", "1.113.1n", "1---3---", -4),
        ("k.h.s.h.|k.h.s.ss", "khhhshhh|khhhssss", "k...s...", -3),
        warmth=accordion,
    ),
    swing=0.33,
    rise="A A G G D D Bm Bm",
    form="BAD^",
)

# The tank: it has been told to hold the line, and its canary sings along.
boss(
    "boss_march",
    "G minor",
    140,
    "Gm Gm Eb F Gm Gm Cm D7 Bb F Gm D7 Eb Cm D7 D7",
    "1--E1-3-|5-4-3---|6--36-a-|7---4---|1--E1-3-|5-a-5---|6-5-4---|5---2---|"
    "7--65---|4-5-7---|a--75---|4---2---|3-5-6---|6-5-4---|5-4-2-G-|E---G---",
    "Bb Eb F Bb Gm Cm F F Bb Eb F Gm Eb Cm D D7",
    "5-6-7---|6---3---|4-5-7---|5------.|a--75---|6-5-4---|7---4---|2------.|"
    "5-6-7---|a---6---|b--a7---|a---5---|6---3---|4-5-6---|5---7---|4---2---",
    Band(
        brass,
        flute,
        brass,
        (organ, "..x...x.", "..x...xx", "x...x...", -11),
        (growl, "1.1.1.11|1.1.3.4n", "1.1.1111|1.113.4n", "1---3---", -6),
        ("k.ssk.s.|k.ssksss", "khsskhss|khssksss", "k...s.ss", -2),
        colour=(flute, "........|....3132|3-......|........", -8),
    ),
    form="ABD^",
)

# The skull in its cloud of powder: what the miners dug up.
boss(
    "boss_deep",
    "A minor",
    144,
    "Am Am F G Am Am F E7 Dm Dm Am Am F G E7 E7",
    "a---5---|3-2-1---|6---3---|4-3-2---|a---c---|c-b-a---|a--76---|5------.|"
    "4-4-6---|a--76---|5-5-a---|c--ba---|a-7-6---|7-a-b---|7---5---|4---2---",
    "C G F C Dm Am G G C Em F C Dm F E E7",
    "5---3---|2-3-4---|6---3---|5------.|6--54---|5---1---|2---4---|7------.|"
    "7--65---|7---b---|a--76---|5---7---|a---6---|3-4-6---|5---7---|b---7---",
    Band(
        strings,
        choir,
        lead,
        (growl, "x..x..x.", "x..x..xx", "x...x...", -10),
        (bass, "11.1.11.", "1111.114", "1.1.1.1.", -4),
        ("k.hkk.s.|k.hks.st", "khhkkhsh|khhkshst", "k...s...", -2),
        warmth=choir,
        colour=("drums", "..p...p.", -9),
    ),
)

# --- The catacombs ---

# The gorgon: a tango, for which nobody asks her.
boss(
    "boss_gorgon",
    "D minor",
    132,
    "Dm Dm A7 A7 A7 A7 Dm Dm Gm Gm Dm Dm Bb A7 Dm A7",
    "5-^45-3--|1------.|5-^45-2--|G------.|2-^12-4--|5---7---|a---5---|3------.|"
    "4-^34-6--|a--76---|5-^45-3--|1---5---|6-5-3-1-|2-3-4-2-|1------.|E-G-2-4-",
    "F C Dm Am Bb F C C F C Dm Bb Gm Bb A A7",
    "5--65---|7---4---|5--43---|2------.|3---6---|7--65---|4-3-2---|4------.|"
    "5--65---|7---b---|a--75---|6------.|6--54---|3---1---|2---5---|4---2---",
    Band(
        violin,
        accordion,
        violin,
        (accordion, "x..x..x.", "x..xx.x.", "x.......", -10),
        (pluck_bass, "1..13.1.", "1..13.4n", "1---3---", -3),
        ("k..ks.k.|k..ks.ss", "k.hks.kh|k.hkshss", "k...s...", -3),
        warmth=strings,
    ),
)

# The high priest: everybody stands up, also those who lie there.
boss(
    "boss_mass",
    "C# minor",
    140,
    "C#m C#m A E F#m C#m G#7 G#7 A B C#m A F#m E G#7 G#7",
    "3-2-3-1-|5------.|3-2-3-1-|5---3---|4-5-6-4-|5-4-3---|2-3-4-2-|5------.|"
    "6-5-6-3-|7-6-4---|5-4-5-3-|6---a---|a--76---|7--65---|5-4-2---|G---2---",
    "E B C#m G#m A E B B E B C#m A F#m A G# G#7",
    "3-4-5---|7---4---|5---1---|2------.|3---6---|5-6-7---|7--64---|2------.|"
    "3-4-5---|7---b---|a--75---|6------.|6-5-4---|3-4-6---|5---7---|4---2---",
    Band(
        organ,
        choir,
        organ,
        (strings, "x...x...", "x.x.x.x.", "x-------", -9),
        (growl, "1.1.1.1.", "1.111.14", "1---1---", -6),
        ("k.h.s.h.|k.hks.hh", "khhkshhk|khhkshss", "k...s...", -3),
        warmth=choir,
    ),
    room=2.4,
    form="ABD^",
)

# The hearse: a funeral that is late for the next one.
boss(
    "boss_cortege",
    "B minor",
    158,
    "Bm Bm Em Bm G A F#7 F#7 Bm D G D Em Bm F#7 F#7",
    "1--11-1-|3-2-1---|4--44-4-|5-4-3---|6--53---|4---2---|5-4-2-4-|5------.|"
    "5--55-5-|7-6-5---|6--66-a-|7---5---|6-5-4---|5-4-3---|2-1-G-2-|5-4-2---",
    "D A Bm F#m G D Em A D A Bm G Em G F# F#7",
    "5--43---|4---2---|3--21---|2------.|3-5-6---|7--65---|6---4---|7------.|"
    "7--65---|7-a-b---|a---5---|6--53---|4---6---|3---1---|2---5---|4---2---",
    Band(
        organ,
        violin,
        organ,
        (stab, "..x...x.", "..x..xx.", "x...x...", -10),
        (bass, "1.3.1.3n", "113.113n", "1---3---", -4),
        ("k.hsk.hs", "khhskhss", "k...s...", -3),
        colour=(bell, "1.......|........", -8),
    ),
    form="BAD^",
)

# The great bell: it counts the hours that are left.
boss(
    "boss_toll",
    "C minor",
    148,
    "Cm G7 Cm Eb Fm Fm G7 G7 Cm Eb Bb G7 Ab Fm G7 G7",
    "5---3---|4---2---|3---1---|5--43---|6---4---|4-5-6---|5---2---|G------.|"
    "5---a---|7---5---|4-5-7---|7---b---|a--76---|6--54---|5-4-2---|4-2-G---",
    "Eb Ab Bb Eb Cm Fm Bb Bb Eb Ab Bb Cm Ab Fm G G7",
    "3-4-5---|6---3---|4-5-7---|5------.|5-a-5---|6-5-4---|4---7---|2------.|"
    "7---5---|6---a---|b--a7---|a---5---|6--53---|4---6---|5---7---|b---7---",
    Band(
        brass,
        strings,
        bell,
        (organ, "12321232", "12321232", "1-2-3-2-", -11),
        (growl, "1..11.1.", "1.111.34", "1---3---", -6),
        ("k.hks.h.|k.kks.st", "khhkshhk|khkkshst", "k...s...", -3),
        warmth=choir,
        colour=(bell, "1.......", -6),
    ),
    room=2.0,
    form="ADAD",  # round and round
)

# --- The forge ---

# The dragon: slow to get up, and then not slow.
boss(
    "boss_dragon",
    "E phrygian",
    138,
    "Em Em F F Em Em Dm Em C C F F Dm F Em Em",
    "5---3---|1-2-3---|4---2---|2-3-4---|5-5-5-6-|5-3-1---|2-2-4-2-|1------.|"
    "6---3---|3-5-6---|6---4---|2-3-4---|7-6-4-2-|4-5-6---|5---3---|1------.",
    "C G C F C Dm G G C G Am F Dm C F F",
    "3---6---|7--65---|6---3---|4------.|3-5-6---|7---4---|5---3---|5------.|"
    "3---6---|7---5---|6---4---|4---2---|2-3-4---|3-5-6---|6---4---|2------.",
    Band(
        brass,
        strings,
        brass,
        (growl, "x..x..x.", "x..xx.xx", "x.......", -9),
        (bass, "1..11.1.", "1.111.11", "1---1---", -4),
        ("k..ks..k|k..ks.tu", "khhkshhk|khhkshtu", "k...s...", -2),
        colour=("drums", "m.......|....m...", -7),
    ),
    rise="Am Am C C Dm Dm F F",
)

# The snake: its tune grows with it.
boss(
    "boss_coils",
    "D phrygian",
    150,
    "Dm Dm Eb Eb Dm Dm Cm Dm Bb Bb Eb Eb Cm Eb Dm Dm",
    "1-......|1-2-1---|2-3-4---|6-5-4-2-|1-2-3-2-|5-4-3---|4-3-2-G-|1------.|"
    "3-4-3-1-|6-5-3---|6-7-6-4-|2------.|4-3-2-3-|4-5-6---|5-4-3-2-|1------.",
    "Bb F Gm Eb Bb Eb F F Bb F Gm Dm Eb Cm Eb Eb",
    "3---6---|7---5---|6--54---|2------.|3-5-6---|6---4---|5---7---|5------.|"
    "6---a---|7--65---|4-5-6---|5---3---|4---6---|7--64---|4-3-2---|2------.",
    Band(
        flute,
        violin,
        flute,
        (marimba, "12131213", "12131213", "1-2-3-2-", -7),
        (bass, "1.11.13.|1.113.2.", "11111121|11113121", "1---3---", -4),
        ("kxxxsxxx|kxkxsxtu", "kxkxsxkx|kxkxsstu", "k...s...", -3),
        warmth=choir,
    ),
    rise="Gm Gm Bb Bb Cm Cm Eb Eb",
    form="ABD^",
)

# The pillbox: orders at a sickbed.
boss(
    "boss_ward",
    "D minor",
    146,
    "Dm Dm Bb C Dm Dm Gm A7 F C Dm A7 Bb Gm A7 A7",
    "1.1.5---|5-4-3---|6.6.3---|4-3-2---|1.1.5---|a-7-5---|6.6.4---|5---2---|"
    "7.7.5---|7-6-4---|5.5.3---|4-3-2---|3-5-6---|6-5-4---|5.5.7---|b-7-5---",
    "F Bb C F Dm Gm C C F Bb C Dm Bb Gm A A7",
    "5---3---|3-4-6---|7--64---|5------.|5---a---|a--76---|7---4---|2------.|"
    "5---7---|6---a---|b--a7---|a------.|6--53---|4-5-6---|5---2---|4---2---",
    Band(
        lead,
        strings,
        brass,
        (stab, "x.x...x.", "x.x.x.xx", "x...x...", -10),
        (growl, "11.1.11.", "11.11114", "1---1---", -6),
        ("k.kks.s.|k.kksss.", "khkkshss|khkkssss", "k...s...", -2),
        colour=(chip, "1...1...", -12),
    ),
    form="BAD^",
)

# The night light: it was meant to help children sleep.
boss(
    "boss_lullaby",
    "F minor",
    150,
    "Fm Fm Bbm Fm Db Ab C7 C7 Fm Fm Bbm Fm Db C7 Fm C7",
    "5-6-5-3-|5-6-5---|4-5-4-1-|3------.|6-7-6-3-|5---3---|2-3-2-G-|5------.|"
    "5-6-5-3-|5-6-5-a-|a-7-6-4-|5---3---|3-2-1---|2-1-G---|1------.|E---G---",
    "Ab Eb Fm Db Ab Db Eb Eb Ab Eb Fm Cm Db Bbm C C7",
    "7---5---|4---2---|3-4-5---|6------.|7---c---|a--76---|7---4---|2------.|"
    "7---5---|7---b---|a---5---|7--65---|6---3---|4---6---|5---7---|4---2---",
    Band(
        music_box,
        choir,
        violin,
        (harp, "1.2.3.2.", "12321232", "1-2-3-2-", -9),
        (growl, "1.1.1.1.", "1.111.14", "1---3---", -7),
        ("k..ks...|k..ks.s.", "khhkshhk|khhkshss", "k...s...", -3),
        warmth=choir,
    ),
    room=1.8,
    form="DBD",  # nobody wakes the child
)

# --- The last boss: a waltz for the lamplighter on the game's own tune, a march for the giant, and what is left ---

# May I have this dance?
boss(
    "dize_waltz",
    "F# minor",
    160,
    "F#m F#m A D Bm C#7 F#m F#m F#m F#m A D E C#7 F#m F#m D D A A Bm Bm C#7 C#7 D D A A Bm C#7 F#m C#7",
    "5-----|a---b-|c-----|a-----|d---c-|b---7-|a-----|-.....|"
    "5-----|a---b-|c-----|f---e-|d---b-|7---b-|a-----|-.....|"
    "6-6-6-|a---6-|5-5-5-|7---5-|4-4-4-|6---4-|5-----|7-----|"
    "a-a-a-|c---a-|c-b-a-|7---5-|6---a-|7---b-|a-----|7-----",
    "A A E E F#m F#m D D A A E E D E A A Bm Bm F#m F#m D D A A Bm Bm D D C# C# C#7 C#7",
    "5-----|7---c-|b---a-|7-----|a-----|5---a-|6-----|-.....|"
    "c-----|7---c-|d---c-|b-----|a---6-|7---b-|c-----|-.....|"
    "d-----|a---d-|c-----|a---c-|a---7-|6-----|5---7-|c-----|"
    "d---c-|a---6-|6---a-|c-----|b-----|5-----|7-----|b---7-",
    Band(
        violin,
        organ,
        violin,
        (harpsichord, "..x.x.", "..x.x.", "1-2-3-", -9),
        (bass, "1...3.", "1.1.3n", "1-----", -4),
        ("k.h.h.|k.hshs", "k.hshs|kshshs", "k...h.", -3),
        warmth=choir,
        quiet="x...x.|x...xx",
    ),
    beats=3,
    room=2.0,
    form="BAD^",
)

# Something large has both hands on the edge.
boss(
    "dize_march",
    "F# minor",
    126,
    "F#m F#m D D Bm Bm C#7 C#7 F#m A D Bm F#m D C#7 C#7",
    "a-----b-|c-b-a---|c-----b-|a---6---|a-----b-|d-c-a---|b-----a-|7---5---|"
    "c-----d-|e-d-c---|c-b-a---|6------.|a-b-c---|c-b-a---|b-a-7---|5---7---",
    "A E D A Bm F#m E E A E F#m D Bm D C# C#7",
    "c---7---|b--a7---|a---6---|7------.|a---d---|c--ba---|7---4---|7------.|"
    "c---e---|d---b---|c--ba---|a------.|6--54---|6---a---|7---b---|7---5---",
    Band(
        organ,
        choir,
        brass,
        (growl, "x...x...", "x..xx..x", "x...x...", -9),
        (bass, "1--11--1", "1.111.34", "1---3---", -4),
        ("b.b.s..b|b.b.s.tt", "bhbhshhb|bhbhssuu", "b...s...", -1),
        warmth=choir,
    ),
    room=1.8,
    form="ABD^",
)

# All the lights there ever were.
boss(
    "dize_last",
    "F# minor",
    168,
    "F#m D A C#7 F#m D Bm C#7 D E F#m A Bm D C#7 C#7",
    "5-a-c---|a-7-6---|5-7-c---|b---7---|5-a-c---|f-e-c---|d-c-a---|b-a-7---|"
    "c---a---|d---b---|e---c---|e-d-c---|d-c-a---|c-b-a---|b-a-7---|5-7-b---",
    "A E F#m C#m D A E E A E F#m D Bm D C# C#7",
    "5---c---|b---7---|a-b-c---|b------.|a---6---|7---c---|b-a-7---|b------.|"
    "c---e---|d--cb---|a---c---|a------.|6-a-d---|c--ba---|b---7---|b---d---",
    Band(
        lead,
        violin,
        brass,
        (harp, "12341234", "12341234", "1-2-3-2-", -9),
        (growl, "11.11.11", "11111134", "1---3---", -6),
        ("khkhshkk|hkkhshsh", "khkhshkh|khkhssss", "k...s...", -2),
        warmth=choir,
    ),
    room=1.6,
)

# --- The rat, and whoever rises a second time ---

# On tiptoe, with everything one owns.
boss(
    "boss_rat",
    "A minor",
    144,
    "Am Am E7 E7 Am Am Dm E7 F F C C Dm E7 Am E7",
    "1.3.5.3.|a.7.5...|7.7.5.4.|2.......|1.3.5.a.|c.b.a...|d.c.a.6.|5.......|"
    "6-6-a-6-|3-4-6---|5-5-7-5-|3-4-5---|4-5-6-4-|5-4-2---|1-2-3-1-|2---G---",
    "C G C F C Dm G G C G Am Em F Dm E E7",
    "5-5-3-5-|7---4---|5-5-3-1-|1------.|5-5-7---|a--76---|7-6-4---|2------.|"
    "7-7-5-7-|b---7---|a---5---|7--65---|6---3---|4-5-6---|5---7---|4---2---",
    Band(
        marimba,
        accordion,
        flute,
        (guitar, "..x...x.", "..x..xx.", "..x...x.", -9),
        (pluck_bass, "1.3.1.3.", "1.3.113n", "1...3...", -3),
        ("k.h.s.hh|k.hks.ss", "khhhshhk|khhkssss", "k...s...", -3),
    ),
    form="ABD^",
)

# For those who rise a second time.
boss(
    "boss_fury",
    "C minor",
    164,
    "Cm Cm Ab Ab Fm Fm G7 G7 Cm Bb Ab G7 Cm Bb Ab G7",
    "5---3-1-|1-2-3---|6---3-1-|1-2-3---|4-5-6-4-|a--76---|5---7---|4---2---|"
    "a-b-c---|b-a-7---|a-7-6---|7-6-5---|c--ba---|b--a7---|a--76---|5-4-2---",
    "Eb Bb Cm Gm Ab Eb Fm Bb Eb Bb Cm Gm Ab Fm G G7",
    "7---5---|7-6-4---|5---3---|2------.|6---3---|5-6-7---|6---4---|7------.|"
    "7---c---|b---7---|a---5---|7--65---|6---a---|a--76---|7---5---|4---2---",
    Band(
        lead,
        brass,
        lead,
        (stab, "x..x..x.", "x..xx.xx", "x...x...", -9),
        (growl, "11.11.11", "11111134", "1.1.1.1.", -6),
        ("khkhshkh|khkksssh", "khkkshkk|khkkssss", "k...s...", -2),
        warmth=choir,
    ),
    form="BAD^",
)

# --- The heroes' pasts ---

# Whoever has no tune of his own gets this one.
boss(
    "boss",
    "E minor",
    152,
    "Em Em C D Em Em Am B7 G D Em C Am C B7 B7",
    "1-2-3-5-|5-4-3---|6-5-3---|4-3-2---|1-2-3-5-|a---5---|6-5-4---|5------.|"
    "7--65---|4-5-7---|a--75---|6------.|4-5-6---|3-5-6---|5-4-2---|G---2---",
    "G C D G Em Am D D G C D Em C Am B B7",
    "5-6-7---|6---3---|4-5-7---|5------.|5--43---|4---1---|2---4---|7------.|"
    "7---5---|6--53---|2-3-4---|5---1---|3---6---|4---6---|5---2---|4---2---",
    Band(
        strings,
        brass,
        strings,
        (stab, "x..x..x.", "x..x..xx", "x...x...", -9),
        (growl, "11.11.1.", "11.11134", "1---3---", -6),
        ("k.khs.kh|kkhs.shh", "khkhshkh|kkhsssss", "k...s...", -2),
        warmth=choir,
    ),
)

# It has never needed a light to find anybody.
boss(
    "boss_unlit",
    "E phrygian",
    148,
    "Em Em F F Em Em Dm Em C C F F Am F Em Em",
    "1-2-1---|....1-2-|2---4-2-|6---4---|5-6-5---|3-2-1---|2-4-7---|5------.|"
    "6-7-6---|3-2-1---|2-3-4---|6------.|6-5-4---|4-3-2---|1-2-1---|....1-2-",
    "C G Am F C Dm G G C G Am Em F Am F F",
    "6---3---|5---7---|6--54---|2------.|3-5-6---|7---4---|5---3---|5------.|"
    "6---a---|7--65---|4-5-6---|5---3---|4---6---|a--76---|6---4---|2------.",
    Band(
        strings,
        choir,
        violin,
        (growl, "x..x..x.", "x..xx.x.", "x.......", -10),
        (bass, "1.11.11.", "1.111111", "1---1---", -4),
        ("k.kks.k.|k.kks.ss", "khkkshkk|khkkssss", "k...s...", -2),
        warmth=choir,
    ),
    rise="Am Am C C Dm Dm F F",
)

# The house band plays what the owner likes, and he likes it loud.
boss(
    "boss_house",
    "A minor",
    146,
    "Am Am G G F F E7 E7 Am Am Dm Dm F F E7 E7",
    "a--ba-5-|3-4-5---|7--a7-4-|2-3-4---|6--76-3-|1-2-3---|2-4-5---|7---5---|"
    "a--ba-5-|c--ba---|d--ed-a-|6---4---|a-a-6---|3-4-6---|7-7-5---|4---2---",
    "C G Am F C F G G C G Am Dm F Dm E E7",
    "5-5-3---|4-4-2---|3-4-5---|6------.|7-7-5---|6-6-3---|4-5-7---|4------.|"
    "7-7-c---|b-a-7---|a---5---|6--54---|6---3---|4---6---|5---7---|4---2---",
    Band(
        brass,
        guitar,
        brass,
        (stab, "..x.x...|x..x..x.", "..x.xx..|x..x.xx.", "x...x...", -9),
        (pluck_bass, "1..3..4.|1..3.4n.", "1.13.14.|1.13.4n.", "1---3---", -3),
        ("k.hs.hk.|k.sh.sks", "kwhskhkw|kwshkssu", "k...s...", -3),
        warmth=organ,
    ),
    swing=0.33,
    form="ABD^",
)

# The last waltz has been played; this is what makes people leave.
boss(
    "boss_closing",
    "D minor",
    152,
    "Dm Dm A7 A7 Dm Dm Gm A7 F F C C Gm Dm A7 Dm",
    "113-5-3-|a-5-3---|224-5-4-|7-5-2---|113-5-a-|c-b-a---|6-5-4---|5-4-2---|"
    "557-7-5-|3-4-5---|447-7-4-|2-3-4---|4-5-6---|5-4-3---|224-2-G-|1------.",
    "F C F Bb F Gm C C F C Dm Bb Gm Bb A A7",
    "5---7---|7-6-4---|5-4-3---|1------.|3-5-7---|6---4---|7---b---|7------.|"
    "c---7---|b-a-7---|a-7-5---|6------.|4-5-6---|a---6---|7---5---|4---2---",
    Band(
        accordion,
        violin,
        accordion,
        (organ, ".x.x.x.x", ".x.x.xxx", "..x...x.", -10),
        (pluck_bass, "1.3.1.3.", "1.3.1.3n", "1---3---", -3),
        ("k.s.k.s.|k.s.ksss", "khshkhsh|khshksss", "k...s...", -3),
    ),
    form="BAD^",
)

# Dr. Vare's machine: whatever he says, it nods.
boss(
    "boss_lecture",
    "G major",
    140,
    "G D7 G C G Am D7 D7 Em Bm C G Am C D7 G",
    "1-2-3.3.|4-3-2.2.|3-4-5.5.|6-5-4.4.|5-4-3-1-|2-3-4---|5-4-2.2.|5---....|"
    "6-7-a.a.|7-6-5.5.|6-5-4.4.|5-4-3.3.|4-3-2---|4-5-6---|7-6-5-2-|1---1.1.",
    "Em Am Em C Em Am B7 B7 Em Am D G C Am D D7",
    "6---a---|b--a6---|a---6---|4-5-6---|6-7-a---|b---6---|7---5---|3------.|"
    "6---a---|b--a6---|7---5---|5-4-3---|4---6---|6-5-4---|5---7---|7---5---",
    Band(
        chip,
        strings,
        flute,
        (harpsichord, "12321232", "12321232", "1-2-3-2-", -9),
        (bass, "1.3.1.3.", "1.3.1.3n", "1---3---", -4),
        ("k.h.s.h.", "khhkshhk|khhkssss", "k...s...", -3),
        colour=("drums", "....w.w.", -8),
    ),
    form="BAD^",
)

# The debt collectors' ship: each line asks for a little more.
boss(
    "boss_ledger",
    "F# minor",
    150,
    "F#m F#m E E D D C#7 C#7 F#m A E F#m D Bm C#7 F#m",
    "5-5-3---|1------.|4-4-2---|4-4-2-4-|3-3-1---|3-3-1-3-|2-2-G---|2-3-4-5-|"
    "5-5-3-5-|7-7-5---|7-6-4---|5-4-3---|6-6-3---|4-4-1---|2-3-4-2-|1------.",
    "A E F#m C#m D A E E A E F#m D Bm E C# C#7",
    "3-4-5---|7--64---|5---3---|2------.|3-4-6---|7---5---|4-5-7---|4------.|"
    "7-a-c---|b---7---|a--75---|6------.|6--54---|4-5-7---|5---2---|4---2---",
    Band(
        accordion,
        brass,
        accordion,
        (stab, "..x...x.", "..x..xx.", "x...x...", -9),
        (bass, "1.1.3.1.", "1.113.1n", "1---3---", -4),
        ("k.hsk.hs", "khhskhss", "k...s...", -3),
        colour=(glass, "......3.|......2.", -10),
    ),
    form="ABD^",
)

# The judge who sorts, and the furnace below him: everything in its place.
boss(
    "boss_sorter",
    "C minor",
    144,
    "Cm G7 Cm G7 Fm Cm Ab G7 Cm G7 Eb Bb Ab Fm G7 Cm",
    "1-2-3-5-|5-4-2---|3-4-5-a-|7-5-4---|6-5-4-6-|5-4-3---|3-2-1-3-|2------.|"
    "1-2-3-5-|7-6-5---|5-6-7-c-|b-a-7---|a-7-6---|6-5-4---|5-4-2-G-|1---....",
    "Eb Fm Bb Eb Ab Eb Fm Bb Eb Fm Bb Cm Ab Fm G G7",
    "5---7---|a--76---|7-6-4---|3------.|3-4-6---|5---7---|6---4---|2------.|"
    "5---7---|a---6---|b--a7---|5------.|6---3---|4-5-6---|5---7---|4---2---",
    Band(
        marimba,
        brass,
        marimba,
        (organ, "x.x.x.x.", "x.x.x.xx", "x...x...", -11),
        (growl, "1.1.1.1.", "1.111.14", "1---3---", -6),
        ("k.m.s.m.", "khmkshmk|khmkssss", "k...s...", -3),
    ),
    form="BAD^",
)
