# A hole in the floor, in which something glows. What reaches out of it shows there alone.
from: Orvik/Effects/CosmicHole
queue: 2440
properties: {_Perpendicular: 0, _StencilVal: 1, _RimColor: [0.86, 0.3, 0.28, 1]}
passes:
  - depthWrite: true
    stencilAction: Replace
    stencilValue: _StencilVal
    fragment: |
      void main() {
          vec2 cell = (floor(v_uv * 96.0) + 0.5) / 96.0 - 0.5;
          float angle = atan(cell.y, cell.x);
          float inside = _UVDistCutoff * (1.0 + 0.08 * sin(angle * 7.0 + _Time.y * 2.0)) - length(cell);
          if (inside < 0.0) discard;
          vec3 glow = mix(vec3(0.33, 0.10, 0.23), vec3(0.094, 0.071, 0.122), step(0.08, inside));
          fragColor = vec4(inside < 0.02 ? _RimColor.rgb : glow, 1.0);
      }
