# Flickers white from the moment at which it is told to, unless one frame of that is forced.
from: spk/CutoutVertexColorTintableTilted
properties: {_ForcedFrame: 0, _TimeOffset: 0}
passes:
  - fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          if (fragColor.a < 0.5) discard;
          float flicker = step(0.5, fract((_Time.y - _TimeOffset) * 8.0));
          if (_ForcedFrame < 0.0) fragColor.rgb = mix(fragColor.rgb, vec3(1.0, 0.98, 0.92), flicker * 0.7);
          fragColor.a = 1.0;
      }
