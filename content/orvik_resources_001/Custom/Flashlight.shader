# Dark, but for a cone of light before each player and a little around his feet. Positions are those on the screen, and
# the direction of the light in degrees.
properties: {_MainTex: black, _ConeAngle: 25, _Player1ScreenPosition: [0.5, 0.5, 0, 0], _Player2ScreenPosition: [0.5, 0.5, 0, 0]}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      float light(vec4 player) {
          vec2 size = vec2(textureSize(_MainTex, 0));
          vec2 way = (v_uv - player.xy) * size / size.y;
          float distance = length(way);
          float angle = radians(player.z);
          float aside = degrees(acos(clamp(dot(way / max(distance, 0.0001), vec2(cos(angle), sin(angle))), -1.0, 1.0)));
          return aside < _ConeAngle || distance < 0.07 ? 1.0 : aside < _ConeAngle + 4.0 || distance < 0.09 ? 0.4 : 0.04;
      }
      void main() {
          float lit = max(light(_Player1ScreenPosition), light(_Player2ScreenPosition));
          fragColor = vec4(texture(_MainTex, v_uv).rgb * lit, 1.0);
      }
