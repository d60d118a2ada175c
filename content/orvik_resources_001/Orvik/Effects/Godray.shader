# Light that falls through the air: it fades towards the floor, and motes of dust drift in it.
from: spk/BlendVertexColorUnlitTilted
properties: {_MeshBoundsCenter: [0, 0, 0, 0], _MeshBoundsExtents: [1, 1, 1, 0], _Strength: 0.3}
passes:
  - blend: Add
    fragment: |
      void main() {
          vec4 c = Sprite(v_uv);
          vec2 place = floor(v_position.xy * 16.0);
          float up = (v_position.y - _MeshBoundsCenter.y + _MeshBoundsExtents.y) / (2.0 * _MeshBoundsExtents.y);
          float steps = floor(clamp(up, 0.0, 1.0) * 7.0) / 7.0;
          float sway = 0.85 + 0.15 * sin(_Time.y * 0.7 + place.x * 0.12);
          vec2 mote = vec2(place.x, place.y + floor(_Time.y * 4.0));
          float glint = step(0.995, fract(sin(dot(mote, vec2(12.9898, 78.233))) * 43758.5453));
          fragColor = vec4(c.rgb * c.a * (_Strength * steps * sway + glint * 0.3), c.a);
      }
