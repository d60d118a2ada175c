# The map, cut out by a mask: its red says how much of the map shows, its green how dark the ground behind it is.
properties: {_MainTex: clear, _MaskTex: white, _Fade: 1}
passes:
  - blend: Premultiplied
    fragment: |
      void main() {
          vec4 mask = texture(_MaskTex, v_uv);
          vec4 map = texture(_MainTex, v_uv) * mask.r;
          fragColor = (map + vec4(vec3(0.0), mask.g * (1.0 - map.a))) * _Fade;
      }
