# A slice of cloud: the higher it lies, the faster it drifts.
from: spk/BlendVertexColor
queue: 2010
passes:
  - fragment: |
      void main() {
          vec2 pixel = floor(v_uv * vec2(320.0, 192.0));
          float drift = _Time.y * (1.0 + v_color.r * 4.0);
          vec2 place = vec2(pixel.x + drift * 3.0, pixel.y) / 40.0;
          float cloud = sin(place.x * 1.3 + sin(place.y * 2.1 + v_color.r * 9.0)) * sin(place.y * 1.7 + sin(place.x * 0.9)) * 0.5 + 0.5;
          float steps = floor(max(cloud - 0.62, 0.0) * 10.0) / 4.0;
          fragColor = vec4(mix(vec3(0.46, 0.2, 0.7), vec3(0.3, 0.42, 0.85), v_color.r), steps * v_color.a * 0.16);
      }
