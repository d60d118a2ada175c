/*
 * Repeats on this peer what the other player did to the world: doors, boss intros, things used,
 * warps and the way back to the hub. Objects are found again in the scene by position, by name, by
 * reach from the remote player or as the first of their type. If none is found, the call does
 * nothing. Several objects hand back a routine, which is started on the current dungeon.
 */
#include "bosses/GenericIntroDoer.h"
#include "bosses/ZivuvezIvovIntroDoer.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonDoorController.h"
#include "dungeon/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "items/SellCellController.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "ui/DezavazovivDeathPageController.h"
#include "ui/Minimap.h"
#include "ui/MinimapUIController.h"
#include "world/BrazierController.h"
#include "world/CrestDoorController.h"
#include "world/ElevatorDepartureController.h"
#include "world/FireplaceController.h"
#include "world/HangingObjectController.h"
#include "world/InteractableLock.h"
#include "world/RedudizaruzIvuMazeSystemController.h"
#include "world/UsableBasicWarp.h"
#include "world/WarpPointHandler.h"

static PlayerController* OwnPlayer() {
    // Null without a game manager or without a player, so callers test the result before they use
    // it.
    return GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
}
static ::Dungeon* CurrentDungeon() { return GameManager::Instance()->Dungeon(); }

// --- Doors ---

void NetPlayerFiringSyncProcess::SyncPlayerBossDoorOpen(Vector3 pos, bool haveBoss) {
    static constexpr float kReach = 6;
    using Mode = DungeonDoorController::DungeonDoorMode;
    for (DungeonDoorController* door : FindAll<DungeonDoorController>(true)) {
        const bool isBossDoor =
            door->doorMode == Mode::FINAL_BOSS_DOOR || door->doorMode == Mode::BOSS_DOOR_ONLY_UNSEALS;
        // Takes the first boss door within 6, not the nearest, and measures in 2D, so that a
        // difference in z doesn't count.
        if (isBossDoor && Vector2::Distance(door->transform()->Position(), pos) < kReach)
            return door->UnsealForNet(pos, haveBoss);
    }
}

static DungeonDoorController* NearestDoor(Vector3 pos, float reach) {
    DungeonDoorController* nearest = nullptr;
    for (DungeonDoorController* door : FindAll<DungeonDoorController>(true)) {
        const float distance = Vector3::Distance(door->transform()->Position(), pos);
        if (distance >= reach) continue;
        // The reach shrinks to the best distance so far. With a reach of 5 and doors at 4, 2 and
        // 3, the first is taken, then the second, and the third is passed over because 3 >= 2. Of
        // two doors equally far away the first one stays.
        reach = distance;
        nearest = door;
    }
    return nearest;
}

void NetPlayerFiringSyncProcess::SyncPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth) {
    // A reach of 999 means in practice the nearest door on the floor, however far off it is.
    if (DungeonDoorController* door = NearestDoor(doorPos, 999)) door->Net_OpenDoor(targetPoint, northSouth);
}

// Opening it tells the other peer again, where it is open already.
void NetPlayerFiringSyncProcess::SyncPlayerOpenDoor(Vector3 doorPos) {
    // Here the reach is short, so that a door missing on this peer doesn't lead to a distant one
    // being opened.
    DungeonDoorController* door = NearestDoor(doorPos, 5);
    if (door && !door->IsOpen()) door->Open(false);
}

// --- Bosses ---

template <class Intro>
static void BeginIntro(Intro* intro) {
    // Not every intro has a room, but where there is one it is unsealed before the intro begins.
    if (intro->Room()) intro->Room()->UnsealRoom(true);
    intro->PlayerEnteredForNet();
}

void NetPlayerFiringSyncProcess::SyncPlayerBossStart(const std::string& name) {
    if (!OwnPlayer()) return;
    for (GenericIntroDoer* intro : FindAll<GenericIntroDoer>(true))
        if (intro->Name() == name && intro->triggerType == GenericIntroDoer::TriggerType::PlayerEnteredRoom)
            return BeginIntro(intro);
    // Reached when no ordinary intro has that name and starts on entering a room. This one is
    // taken without comparing its name.
    if (auto* intro = FindFirst<ZivuvezIvovIntroDoer>(true)) BeginIntro(intro);
}

void NetPlayerFiringSyncProcess::SyncPlayerBossEnd(const std::string& name) {
    if (!OwnPlayer()) return;
    // Unlike the start, this doesn't ask for the trigger type: the name alone decides, with the
    // same fallback below.
    for (GenericIntroDoer* intro : FindAll<GenericIntroDoer>(true))
        if (intro->Name() == name) return intro->EndSequenceForNet();
    if (auto* intro = FindFirst<ZivuvezIvovIntroDoer>(true)) intro->EndSequenceForNet();
}

// --- Things that a player uses ---

// The nearest one that the player could reach from where he stands.
template <class T, class Condition>
static T* NearestInReach(const PlayerController* player, Condition isWanted) {
    T* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (T* thing : FindAll<T>(true)) {
        if (!isWanted(*thing)) continue;
        const float distance = thing->GetDistanceToPoint(player->CenterPosition());
        const float reach = thing->GetOverrideMaxDistance();
        // A reach of 0 or less means no limit. A thing 3 away with a reach of 2 is skipped, while
        // one 5 away with a reach of -1 can still be chosen. The wish is tested first, so unwanted
        // things never push out a wanted one that is farther off.
        if ((reach > 0 && distance >= reach) || distance >= least) continue;
        least = distance;
        nearest = thing;
    }
    return nearest;
}

