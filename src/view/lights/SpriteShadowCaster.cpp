/*
 * Lays flat shadows of nearby sprites on the floor, stretched away from the caster's position. In
 * each frame the caster searches the colliders within its radius and adds a shadow for a new
 * sprite that qualifies, then drops those it no longer reaches, and last brings the others up to
 * date. A SpriteShadow holds a scene object with a mesh, which it rebuilds when its sprite has
 * moved or shows another frame. It has no destructor of its own that removes the object, so
 * Destroy has to be called before one is dropped.
 */
#include "actors/AIActor.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteDefinition.h"

namespace {
// The picture of one sprite, stretched over the floor away from a light.
class SpriteShadow {
public:
    SpriteShadow(spkSprite* sprite, Material* material)
        : shadowedSprite(sprite), m_object(GameObject::Create("Shadow")) {
        auto* renderer = m_object->AddComponent<MeshRenderer>();
        // A copy, because each shadow needs the texture of its own sprite; setting it on the
        // shared material would change the other shadows too.
        Ref<Material> own = material->Copy();
        own->SetMainTexture(sprite->GetComponent<MeshRenderer>()->SharedMaterial()->MainTexture());
        renderer->sharedMaterials = {own};
        renderer->mesh = m_mesh = New<Mesh>();
    }

    Ref<spkSprite> shadowedSprite;

    void Update(Vector3 light, float radius, float depth) {
        const spkSpriteAnimator* animator = shadowedSprite->GetComponent<spkSpriteAnimator>();
        const Object* clip = animator ? animator->currentClip.Get() : nullptr;
        int frame = clip ? animator->CurrentFrame() : 0;
        Vector3 position = shadowedSprite->transform()->Position();
        // The clip is compared by its address and not followed through the cached pointer.
        bool isSame = position == m_cachedPosition && clip == m_cachedClip && frame == m_cachedFrame;
        // A new mesh has no vertices, so the first call builds it even if the sprite stands at the
        // default cached position.
        if (isSame && !m_mesh->Vertices().empty()) return;
        m_cachedPosition = position;
        m_cachedClip = clip;
        m_cachedFrame = frame;
        Rebuild(light, radius, depth);
    }
    void Destroy() {
        if (m_object) m_object->Destroy();
    }

private:
    static constexpr int kRows = 5;  // from the feet to the far end

    void Rebuild(Vector2 light, float radius, float depth) {
        Vector2 left = shadowedSprite->WorldBottomLeft(), right = shadowedSprite->WorldBottomRight();
        float distance = Vector2::Distance((left + right) / 2, light);
        // Grows with the distance: a sprite 2 high at half the radius gets 2 * (0.5 * 4) = 4, at a
        // quarter of the radius 2, its own height.
        float length = shadowedSprite->GetBounds().Size().y * (distance / radius * 4);
        const std::vector<Vector2>& picture = shadowedSprite->GetCurrentSpriteDef()->uvs;
        std::vector<Vector3> positions;
        std::vector<Vector2> uvs;
        for (int row = 0; row < kRows; ++row) {
            // Runs through 0, 0.25, 0.5, 0.75 and 1.
            float share = static_cast<float>(row) / (kRows - 1);
            for (int side = 0; side < 2; ++side) {
                // Each side follows its own ray from the light, so the strip widens towards the
                // far end. Both points of a row are equally far from the light.
                Vector2 direction = ((side == 0 ? left : right) - light).Normalized();
                Vector2 point = light + direction * (distance + length * share);
                positions.emplace_back(point.x, point.y, point.y + depth);
                // Entries 0 and 1 belong to the near edge at the feet, 2 and 3 to the far end, so
                // the picture is stretched over the whole length.
                uvs.push_back(Vector2::Lerp(picture[side], picture[side + 2], share));
            }
        }
        m_mesh->SetVertices(positions);
        m_mesh->SetUVs(uvs);
        m_mesh->SetTriangles(Triangles(left.y < light.y));
    }

    // Facing the viewer, whether the strip points up or down.
    static std::vector<int> Triangles(bool isDown) {
        std::vector<int> triangles;
        // Vertices come in pairs: k and k + 1 are the left and right of one row, k + 2 and k + 3
        // those of the next. Five rows give four steps of two triangles. A strip that points down
        // is mirrored, so its corners are listed the other way round.
        for (int k = 0; k < (kRows - 1) * 2; k += 2) {
            if (isDown)
                triangles.insert(triangles.end(), {k, k + 1, k + 3, k + 2, k, k + 3});
            else
                triangles.insert(triangles.end(), {k, k + 3, k + 1, k + 2, k + 3, k});
        }
        return triangles;
    }

    Ref<GameObject> m_object;
    Ref<Mesh> m_mesh;
    Vector3 m_cachedPosition;
    const Object* m_cachedClip = nullptr;
    int m_cachedFrame = 0;
};
}  // namespace

// A light that throws the shadows of the player and of enemies over the floor, the longer the farther away they are.
class SpriteShadowCaster : public Component {
public:
    float radius = 10;
    float shadowDepth = -0.05f;  // of the shadows, behind the floor they lie on
    Ref<Material> material;

    void WhenStarted() override { m_camera = FindObject("Main Camera")->GetComponent<Camera>(); }

    void EachFrame() override {
        for (Collider* collider : Colliders::InSphere(transform()->Position(), radius)) {
            auto* sprite = collider->GetComponent<spkSprite>();
            // One shadow for each sprite, even when it is found again in the next frame or through
            // a second collider.
            auto isKnown = [&](const SpriteShadow& shadow) { return shadow.shadowedSprite == sprite; };
            if (sprite && CastsShadow(collider) && std::ranges::none_of(m_shadows, isKnown))
                m_shadows.emplace_back(sprite, material);
        }
        // Comes before the updates, because Update follows shadowedSprite without a check, and
        // Reaches sorts out the null ones.
        std::erase_if(m_shadows, [this](SpriteShadow& shadow) {
            if (Reaches(shadow.shadowedSprite)) return false;
            shadow.Destroy();
            return true;
        });
        for (SpriteShadow& shadow : m_shadows) shadow.Update(transform()->Position(), radius, shadowDepth);
    }

    void WhenDestroyed() override {
        // The shadow objects were not made children of this one, so they have to be removed one by
        // one.
        for (SpriteShadow& shadow : m_shadows) shadow.Destroy();
    }

private:
    bool CastsShadow(const Collider* collider) const {
        const auto* renderer = collider->GetComponent<MeshRenderer>();
        // A missing renderer is no obstacle, only one that is switched off.
        return (collider->Name() == "PlayerSprite" || collider->GetComponent<AIActor>()) &&
               (!renderer || renderer->IsEnabled()) && m_camera->Sees(collider->GetBounds());
    }
    bool Reaches(const spkSprite* sprite) const {
        if (!sprite || !sprite->IsEnabled()) return false;
        const auto* collider = sprite->GetComponent<Collider>();
        // Without a collider there are no bounds to show the camera, so the distance alone
        // decides.
        return Vector3::Distance(sprite->gameObject()->transform()->Position(), transform()->Position()) <= radius &&
               (!collider || m_camera->Sees(collider->GetBounds()));
    }

    std::vector<SpriteShadow> m_shadows;
    Ref<Camera> m_camera;
};
CLASS(SpriteShadowCaster, Component, radius, shadowDepth, material);
