# The sky of an evening in the past. As _SkyBoost falls from 0.88 to 0 night comes, and with it the stars.
from: spk/BlendVertexColor
queue: 2000
properties: {_SkyBoost: 0.88, _OverrideColor: [1, 0.55, 0.2, 1], _CurvePower: 0.3, _DitherCohesionFactor: 0.3, _StepValue: 0.2}
passes:
  - fragment: |
      float Grain(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }
      void main() {
          vec2 pixel = floor(v_uv * vec2(480.0, 270.0));
          float height = clamp(pixel.y / 270.0, 0.0, 1.0);
          float curve = pow(height, max(0.35, 1.0 - _CurvePower));
          float steps = mix(24.0, 7.0, clamp(_StepValue * 5.0, 0.0, 1.0));
          float band = floor(curve * steps + (mod(pixel.x + pixel.y, 2.0) - 0.5) * 0.35 * (1.0 - _DitherCohesionFactor)) / steps;
          vec3 top = mix(vec3(0.03, 0.03, 0.09), vec3(0.30, 0.20, 0.42), _SkyBoost);
          vec3 color = mix(_OverrideColor.rgb * (0.55 + _SkyBoost * 0.5), top, band);
          float night = 1.0 - clamp(_SkyBoost / 0.88, 0.0, 1.0);
          vec2 cell = floor(pixel / 2.0);
          float star = step(0.9965, Grain(cell)) * step(0.3, fract(Grain(cell + 5.0) + _Time.y * 0.2));
          color += star * night * mix(vec3(0.6, 0.65, 0.9), vec3(1.0, 0.85, 0.5), Grain(cell + 2.0));
          fragColor = vec4(color, 1.0);
      }
