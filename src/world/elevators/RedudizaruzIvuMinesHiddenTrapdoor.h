#pragma once
#include "core/IntVector2.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "engine/core/Dictionary.h"
#include "state/IRemembers.h"

class CellData;
class InteractableLock;
class Material;
class PlayerController;
class PrototypeDungeonRoom;
struct CollisionData;
class Texture;
class TileIndexGrid;

// The rat's trapdoor. Steps, goop and explosions uncover it; then its lock can be opened. Either peer tells the other
// one, unless needSync is false.
class RedudizaruzIvuMinesHiddenTrapdoor : public DungeonPlaceableBehaviour,
                                          public IPlaceConfigurable,
                                          public IRemembers {
public:
    // The rooms below, in their order.
    Ref<PrototypeDungeonRoom> TargetMinecartRoom;
    Ref<PrototypeDungeonRoom> FirstSecretRoom;
    Ref<PrototypeDungeonRoom> SecondSecretRoom;
    Ref<TileIndexGrid> OverridePitGrid;
    Ref<Material> BlendMaterial;
    Ref<Material> LockBlendMaterial;
    Ref<InteractableLock> Lock;
    Ref<Texture> StoneFloorTex;
    Ref<Texture> DirtFloorTex;
    float ExplosionReactDistance = 8;
    Ref<SpeculativeRigidbody> FlightCollider;
    float RevealPercentage = 0;   // 1 for all of it
    int WoodenChestsBefore = -1;  // in this run, before the rooms below were dug: theirs depend on it
    Ref<GameObject> MinimapIcon;

    void OnNearbyExplosion(Vector3 center);
    void OnBlank();
    bool Revealing() const { return m_revealing; }
    void Reveal(bool needSync);
    Routine GraduallyReveal(bool needSync);
    void Open(bool needSync);
    void CreateRoom();
    bool HasCreatedRoom() const { return m_hasCreatedRoom; }
    // Whether the room is the one with the rat's tracks, which has no number since it is dug so late.
    static bool LeadsTo(const RoomHandler& room);
    // The host has placed it; the other peer's stands there, too, as soon as it is made.
    void TellPlace() const;
    // To somebody who has joined: how it is by now.
    void TellState(uint64_t clientId) const;
    void TellReveal() const;
    void TellOpen() const;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;
    void GoOnAsRemembered() override;

private:
    static constexpr int kTexels = 64;  // of each side of the mask, 16 a unit

    Routine WaitForFloor();
    void ForInnerCells(const std::function<void(CellData& cell, IntVector2 place)>& doThis) const;

    // The mask: what has been cleared so far, from 0 to 1.
    void UpdateGoopedCells();
    void UpdatePlayerPositions();
    bool IsWalkedOnBy(const PlayerController& player) const;
    bool SoftUpdateRadius(IntVector2 pxCenter, int radius, float amount);
    float CalcAvgRevealedness() const;
    void UploadMask();
    void SetRevealPercentage(float value);
    static void ClearPlayerDustups();

    void DigRooms();
    void AssignPitfallRoom(RoomHandler* target);
    Routine HandleFlaggingCells();
    void ActuallyMakeAllTheFacewallsLookTheSameInTheRightSpots(RoomHandler* target) const;
    void HandleFlightCollider(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collision);

    Ref<Texture> m_blendTex;
    std::vector<float> m_blendTexColors;  // row by row from below
    bool m_blendTexDirty = false;
    HashSet<IntVector2> m_goopedSpots;
    bool m_revealing = false;
    bool m_hasCreatedRoom = false;
    Ref<RoomHandler> m_createdRoom;
    float m_timeHovering = 0;
};
