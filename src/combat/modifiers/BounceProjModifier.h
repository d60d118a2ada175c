#pragma once
#include "core/OrvikBehaviour.h"
#include "view/ScreenShakeSettings.h"

enum class CollisionLayer : int;

// Lets a projectile bounce.
class BounceProjModifier : public OrvikBehaviour {
public:
    int numberOfBounces = 1;
    float chanceToDieOnBounce = 0;
    float percentVelocityToLoseOnBounce = 0;
    float damageMultiplierOnBounce = 1;
    bool usesAdditionalScreenShake = false;
    ScreenShakeSettings additionalScreenShake;
    bool useLayerLimit = false;
    CollisionLayer layerLimit{};
    bool removeBulletScriptControl = true;
    bool suppressHitEffectsOnBounce = false;
    bool onlyBounceOffTiles = false;
    bool bouncesTrackEnemies = false;
    float bounceTrackRadius = 5;
    float TrackEnemyChance = 1;

    Event<void()> OnBounce;
    // The body is null for walls.
    Event<void(BounceProjModifier* bouncer, SpeculativeRigidbody* hitRigidbody)> OnBounceContext;

    // By chance, no bounce is left.
    void HandleChanceToDie();
    // Perhaps towards an enemy.
    Vector2 AdjustBounceVector(Projectile* source, Vector2 inVec, SpeculativeRigidbody* hitRigidbody);
    void Bounce(Projectile* p, Vector2 bouncePos, SpeculativeRigidbody* otherRigidbody = nullptr);
    void Bounce(Projectile* p, SpeculativeRigidbody* otherRigidbody = nullptr);
    bool FarFromPreviousBounce(Vector2 pos) const;
    // Sends a projectile off as if it had met something there. One without a modifier loses no speed.
    static void Deflect(Projectile* p, float angle);

    void OnSpawned() override;
    void OnDespawned() override;

private:
    Ref<AIActor> m_lastSmartBounceTarget;
    int m_cachedNumberOfBounces = 0;  // for the next use
    Vector2 m_lastBouncePos;
};
