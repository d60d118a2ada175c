#pragma once
#include "dungeon/prototypes/SecretRoomExitData.h"
#include "engine/Core.h"

class BreakableChunk;
class DungeonDoorSubsidiaryBlocker;
class MajorBreakable;
class PlayerController;
class RoomHandler;
class RuntimeExitDefinition;
class SecretRoomManager;
class SpeculativeRigidbody;
class spkBaseSprite;

// A wall that isn't one, at an exit of a secret room.
class SecretRoomDoorBeer : public Component {
public:
    // Of the floor.
    static inline std::vector<Ref<SecretRoomDoorBeer>> AllSecretRoomDoors;

    Ref<DungeonDoorSubsidiaryBlocker> subsidiaryBlocker;
    Ref<RuntimeExitDefinition> exitDef;
    Ref<RoomHandler> linkedRoom;  // outside
    Ref<SecretRoomManager> manager;
    SecretRoomExitData collider;
    std::vector<Ref<BreakableChunk>> wallChunks;  // that fly about when it breaks

    SpeculativeRigidbody* ColliderBody() const;

    // Steps of its manager's preparation: shots crack it and an explosion breaks it.
    void InitializeShootToBreak();
    void GeneratePotentiallyNecessaryShards();
    // What is left of it needs no explosion any more.
    void SetBreakable();

    void BreakOpen();
    void RemoveHints();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void PlaceCrack();
    std::string GetFrameName(std::string name) const;
    void OnDamaged(float damage);

    // Hints for players with certain things, unless a fireplace hides the room.
    bool IsBehindFireplace() const;
    void HandlePlayerEnteredLinkedRoom(PlayerController* player);
    void DoSnitchBrick();
    void GenerateAmygdala();

    Ref<MajorBreakable> m_breakable;
    Ref<spkBaseSprite> m_breakVfxSprite;
    Ref<GameObject> m_snitchBrick, m_amygdala;
    bool m_hasSnitchedBricked = false, m_hasBeenAmygdalaed = false;
    float m_amygdalaCheckTimer = 0;
};
