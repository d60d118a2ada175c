# The whole picture, flashed over by a colour.
properties: {_MainTex: black, _OverrideColor: [0, 0, 0, 0]}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(mix(texture(_MainTex, v_uv).rgb, _OverrideColor.rgb, _OverrideColor.a), 1.0); }
