# The world crumbles from a center on, until only what lies behind it is left; the noise tells what goes first.
from: Orvik/Internal/DistortionWave
properties: {_NoiseTex: white}
functions: |
  uniform sampler2D _PreBackgroundTex;
  uniform float _Tubiness;
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          float resistance = texture(_NoiseTex, v_uv * vec2(4.0, 2.25)).r * 0.5;
          float rest = length(FromCenter()) + resistance - _WaveCenter.z;
          vec3 behind = texture(_PreBackgroundTex, v_uv).rgb;
          vec3 ember = rest < 0.015 ? vec3(1.0, 0.91, 0.53) : vec3(0.82, 0.42, 0.19);
          vec3 world = texture(_MainTex, v_uv).rgb;
          if (rest < 0.05) world = mix(world, ember, _Tubiness);
          fragColor = vec4(rest < 0.0 ? behind : world, 1.0);
      }
