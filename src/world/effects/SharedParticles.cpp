/*
 * Returns the named system if the scene has it and otherwise makes it from a template.
 */
#include "world/effects/SharedParticles.h"

#include "engine/gfx/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "run/OrvikResources.h"

ParticleSystem* SharedParticles::Find(const std::string& name, const std::string& original) {
    GameObject* object = FindObject(name);
    if (!object) {
        const GameObject* found = OrvikResources::Load("Particles/" + original);
        if (!found) return nullptr;
        object = GameObject::Instantiate(found);
        // FindObject looks for this name, so later calls get the copy instead of making another.
        object->SetName(name);
    }
    return object->GetComponent<ParticleSystem>();
}
