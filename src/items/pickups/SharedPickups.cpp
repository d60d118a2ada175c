/*
 * Keeps the pickups of two peers in step by an id that each shared thing carries. TellDropped,
 * TellThrown and Share give out ids and send them; TellTaken sends the id once more and notes it
 * as a recent grab. On the other side HearTaken removes the thing from the world, and GiveUp
 * settles the case where both took it. A peer that gets to the floor later is sent the things that
 * still lie there and lays down those it lacks.
 */
#include "items/pickups/SharedPickups.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Listen.h"
#include "core/Vector3Extensions.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Limits.h"
#include "engine/platform/DateTime.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/WaitingItems.h"
#include "items/active/PlayerItem.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "net/PlayerNetInfo.h"
#include "net/SpawnManagerEx.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/MidGameFloorData.h"
#include "run/RunKeeper.h"
#include "run/WhoPlays.h"
#include "text/actions/CarriedPickups.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"

#include <set>

RECORD(PlayerGunNetInfo, GunId, Ammo, NetCustomObjectId);
RECORD(PlayerItemNetInfo, ItemId, NetCustomObjectId);

// The ids made here, kept as long as the program runs. IsPartners takes any other id that isn't
// empty for the partner's, so each new id has to be put in.
static std::set<std::string>& IdsOfThisPeer() {
    static std::set<std::string> s_ids;
    return s_ids;
}

// The time in tenths of microseconds, of which no two are alike.
static std::string NewNetId(const char* kind) {
    static constexpr int64_t kBefore1970 = 621355968000000000, kInMillisecond = 10000;
    static int64_t s_last = 0;
    // Two ids in the same millisecond get n and n + 1, while the next millisecond starts 10000
    // further on. If the clock is set back, the count goes on from the last value. The client's id
    // at the end keeps the ids of two peers apart.
    s_last = std::max(s_last + 1, kBefore1970 + DateTime::UnixMilliseconds() * kInMillisecond);
    return *IdsOfThisPeer().insert(Format("{0}{1}{2}", kind, s_last, Network::LocalClientId())).first;
}

// A thing the partner dropped is his until this player takes it and drops it again, as TellDropped
// then gives it an id of this peer.
bool SharedPickups::IsPartners(const PickupObject* pickup) {
    const std::string& id = pickup->NetCustomObjectId;
    return GameNetPortal::IsMultiplayerMode() && !id.empty() && !IdsOfThisPeer().contains(id);
}

static const PlayerEvent<PlayerGunNetInfo> s_dropGun({1036634141, 3504870849}, &PlayerController::RemotePlayerDropGun);
static const PlayerEvent<PlayerGunNetInfo> s_throwGun({4229044179, 3953172661},
                                                      &PlayerController::RemotePlayerThrowGun);
static const PlayerEvent<PlayerItemNetInfo> s_dropItem({3536050581, 2923295213},
                                                       &PlayerController::RemotePlayerDropItem);
static const PlayerEvent<PlayerItemNetInfo> s_shareItem({2101217174, 3431647849},
                                                        &PlayerController::RemotePlayerShareItem);

void SharedPickups::TellDropped(PickupObject* pickup, const PlayerController* owner) {
    // Without a state that may speak for the owner, the pickup keeps its old id and nothing is
    // sent.
    if (!PlayerStateNbe::Of(owner, CallRight::Owner)) return;
    const auto* gun = As<Gun>(pickup);
    // Each drop gets a fresh id, so a late word about an earlier taking no longer fits the thing.
    // It must be set before the event that carries it.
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
    // The id comes back as it was given, so it can still be empty here.
    if (!PlayerStateNbe::Own() || GameManager::Instance()->IsFoyer()) return netCustomObjectId;
    // A thing that has an id keeps it, even if the partner made it. Only an empty one is replaced.
    const PlayerItemNetInfo info{pickupId, netCustomObjectId.empty() ? NewNetId("Item") : netCustomObjectId};
    s_shareItem.Tell(info);
    if (RunKeeper* keeper = RunKeeper::OfFloor()) keeper->NoteOffered();
    return info.NetCustomObjectId;
}

namespace {
struct Grab {
    std::string id;
    double time;
};
}  // namespace

// What this player has taken just now. Only that can the partner have taken in the same moment: his word of it is no
// longer on its way than a line may be silent.
static std::vector<Grab>& LastGrabs() {
    // Old entries go at each call, so a grab of 29 seconds ago is still found and one of 31
    // seconds is not. The caller gets the list itself and may add to it.
    constexpr double kLongestWay = 30;
    static std::vector<Grab> s_grabs;
    std::erase_if(s_grabs, [](const Grab& grab) { return Time::SecondsSinceStart() - grab.time > kLongestWay; });
    return s_grabs;
}
static bool HasJustTaken(const std::string& id) {
    return std::ranges::find(LastGrabs(), id, &Grab::id) != LastGrabs().end();
}

// The list must hold no empty references, as each one is asked for its id.
template <class Pickup>
static Pickup* FindShared(const std::vector<Ref<Pickup>>& pickups, const std::string& id) {
    auto found = std::ranges::find(pickups, id, [](const Ref<Pickup>& pickup) { return pickup->NetCustomObjectId; });
    return found == pickups.end() ? nullptr : found->Get();
}

