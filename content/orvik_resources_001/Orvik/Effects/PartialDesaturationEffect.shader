# Grey within a circle of the world, but for what is red, as enemies' shots are; the camera is that of the game's renderer.
properties: {_MainTex: black, _WorldCenter: [0, 0, 0, 0], _Radius: 0, _Strength: 1}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      uniform vec4 _CameraWS;
      uniform float _CameraOrthoSize;
      void main() {
          vec4 c = texture(_MainTex, v_uv);
          vec2 size = vec2(textureSize(_MainTex, 0));
          vec2 world = _CameraWS.xy + (v_uv * 2.0 - 1.0) * _CameraOrthoSize * vec2(size.x / size.y, 1.0);
          float inside = step(distance(world, _WorldCenter.xy), _Radius) * _Strength;
          inside *= 1.0 - smoothstep(0.12, 0.3, c.r - max(c.g, c.b));
          fragColor = vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), inside), c.a);
      }
