# Sparks that fly past at the rim of the tunnel of hours. Gain is how bright they are, brightness how much glows between them.
properties: {_Gain: 0.1, _Brightness: 0.005}
functions: |
  float Random(vec2 place) { return fract(sin(dot(place, vec2(12.9898, 78.233))) * 43758.5453); }
passes:
  - blend: Add
    fragment: |
      void main() {
          vec2 place = (floor(v_uv * 640.0) + 0.5) / 640.0 - 0.5;
          float far = length(place) + 0.002;
          float angle = atan(place.y, place.x) / 6.2831853 + 0.5;
          vec2 cell = vec2(floor(angle * 240.0), floor(0.6 / far + _Time.y * 7.0));
          float rim = smoothstep(0.08, 0.3, far);
          float spark = step(0.94, Random(cell));
          fragColor = vec4(vec3(0.78, 0.41, 0.91) * rim * (spark * _Gain * 6.0 + _Brightness * 12.0), 1.0);
      }
