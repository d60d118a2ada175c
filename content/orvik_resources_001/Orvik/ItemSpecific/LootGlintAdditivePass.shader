# A glint that runs over a sprite that is drawn already, once in a while.
from: spk/BlendVertexColorUnlitTilted
queue: 2455
passes:
  - blend: Add
    fragment: |
      void main() {
          float band = fract((v_world.x + v_world.y) * 0.25 - _Time.y * 0.5);
          fragColor = vec4(vec3(1.0, 0.9, 0.6) * smoothstep(0.92, 1.0, band) * step(0.5, Picture(v_uv).a), 0.0);
      }
