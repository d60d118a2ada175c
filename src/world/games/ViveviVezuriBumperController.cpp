/*
 * Turns back bullets that hit a bumper and plays its animations. The collision handler notes what
 * kind of bullet struck last and starts an animation, and the handler for completed animations
 * then either returns to idle or destroys the bumper. A diagonal bumper also gives its rigidbody a
 * function that replaces the surface normal used for reflection.
 */
#include "combat/shots/Projectile.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/effects/VFXPool.h"

ENUM(ViveviVezuriBumperControllerDiagonalDirection, None = 0, NorthEast = 1, SouthEast = 2, SouthWest = 3,
     NorthWest = 4);

// Bullets bounce off it. A diagonal one sends those that hit its slant off at right angles.
class ViveviVezuriBumperController : public DungeonPlaceableBehaviour {
public:
    using DiagonalDirection = ViveviVezuriBumperControllerDiagonalDirection;

    Ref<spkBaseSprite> mySprite;
    bool StopsGameProjectileBounces = false;
    bool DestroyBumperOnGameCollision = false;
    DiagonalDirection diagonalDirection = DiagonalDirection::None;
    VFXPool BumperPopVFX;
    std::string hitAnimation;
    std::string breakAnimation;
    std::string idleAnimation;

    void WhenStarted() override {
        mySprite->spriteAnimator()->AnimationCompleted.Add<&ViveviVezuriBumperController::HandleCompleted>(this);
        specRigidbody()->OnRigidbodyCollision.Add<&ViveviVezuriBumperController::HandleRigidbodyCollision>(this);
        if (diagonalDirection != DiagonalDirection::None)
            specRigidbody()->ReflectProjectilesNormalGenerator = [self = Ref(this)](Vector2, Vector2 normal) {
                // The function holds a Ref, so if the bumper is gone the bullet gets the plain
                // normal.
                return self ? self->Reflect(normal) : normal;
            };
    }

private:
    // Only the two sides that the slant faces.
    Vector2 Reflect(Vector2 normal) const {
        // Whatever is not east counts as west, and likewise for north, so None would act as
        // SouthWest. WhenStarted therefore installs this for diagonal bumpers only.
        const bool isEast =
            diagonalDirection == DiagonalDirection::NorthEast || diagonalDirection == DiagonalDirection::SouthEast;
        const bool isNorth =
            diagonalDirection == DiagonalDirection::NorthEast || diagonalDirection == DiagonalDirection::NorthWest;
        const Vector2 slant(isEast ? 1 : -1, isNorth ? 1 : -1);
        // For NorthEast the slant is (1, 1). A hit on the top has normal (0, 1), which gives 1 >
        // 0.5 and becomes about (0.71, 0.71), so a bullet falling along (0, -1) leaves along (1,
        // 0). A hit on the west side has normal (-1, 0), fails both tests and bounces straight
        // back.
        return normal.x * slant.x > 0.5f || normal.y * slant.y > 0.5f ? slant.Normalized() : normal;
    }

    void HandleRigidbodyCollision(CollisionData* collision) {
        Projectile* bullet = collision->OtherRigidbody ? collision->OtherRigidbody->projectile() : nullptr;
        if (!bullet) return;
        // Set anew by each bullet, so a later one of another kind calls off a break that has not
        // finished.
        m_canDestroy = bullet->Name().starts_with("ViveviVezuri");
        mySprite->spriteAnimator()->Play(m_canDestroy && DestroyBumperOnGameCollision ? breakAnimation : hitAnimation);
        if (StopsGameProjectileBounces) bullet->DieInAir();
    }

    void HandleCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
        if (DestroyBumperOnGameCollision && m_canDestroy && clip->name == breakAnimation) {
            const Vector3 place = transform()->Position();
            BumperPopVFX.SpawnAtPosition(place.x, place.y, 1, 0);
            gameObject()->Destroy();
        } else if (clip->name == hitAnimation) {
            animator->Play(idleAnimation);
        }
    }

    bool m_canDestroy = false;  // the last bullet was one of the game
};
CLASS(ViveviVezuriBumperController, DungeonPlaceableBehaviour, mySprite, StopsGameProjectileBounces,
      DestroyBumperOnGameCollision, diagonalDirection, BumperPopVFX, hitAnimation, breakAnimation, idleAnimation);
