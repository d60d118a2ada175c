#include "items/pickups/SharedPickups.h"

#include "combat/Gun.h"
#include "engine/platform/DateTime.h"
#include "items/PickupObject.h"
#include "net/PlayerEvent.h"
#include "net/PlayerNetInfo.h"
#include "net/SpawnManagerEx.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

RECORD(PlayerGunNetInfo, GunId, Ammo, NetCustomObjectId);
RECORD(PlayerItemNetInfo, ItemId, NetCustomObjectId);

// The time in tenths of microseconds, of which no two are alike.
static std::string NewNetId(const char* kind) {
    static constexpr int64_t kBefore1970 = 621355968000000000, kInMillisecond = 10000;
    static int64_t s_last = 0;
    s_last = std::max(s_last + 1, kBefore1970 + DateTime::UnixMilliseconds() * kInMillisecond);
    return Format("{0}{1}{2}", kind, s_last, Network::LocalClientId());
}

static const PlayerEvent<PlayerGunNetInfo> s_dropGun({1036634141, 3504870849}, &PlayerController::RemotePlayerDropGun);
static const PlayerEvent<PlayerGunNetInfo> s_throwGun({4229044179, 3953172661},
                                                      &PlayerController::RemotePlayerThrowGun);
static const PlayerEvent<PlayerItemNetInfo> s_dropItem({3536050581, 2923295213},
                                                       &PlayerController::RemotePlayerDropItem);
static const PlayerEvent<PlayerItemNetInfo> s_shareItem({2101217174, 3431647849},
                                                        &PlayerController::RemotePlayerShareItem);

void SharedPickups::TellDropped(PickupObject* pickup, const PlayerController* owner) {
    if (!PlayerStateNbe::Of(owner, CallRight::Owner)) return;
    const auto* gun = As<Gun>(pickup);
    pickup->NetCustomObjectId = NewNetId(gun ? "Gun" : "Item");
    if (gun)
        s_dropGun.Tell(owner, {pickup->PickupObjectId, gun->ammo, pickup->NetCustomObjectId});
    else
        s_dropItem.Tell(owner, {pickup->PickupObjectId, pickup->NetCustomObjectId});
}

void SharedPickups::TellThrown(Gun* gun, const PlayerController* owner) {
    if (!PlayerStateNbe::Of(owner, CallRight::Owner)) return;
    gun->NetCustomObjectId = NewNetId("Gun");
    s_throwGun.Tell(owner, {gun->PickupObjectId, gun->ammo, gun->NetCustomObjectId});
}

std::string SharedPickups::Share(int pickupId, const std::string& netCustomObjectId) {
    if (!PlayerStateNbe::Own() || GameManager::Instance()->IsFoyer()) return netCustomObjectId;
    const PlayerItemNetInfo info{pickupId, netCustomObjectId.empty() ? NewNetId("Item") : netCustomObjectId};
    s_shareItem.Tell(info);
    return info.NetCustomObjectId;
}

static const SharedEvent<PlayerStateNbe, std::string> s_takeGun({4190408841, 1502394648}, EventPath::ToOthers,
                                                                [](PlayerStateNbe* state, const std::string& id) {
                                                                    if (!state->IsOwner())
                                                                        SpawnManagerEx::DeSpawnGunItem(
                                                                            SpawnManager::Instance(), id);
                                                                });
static const SharedEvent<PlayerStateNbe, std::string> s_takeItem({2606697901, 1104500204}, EventPath::ToOthers,
                                                                 [](PlayerStateNbe* state, const std::string& id) {
                                                                     if (!state->IsOwner())
                                                                         SpawnManagerEx::DeSpawnItem(
                                                                             SpawnManager::Instance(), id);
                                                                 });

void SharedPickups::TellTaken(const PickupObject* pickup) {
    const std::string& id = pickup->NetCustomObjectId;
    if (!id.empty()) (Is<Gun>(pickup) ? s_takeGun : s_takeItem).Tell(PlayerStateNbe::Own(), id);
}
