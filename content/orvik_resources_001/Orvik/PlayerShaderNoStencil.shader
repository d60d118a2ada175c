# Special flags: a ghost is pale and half transparent, a sneaking player dark and half transparent, a hollow one grey,
# and whoever has just been hit pale and half transparent, again and again.
from: Orvik/LitCutoutUber
queue: 2900
properties: {_FlatColor: [0, 0, 0, 0], _SpecialFlags: [0, 0, 0, 0], _PlayerGhostAdjustFactor: 3}
functions: |
  vec4 Player() {
      vec4 c = Sprite(v_uv);
      if (c.a < 0.1) discard;
      float light = Luminance(c.rgb);
      float shape = Luminance(texture(_MainTex, v_uv).rgb);  // which shows through the ghost's colour
      vec3 ghost = vec3(0.45, 0.65, 1.0) * (0.3 + shape * _PlayerGhostAdjustFactor * 0.3);
      c.rgb = mix(c.rgb, mix(ghost, _FlatColor.rgb, _FlatColor.a * 0.5), _SpecialFlags.x);
      c.rgb = mix(c.rgb, c.rgb * vec3(0.3, 0.35, 0.5), _SpecialFlags.y);
      c.rgb = mix(c.rgb, vec3(light) * vec3(0.75, 0.85, 0.75), _SpecialFlags.z);
      c.rgb = mix(c.rgb, vec3(0.9, 0.95, 1.0), 0.6 * _SpecialFlags.w);
      c.a *= 1.0 - 0.3 * _SpecialFlags.w;
      c.a *= 1.0 - 0.4 * max(_SpecialFlags.x, _SpecialFlags.y);
      return c;
  }
passes:
  - depthWrite: true
    fragment: |
      void main() { fragColor = Player(); }
