#pragma once
#include "combat/guns/GunInterfaces.h"
#include "core/OrvikBehaviour.h"

class PlayerController;
class ProjectileVolleyData;
class RoomHandler;
enum class CustomSynergyType : int;

// Stands in the room and fires along with the gun that put it there, until its owner leaves.
class ShootProjectileOnGunfireDoer : public OrvikBehaviour, public SingleSpawnableGunPlacedObject {
public:
    std::string inAnimation;  // without it, it has no clips at all
    std::string fireAnimation;
    std::string idleAnimation;
    std::string outAnimation;
    // With the synergy it fires a volley of its own at the nearest enemy.
    bool HasOverrideSynergy = false;
    CustomSynergyType OverrideSynergy{};
    Ref<ProjectileVolleyData> OverrideSynergyVolley;

    void Initialize(Gun* sourceGun) override;
    void Deactivate() override;

    void EachFrame() override;

private:
    void HandleProjectileFired(Projectile* obj);
    void ShowShot();
    void FireVolley(const Projectile& source);
    void FireCopy(const Projectile& source) const;

    Ref<Gun> m_sourceGun;
    Ref<PlayerController> m_ownerPlayer;
    bool m_isActive = false;
    Ref<RoomHandler> m_room;
    bool m_firedThisFrame = false;
    int m_lastFiredFrame = -1;  // of the volley
};
