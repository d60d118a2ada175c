# The world crumbles to black from a center on; the noise tells what goes first.
from: Orvik/Internal/DistortionWave
properties: {_NoiseTex: white}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          float resistance = texture(_NoiseTex, v_uv * 2.0).r * 0.25;
          float isGone = step(length(FromCenter()) + resistance, _WaveCenter.z);
          fragColor = texture(_MainTex, v_uv) * vec4(vec3(1.0 - isGone), 1.0);
      }
