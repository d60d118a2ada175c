# A part of the source, from the lower left corner (x, y) to the upper right one (z, w).
properties: {_MainTex: black, _UVRange: [0, 0, 1, 1]}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = texture(_MainTex, mix(_UVRange.xy, _UVRange.zw, v_uv)); }
