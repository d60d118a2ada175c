# Below 1 the picture gets lighter, above it darker; the gain makes its light parts lighter.
properties: {_MainTex: black, _GammaGamma: 1, _Gain: 0}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = max(texture(_MainTex, v_uv).rgb, 0.0);
          fragColor = vec4(pow(c, vec3(max(_GammaGamma, 0.05))) * (1.0 + _Gain), 1.0);
      }
