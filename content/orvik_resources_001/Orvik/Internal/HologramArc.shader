# The light between a projector and its hologram: it widens upwards, grows from below and thins out at the top.
from: spk/BlendVertexColor
tags: [UnlitTilted]
properties: {_Perpendicular: 1, _RevealAmount: 0, _BrightnessWarble: 1, _OverrideColor: [0, 0.25, 0.4, 1]}
passes:
  - fragment: |
      void main() {
          float up = floor(v_uv.y * 12.0) / 12.0;
          float across = abs(v_uv.x - 0.5) * 2.0;
          if (up >= _RevealAmount || across > 0.4 + 0.6 * up) discard;
          fragColor = vec4(_OverrideColor.rgb * 2.0 * _BrightnessWarble, _OverrideColor.a * 0.6 * (1.0 - up));
      }
