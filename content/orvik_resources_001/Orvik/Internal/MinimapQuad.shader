# The map, cut to the shape of a mask.
properties: {_MainTex: clear, _MaskTex: white}
passes:
  - fragment: |
      void main() {
          fragColor = texture(_MainTex, v_uv);
          fragColor.a *= texture(_MaskTex, v_uv).a;
      }
