# The same for lights with a cookie or a cone. Angles are degrees, counter-clockwise from the right.
from: Orvik/Internal/GBuffer_LightRenderer_Fast
properties: {_LightCookie: white, _LightCookieAngle: 0, _LightAngle: 360, _LightOrient: 0}
passes:
  - blend: Add
    depthTest: Always
    fragment: |
      void main() {
          vec2 way = Way();
          float turn = radians(_LightCookieAngle);
          vec2 turned = mat2(cos(turn), -sin(turn), sin(turn), cos(turn)) * way;
          vec4 cookie = texture(_LightCookie, turned / max(_LightRadius, 0.001) * 0.5 + 0.5);
          float aside = abs(mod(degrees(atan(way.y, way.x)) - _LightOrient + 540.0, 360.0) - 180.0);
          float cone = 1.0 - smoothstep(_LightAngle * 0.5 - 5.0, _LightAngle * 0.5 + 5.0, aside);
          fragColor = PointLight() * vec4(cookie.rgb * cookie.a * (_LightAngle < 360.0 ? cone : 1.0), 1.0);
      }
  - blend: Add
    depthTest: Always
    fragment: |
      uniform vec4 _AmbientLight;
      void main() { fragColor = vec4(_AmbientLight.rgb, 1.0); }
