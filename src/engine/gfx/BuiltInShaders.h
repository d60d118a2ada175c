#pragma once
#include "engine/gfx/Shader.h"

// The shaders without which the engine can't draw: "Engine/Copy" and "Engine/Sprite". Null for any other name.
Ref<Shader> BuiltInShader(std::string_view name);
