# The map, cut out by a mask: its red says how much of the map shows, its green how dark the ground behind it is. What lies
# nearer to a room or a way than _Border, a part of the width, is dark as well, so that no carpet looks like a room.
properties: {_MainTex: clear, _MaskTex: white, _Fade: 1, _Border: 0}
passes:
  - blend: Premultiplied
    fragment: |
      float Near() {
          float found = 0.0;
          for (int i = 0; i < 16; ++i) {
              float angle = 0.3927 * float(i);
              vec2 way = vec2(cos(angle), 1.78 * sin(angle)) * _Border;
              found = max(found, max(texture(_MainTex, v_uv + way).a, texture(_MainTex, v_uv + way * 0.5).a));
          }
          return found;
      }
      void main() {
          vec4 mask = texture(_MaskTex, v_uv);
          vec4 map = texture(_MainTex, v_uv) * mask.r;
          float ground = max(mask.g, 0.75 * mask.r * Near());
          fragColor = (map + vec4(vec3(0.0), ground * (1.0 - map.a))) * _Fade;
      }
