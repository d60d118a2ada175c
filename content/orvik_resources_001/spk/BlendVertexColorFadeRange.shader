# Fades out above one height of the screen, over a band, and outside of a range from left to right.
from: spk/BlendVertexColor
properties: {_YFadeStart: 1, _YFadeEnd: 0.03, _XFadeStart: 0, _XFadeEnd: 1, _OverrideColor: [1, 1, 1, 0], _Saturation: 1, _DivPower: 1}
passes:
  - fragment: |
      void main() {
          vec2 place = ScreenPlace();
          float inside = step(_XFadeStart, place.x) * step(place.x, _XFadeEnd);
          fragColor = Sprite(v_uv);
          float above = clamp(1.0 - (place.y - _YFadeStart) / max(_YFadeEnd, 0.001), 0.0, 1.0);
          fragColor.a *= inside * pow(above, _DivPower);
      }
