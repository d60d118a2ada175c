# What lies behind the end of time: clouds in steps, and stars that flicker. It moves less than the world does.
from: spk/CutoutVertexColorTilted
properties: {_SelfLight: 1, _Follows: 0.7}
functions: |
  float Random(vec2 place) { return fract(sin(dot(place, vec2(127.1, 311.7))) * 43758.5453); }
  float Cloud(vec2 place) {
      vec2 cell = floor(place), part = fract(place);
      part = part * part * (3.0 - 2.0 * part);
      return mix(mix(Random(cell), Random(cell + vec2(1.0, 0.0)), part.x),
                 mix(Random(cell + vec2(0.0, 1.0)), Random(cell + vec2(1.0, 1.0)), part.x), part.y);
  }
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          vec2 screen = (ScreenPlace() - 0.5) * vec2(30.0, 16.875);
          vec2 pixel = floor(mix(v_world.xy, screen, _Follows) * 16.0), place = pixel / 32.0;
          vec2 drift = vec2(_Time.y * 0.03, _Time.y * 0.012);
          float cloud = Cloud(place * 0.35 + drift) * 0.55 + Cloud(place * 0.9 - drift * 2.0) * 0.3 +
                        Cloud(place * 2.2 + drift) * 0.15;
          vec3 color = vec3(0.094, 0.071, 0.122);
          if (cloud > 0.42) color = vec3(0.133, 0.094, 0.212);
          if (cloud > 0.54) color = vec3(0.180, 0.110, 0.290);
          if (cloud > 0.64) color = vec3(0.227, 0.118, 0.361);
          if (cloud > 0.74) color = vec3(0.330, 0.150, 0.460);
          float star = Random(pixel);
          if (star > 0.9975 && sin(_Time.y * 2.0 + star * 90000.0) > -0.6)
              color = star > 0.9993 ? vec3(1.0, 0.98, 0.925) : vec3(0.63, 0.60, 0.71);
          fragColor = vec4(color, 1.0);
      }
