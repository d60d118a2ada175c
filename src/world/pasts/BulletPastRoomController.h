/*
 * Declares the component that directs one room of the past; the same class serves four rooms, and
 * RoomIdentifier decides which of its fields and callbacks come into use. WhenStarted launches the
 * setup, after which the private handlers answer to triggers, cleared rooms and falls. The public
 * routines for Virere belong to the lair's component and the ending to the last room's, because
 * they rely on that room's fields and setup.
 */
#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "view/ScreenShakeSettings.h"
#include "world/effects/VFXPool.h"

struct CollisionData;
class PlayerController;
class RoomHandler;
class SpeculativeRigidbody;
class TalkDoerLite;
class Texture;
class WarpPointHandler;
class spkSpriteAnimator;
class spkSpriteFromTexture;

// Begin chooses the setup by these values, and Find looks a room up by them.
ENUM(BulletPastRoomControllerBulletRoomCategory, ROOM_A = 0, ROOM_B = 1, ROOM_C = 2, ROOM_D = 3);

// A room of the bullet's past: the cell of an old bullet, the sorting hall, Virere's lair, and Vazer's furnace below
// it.
class BulletPastRoomController : public Component {
public:
    using BulletRoomCategory = BulletPastRoomControllerBulletRoomCategory;

    BulletRoomCategory RoomIdentifier = BulletRoomCategory::ROOM_A;
    Ref<WarpPointHandler> ExitWarp;
    // Replaced during setup by the first talker found in the cell, if there is one.
    Ref<TalkDoerLite> OldBulletTalkDoer;
    Ref<SpeculativeRigidbody> OldBulletTalkTrigger;
    // They take the boss's place while he speaks, before and after the fight.
    Ref<TalkDoerLite> VirerePreDeathTalker, VirerePostDeathTalker;
    Ref<spkSpriteAnimator> VirereFloorChunk;
    ScreenShakeSettings VirerePostDeathShake;
    // May be left empty; then flying players aren't drawn into the hole.
    Ref<SpeculativeRigidbody> VirereFlightCollider;
    Ref<SpeculativeRigidbody> ThroneRoomDoor, ThroneRoomDoorTrigger;
    VFXPool ThroneRoomDoorVfx;
    ScreenShakeSettings ThroneRoomDoorShake;
    Ref<GameObject> BulletmanEndingQuad;
    // Shown in turn and over again. If the first is missing, no pictures appear.
    std::vector<Ref<Texture>> BulletmanEndingFrames;

    // Null when there is none.
    static BulletPastRoomController* Find(BulletRoomCategory room);

    // Both are coroutines that outlast the call, so the transform is passed as a Ref and not as a
    // plain pointer.
    Routine HandleVirereIntro(Ref<Transform> bossTransform);
    Routine HandleVirereDeath(Ref<Transform> bossTransform);
    // The hole in the lair's floor, once there is one.
    std::optional<Vector2> WayDown() const;
    // Only in the last room.
    void TriggerBulletmanEnding();

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    RoomHandler* Room() const;
    Routine Begin();
    void SetUpRoomA();
    void SetUpRoomB();
    void SetUpRoomC();

    void SetIsCutOff(bool value) const;
    void WalkedByOldBullet(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collision);
    void PlayerEntered(PlayerController* player);
    void HandleRoomBCleared();
    void EnteredThroneDoorTrigger(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collision);
    Routine MoveThroneRoomDoor();

    void StandIn(TalkDoerLite& talker, const Transform& boss) const;
    void HoldLairFloor(bool holds) const;
    void TriggerMagusFloorBreak();
    void HandleFlightCollider(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collision);
    // Turns the pitfall event, which expects a plain function, into a running coroutine.
    void PitfallIntoVazerRoom() { StartRoutine(DoVazerPitfall()); }
    Routine DoVazerPitfall();

    Routine TriggerBulletmanEnding_CR();
    void ShowEndingPictures();
    Routine AnimateBulletmanEnding(Ref<spkSpriteFromTexture> sft);

    // Set by the lair's setup; in the other rooms it has no meaning.
    IntVector2 m_virereFloorBasePosition;  // of the piece that breaks
    // Keeps EachFrame from judging the exit before Begin is through.
    bool m_readyForTests = false;
    // Total seconds flown over the hole, counted over all visits and players.
    float m_timeHovering = 0;
};
