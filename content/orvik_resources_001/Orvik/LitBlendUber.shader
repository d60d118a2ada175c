# The same for those that fade away.
from: Orvik/LitCutoutUber
queue: 3000
passes:
  - fragment: |
      void main() { fragColor = Sprite(v_uv); }
