/*
 * Trails an object behind a sprite with a damped lag and destroys it once the sprite is gone.
 */
#include "engine/math/Mathf.h"
#include "render/spkBaseSprite.h"

// Swims after a sprite.
class ProjectileSpriteFollower : public Component {
public:
    Ref<spkBaseSprite> TargetSprite;
    float SmoothTime = 0.25f;

    void WhenCreated() override {
        // As a child it would be carried along rigidly by its parent, and the lag would be lost.
        transform()->SetParent(nullptr);
        transform()->SetLocalRotation({});
    }
    void EachFrameLate() override {
        if (!TargetSprite) return gameObject()->Destroy();
        Vector3 target = TargetSprite->transform()->Position();
        Vector2 position = Mathf::SmoothDamp(transform()->Position(), target, m_currentVelocity, SmoothTime,
                                             Mathf::Infinity, Time::DeltaTime());
        // Depth is damped by itself, because the two-dimensional call drops z; each keeps its own
        // velocity between frames.
        float depth = Mathf::SmoothDamp(transform()->Position().z, target.z, m_currentDepthVelocity, SmoothTime,
                                        Mathf::Infinity, Time::DeltaTime());
        transform()->SetPosition({position.x, position.y, depth});
    }

private:
    Vector2 m_currentVelocity;
    float m_currentDepthVelocity = 0;
};
CLASS(ProjectileSpriteFollower, Component, TargetSprite, SmoothTime);
