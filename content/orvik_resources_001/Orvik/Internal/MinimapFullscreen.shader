# Lays a part of the map's picture over a part of the screen; both are a lower left corner and a size.
properties: {_MainTex: black, _BGTex: clear, _BGTexUV: [0, 0, 1, 1], _CameraRect: [0, 0, 1, 1]}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec2 place = (v_uv - _CameraRect.xy) / max(_CameraRect.zw, 0.0001);
          vec4 map = texture(_BGTex, _BGTexUV.xy + place * _BGTexUV.zw);
          float isInside = float(place == clamp(place, 0.0, 1.0));
          fragColor = vec4(mix(texture(_MainTex, v_uv).rgb, map.rgb, map.a * isInside), 1.0);
      }
