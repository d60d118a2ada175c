# The picture of a sprite, tinted by its vertices. All sprite shaders begin as this one: each property that they add
# switches on what the functions do with it.
queue: 3000
properties: {_MainTex: white}
functions: |
  float Luminance(vec3 c) { return dot(c, vec3(0.299, 0.587, 0.114)); }

  vec4 Picture(vec2 place) {
  #ifdef HAS_EvenPixels
      vec4 c = EvenPixel(_MainTex, place);
  #else
      vec4 c = texture(_MainTex, place);
  #endif
  #ifdef HAS_PaletteTex
      vec4 chosen = texture(_PaletteTex, vec2(c.r, 0.5));
      c.rgb = mix(c.rgb, chosen.rgb, chosen.a);
  #endif
  #ifdef HAS_VertexColor
      return c * mix(vec4(1.0), v_color, _VertexColor);
  #else
      return c * v_color;
  #endif
  }

  // Light that the picture's bright parts give off, those most that are close to the emissive colour.
  vec3 Emission(vec3 c) {
  #if defined(HAS_EmissivePower) && !defined(EMISSIVE_OFF)
      float closeness = clamp(1.0 - distance(c, _EmissiveColor.rgb) * _EmissiveThresholdSensitivity, 0.0, 1.0);
      return c * pow(closeness, max(_EmissiveColorPower, 0.01)) * max(_EmissivePower, 0.0) * 0.1;
  #else
      return vec3(0.0);
  #endif
  }

  vec4 Sprite(vec2 place) {
      vec4 c = Picture(place);
  #ifdef HAS_Saturation
      c.rgb = mix(vec3(Luminance(c.rgb)), c.rgb, _Saturation);
  #endif
  #ifdef HAS_SaturationModifier
      c.rgb = max(mix(vec3(Luminance(c.rgb)), c.rgb, _SaturationModifier), 0.0);
  #endif
  #ifdef HAS_ValueMaximum
      c.rgb = clamp(c.rgb, _ValueMinimum, _ValueMaximum);
  #endif
  #if defined(HAS_Tints) || defined(TINTING_ON)
      c.rgb *= _OverrideColor.rgb;
  #elif defined(HAS_OverrideMaximum)
      c.rgb = mix(c.rgb, _OverrideColor.rgb, min(_OverrideColor.a, _OverrideMaximum));
  #elif defined(HAS_OverrideColor)
      c.rgb = mix(c.rgb, _OverrideColor.rgb, _OverrideColor.a);
  #endif
  #ifdef HAS_FlatColor
      // Only what is covered wholly loses its light and dark: one still knows who burns.
      float shape = _FlatColor.a < 1.0 ? 0.3 + 1.2 * Luminance(c.rgb) : 1.0;
      c.rgb = mix(c.rgb, _FlatColor.rgb * shape, _FlatColor.a);
  #endif
  #ifdef HAS_BlackBullet
      float light = Luminance(c.rgb);
      // Dark, but for the glowing core that tells them from the floor.
      vec3 black = light > 0.85 ? vec3(1.0, 0.8, 0.9) : vec3(light * light, 0.0, light * 0.08);
      c.rgb = mix(c.rgb, black, _BlackBullet);
  #endif
      c.rgb += Emission(c.rgb);
  #ifdef BRIGHTNESS_CLAMP_ON
      c.rgb = min(c.rgb, 1.0);
  #endif
      return c;
  }
passes:
  - fragment: |
      void main() { fragColor = Sprite(v_uv); }
