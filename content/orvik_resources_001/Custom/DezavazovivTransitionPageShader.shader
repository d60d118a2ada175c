from: Custom/DezavazovivPageShader
