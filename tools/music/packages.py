"""Installs what the tools here need, when it is imported."""
import pathlib
import subprocess

INSTALL = pathlib.Path(__file__).parents[1] / "install"
subprocess.run([INSTALL, "vorbis-tools", "python3-numpy", "python3-scipy"], check=True)
