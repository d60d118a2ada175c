# A line of one pixel around the silhouette, inside the transparent edge that every frame has.
from: spk/CutoutVertexColorTilted
keywords: [OUTLINE_ON]
properties: {_OverrideColor: [0, 0, 0, 1], _LuminanceCutoff: 0}
passes:
  - blend: Alpha
    depthWrite: true
    fragment: |
      bool IsSolid(vec2 place) {
          vec4 c = texture(_MainTex, place);
          return c.a >= 0.5 && Luminance(c.rgb) >= _LuminanceCutoff;
      }
      void main() {
          vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
          bool isEdge = IsSolid(v_uv + vec2(pixel.x, 0.0)) || IsSolid(v_uv - vec2(pixel.x, 0.0)) ||
                        IsSolid(v_uv + vec2(0.0, pixel.y)) || IsSolid(v_uv - vec2(0.0, pixel.y));
      #ifndef OUTLINE_ON
          isEdge = false;
      #endif
          if (!isEdge || IsSolid(v_uv)) discard;
          fragColor = vec4(_OverrideColor.rgb, _OverrideColor.a * v_color.a);
      }
