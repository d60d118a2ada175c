#pragma once
#include "actors/CoreDamageTypes.h"
#include "engine/Core.h"

class ExplosionData;
class GameActorFireEffect;
class PlayerController;
struct VFXPool;

// Explosions, and what they do alone: it also serves blanks, guns and enemies. Radii are in units.
class Exploder : public Component {
public:
    static inline Event<void()> OnExplosionTriggered;

    // Explosions wait for each other for a moment, unless ignoreQueues.
    static void Explode(Vector3 position, ExplosionData* data, Vector2 sourceNormal,
                        std::function<void()> onExplosionBegin = nullptr, bool ignoreQueues = false,
                        CoreDamageTypes damageTypes = CoreDamageTypes::None, bool ignoreDamageCaps = false);
    // As the floor has it.
    static void DoDefaultExplosion(Vector3 position, Vector2 sourceNormal,
                                   std::function<void()> onExplosionBegin = nullptr, bool ignoreQueues = false,
                                   CoreDamageTypes damageTypes = CoreDamageTypes::None, bool ignoreDamageCaps = false);
    // On this component, whose object ends with it.
    void DoExplode(Vector3 position, ExplosionData* data, Vector2 sourceNormal,
                   std::function<void()> onExplosionBegin = nullptr, bool ignoreQueues = false,
                   CoreDamageTypes damageTypes = CoreDamageTypes::None, bool ignoreDamageCaps = false);
    static bool IsExplosionOccurring();

    // Players lose half a heart, whatever the damage.
    static void DoRadialDamage(float damage, Vector3 position, float radius, bool damagePlayers, bool damageEnemies,
                               bool ignoreDamageCaps = false, VFXPool* hitVFX = nullptr);
    static void DoRadialIgnite(GameActorFireEffect* fire, Vector3 position, float radius, VFXPool* hitVFX = nullptr);
    static void DoRadialMajorBreakableDamage(float damage, Vector3 position, float radius, const Object* attacker);
    static void DoRadialMinorBreakableBreak(Vector3 position, float radius);
    // Pushes loose things, away from a point or from a line; the next one pushes enemies.
    static void DoRadialPush(Vector3 position, float force, float radius);
    static void DoLinearPush(Vector2 p1, Vector2 p2, float force, float radius);
    static void DoRadialKnockback(Vector3 position, float force, float radius);
    // No part of the player is to be seen from there.
    static bool IsPlayerBlockedByWall(const PlayerController* player, Vector2 explosionPoint);

    // A ring that bends the picture and grows for so many seconds.
    static void DoDistortionWave(Vector2 center, float distortionIntensity, float distortionRadius, float maxRadius,
                                 float duration);
    // The ring's "_WaveCenter".
    static Vector4 GetCenterPointInScreenUV(Vector2 center, float distortionIntensity, float distortionRadius);

private:
    Routine HandleExplosion(Vector3 position, Ref<ExplosionData> data, Vector2 sourceNormal,
                            std::function<void()> onExplosionBegin, bool ignoreQueues, CoreDamageTypes damageTypes,
                            bool ignoreDamageCaps);
    static FreeRoutine HandleCurrentExplosionNotification(float duration);
    static FreeRoutine HandleBulletDeletionFrames(Vector2 center, float sqrRadius, float duration);
    Routine DoDistortionWaveLocal(Vector2 center, float distortionIntensity, float distortionRadius, float maxRadius,
                                  float duration);

    static inline bool ExplosionIsExtant = false;

    Ref<const Object> m_attacker;  // from whom some things are safe
};
