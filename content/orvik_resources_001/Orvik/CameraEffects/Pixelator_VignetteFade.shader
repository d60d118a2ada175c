# All in one pass, for weak devices: light, hidden rooms, dark edge, damage, fades, bars and gamma.
from: Orvik/CameraEffects/Pixelator_Fade
keywords: [LOWLIGHT_ON]
properties: {_LowlightColor: [1, 1, 1, 1], _GammaGamma: 1}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = Lit();
      #ifdef LOWLIGHT_ON
          c *= _LowlightColor.rgb;
      #endif
          fragColor = vec4(pow(Faded(Edged(Occluded(c))), vec3(_GammaGamma)), 1.0);
      }
