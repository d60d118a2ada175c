#include "render/ShaderCache.h"

#include "engine/gfx/Shader.h"

Shader* ShaderCache::Acquire(const std::string& shaderName) { return Shader::Find(shaderName); }
void ShaderCache::ClearCache() { NotBuiltYet(); }
