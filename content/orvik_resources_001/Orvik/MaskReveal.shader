# Shows a picture block by block.
from: Lantern Work/Default UI Shader
properties: {_RevealPercent: 0}
passes:
  - depthTest: Always
    fragment: |
      float Order(vec2 block) { return fract(sin(dot(block, vec2(12.9898, 78.233))) * 43758.5453); }
      void main() {
        if (Order(floor(v_uv * vec2(40.0, 17.0))) >= _RevealPercent) discard;
        fragColor = Sprite(v_uv);
      }
