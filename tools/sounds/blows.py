"""What the hero hits: a smack that all blows have in common, so that one knows that one hits, and behind it what the other one is
made of. Short, since there are many, and with their strength where neither guns nor the band have theirs."""
from effects import HARD, burst, click, died_away, effect, resounding, rubble, shards, short_lived, shreds, thump
from synth import bandpass, fade, glide, highpass, length, level, mix, noise, pulse, soft_end, tone
from tells import MATERIALS

LONGEST = 0.125  # seconds
SILENT = 0.003  # of them at the beginning, over which packing smears the smack a little

# How high each one rings (Hz).
PITCHES = {
    "wax": 900,
    "metal": 1650,
    "bell": 1320,
    "stove": 1050,
    "machine": 1500,
    "wood": 780,
    "stone": 1150,
    "glass": 1850,
    "bone": 1900,
    "slime": 640,
    "ghost": 1000,
    "beast": 1250,
    "cloth": 1400,
    "feathers": 2000,
    "powder": 2300,
}


def clay(chance, hz):
    """A jar that holds for now."""
    return mix((fade(tone(0.1, glide(0.1, hz, hz * 0.93)), 0.001), 1.0), (shards(chance, 3, 0.05, hz * 2, hz * 3.4), 0.4))


def paper(chance, hz):
    """A pile of it is punched."""
    rip = highpass(noise(0.09, chance.random(), glide(0.09, 6000, 2500)), hz)
    return mix((level(fade(pulse(rip, 71, 0.6), 0.001)), 0.8), (level(burst(0.04, chance, hz * 2, hz / 2, resonance=0.4)), 0.7))


def smack(chance):
    """Around 3500 Hz, where guns leave the most room."""
    return mix(
        (level(click(chance, chance.uniform(3100, 4000), 0.03)), 1.0),
        (level(click(chance, chance.uniform(2300, 2900), 0.02)), 0.5),
        (level(fade(tone(0.04, glide(0.04, 1250, 620), "triangle"), 0.0008)), 0.3),
        (thump(0.06, 300, 130), 0.25),
    )


def blow(name, function, hz):
    def make(chance):
        pitch = hz * chance.uniform(0.94, 1.06)
        body = level(function(chance, pitch))
        torn = shreds(chance, 0.024, 3.2 * pitch, 1.2 * pitch)
        whole = mix(
            (level(smack(chance)), 0.8, SILENT),
            (short_lived(body) if name in HARD else body, 0.6, SILENT + 0.002),
            (torn, 0.6, SILENT + 0.001),
            (thump(0.1, 280, 100), 0.17, SILENT),
        )
        return soft_end(died_away(resounding(whole, name), 0.07, 16000, 2800)[: length(LONGEST)], 0.05)

    make.__name__ = f"blow_{name}"
    effect(variants=5, loud=-20)(make)


for kind, function in (MATERIALS | {"clay": clay, "paper": paper}).items():
    blow(kind, function, PITCHES.get(kind, 1100))
