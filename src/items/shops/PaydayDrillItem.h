/*
 * Declares the drill, its waves and delays, and the coroutines of its fight. DoOwnersEffect hands
 * a chest to BeginFight, which starts one of the three FreeRoutines; these await the Routines for
 * growth, waves, shrinking and the players' return to the chest. The coroutines are static and
 * hold what they need by Ref, because they run on over many frames.
 */
#pragma once
#include "core/IntVector2.h"
#include "items/active/PlayerItem.h"
#include "items/shops/IPaydayItem.h"
#include "world/effects/VFXPool.h"

class Chest;
class PrototypeDungeonRoom;
class RoomHandler;

// One entry is one wave, and a list is fought from its front to its back.
struct DrillWaveDefinition {
    int MinEnemies = 0;
    int MaxEnemies = 0;
};

// Drills a chest open while enemies come in waves. Times are seconds.
class PaydayDrillItem : public PlayerItem, public IPaydayItem {
public:
    Ref<GameObject> DrillVFXPrefab;
    VFXPool VFXDustPoof;
    VFXPool DisappearDrillPoof;
    Ref<PrototypeDungeonRoom> GenericFallbackCombatRoom;
    // Waited only before the copy of a treasure room grows.
    float DelayPreExpansion = 2.5f;
    // Waited before the first wave in all three kinds of fight, even where no room expands.
    float DelayPostExpansionPreEnemies = 2;
    // Also serves chests whose quality is none of C, B, A and S.
    std::vector<DrillWaveDefinition> D_Quality_Waves;
    std::vector<DrillWaveDefinition> C_Quality_Waves;
    std::vector<DrillWaveDefinition> B_Quality_Waves;
    std::vector<DrillWaveDefinition> A_Quality_Waves;
    std::vector<DrillWaveDefinition> S_Quality_Waves;

    bool CanBeUsed(PlayerController* user) override;

protected:
    void DoOwnersEffect(PlayerController* user) override;

private:
    // The fight, in PaydayDrillItem_Fight.cpp. The floor runs it, so that it goes on when the item is used up: then
    // the reference to the item only serves to read its fields.
    using Self = Ref<PaydayDrillItem>;
    using Things = std::vector<Ref<GameObject>>;

    void BeginFight(Chest* chest, PlayerController* user);
    static FreeRoutine HandleSeamlessTransitionToCombatRoom(Self item, Ref<RoomHandler> sourceRoom, Ref<Chest> chest,
                                                            Ref<PlayerController> user);
    static FreeRoutine HandleTransitionToFallbackCombatRoom(Self item, Ref<RoomHandler> sourceRoom, Ref<Chest> chest,
                                                            Ref<PlayerController> user);
    static FreeRoutine HandleFightInPlace(Self item, Ref<RoomHandler> room, Ref<Chest> chest);
    // Runs the waves as well once the room has grown, so its caller doesn't start them itself.
    static Routine HandleCombatRoomExpansion(Self item, Ref<RoomHandler> room, Ref<Chest> chest);
    static Routine HandleCombatRoomShrinking(Self item, Ref<RoomHandler> room);
    static Routine HandleCombatWaves(Self item, Ref<RoomHandler> room, Ref<Chest> chest);
    static Routine WaitForPlayers(Ref<RoomHandler> room, Ref<Chest> chest);
    GameObject* PlaceDrill(const Chest* chest) const;
    void FinishDrilling(GameObject* drill, Chest* chest);
    const std::vector<DrillWaveDefinition>& WavesFor(const Chest* chest) const;
    void ExpandRoom(RoomHandler* room);
    void ShrinkRoom(RoomHandler* room);
    static std::vector<IntVector2> FindBorder(const RoomHandler* room, bool isWall);
    static void ShowNewWalls(RoomHandler* room);
};
