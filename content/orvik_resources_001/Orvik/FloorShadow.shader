# The dark outline of a picture that lies on the floor.
from: spk/BlendVertexColor
passes:
  - depthWrite: false
    fragment: |
      void main() { fragColor = vec4(0.05, 0.02, 0.08, texture(_MainTex, v_uv).a * 0.4); }
