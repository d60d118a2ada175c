# What lies below the floor, _SubTex, and shows where that has been cleared: as far as the red of _BlendTex says, and everywhere as
# far as _BlendMin does.
from: Orvik/LitSpkCustomFalloffTiltedCutout
properties: {_BlendTex: black, _SubTex: clear, _BlendMin: 0, _BaseWorldPosition: [0, 0, 0, 0]}
passes:
  - fragment: |
      void main() {
          vec2 pixel = floor((v_world.xy - _BaseWorldPosition.xy) * 16.0 + 0.01);
          float cleared = max(texture(_BlendTex, (pixel + 0.5) / 64.0).r, _BlendMin);
          // It goes in patches.
          float depth = 0.5 + 0.22 * sin(pixel.x * 0.55 + 1.4 * sin(pixel.y * 0.3)) +
                        0.22 * sin(pixel.y * 0.5 + 1.7 * sin(pixel.x * 0.27));
          fragColor = Sprite(v_uv);
          if (fragColor.a < 0.5) discard;
          if (cleared < depth) fragColor = texture(_SubTex, (pixel + 0.5) / 64.0);
          if (fragColor.a < 0.5) discard;
          fragColor.a = 1.0;
      }
