from: Lantern Work/Default UI Shader
queue: 6002
