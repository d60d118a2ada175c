"""How pieces are packed into the game's content, and what the game makes of them."""
import io
import pathlib
import subprocess
import wave

import numpy as np

from waves import RATE

QUALITY = 0

FOLDER = pathlib.Path(__file__).parents[2] / "content" / "SFX.bnk" / "Sounds"

# Packing changes a sound a little, so that the end of a loop wouldn't quite meet its beginning. It is therefore
# recorded with so much of its end in front; the game fades the end over to that.
LEAD_IN = 2048


def pack(name, sound, **comments):
    recording = io.BytesIO()
    with wave.open(recording, "wb") as file:
        file.setparams((2, 2, RATE, 0, "NONE", None))
        file.writeframes((sound * 32767).round().astype("<i2").tobytes())
    command = f"oggenc --quiet --serial 1 --quality {QUALITY}".split()
    for key, value in comments.items():
        command += ["--comment", f"{key}={value}"]
    command += ["--output", FOLDER / f"{name}.ogg", "-"]
    subprocess.run(command, input=recording.getvalue(), check=True)


def unpack(name):
    """What the game will play."""
    raw = subprocess.run(
        ["oggdec", "--quiet", "--raw", "--output", "-", FOLDER / f"{name}.ogg"], capture_output=True, check=True
    )
    sound = np.frombuffer(raw.stdout, "<i2").reshape(-1, 2) / 32768
    lead_in, sound = sound[:LEAD_IN], sound[LEAD_IN:].copy()
    share = (np.arange(LEAD_IN) + 1)[:, None] / LEAD_IN
    sound[-LEAD_IN:] += (lead_in - sound[-LEAD_IN:]) * share
    return sound
