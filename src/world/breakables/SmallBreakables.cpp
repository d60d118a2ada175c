#include <ranges>

#include "actors/HealthHaver.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/breakables/BreakFrame.h"
#include "world/debris/DebrisObject.h"

// Small components around things that break, which content puts on its templates.

// Debris takes its body for a wall or for a pit.
class DebrisRigidbodyInterface : public OrvikBehaviour {
public:
    bool IsWall = false;
    bool IsPit = false;

    void WhenStarted() override {
        SpeculativeRigidbody* body = specRigidbody();
        if (IsWall) DebrisObject::SRB_Walls.emplace_back(body);
        if (!IsPit) return;
        body->PrimaryPixelCollider()->IsTrigger = true;
        DebrisObject::SRB_Pits.emplace_back(body);
    }
};
CLASS(DebrisRigidbodyInterface, OrvikBehaviour, IsWall, IsPit);

// Breaks at the first touch, and nothing bumps into it any more.
class BreakableObject : public OrvikBehaviour {
public:
    std::string breakAnimName;  // by default the animator's own

    void WhenStarted() override { specRigidbody()->OnRigidbodyCollision.Add<&BreakableObject::HandleCollision>(this); }

private:
    void HandleCollision(CollisionData*) {
        specRigidbody()->OnRigidbodyCollision.Remove<&BreakableObject::HandleCollision>(this);
        if (breakAnimName.empty())
            spriteAnimator()->Play();
        else
            spriteAnimator()->Play(breakAnimName);
        GameObject::Destroy(specRigidbody());
    }
};
CLASS(BreakableObject, OrvikBehaviour, breakAnimName);

// Shows how much health is left.
class BreakableSprite : public OrvikBehaviour {
public:
    bool animations = true;  // the frames name clips, not sprites
    std::vector<BreakFrame> breakFrames;

    void WhenStarted() override {
        if (healthHaver()) healthHaver()->OnDamaged.Add<&BreakableSprite::HandleDamaged>(this);
    }

private:
    void HandleDamaged(float resultValue, float maxValue, CoreDamageTypes, DamageCategory, Vector2) {
        for (const BreakFrame& frame : breakFrames | std::views::reverse) {
            if (resultValue / maxValue > frame.healthPercentage / 100) continue;
            if (animations)
                spriteAnimator()->Play(frame.sprite);
            else
                sprite()->SetSprite(frame.sprite);
            return;
        }
    }
};
CLASS(BreakableSprite, OrvikBehaviour, animations, breakFrames);