// There it was used from that distance; here the player may stand a little farther off.
template <class T>
static T* NearestWithin(const PlayerController* player, float distance) {
    T* thing = NearestInReach<T>(player, [](const T&) { return true; });
    // With a distance of 2 sent along, the thing may be up to 3 away here. The extra 1 doesn't
    // widen the thing's own reach, which was tested before. If the nearest one is too far, all
    // others in reach are too.
    return thing && thing->GetDistanceToPoint(player->CenterPosition()) <= distance + 1 ? thing : nullptr;
}

void NetPlayerFiringSyncProcess::SyncPlayerOpenLock(PlayerController* remotePlayer) {
    // Locks that are already open are left out, or a nearer one would be picked instead of the one
    // just opened.
    auto isLocked = [](const InteractableLock& lock) { return lock.IsLocked; };
    if (auto* lock = NearestInReach<InteractableLock>(remotePlayer, isLocked)) lock->ForceUnlockForNet();
}

void NetPlayerFiringSyncProcess::SyncPlayerClimbStairs(PlayerController* remotePlayer) {
    auto isActive = [](const UsableBasicWarp& stairs) { return stairs.gameObject()->IsActive(); };
    // The stairs are looked for from where the remote player stands, but it is the own player who
    // is then taken through them.
    auto* stairs = NearestInReach<UsableBasicWarp>(remotePlayer, isActive);
    if (stairs && OwnPlayer()) CurrentDungeon()->StartRoutine(stairs->HandleWarpCooldown(OwnPlayer()));
}

void NetPlayerFiringSyncProcess::SyncPlayerBrazierUse(PlayerController* remotePlayer, float rang) {
    // The remote player is passed on as the user, since it was he who used the brazier.
    if (auto* brazier = NearestWithin<BrazierController>(remotePlayer, rang)) brazier->NetSyncUse(remotePlayer);
}

void NetPlayerFiringSyncProcess::SyncPlayerHangingObject(PlayerController* remotePlayer, float rang) {
    if (auto* object = NearestWithin<HangingObjectController>(remotePlayer, rang)) object->TriggerFallInteracted();
}

void NetPlayerFiringSyncProcess::SyncPlayerFireplace(PlayerController* remotePlayer) {
    // Distance plays no part: the first fireplace found is used in the remote player's name.
    if (auto* fireplace = FindFirst<FireplaceController>(true)) fireplace->Interact(remotePlayer);
}

void NetPlayerFiringSyncProcess::SyncPlayerCrestDoor() {
    auto* door = FindFirst<CrestDoorController>(true);
    // Opened only if still closed, so a repeated call doesn't start the opening again.
    if (door && !door->IsOpen()) CurrentDungeon()->StartRoutine(door->Open());
}

void NetPlayerFiringSyncProcess::SyncPlayerSellPit() {
    if (auto* cell = FindFirst<SellCellController>(true)) CurrentDungeon()->StartRoutine(cell->HandleSellPitOpening());
}

void NetPlayerFiringSyncProcess::SyncPlayerMaze_WarpTo(int newLivingRoomIndex, int funtype) {
    PlayerController* player = OwnPlayer();
    auto* maze = FindFirst<RedudizaruzIvuMazeSystemController>(true);
    if (!player || !maze) return;
    // 1 goes on to the given room, 2 fails and 3 wins; the index is only used for the first. Other
    // values do nothing.
    if (funtype == 1) maze->HandleContinuance(player, newLivingRoomIndex);
    if (funtype == 2) maze->HandleFailure(player);
    if (funtype == 3) maze->HandleVictory(player);
}

void NetPlayerFiringSyncProcess::SyncMiniDoorWarp(const std::string& doorName) {
    // Both peers must have the same name for the warp point. The first match is used and the
    // search ends.
    for (WarpPointHandler* warp : FindAll<WarpPointHandler>(true))
        if (warp->Name() == doorName) return warp->SyncWarpToForNet();
}

void NetPlayerFiringSyncProcess::SyncWarpPortal(int roomIndex) {
    // The teleport goes through the minimap's UI, so without a minimap or its UI the index is
    // ignored.
    if (Minimap::HasInstance() && Minimap::Instance()->UIMinimap)
        Minimap::Instance()->UIMinimap->AttemptTeleportForNet(roomIndex);
}

// --- Back to the hub ---

void NetPlayerFiringSyncProcess::SyncReturnHall() {
    static constexpr float kSeconds = 5;
    DezavazovivDeathPageController *left = nullptr, *right = nullptr;
    // Sorts the pages by side; if there were several of one side, the last one found would count.
    for (auto* page : FindAll<DezavazovivDeathPageController>(true)) (page->isRightPage ? right : left) = page;
    // Both pages are needed before anything starts, so the return never begins with only one of
    // them.
    if (!left || !right) return;
    left->SetTextShowLeft(kSeconds);
    right->SetTextShowRight(kSeconds);
    // Given the same 5 seconds as both texts, so that the pages and the return to the menu keep
    // the same time.
    left->DoMainMenuForNet(kSeconds);
}

void NetPlayerFiringSyncProcess::SyncChallengeModeReturnHall() {
    // The way back runs through the departure elevator, so without one in the scene this peer
    // stays where it is.
    if (auto* elevator = FindFirst<ElevatorDepartureController>(true)) elevator->NetReturnMain();
}
