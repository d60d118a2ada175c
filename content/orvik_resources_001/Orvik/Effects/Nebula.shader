# The night behind the last room turns about its middle, in steps: all the lights that were ever put out.
from: spk/BlendVertexColor
queue: 2000
passes:
  - fragment: |
      float Grain(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }
      void main() {
          vec2 pixel = floor(v_uv * vec2(480.0, 270.0));
          vec2 place = (pixel / 270.0 - vec2(0.889, 0.5)) * vec2(1.0, 1.35);
          float far = length(place), angle = atan(place.y, place.x);
          float arm = sin(angle * 3.0 + log(far + 0.05) * 5.5 + _Time.y * 0.25);
          float cloud = arm * 0.5 + 0.5 + 0.25 * sin(place.x * 17.0 + _Time.y * 0.11) * sin(place.y * 13.0 - _Time.y * 0.07);
          cloud = floor(clamp(cloud * (1.25 - far), 0.0, 1.0) * 6.0) / 6.0;
          vec3 color = mix(vec3(0.07, 0.05, 0.15), vec3(0.46, 0.20, 0.70), cloud);
          color = mix(color, vec3(0.45, 0.62, 1.0), step(0.82, cloud) * 0.6);
          float turned = angle + _Time.y * 0.03;
          vec2 cell = floor(vec2(turned * 40.0, far * 90.0));
          float star = step(0.985, Grain(cell)) * step(0.5, fract(Grain(cell + 7.0) + _Time.y * 0.3));
          color += star * mix(vec3(0.5, 0.45, 0.7), vec3(0.9, 0.7, 0.4), Grain(cell + 3.0));
          fragColor = vec4(color, 1.0);
      }
