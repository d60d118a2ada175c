# White wherever a sprite is.
from: spk/BlendVertexColorUnlitTilted
passes:
  - blend: None
    fragment: |
      void main() {
          if (texture(_MainTex, v_uv).a < 0.5) discard;
          fragColor = vec4(1.0);
      }
