/*
 * Turns a thrown knife into an enemy at the place where it hits a tile. EachFrame keeps hold of
 * the thrower, OnTileCollision spawns the enemy in the thrower's room, and Stick turns it away
 * from the wall and narrows its collider. IsKnife tells such enemies from others by the name of
 * their object, so that name must go on containing the word.
 */
#include "bosses/dragon/VivOdiKnifeController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "guikit/qvStringExtensions.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"

CLASS(VivOdiKnifeController, OrvikBehaviour, ReticleQuad);

bool VivOdiKnifeController::IsKnife(const AIActor* enemy) {
    return enemy && Contains(enemy->gameObject()->Name(), "knife", true);
}

// A thrown knife, which comes alive where it sticks in a wall.
class VivodiKnifeProjectileController : public OrvikBehaviour {
public:
    std::string knifeGuid;

    void WhenStarted() override {
        specRigidbody()->OnTileCollision.Add<&VivodiKnifeProjectileController::OnTileCollision>(this);
    }

    // The projectile forgets who threw it as soon as it ends.
    void EachFrame() override {
        if (projectile() && projectile()->Owner()) m_thrower = As<AIActor>(projectile()->Owner());
    }

private:
    void OnTileCollision(CollisionData* collision) {
        AIActor* knife = m_thrower ? EnemyDatabase::GetOrLoadByGuid(knifeGuid) : nullptr;
        if (!knife) return;
        // The normal points out of the wall, so a negative x means that the wall is on the right.
        const bool isWallOnTheRight = collision->Normal.x < 0;
        Vector2 place = collision->Contact;
        // The place is moved left by the knife's width so that it ends at the wall instead of
        // beginning there. Widths are in pixels, 16 to a unit: 24 pixels move it by 1.5 units.
        if (isWallOnTheRight)
            place.x -= knife->GetComponent<SpeculativeRigidbody>()->PrimaryPixelCollider()->ManualWidth / 16.0f;
        AIActor* stuck = AIActor::Spawn(knife, ToIntVector2(place, VectorConversions::Round) + IntVector2::Down(),
                                        m_thrower->parentRoom, false, AIActor::AwakenAnimationType::Default, true);
        if (stuck) Stick(*stuck, isWallOnTheRight);
    }

    // It looks into the room, and half of it is in the wall.
    static void Stick(AIActor& knife, bool isWallOnTheRight) {
        if (AIAnimator* animator = knife.aiAnimator()) {
            animator->LockFacingDirection = true;
            animator->SetFacingDirection(isWallOnTheRight ? 180 : 0);
            animator->EachFrame();
        }
        SpeculativeRigidbody* body = knife.specRigidbody();
        if (!body) return;
        PixelCollider& collider = *body->PrimaryPixelCollider();
        // The half is rounded down, so a width of 15 loses 7 and keeps 8. On a right wall the
        // offset grows by the same 7, which keeps the edge at the wall where it was.
        const int half = collider.ManualWidth / 2;
        collider.ManualWidth -= half;
        if (isWallOnTheRight) collider.ManualOffsetX += half;
        body->ForceRegenerate(false, false);
    }

    Ref<AIActor> m_thrower;
};
CLASS(VivodiKnifeProjectileController, OrvikBehaviour, knifeGuid);
