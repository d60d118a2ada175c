from: Orvik/LitSpkCustomFalloffTiltedCutoutFastPixelShadow
properties: {_PaletteTex: clear}
