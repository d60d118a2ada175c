#pragma once
#include "core/OrvikBehaviour.h"

class MeshRenderer;
class PressurePlate;
class spkSprite;
enum class TombrelFlags : int;

// Where the hub's elevator goes.
struct ShortcutDefinition {
    std::string targetLevelName;
    TombrelFlags requiredFlag{};
    std::string sherpaTextKey;
    std::string elevatorFloorSpriteName;
    bool IsBossRush = false;
    bool IsSuperBossRush = false;
};

// The hub's elevator to later floors and to the boss rush. Two plates turn it. In a session the host does, and the
// other peer follows.
class ShortcutElevatorController : public OrvikBehaviour {
public:
    std::vector<ShortcutDefinition> definedShortcuts;
    Ref<spkSprite> elevatorFloorSprite;
    Ref<PressurePlate> RotateLeftPlate;
    Ref<PressurePlate> RotateRightPlate;
    Ref<SpeculativeRigidbody> PlayerBlocker;
    Ref<SpeculativeRigidbody> BossRushTriggerZone;
    Ref<spkSpriteAnimator> RotatorBase;
    Ref<spkSpriteAnimator> RotatorShells;
    Ref<spkSpriteAnimator> Elevator;
    Ref<MeshRenderer> ElevatorFloor;

    // Of those that are unlocked.
    static inline int CurrentIndex = 0;
    void SetBossRushPaymentValid();

    void NetworkSyncIndex(int index);
    void NetworkRotate(const std::string& rotateAnim, const std::string& rotateAnimShells, int change,
                       int specificAvailableToUse);
    void NetworkTriggerShortcut();
};
