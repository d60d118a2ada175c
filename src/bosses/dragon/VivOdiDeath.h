#pragma once
#include "core/OrvikBehaviour.h"

class DebrisObject;
class VivOdiController;
class VivOdiRoomPlaceable;

// What the deaths of both dragons have in common: the fight's settings end, bones rain into the room, and players can
// go on over a bridge.
class VivOdiDeath : public OrvikBehaviour {
public:
    Ref<GameObject> fingerDebris;
    Ref<GameObject> neckDebris;

    void WhenCreated() override;
    void WhenStarted() override;

protected:
    virtual float KillCamTime() const = 0;
    virtual void OnBossDeath(Vector2 direction) = 0;

    static void FadeToWhite(float seconds);
    static void FadeFromWhite(float seconds);

    // Takes the controls and the HUD from the players.
    void Begin() const;
    void SpawnBonePile() const;
    void SpawnBones(GameObject* bone, int count, Vector2 min, Vector2 max) const;
    // The room's. Null when it has none.
    VivOdiRoomPlaceable* Fixture() const;
    // What follows the death itself, of which a slower peer may have seen only a part.
    static FreeRoutine LeadOn(FreeRoutine death, Ref<VivOdiRoomPlaceable> fixture);
    // Without the dragon, which is gone by then.
    static Routine GoOn(Ref<VivOdiRoomPlaceable> fixture);

    Ref<VivOdiController> m_vivodiController;

private:
    static void HandleComplexDebris(DebrisObject* debris);
    static FreeRoutine DelayedSpriteFixer(Ref<spkBaseSprite> bone);
    static void NoteCompanions();
    static void EndBossRush();
};
