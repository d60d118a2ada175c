"""The colours of the game's pixel art: ramps from dark to light, whose shadows lean to violet and whose lights lean to
yellow. Pictures drawn as text name them by these letters."""


def _color(text):
    return tuple(int(text[i : i + 2], 16) for i in (0, 2, 4)) + (255,)


RAMPS = {
    "stone": ("2a2438", "463e5c", "6c6484", "a09ab4", "dcd8e4"),
    "teal": ("16304a", "1c5468", "2a8c8a", "72ccac"),
    "skin": ("7c4048", "c8805c", "f2b88a", "ffe2bc"),
    "amber": ("82342c", "d06a30", "f6b03e", "ffe888"),
    "leather": ("38223a", "643c40", "9c6444", "d0a068"),
    "red": ("541a3a", "962a46", "dc4c48", "ff9470"),
    "blue": ("202e66", "3060b4", "4cb0ec", "b0f4ff"),
    "green": ("1e4440", "2e7e4c", "7cc04c", "dcf480"),
    "violet": ("3a1e5c", "7434a4", "c868e0", "ffc0f0"),
}
RAMPS = {name: tuple(map(_color, ramp)) for name, ramp in RAMPS.items()}
INK = _color("18121f")
WHITE = _color("fffaec")

# For pictures in text: capitals are the light half of a ramp.
LETTERS = {"k": INK, "w": WHITE}
for _name, _letters in {
    "stone": "sSzZx",
    "teal": "tTuU",
    "skin": "pPqQ",
    "amber": "aAyY",
    "leather": "lLmM",
    "red": "rReE",
    "blue": "bBcC",
    "green": "gGhH",
    "violet": "vViI",
}.items():
    LETTERS.update(zip(_letters, RAMPS[_name]))


def exchange(**ramps):
    """For recoloured(): the colours of these ramps become those of others, exchange(red="teal")."""
    return {old: new for a, b in ramps.items() for old, new in zip(RAMPS[a][-4:], RAMPS[b][-4:])}
