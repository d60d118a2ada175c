#pragma once
#include <string>

class Shader;

// Finds each shader once. Null when there is none of that name.
struct ShaderCache {
    static Shader* Acquire(const std::string& shaderName);
    static void ClearCache();
};
