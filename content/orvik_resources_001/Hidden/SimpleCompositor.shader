properties: {_MainTex: black, _BaseTex: black, _LayerTex: clear}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() {
          vec4 layer = texture(_LayerTex, v_uv);
          fragColor = vec4(mix(texture(_BaseTex, v_uv).rgb, layer.rgb, layer.a), 1.0);
      }
