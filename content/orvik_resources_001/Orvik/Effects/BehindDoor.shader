# What a door hides of a figure, seen dimly through it.
from: spk/BlendVertexColorUnlitTilted
queue: 2920
passes:
  - depthTest: Greater
    fragment: |
      void main() {
          vec4 c = Picture(v_uv);
          fragColor = vec4(c.rgb, step(0.5, c.a) * 0.6);
      }
