# Glyphs: the texture holds only how much of a pixel they cover.
from: Lantern Work/Default UI Shader
passes:
  - depthTest: Always
    fragment: |
      void main() { fragColor = vec4(v_color.rgb, v_color.a * texture(_MainTex, v_uv).a); }
