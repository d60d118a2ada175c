# A part of the picture: left, bottom, right and top, 0 to 1.
from: Lantern Work/Default UI Shader
properties: {_UVRescale: [0, 0, 1, 1]}
passes:
  - fragment: |
      void main() { fragColor = vec4(texture(_MainTex, mix(_UVRescale.xy, _UVRescale.zw, v_uv)).rgb, 1.0) * v_color; }
