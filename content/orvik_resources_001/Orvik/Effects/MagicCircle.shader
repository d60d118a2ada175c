# A glowing picture on the floor that is to be seen as far from its middle as it has grown.
from: spk/BlendVertexColorUnlitTilted
properties:
  _Perpendicular: 0
  _UVMinMax: [0, 0, 1, 1]  # where the picture lies in the texture
  _RadialFade: 0
  _Brightness: 1
  _EmissivePower: 0
  _EmissiveColorPower: 7
  _EmissiveColor: [1, 1, 1, 1]
  _EmissiveThresholdSensitivity: 0.5
passes:
  - fragment: |
      void main() {
          vec2 place = (v_uv - _UVMinMax.xy) / max(_UVMinMax.zw - _UVMinMax.xy, 0.0001);
          fragColor = Sprite(v_uv);
          fragColor.rgb *= _Brightness;
          fragColor.a *= step(length(place * 2.0 - 1.0), (1.0 - _RadialFade) * 1.5);
      }
