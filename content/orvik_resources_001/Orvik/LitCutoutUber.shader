# Actors and most things that they hold.
from: Orvik/LitSpkCustomFalloffTiltedCutoutEmissive
keywords: [BRIGHTNESS_CLAMP_ON, EMISSIVE_OFF, TINTING_ON]
properties: {_PaletteTex: clear, _SaturationModifier: 1, _BurnAmount: 0, _DisplacerFade: 0}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          // Burns away pixel by pixel, glowing at the edge.
          vec2 pixel = floor(v_uv * vec2(textureSize(_MainTex, 0)));
          float resistance = fract(sin(dot(pixel, vec2(12.9898, 78.233))) * 43758.5453);
          if (fragColor.a < 0.5 || resistance < _BurnAmount) discard;
          // Lines come apart until nothing is left at 1.5.
          float thickness = fract(pixel.y * 0.5 + pixel.x * 0.125 + 0.1) + resistance * 0.5;
          if (thickness < _DisplacerFade) discard;
          float glow = step(resistance, _BurnAmount + 0.1) * step(0.001, _BurnAmount);
          fragColor = vec4(mix(fragColor.rgb, vec3(1.0, 0.5, 0.1), glow), 1.0);
      }
