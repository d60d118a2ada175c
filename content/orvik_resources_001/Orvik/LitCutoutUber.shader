# Actors and most things that they hold.
from: Orvik/LitSpkCustomFalloffTiltedCutoutEmissive
keywords: [BRIGHTNESS_CLAMP_ON, EMISSIVE_OFF, TINTING_ON]
properties: {_PaletteTex: clear, _SaturationModifier: 1, _BurnAmount: 0, _DisplacerFade: 0, _CenterUV: [0, 0, 0, 1]}
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          // Burns away pixel by pixel, glowing at the edge.
          vec2 pixel = floor(v_uv * vec2(textureSize(_MainTex, 0)));
          // A ring of light about the middle of those who have an Encircler.
          if (_CenterUV.z > 0.0) {
              vec2 size = vec2(textureSize(_MainTex, 0));
              float radius = _CenterUV.z * max(_CenterUV.w, 1.0) * size.y * 0.5 - 1.0;
              if (radius > 4.0 && abs(distance(pixel + 0.5, _CenterUV.xy * size) - radius) < 0.6) {
                  fragColor = vec4(1.0, 0.93, 0.7, 1.0);
                  return;
              }
          }
          float resistance = fract(sin(dot(pixel, vec2(12.9898, 78.233))) * 43758.5453);
          if (fragColor.a < 0.5 || resistance < _BurnAmount) discard;
          // Lines come apart until nothing is left at 1.5.
          float thickness = fract(pixel.y * 0.5 + pixel.x * 0.125 + 0.1) + resistance * 0.5;
          if (thickness < _DisplacerFade) discard;
          float glow = step(resistance, _BurnAmount + 0.1) * step(0.001, _BurnAmount);
          fragColor = vec4(mix(fragColor.rgb, vec3(1.0, 0.5, 0.1), glow), 1.0);
      }
