#pragma once
#include "actors/AppliedEffectBase.h"

class ExplosionData;
class GunTrigger;
class HealthHaver;

// A shot that sticks to its target and goes off later, by what the player does with the gun that fired it. All targets
// of one shot share its explosion, which pushes once.
class StickingBuff : public AppliedEffectBase {
public:
    Ref<ExplosionData> explosionData;
    Ref<GameObject> vfx;

    // Takes the push out of the explosion and returns its force.
    static float Explode(ExplosionData* data, Vector2 position);
    // The middle of what is to be seen there.
    static Vector2 PlaceOf(const GameObject* object);

    void OnSpawned() override;
    void WhenDestroyed() override;

protected:
    // On the target: takes over the explosion. Without health it returns false, and the buff ends.
    bool TakeExplosion(const StickingBuff* source);
    void Stick(const StickingBuff* source);
    Vector2 ShotDirection() const { return m_cachedSourceVector.Normalized(); }
    void ExplodeOnTarget();
    void End();

    Ref<HealthHaver> hh;
    Ref<GunTrigger> m_trigger;

private:
    Vector2 BurstPosition() const;

    Ref<ExplosionData> m_authoredExplosion;  // of a shot that serves again and again
    Ref<GameObject> instantiatedVFX;
    Vector2 m_cachedSourceVector;  // of the shot's flight
};
