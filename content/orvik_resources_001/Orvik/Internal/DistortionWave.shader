# A ring that bends the picture as it spreads: center (x, y), radius and intensity; it has gone the progress of its way.
properties: {_MainTex: black, _WaveCenter: [0.5, 0.5, 0, 0], _DistortProgress: 0}
functions: |
  // From the center to this place, as if the picture were square.
  vec2 FromCenter() {
      vec2 size = vec2(textureSize(_MainTex, 0));
      return (v_uv - _WaveCenter.xy) * vec2(size.x / size.y, 1.0);
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec2 way = FromCenter();
          float offset = length(way) - _WaveCenter.z * _DistortProgress;
          float wave = exp(-offset * offset * 400.0) * _WaveCenter.w * (1.0 - _DistortProgress);
          fragColor = texture(_MainTex, v_uv - normalize(way + 0.00001) * wave * 0.05);
      }
