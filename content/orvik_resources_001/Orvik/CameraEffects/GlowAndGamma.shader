# Both at once, on the world's own pixels; the second pass is for the usual gamma, which changes nothing.
from: Orvik/CameraEffects/Bloom
properties: {_GammaGamma: 1, _Gain: 0}
functions: |
  vec3 Shining() {
      return Glowing(texture(_MainTex, v_uv).rgb, (v_uv - _UVRange.xy) / (_UVRange.zw - _UVRange.xy));
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(pow(Shining(), vec3(max(_GammaGamma, 0.05))) * (1.0 + _Gain), 1.0); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(Shining(), 1.0); }
