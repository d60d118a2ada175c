# For those who fill a fifth of the picture or more: a hit only brightens them, as so much white hurts the eyes.
from: Orvik/LitCutoutUber
properties: {_OverrideMaximum: 0.3}
