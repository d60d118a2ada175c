from: Orvik/LitSpkCustomFalloffTiltedCutout
keywords: [BRIGHTNESS_CLAMP_ON, EMISSIVE_OFF]
properties: {_EmissivePower: 0, _EmissiveColorPower: 7, _EmissiveColor: [1, 1, 1, 1], _EmissiveThresholdSensitivity: 0.5}
