/*
 * Turns the particles of a system into one mesh of squares in world coordinates. MeshToDraw
 * rebuilds it when the system's change count or place differs from that of the last build.
 * BuildMesh then fills the shared lists through PlaceSquare, PlaceFrame and ColorOf, four corners
 * for each particle, and hands them to the mesh.
 */
#include "engine/gfx/ParticleSystemRenderer.h"

#include "engine/gfx/Mesh.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Transform.h"

CLASS(ParticleSystemRenderer, Renderer, columns, rows, playsFrames, stretch);

namespace {
// Shared by all, since one mesh is built at a time.
std::vector<Vector3> s_vertices;
std::vector<Vector2> s_uvs;
std::vector<Color32> s_colors;
std::vector<int> s_triangles;
}  // namespace

void ParticleSystemRenderer::WhenCreated() {
    m_system = gameObject()->GetComponent<ParticleSystem>();
    m_mesh = New<Mesh>();
}

const Mesh* ParticleSystemRenderer::MeshToDraw() {
    if (!m_system || m_system->ParticleCount() == 0) return nullptr;
    const Matrix4& place = m_system->transform()->LocalToWorld();
    // The place counts as well: the corners are in the world, so local particles move with the
    // object. BuildMesh reads m_place and m_scale, so both are set before it runs.
    if (m_changeCount != m_system->m_changeCount || !(m_place == place)) {
        m_changeCount = m_system->m_changeCount;
        m_place = place;
        m_scale = m_system->transform()->WorldScale().x;
        BuildMesh();
    }
    return m_mesh;
}

void ParticleSystemRenderer::BuildMesh() {
    const std::vector<Particle>& particles = m_system->m_particles;
    s_vertices.resize(particles.size() * 4);
    s_uvs.resize(particles.size() * 4);
    s_colors.resize(particles.size() * 4);
    for (size_t i = 0; i < particles.size(); ++i) {
        PlaceSquare(particles[i], &s_vertices[i * 4]);
        PlaceFrame(particles[i], &s_uvs[i * 4]);
        std::fill_n(&s_colors[i * 4], 4, ColorOf(particles[i]));
    }
    // The pattern is the same for every mesh, so the list only grows and a mesh takes the part it
    // needs. With 10 squares listed and 12 particles, squares 10 and 11 are added, the first as
    // 40, 41, 42, 42, 41, 43.
    for (int i = static_cast<int>(s_triangles.size()) / 6; i < m_system->ParticleCount(); ++i)
        for (int corner : {0, 1, 2, 2, 1, 3}) s_triangles.push_back(i * 4 + corner);

    m_mesh->SetVertices(s_vertices);
    m_mesh->SetUVs(s_uvs);
    m_mesh->SetColors(s_colors);
    m_mesh->SetTriangles(std::span(s_triangles).first(particles.size() * 6));
}

Color32 ParticleSystemRenderer::ColorOf(const Particle& particle) const {
    const Gradient& gradient = m_system->colorOverLifetime;
    if (gradient.keys.empty()) return particle.startColor;
    return Color(particle.startColor) * gradient.Evaluate(particle.Age());
}

void ParticleSystemRenderer::PlaceSquare(const Particle& particle, Vector3* corners) const {
    bool isLocal = m_system->space == ParticleSpace::Local;
    Vector3 center = isLocal ? m_place.MultiplyPoint(particle.position) : particle.position;
    float size = particle.startSize * m_scale;
    if (!m_system->sizeOverLifetime.keys.empty()) size *= m_system->sizeOverLifetime.Evaluate(particle.Age());

    Vector2 along(1, 0);
    float length = size;
    // Stretching takes the direction from the flight and leaves the rotation aside. Size 1, speed
    // 4 and stretch 0.5 give a length of 3. At speed 0 the square stays along x, which avoids a
    // division by zero.
    if (stretch > 0) {
        Vector2 velocity = isLocal ? m_place.MultiplyVector(particle.velocity) : particle.velocity;
        float speed = velocity.Magnitude();
        if (speed > 0) along = velocity / speed;
        length += speed * stretch;
    } else if (particle.rotation != 0) {
        float angle = particle.rotation * Mathf::Deg2Rad;
        along = {Mathf::Cos(angle), Mathf::Sin(angle)};
    }
    Vector3 up = Vector2(-along.y, along.x) * (size / 2);
    Vector3 side = along * (length / 2);
    // Lower left, lower right, upper left, upper right, before any turn. PlaceFrame and the
    // triangles rely on this order.
    corners[0] = center - side - up;
    corners[1] = center + side - up;
    corners[2] = center - side + up;
    corners[3] = center + side + up;
}

void ParticleSystemRenderer::PlaceFrame(const Particle& particle, Vector2* uvs) const {
    int across = std::max(columns, 1), down = std::max(rows, 1), count = across * down;
    // An age of 1 would give count itself, hence the limit. With 4 columns, 2 rows and an age of
    // 0.6, the frame is 4: the first of the lower row, with its bottom at 0.
    int frame = playsFrames ? std::min(static_cast<int>(particle.Age() * static_cast<float>(count)), count - 1)
                            : static_cast<int>(particle.randomSeed % static_cast<uint32_t>(count));
    float width = 1.0f / static_cast<float>(across), height = 1.0f / static_cast<float>(down);
    float left = static_cast<float>(frame % across) * width;
    float bottom = 1 - static_cast<float>(frame / across + 1) * height;
    uvs[0] = {left, bottom};
    uvs[1] = {left + width, bottom};
    uvs[2] = {left, bottom + height};
    uvs[3] = {left + width, bottom + height};
}
