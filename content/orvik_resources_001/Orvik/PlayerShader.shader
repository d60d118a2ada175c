# Leaves its stencil value where it is drawn, so that what hides a falling player can tell where it is.
from: Orvik/PlayerShaderNoStencil
properties: {_StencilVal: 146}
passes:
  - depthWrite: true
    stencilAction: Replace
    stencilValue: _StencilVal
    fragment: |
      void main() { fragColor = Player(); }
