/*
 * Looks up shaders by name and keeps them for later calls.
 */
#include "render/ShaderCache.h"

#include "engine/gfx/Shader.h"

Shader* ShaderCache::Acquire(const std::string& shaderName) {
    Ref<Shader>& shader = m_shaderCache[shaderName];
    if (!shader) shader = Shader::Find(shaderName);
    return shader;
}
