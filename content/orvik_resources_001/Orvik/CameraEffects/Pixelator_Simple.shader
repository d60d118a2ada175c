# The whole picture, flashed over by a colour. Bars at its sides, which leave a share of it free to both sides of its
# middle, have soft edges, as wide as themselves at most.
properties: {_MainTex: black, _OverrideColor: [0, 0, 0, 0], _WindowboxFrac: 1}
functions: |
  float BesideBars(float fromMiddle) {
      float edge = clamp(0.5 - _WindowboxFrac, 0.0001, 0.035);
      return clamp((_WindowboxFrac - fromMiddle) / edge, 0.0, 1.0);
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = texture(_MainTex, v_uv).rgb * BesideBars(abs(v_uv.x - 0.5));
          fragColor = vec4(mix(c, _OverrideColor.rgb, _OverrideColor.a), 1.0);
      }
