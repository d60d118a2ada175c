# A sprite on a card of the HUD, which fades with the card.
from: spk/CutoutVertexColorTilted
passes:
  - depthWrite: true
    fragment: |
      void main() {
          fragColor = Sprite(v_uv);
          if (fragColor.a < 0.5 * v_color.a) discard;
          fragColor.a = v_color.a;
      }
