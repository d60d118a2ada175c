# The same along a line between two points (x, y); their z is the width, w the intensity.
properties: {_MainTex: black, _WavePoint1: [0, 0, 0, 0], _WavePoint2: [0, 0, 0, 0], _DistortProgress: 0}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec2 size = vec2(textureSize(_MainTex, 0)), square = vec2(size.x / size.y, 1.0);
          vec2 start = _WavePoint1.xy * square, line = _WavePoint2.xy * square - start, here = v_uv * square - start;
          float along = clamp(dot(here, line) / max(dot(line, line), 0.000001), 0.0, 1.0);
          vec2 away = here - line * along;
          float width = max(mix(_WavePoint1.z, _WavePoint2.z, along), 0.001);
          float nearness = clamp(1.0 - length(away) / width, 0.0, 1.0) * mix(_WavePoint1.w, _WavePoint2.w, along);
          float pulse = sin(along * 40.0 + (_Time.y + _DistortProgress) * 12.0);
          fragColor = texture(_MainTex, v_uv + normalize(away + 0.00001) * pulse * nearness * 0.01);
      }
