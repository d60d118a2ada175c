from: Orvik/Internal/SimpleSpriteMask
passes:
  - blend: None
    fragment: |
      void main() {
          if (texture(_MainTex, v_uv).a < 0.5) discard;
          fragColor = vec4(0.0, 0.0, 0.0, 1.0);
      }
