# What a dash leaves behind: the silhouette in the dash's colour.
from: spk/BlendVertexColorUnlitTilted
properties: {_DashColor: [1, 1, 1, 1], _Opacity: 1, _EmissivePower: 0, _EmissiveColorPower: 1, _EmissiveColor: [1, 1, 1, 1], _EmissiveThresholdSensitivity: 0}
passes:
  - fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          vec3 dash = _DashColor.rgb * (0.5 + 0.5 * Luminance(c.rgb));
          fragColor = vec4(dash + 0.01 * Emission(dash), c.a * _DashColor.a * _Opacity);
      }
