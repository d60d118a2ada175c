# Space: three layers of stars, the farther ones slower, and a little dust. They go by as far as the position says.
from: spk/BlendVertexColor
queue: 2000
properties: {_PositionX: 0, _PositionY: 0}
passes:
  - fragment: |
      float Grain(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }
      float Cloud(vec2 place) {
          vec2 cell = floor(place), part = fract(place);
          part = part * part * (3.0 - 2.0 * part);
          float low = mix(Grain(cell), Grain(cell + vec2(1, 0)), part.x);
          float high = mix(Grain(cell + vec2(0, 1)), Grain(cell + vec2(1, 1)), part.x);
          return mix(low, high, part.y);
      }
      void main() {
          vec2 pixel = floor(v_uv * vec2(480.0, 270.0));
          vec2 way = vec2(_PositionX, _PositionY) * 270.0;
          vec2 place = (pixel + floor(way * 0.3)) / 90.0;
          float dust = Cloud(place) * 0.6 + Cloud(place * 2.7 + 4.0) * 0.3 + Cloud(place * 6.1) * 0.1;
          dust = floor(clamp((dust - 0.42) * 2.2, 0.0, 1.0) * 5.0) / 5.0;
          vec3 color = mix(vec3(0.035, 0.025, 0.075), vec3(0.13, 0.09, 0.27), dust);
          for (int layer = 1; layer <= 3; ++layer) {
              float size = 15.0 - 3.0 * float(layer);
              vec2 moved = pixel + floor(way * float(layer) * 0.33);
              vec2 cell = floor(moved / size), inside = floor(mod(moved, size));
              vec2 spot = floor(vec2(Grain(cell + 3.1), Grain(cell + 9.7)) * size);
              float shown = step(0.86, Grain(cell + float(layer) * 17.0)) * step(distance(inside, spot), 0.5);
              float blink = 0.75 + 0.25 * sin(_Time.y * 2.0 + Grain(cell) * 40.0);
              color += shown * blink * float(layer) * 0.3 * mix(vec3(0.7, 0.8, 1.0), vec3(1.0, 0.85, 0.6), Grain(cell + 5.0));
          }
          fragColor = vec4(color, 1.0);
      }
