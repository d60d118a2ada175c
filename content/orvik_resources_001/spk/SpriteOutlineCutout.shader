# Fills the silhouette with one colour.
from: spk/CutoutVertexColorTilted
properties: {_OverrideColor: [0, 0, 0, 1], _LuminanceCutoff: 0}
passes:
  - blend: Alpha
    depthWrite: true
    fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          if (c.a < 0.5 || Luminance(c.rgb) < _LuminanceCutoff) discard;
          fragColor = vec4(_OverrideColor.rgb, _OverrideColor.a * v_color.a);
      }
