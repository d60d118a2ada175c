from: Lantern Work/Clipped UI Shader ZWriteOff
passes:
  - depthWrite: true
    fragment: |
      void main() {
          fragColor = Clipped();
          if (fragColor.a < 0.004) discard;
      }
