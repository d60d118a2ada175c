/*
 * Reports an empty stock of blanks to the room's talkers, dissolves a mesh from a point, ties an
 * object's depth to its height, and moves a fading flake. The classes share no state and do not
 * call each other. All but the dissolver do their work anew each frame; the dissolver waits for
 * DissolveMesh, which starts a routine that rewrites the vertex colours until its duration is
 * over.
 */
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

// Tells those who talk in the room that the player has no blank left, until he has one.
class NoBlankChecker : public OrvikBehaviour {
public:
    void EachFrame() override {
        const PlayerController* player = GameManager::Instance()->BestActivePlayer();
        // Sent again on every frame while the count is zero, since nothing here remembers an
        // earlier sending.
        if (player && player->Blanks() == 0) GameManager::BroadcastRoomTalkDoerFsmEvent("hasNoBlanks");
    }
};
CLASS(NoBlankChecker, OrvikBehaviour);

// Lets a mesh vanish from a point outward.
class MeshDissolver : public Component {
public:
    void DissolveMesh(Vector2 startPosition, float duration) { StartRoutine(Dissolve(startPosition, duration)); }

private:
    Routine Dissolve(Vector2 startPosition, float duration) {
        auto* renderer = GetComponent<MeshRenderer>();
        for (Material* material : renderer->OwnMaterials()) material->shader = Shader::Find("spk/CutoutVertexColor");
        // Vertex positions are relative to the object, so the start point is made relative too
        // before distances are taken.
        const Vector2 start = startPosition - Vector2(transform()->Position());
        std::vector<float> distances;
        for (const Vertex& vertex : renderer->mesh->Vertices())
            distances.push_back((Vector2(vertex.position) - start).Magnitude());
        const float farthest = distances.empty() ? 0 : *std::ranges::max_element(distances);
        std::vector<Color32> colors(distances.size());
        co_await Over(duration, [&](float part, float elapsed) {
            for (size_t i = 0; i < colors.size(); ++i) {
                const float whenGone = distances[i] * duration;
                // With a farthest distance of 4 and a duration of 2, a vertex at distance 1 has
                // whenGone 2 and way 2 * elapsed, so it is gone after 0.5 seconds. One right at
                // the start has no distance to divide by and is gone at once.
                const float way = whenGone > 0 ? elapsed * farthest / whenGone : 1;
                colors[i] = Color(1, 1, 1, std::trunc(255 * Mathf::Lerp(1, 0, way)) / 255);
            }
            renderer->mesh->SetColors(colors);
        });
    }
};
CLASS(MeshDissolver, Component);
METHODS(MeshDissolver, DissolveMesh);

// Keeps an object upright at the depth of its place.
class TiltWorldHelper : public OrvikBehaviour {
public:
    float HeightOffGround = 0;
    bool DoForceLayer = false;
    std::string ForceLayer = "Unoccluded";

    void EachFrame() override {
        const Vector3 place = transform()->Position();
        // At y 10 and a height of 1.5 the depth becomes 8.5.
        transform()->SetPositionAndRotation({place.x, place.y, place.y - HeightOffGround}, {});
        if (DoForceLayer) gameObject()->SetLayer(Layers::Find(ForceLayer));
    }
};
CLASS(TiltWorldHelper, OrvikBehaviour, HeightOffGround, DoForceLayer, ForceLayer);

// Drifts away and fades in the second half of its life.
class Flake : public OrvikBehaviour {
public:
    float lifetime = 0;
    Vector2 velocity;
    Vector2 velocityVariance;

    void WhenStarted() override {
        m_velocity = velocity + Vector2(Random::Range(-velocityVariance.x, velocityVariance.x),
                                        Random::Range(-velocityVariance.y, velocityVariance.y));
    }
    void EachFrame() override {
        m_timer += OrvikTime::DeltaTime();
        transform()->SetPosition(transform()->Position() + Vector3(m_velocity) * OrvikTime::DeltaTime());
        Color color = sprite()->color();
        // The value runs from 2 down to 0 and is capped at 1: with a lifetime of 4 the flake stays
        // opaque for 2 seconds and has an alpha of 0.5 after 3.
        color.a = std::min(1.0f, Mathf::Lerp(2, 0, m_timer / lifetime));
        sprite()->SetColor(color);
        if (m_timer > lifetime) gameObject()->Destroy();
    }

private:
    float m_timer = 0;
    Vector2 m_velocity;
};
CLASS(Flake, OrvikBehaviour, lifetime, velocity, velocityVariance);
