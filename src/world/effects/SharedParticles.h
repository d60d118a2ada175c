#pragma once
#include <string>

class ParticleSystem;

// Systems that everybody on the floor emits into. Each is made when it is first asked for, and known by its name.
namespace SharedParticles {
// Null without its template.
ParticleSystem* Find(const std::string& name, const std::string& original);
}  // namespace SharedParticles
