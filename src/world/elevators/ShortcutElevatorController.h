/*
 * Declares the hub's elevator and the shortcuts it can turn to. definedShortcuts holds what is set
 * up, availableShortcuts the part of it on offer here; the selected index and the index shared
 * online both refer to the second list. The public Network methods are the entry points for what
 * the host sends, while plates and triggers come in through the private handlers.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "core/Overlays.h"

class MeshRenderer;
class PlayerController;
class PressurePlate;
class TalkDoerLite;
class spkSprite;
// The fixed underlying type makes the enum complete here, so ShortcutDefinition can hold one by
// value.
enum class TombrelFlags : int;
struct CollisionData;

// Where the hub's elevator goes.
struct ShortcutDefinition {
    // Handed over for loading, and also the key by which the last choice is found again.
    std::string targetLevelName;
    // The default value means that nothing is required.
    TombrelFlags requiredFlag{};
    std::string sherpaTextKey;
    // If empty, a default sprite is used.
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
    Ref<SpeculativeRigidbody> PlayerBlocker;  // while it turns
    Ref<SpeculativeRigidbody> BossRushTriggerZone;
    Ref<spkSpriteAnimator> RotatorBase;
    Ref<spkSpriteAnimator> RotatorShells;
    Ref<spkSpriteAnimator> Elevator;
    Ref<MeshRenderer> ElevatorFloor;

    // Of those that are unlocked.
    static inline int CurrentIndex = 0;
    static void TellIndex(uint64_t clientId);
    void UpdateFloorSprite(const ShortcutDefinition& currentDef);
    // The fee for the boss rush has been paid.
    void SetBossRushPaymentValid() { m_bossRushValid = true; }

    void NetworkInit();
    void NetworkSyncIndex(int index);
    void NetworkRotate(const std::string& rotateAnim, const std::string& rotateAnimShells, int change,
                       int specificAvailableToUse);
    void NetworkTriggerShortcut();

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void DetermineAvailableShortcuts();
    // Needs a list that isn't empty: the index is -1 otherwise, and it isn't checked here.
    const ShortcutDefinition& Selected() const { return availableShortcuts[m_selectedShortcutIndex]; }
    int GetCachedAvailableShortcut() const;
    bool NeedsFee() const;

    void HandleLeftPressed(PressurePlate* plate);
    void HandleRightPressed(PressurePlate* plate);
    void RequestRotation(bool isRight);
    bool IsPlatformFree() const;
    // Turns both ways: change is 1 for right and -1 for left. A valid last argument overrides it.
    Routine RotateRight(std::string rotateAnim, std::string rotateAnimShells, int change, int specificAvailableToUse);
    void Select(int index);
    Routine PlayCar(std::string clip, bool showsFloor);
    void SetSherpaText(const std::string& key) const;
    static void TellGuides(const std::function<void(TalkDoerLite& guide)>& tell);

    void HandleTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleTwoInside(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    bool IsEverybodyInside(const PlayerController& player, const SpeculativeRigidbody& floor) const;
    Routine TriggerShortcut();
    void LoadShortcut();
    void HandleBossRushZone(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);

    std::vector<ShortcutDefinition> availableShortcuts;
    int m_selectedShortcutIndex = -1;
    // Stays set once the car has begun to leave.
    bool m_isDeparting = false;
    Overlay m_departure;
    bool m_isRotating = false;
    // Isn't reset by a turn, so one payment holds while this elevator exists.
    bool m_bossRushValid = false;
    bool networkInited = false;
    // At most one of these two is set, since a press writes both.
    bool m_queuedRotationRight = false;
    bool m_queuedRotationLeft = false;
};
