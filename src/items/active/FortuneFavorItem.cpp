/*
 * DoEffect starts a routine that runs until the duration is over or the user is gone. Each frame
 * it catches bullets that have come near, forgets those that are destroyed or far away, and turns
 * the rest a little. The list of caught bullets lives in the routine, so nothing of it is left for
 * the next use.
 */
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

namespace {
// Bends enemy bullets around its user.
class FortuneFavorItem : public PlayerItem {
public:
    float pushRadius = 4;     // bullets are caught within it,
    float secondRadius = 6;   // turn back to their old heading beyond this one,
    float finalRadius = 8;    // and are let go beyond this one
    float pushStrength = 10;  // degrees a second
    float duration = 5;
    Ref<GameObject> sparkOctantVFX;

protected:
    void DoEffect(PlayerController* user) override {
        StartRoutine(HandleShield(user));
        Audio::Post("Play_OBJ_fortune_shield_01", gameObject());
    }

private:
    struct CaughtBullet {
        Ref<Projectile> projectile;
        Vector2 heading;  // when it was caught
    };

    Routine HandleShield(Ref<PlayerController> user) {
        SetIsCurrentlyActive(true);
        m_activeElapsed = 0;
        m_activeDuration = duration;
        std::vector<CaughtBullet> caught;
        std::array<Ref<GameObject>, 8> sparks;
        while (user && m_activeElapsed < m_activeDuration) {
            Catch(*user, caught, sparks);
            // This has to come before Steer, which uses the projectile unchecked. A bullet let go
            // here can be caught again, and then with the heading it has by that time.
            std::erase_if(caught, [&](const CaughtBullet& bullet) {
                return !bullet.projectile || DistanceTo(*user, *bullet.projectile) > finalRadius;
            });
            for (const CaughtBullet& bullet : caught) Steer(*user, bullet);
            co_await NextFrame();
        }
        SetIsCurrentlyActive(false);
    }
    static Vector2 CenterOf(const Projectile& projectile) {
        const spkBaseSprite* picture = projectile.sprite();
        return picture ? picture->WorldCenter() : Vector2(projectile.transform()->Position());
    }
    static float DistanceTo(const PlayerController& user, const Projectile& projectile) {
        return Vector2::Distance(CenterOf(projectile), user.CenterPosition());
    }
    void Catch(PlayerController& user, std::vector<CaughtBullet>& caught,
               std::array<Ref<GameObject>, 8>& sparks) const {
        for (Projectile* projectile : StaticReferenceManager::AllProjectiles()) {
            if (!projectile || Is<PlayerController>(projectile->Owner())) continue;
            if (DistanceTo(user, *projectile) > pushRadius) continue;
            // Caught once only, or the heading would be overwritten by one that Steer has already
            // bent.
            if (std::ranges::find(caught, projectile, [](const auto& bullet) { return bullet.projectile.Get(); }) !=
                caught.end())
                continue;
            // From here on Steer sets the direction, and a script must not set it as well.
            projectile->RemoveBulletScriptControl();
            caught.push_back({projectile, projectile->Direction});
            int octant = OrvikMathCollege::VectorToOctant(CenterOf(*projectile) - user.CenterPosition());
            // One spark at a time for each octant. The bullet is already caught, so only the
            // picture is skipped.
            if (!sparkOctantVFX || (sparks[octant] && SpawnManager::IsSpawned(sparks[octant]))) continue;
            sparks[octant] = user.PlayEffectOnActor(sparkOctantVFX, {});
            // Octant 0 gives -45 degrees, octant 2 gives -135.
            sparks[octant]->transform()->SetEulerAngles({0, 0, -45.0f * static_cast<float>(octant) - 45});
        }
    }
    void Steer(const PlayerController& user, const CaughtBullet& bullet) const {
        Projectile& projectile = *bullet.projectile;
        Vector2 outward = CenterOf(projectile) - user.CenterPosition();
        float distance = outward.Magnitude();
        float turn = pushStrength * OrvikTime::DeltaTime();
        Vector2 goal = bullet.heading;
        if (distance > secondRadius) {
            turn *= 0.5f;
        } else {
            // Halfway between outward and the old heading: a bullet right above the user that flew
            // to the right, (0, 1) and (1, 0), is turned towards (1, 1).
            goal = outward.Normalized() + bullet.heading.Normalized();
            // Compares squares: with a radius of 4 the limit is 12, so bullets nearer than about
            // 3.46 turn at 30 degrees a second instead of 10.
            if (distance * distance < 0.75f * pushRadius * pushRadius) turn *= 3;
        }
        // The shortest way round, with its sign. The clamp keeps the turn from overshooting: with
        // 0.2 degrees missing and 0.5 allowed, it turns by 0.2.
        float missing = Mathf::DeltaAngle(ToAngle(projectile.Direction), ToAngle(goal));
        projectile.Direction = Rotate(projectile.Direction, std::clamp(missing, -turn, turn)).Normalized();
    }
};
CLASS(FortuneFavorItem, PlayerItem, pushRadius, secondRadius, finalRadius, pushStrength, duration, sparkOctantVFX);
}  // namespace
