# Air that trembles around a place.
from: Orvik/Internal/DistortionWave
properties: {_Strength: 1, _TimePulse: 1, _RadiusFactor: 1}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec2 way = FromCenter();
          float nearness = clamp(1.0 - length(way) / max(0.25 * _RadiusFactor, 0.001), 0.0, 1.0);
          float pulse = sin(length(way) * 60.0 - _Time.y * _TimePulse * 6.0);
          fragColor = texture(_MainTex, v_uv + normalize(way + 0.00001) * pulse * nearness * _Strength * 0.005);
      }
