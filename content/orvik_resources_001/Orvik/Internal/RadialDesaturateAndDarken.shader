# Grey and dark outside of a circle: center (x, y), radius and intensity.
from: Orvik/Internal/DistortionWave
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec4 c = texture(_MainTex, v_uv);
          float outside = smoothstep(_WaveCenter.z, _WaveCenter.z + 0.05, length(FromCenter())) * _WaveCenter.w;
          fragColor = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))) * 0.5, outside), c.a);
      }
