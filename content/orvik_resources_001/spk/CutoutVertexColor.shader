# Without half-transparent parts, so that the depth decides what hides what.
from: spk/BlendVertexColor
queue: 2450
passes:
  - blend: None
    depthWrite: true
    fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          if (fragColor.a < 0.5) discard;
          fragColor.a = 1.0;
      }
