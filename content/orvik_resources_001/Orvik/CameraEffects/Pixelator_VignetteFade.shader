# What the world's pixels pass through, and then, as they are enlarged, the screen's: dark edge, damage, fades, bars and
# gamma; the last pass is for the area of him whom the view follows. Where no lamps are drawn, a light in the middle stands
# for them; how bright it is at a distance from there is a polynomial.
from: Orvik/CameraEffects/Pixelator_Fade
keywords: [LOWLIGHT_ON, LOWLIGHT_OFF]
properties: {_LowlightColor: [1, 0, -1, 0], _GammaGamma: 1}
functions: |
  vec4 Shown(vec4 seen) { return vec4(pow(Faded(Edged(seen.rgb)), vec3(max(_GammaGamma, 0.05))), 1.0); }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec3 c = Lit();
      #ifdef LOWLIGHT_ON
          float away = length(OnScreen() - 0.5);
          c *= max(dot(_LowlightColor, vec4(1.0, away, away * away, away * away * away)), 0.0);
      #endif
          fragColor = vec4(Occluded(c, _OcclusionFallbackColor.rgb), 1.0);
      }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Shown(Seen()); }
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = Shown(SeenAroundFollowed()); }
