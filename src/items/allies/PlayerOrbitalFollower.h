#pragma once
#include "items/allies/OrbitalAlly.h"
#include "items/loot/ChestForesight.h"

// Trails behind a player, shoots, blanks bullets or looks into chests. The first one follows him, and each other one
// the follower before it.
class PlayerOrbitalFollower : public OrbitalAlly {
public:
    bool shouldRotate = false;
    float rotationOffset = 0;
    float maxRotationDegreesPerSecond = 360;
    bool BlanksOnProjectileRadius = false;
    float BlankRadius = 4;
    float BlankFrequency = 3;  // between two looks for bullets
    std::string BlankAnimationName;
    std::string BlankIdleName;
    bool PredictsChests = false;
    Ref<GameObject> BlankVFXPrefab;

    // Where to be instead of behind the player.
    bool OverridePosition = false;
    Vector3 OverrideTargetPosition;

    void Initialize(PlayerController* owner);
    void ToggleRenderer(bool value);
    void DoMicroBlank();

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static constexpr float DIST_BETWEEN_AT_REST = 1.25f;

    Vector2 LeaderPosition() const;
    void HandleMotion();
    void HandleCombat();
    bool IsSilenced() const;
    void HandleBlanks();
    void Turn();

    int m_orbitalIndex = 0;
    float m_targetAngle = 0;
    float m_blankCooldown = 0;
    Vector2 m_lastTargetMotionVector;  // the way that the leader went last
    Vector2 m_lastOwnerCenter;
    ChestForesight m_foresight;
};
