# A hole in the world, round and of whole pixels, through which one sees stars drift by. _UVDistCutoff is its size: 0.5
# fills the mesh.
from: spk/BlendVertexColor
queue: 2465
tags: [UnlitTilted]
properties: {_Perpendicular: 1, _UVDistCutoff: 0.2, _RimColor: [0.78, 0.41, 0.91, 1], _DeepColor: [0.09, 0.07, 0.12, 1]}
passes:
  - depthWrite: true
    fragment: |
      void main() {
          vec2 cell = (floor(v_uv * 64.0) + 0.5) / 64.0 - 0.5;
          float angle = atan(cell.y, cell.x);
          float edge = _UVDistCutoff * (1.0 + 0.05 * sin(angle * 5.0 + _Time.y * 3.0));
          float inside = edge - length(cell);
          if (inside < 0.0) discard;
          vec3 stars = texture(_MainTex, cell * 1.0 + vec2(_Time.y * 0.05, _Time.y * 0.02)).rgb;
          vec3 color = mix(stars, _DeepColor.rgb, step(length(cell), edge * 0.35) * 0.5);
          fragColor = vec4(mix(color, _RimColor.rgb, step(inside, 0.03)), 1.0);
      }
