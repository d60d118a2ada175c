#pragma once
#include "core/OrvikBehaviour.h"
#include "items/loot/LootData.h"
#include "items/loot/OwedItems.h"

class DungeonPlaceable;
class ExplosionData;
class RoomHandler;

// A crate that comes down on a parachute, with loot or with something worse.
class EmergencyCrateController : public OrvikBehaviour {
public:
    std::string driftAnimationName;
    std::string driftSucksAnimationName;
    std::string landedAnimationName;
    std::string landedSucksAnimationName;
    std::string chuteLandedAnimationName;
    std::string crateDisappearAnimationName;
    std::string shittyCrateDisappearAnimationName;
    Ref<spkSpriteAnimator> chuteAnimator;
    Ref<GameObject> landingTargetSprite;
    bool usesLootData = false;
    LootData lootData;
    Ref<GenericLootTable> gunTable;
    float ChanceToSpawnEnemy = 0;
    Ref<DungeonPlaceable> EnemyPlaceable;
    float ChanceToExplode = 0;
    Ref<::ExplosionData> ExplosionData;

    // Of the poorer kind when it sucks.
    void Trigger(Vector3 startingVelocity, Vector3 startingPosition, RoomHandler* room, bool crateSucks = true);
    void ClearLandingTarget();

    void EachFrame() override;
    void WhenDestroyed() override { m_owed.reset(); }

private:
    void Place();
    void Land();
    void OpenUp();
    void Explode();
    void ReleaseEnemy(GameObject* enemy);
    GameObject* DrawLoot();
    // Gives what lies there now.
    GameObject* SpawnLoot(GameObject* loot);
    Routine DestroyCrateWhenPickedUp(Ref<GameObject> loot);
    Routine DestroyCrateDelayed();
    void Disappear();

    Ref<GameObject> m_loot;
    std::optional<OwedItems> m_owed;  // until it lands

    bool m_hasBeenTriggered = false;  // is falling
    Vector3 m_currentPosition;        // on the floor, with the height in z
    Vector3 m_currentVelocity;
    Ref<RoomHandler> m_parentRoom;
    bool m_crateSucks = false;
    Ref<GameObject> m_landingTarget;
};
