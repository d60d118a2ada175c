# A ring that bends the picture as it spreads: center (x, y), width and intensity. At the end of its progress it is two
# pictures' heights away.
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
          float offset = (length(way) - 2.0 * _DistortProgress) / max(_WaveCenter.z, 0.01);
          float wave = exp(-offset * offset * 8.0) * _WaveCenter.w * (1.0 - _DistortProgress);
          fragColor = texture(_MainTex, v_uv - normalize(way + 0.00001) * wave * 0.3);
      }
