# A second layer of gold over a sprite that is drawn already.
from: spk/BlendVertexColorUnlitTilted
queue: 2455
passes:
  - fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          float band = pow(0.5 + 0.5 * sin((v_world.x + v_world.y) * 4.0 - _Time.y * 5.0), 12.0);
          vec3 gold = mix(vec3(0.35, 0.2, 0.02), vec3(1.0, 0.85, 0.35), Luminance(c.rgb)) + band * 0.5;
          fragColor = vec4(gold, step(0.5, c.a) * 0.85);
      }