// Both have taken it in the same moment, and the host keeps it. The other one drops it, and what lies there goes on
// both sides; what can't be dropped is gone at once. Nobody waits for an answer before he takes a thing, and no lost
// word costs both of them the thing.
static void GiveUp(const std::string& id) {
    PlayerController* player = OwnPlayer();
    // Without a grab of his own in that time, the partner has simply taken what lay in the world,
    // and there is nothing to give up.
    if (!player || !HasJustTaken(id)) return;
    DebrisObject* dropped = nullptr;
    // Stays -1 if the player no longer carries the thing, and then nothing more happens.
    int pickupId = -1;
    if (Gun* gun = FindShared(player->inventory->AllGuns(), id)) {
        pickupId = gun->PickupObjectId;
        dropped = player->ForceDropGun(gun);
    } else if (PlayerItem* active = FindShared(player->activeItems, id)) {
        pickupId = active->PickupObjectId;
        dropped = player->DropActiveItem(active);
    } else if (PassiveItem* passive = FindShared(player->passiveItems, id)) {
        pickupId = passive->PickupObjectId;
        dropped = player->DropPassiveItem(passive);
    }
    if (const auto* pickup = dropped ? dropped->gameObject()->GetComponentInChildren<PickupObject>(true) : nullptr) {
        // Must come before the object is destroyed, since the id is read from the pickup. It makes
        // the dropped thing go on the other side too.
        SharedPickups::TellTaken(pickup);
        dropped->gameObject()->DestroyNow();
    } else if (pickupId >= 0) {
        // Nothing was dropped, so one pickup of this kind is taken straight from the player.
        CarriedPickups::Take(player, pickupId);
    }
}

template <auto kRemove>
static void HearTaken(PlayerStateNbe* state, const std::string& id) {
    // The one who sent the word has the thing and must not act on it.
    if (state->IsOwner()) return;
    kRemove(SpawnManager::Instance(), id);
    // Only the vice client gives way. If the host did so too, both would lose the thing.
    if (GameNetPortal::IsViceClient()) GiveUp(id);
}
static const SharedEvent<PlayerStateNbe, std::string> s_takeGun({4190408841, 1502394648}, EventPath::ToOthers,
                                                                &HearTaken<&SpawnManagerEx::DeSpawnGunItem>);
static const SharedEvent<PlayerStateNbe, std::string> s_takeItem({2606697901, 1104500204}, EventPath::ToOthers,
                                                                 &HearTaken<&SpawnManagerEx::DeSpawnItem>);

void SharedPickups::TellTaken(const PickupObject* pickup) {
    const std::string& id = pickup->NetCustomObjectId;
    // A thing without an id was never shared, so the partner has nothing to remove.
    if (id.empty()) return;
    // Noted so that GiveUp can tell a double grab when the partner's word about the same id comes
    // in.
    LastGrabs().push_back({id, Time::SecondsSinceStart()});
    (Is<Gun>(pickup) ? s_takeGun : s_takeItem).Tell(PlayerStateNbe::Own(), id);
}

// --- For whoever comes back, or has loaded the floor later ---

namespace {
struct LyingPickup {
    std::string id;
    Vector2 place;
    std::string kept;  // as a saved run has it
};
}  // namespace
RECORD(LyingPickup, id, place, kept);
LIMITS(LyingPickup, AT_MOST(kept, 1 << 16));

static void LayDown(const LyingPickup& told) {
    const auto isIt = [&](const PickupObject* pickup) { return pickup->NetCustomObjectId == told.id; };
    // A thing that is here already is left alone, so hearing the same list twice lays nothing down
    // twice.
    if (std::ranges::any_of(FindAll<PickupObject>(true), isIt)) return;
    const auto kept = New<MidGameFloorData>();
    ReadJson(told.kept, *kept);
    // LayOne can give nothing. What it does lay down needs the told id, or a later taking would
    // not find it.
    if (PickupObject* pickup = WaitingItems::LayOne(*kept, told.place)) pickup->NetCustomObjectId = told.id;
}

static void LayDownAll(int sceneId, const std::vector<LyingPickup>& lying) {
    // The word may arrive after this peer has gone on to another scene, where these places mean
    // nothing.
    if (GameManager::Instance()->GetCurrentSceneId() == sceneId) std::ranges::for_each(lying, LayDown);
}
static const WorldEvent<int, std::vector<LyingPickup>> s_lying("LiesForBoth", EventPath::FromHost, &LayDownAll);

LISTEN(ClientBaseNbe::OnFloorAnswered, [](uint64_t clientId) {
    std::vector<LyingPickup> lying;
    for (PickupObject* pickup : FindAll<PickupObject>()) {
        if (pickup->NetCustomObjectId.empty() || SpawnManagerEx::IsTaken(pickup)) continue;
        const auto kept = New<MidGameFloorData>();
        // Each pickup gets a record of its own, so that its id and place stay with it.
        kept->Add(pickup);
        lying.push_back({pickup->NetCustomObjectId, XY(pickup->transform()->Position()), WriteJson(*kept)});
    }
    if (!lying.empty()) s_lying.TellOnly(clientId, GameManager::Instance()->GetCurrentSceneId(), lying);
});
