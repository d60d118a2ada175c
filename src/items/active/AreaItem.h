#pragma once
#include "items/active/PlayerItem.h"

class AIActor;

// An active item that acts on many targets around its user, at once or one after the other as a ring grows over them.
class AreaItem : public PlayerItem {
public:
    float EffectTime = 0;  // of the ring; 0 for all at once
    Ref<GameObject> OnUserEffectVFX;
    Ref<GameObject> OnTargetEffectVFX;
    // Effects that appear all around for some time.
    float AmbientVFXTime = 0;
    Ref<GameObject> AmbientVFX;
    float minTimeBetweenAmbientVFX = 0.1f;
    bool FlashScreen = false;

protected:
    using EnemyList = std::vector<Ref<AIActor>>;

    virtual void AffectEnemy(AIActor* target) = 0;
    // Affects what the ring has reached, and remembers it in the list.
    virtual void ReachTargets(Vector2 center, float radius, RoomHandler* room, std::vector<Ref<Object>>& reached) = 0;

    void Flash(const PlayerController& user) const;
    void ShowOnTarget(Vector3 position) const;
    void AffectAndShow(AIActor* enemy);
    void StartRing(PlayerController* user, float radius);
    void StartAmbience(PlayerController* user, float radius);

private:
    static FreeRoutine ProcessEffectOverTime(Ref<AreaItem> item, Vector2 center, Ref<RoomHandler> room,
                                             float maxRadius);
    static FreeRoutine HandleAmbientSpawnTime(Ref<AreaItem> item, Vector2 center, float remainingTime, float radius);
    void HandleAmbientVFXSpawn(Vector2 center, float radius);

    float m_ambientTimer = 0;
};
