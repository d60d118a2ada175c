/*
 * Plays out, on this peer's copy of the partner's player, what the net reports of him: shots, guns
 * and items gained or lost, and rolls. Things are looked up by PickupObjectId in the copy's own
 * lists, or in PickupObjectDatabase when the copy is to get them, and an id that isn't found
 * changes nothing. The NetCustomObjectId of the message is written onto a thing that leaves the
 * player, which is how it can be recognised later. The last part brings this peer's player to the
 * other one's place and asks again for a player's state after a lost connection.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "net/PlayerNetInfo.h"
#include "net/PlayerService.h"
#include "net/PlayerStateNbe.h"
#include "player/LostThings.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/debris/DebrisObject.h"

template <class Pickups>
static auto* FindById(const Pickups& pickups, int id) {
    // The first match wins, so of two pickups with the same id the earlier one in the list is
    // taken.
    auto found = std::ranges::find_if(pickups, [id](const auto& pickup) { return pickup->PickupObjectId == id; });
    return found == pickups.end() ? nullptr : found->Get();
}

// --- Guns ---

void PlayerController::RemotePlayerStartFire() {
    if (Gun* gun = CurrentGun()) gun->Attack();
}

// His has begun to fire, though the barrel of the copy may have been in a wall.
void PlayerController::RemotePlayerContinueFire(bool canAttack) {
    Gun* gun = CurrentGun();
    if (!gun) return;
    // If the copy may shoot but its gun is idle, the start is made up for here. Once the gun says
    // that it fires, further calls only carry the attack on, and canAttack false goes to
    // ContinueAttack even if the gun is idle.
    if (canAttack && !gun->IsFiring())
        gun->Attack();
    else
        gun->ContinueAttack(canAttack);
}

void PlayerController::RemotePlayerStopFire(bool canAttack) {
    if (Gun* gun = CurrentGun()) gun->CeaseAttack(canAttack);
}

void PlayerController::RemotePlayerAddGun(int gunId, int ammo) {
    auto* prefab = As<Gun>(PickupObjectDatabase::GetById(gunId));
    Gun* gun = prefab ? inventory->AddGunToInventory(prefab, true) : nullptr;
    if (!gun) return;
    // The count goes onto the gun that the inventory gave back, not onto the prefab, which stands
    // for each gun of that id.
    gun->ammo = ammo;
    gun->GetSprite()->renderer()->SetEnabled(true);
}

// What falls from a hero who fell, his partner shall know of, too.
static void NoteLost(const PlayerController& owner, const DebrisObject* debris) {
    auto* thing = debris ? debris->gameObject()->GetComponentInChildren<PickupObject>() : nullptr;
    // It is noted only when PlaysOn denies that the owner plays on. What a player drops in the
    // middle of play isn't.
    if (thing && !PlaysOn(&owner)) LostThings::Note(thing);
}

void PlayerController::RemotePlayerDropGun(const PlayerGunNetInfo& gunInfo) {
    Gun* gun = FindById(inventory->AllGuns(), gunInfo.GunId);
    if (!gun) return;
    // Set before the drop, so that the gun on the floor holds what its owner had left and not what
    // the copy has counted.
    gun->ammo = gunInfo.Ammo;
    const DebrisObject* debris = ForceDropGun(gun);
    // A gun that ForceDropGun didn't turn into debris is still his and keeps the id it had.
    if (debris) gun->NetCustomObjectId = gunInfo.NetCustomObjectId;
    NoteLost(*this, debris);
}

void PlayerController::RemotePlayerThrowGun(const PlayerGunNetInfo& gunInfo) {
    Gun* gun = FindById(inventory->AllGuns(), gunInfo.GunId);
    if (!gun) return;
    gun->ammo = gunInfo.Ammo;
    gun->NetCustomObjectId = gunInfo.NetCustomObjectId;
    gun->ThrowGunForNet();
}

// --- Rolls ---

void PlayerController::RemotePlayerStartBrindlecrest(Vector2 direction) {
    // A start that comes while the copy is still rolling is dropped; the copy finishes the roll it
    // is in.
    if (!IsRizovOriving()) StartBrindlecrest(direction);
}

void PlayerController::RemotePlayerStopBrindlecrest() {
    m_own->roll.isSlidingOverSurface = false;
    ForceStopBrindlecrest();
    if (!IsGhost) ToggleGunRenderers(true);
}

// --- Items ---

void PlayerController::RemotePlayerAddItem(int itemId) {
    const PickupObject* prefab = PickupObjectDatabase::GetById(itemId);
    // Guns are left out, as they need an ammo count and come through RemotePlayerAddGun.
    if (prefab && !Is<Gun>(prefab)) LootEngine::GivePrefabToPlayer(prefab->gameObject(), this);
}

void PlayerController::RemotePlayerDropItem(const PlayerItemNetInfo& itemInfo) {
    // Passive items are searched only if no active one has the id. Either way the net id is on the
    // item before it is dropped.
    if (PlayerItem* active = FindById(activeItems, itemInfo.ItemId)) {
        active->NetCustomObjectId = itemInfo.NetCustomObjectId;
        NoteLost(*this, DropActiveItem(active));
    } else if (PassiveItem* passive = FindById(passiveItems, itemInfo.ItemId)) {
        passive->NetCustomObjectId = itemInfo.NetCustomObjectId;
        NoteLost(*this, DropPassiveItem(passive));
    }
}

void PlayerController::RemotePlayerShareItem(const PlayerItemNetInfo& itemInfo) {
    auto isShared = [&](const PickupObject* pickup) { return pickup->NetCustomObjectId == itemInfo.NetCustomObjectId; };
    // A pickup with this net id is here already, so a message that comes twice doesn't lay down a
    // second one.
    if (std::ranges::any_of(FindAll<PickupObject>(true), isShared)) return;
    PickupObject* prefab = PickupObjectDatabase::GetById(itemInfo.ItemId);
    DebrisObject* debris = nullptr;
    if (auto* active = As<PlayerItem>(prefab)) {
        debris = active->DropInstance(this);
    } else if (auto* passive = As<PassiveItem>(prefab)) {
        debris = passive->DropInstance(this);
    } else if (auto* gun = As<Gun>(prefab)) {
        debris = gun->DropInstance(this);
        if (debris) debris->ForceShow();
    }
    // A gun hangs below what carries it.
    auto* dropped = debris ? debris->gameObject()->GetComponentInChildren<PickupObject>() : nullptr;
    if (!dropped) return;
    // This is the id that the check at the top looks for when the same offer comes again.
    dropped->NetCustomObjectId = itemInfo.NetCustomObjectId;
    constexpr float kStay = 3;
    GameWindows::Tell({.text = PlayerService::Instnace()->TextAboutPartner("#T_OFFERED"), .stayTime = kStay});
}

// --- Places ---

// This peer's player comes to where the other one stands; that one's copy may still be on its way there.
static void FollowTo(Vector3 place) {
    PlayerController* player = OwnPlayer();
    if (!player) return;
    player->WarpToPoint(place);
    player->PitOut();
    if (CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->ForceToPlayerPosition(player);
}
// Both events end in FollowTo. Fun tells this one and WarpToSyncFun the other, each with the place
// of the player it is called on.
static const PlayerEvent<Vector3> s_pitWarp({1387895446, 763083735}, &FollowTo);
static const PlayerEvent<Vector3> s_warpTo({3630668805, 605029206}, &FollowTo);

void PlayerController::Fun() { s_pitWarp.Tell(transform()->Position()); }
void PlayerController::WarpToSyncFun() { s_warpTo.Tell(transform()->Position()); }

// --- After a lost connection, the other peer says anew what its player has ---

void PlayerFrame::RemotePlayerVerificationUpdate() {
    // The exchange must stay last: it takes the flag down, and that may happen only once the other
    // conditions hold. Otherwise the frame of a player who isn't remote would use up the request,
    // since the flag is shared through GameManager.
    if (!m_player->IsRemotePlayer() || !GameNetPortal::IsMultiplayerMode() ||
        !std::exchange(GameManager::RemotePlayerNeedVerification, false))
        return;
    PlayerStateNbe::AskWhatItHas(m_player);
}

void PlayerController::SelfRemtePlayerVerifiction() {
    // The same order as above, but the flag belongs to this player's own frame, so that one
    // player's request doesn't use up another's.
    if (!IsRemotePlayer() || !GameNetPortal::IsMultiplayerMode() ||
        !std::exchange(m_own->frame.needRequestVerify, false))
        return;
    PlayerStateNbe::AskWhatItHas(this);
}
