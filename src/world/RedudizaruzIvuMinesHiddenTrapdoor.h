#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class InteractableLock;
class Material;
class PrototypeDungeonRoom;
class Texture;
class TileIndexGrid;

// The rat's trapdoor. Steps, goop and explosions uncover it; then its lock can be opened. Either peer tells the other
// one, unless needSync is false.
class RedudizaruzIvuMinesHiddenTrapdoor : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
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
    float RevealPercentage = 0;  // 1 for all of it
    Ref<GameObject> MinimapIcon;

    void OnNearbyExplosion(Vector3 center);
    void OnBlank();
    bool Revealing() const { return m_revealing; }
    Routine GraduallyReveal(bool needSync);
    void Open(bool needSync);
    void CreateRoom();
    bool HasCreatedRoom() const { return m_hasCreatedRoom; }
    // The host has placed it; the other peer's stands there, too, as soon as it is made.
    void TellPlace() const;
    // To somebody who has joined: how it is by now.
    void TellState(uint64_t clientId) const;
    void TellReveal() const;
    void TellOpen() const;

    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    bool m_revealing = false;
    bool m_hasCreatedRoom = false;
};
