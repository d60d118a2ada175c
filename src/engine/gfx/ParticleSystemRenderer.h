#pragma once
#include "engine/gfx/Renderer.h"

class ParticleSystem;
struct Particle;

// Draws the particles of the system on its object, each as a square that faces the cameras of the world.
class ParticleSystemRenderer : public Renderer {
public:
    // The frames of the texture, from the upper left one. Each particle has one of them, or shows them one by one.
    int columns = 1;
    int rows = 1;
    bool playsFrames = false;
    // Draws particles along their flight, longer by this part of a second's way.
    float stretch = 0;

    void WhenCreated() override;

protected:
    const Mesh* MeshToDraw() override;
    bool IsMeshInWorld() const override { return true; }

private:
    void BuildMesh();
    Color32 ColorOf(const Particle& particle) const;
    void PlaceSquare(const Particle& particle, Vector3* corners) const;
    void PlaceFrame(const Particle& particle, Vector2* uvs) const;

    Ref<ParticleSystem> m_system;
    Ref<Mesh> m_mesh;
    int m_changeCount = 0;  // of the system when the mesh was built
    Matrix4 m_place;        // of the system then
    float m_scale = 1;
};
