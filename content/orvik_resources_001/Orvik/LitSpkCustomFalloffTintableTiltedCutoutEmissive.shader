from: Orvik/LitSpkCustomFalloffTiltedCutoutEmissive
properties: {_Tints: 1, _OverrideColor: [1, 1, 1, 1]}
