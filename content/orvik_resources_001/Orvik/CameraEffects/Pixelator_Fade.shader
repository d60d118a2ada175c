# The dark edge, the red one of damage, fades to grey and to a colour, and bars: they leave a share of the picture free
# to both sides of its middle.
from: Orvik/CameraEffects/Pixelator_Vignette
properties:
  _DamagedTex: clear
  _DamagedPower: 0
  _DamagedPowerRight: 0
  _Saturation: 1
  _SaturationColor: [1, 1, 1, 1]
  _KeptRed: 0
  _Fade: 1
  _FadeColor: [0, 0, 0, 1]
  _Darkness: 0
  _LetterboxFrac: 0.5
  _WindowboxFrac: 0.5
functions: |
  vec3 Faded(vec3 c) {
      vec4 damage = texture(_DamagedTex, v_uv);
      c = mix(c, damage.rgb, damage.a * mix(_DamagedPower, _DamagedPowerRight, smoothstep(0.4, 0.6, v_uv.x)));
      // Grey pictures are darker too, by more than their lighter gamma makes up for.
      float grey = dot(c, vec3(0.299, 0.587, 0.114));
      float kept = _KeptRed * smoothstep(0.12, 0.3, c.r - max(c.g, c.b));
      c = mix(grey * grey * 0.8 * _SaturationColor.rgb, c, max(_Saturation, kept));
      c = max(mix(_FadeColor.rgb, c, _Fade), 0.0) * (1.0 - _Darkness);
      vec2 fromMiddle = abs(v_uv - 0.5);
      return fromMiddle.y > _LetterboxFrac || fromMiddle.x > _WindowboxFrac ? vec3(0.0) : c;
  }
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = vec4(Faded(Edged(texture(_MainTex, v_uv).rgb)), 1.0); }
