#pragma once
#include "engine/Core.h"

class Shader;

// Finds each shader once, as long as it lives.
struct ShaderCache {
    // Null when there is none of that name; the next call looks again.
    static Shader* Acquire(const std::string& shaderName);
    static void ClearCache() { m_shaderCache.clear(); }

private:
    static inline std::map<std::string, Ref<Shader>> m_shaderCache;
};
