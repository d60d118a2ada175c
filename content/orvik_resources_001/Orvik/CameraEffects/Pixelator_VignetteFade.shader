# All in one pass: light, hidden rooms, dark edge, damage, fades, bars and gamma. Where no lamps are drawn, a light in the
# middle stands for them; how bright it is at a distance from there is a polynomial.
from: Orvik/CameraEffects/Pixelator_Fade
keywords: [LOWLIGHT_ON, LOWLIGHT_OFF]
properties: {_LowlightColor: [1, 0, -1, 0], _GammaGamma: 1}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = Lit();
      #ifdef LOWLIGHT_ON
          float away = length(v_uv - 0.5);
          c *= max(dot(_LowlightColor, vec4(1.0, away, away * away, away * away * away)), 0.0);
      #endif
          fragColor = vec4(pow(Faded(Edged(Occluded(c))), vec3(max(_GammaGamma, 0.05))), 1.0);
      }
