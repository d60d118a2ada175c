/*
 * Keeps a player's own things with his partner during an online run and gives them back when he
 * returns. KeepOwn() sends them as JSON to the other side, where they lie in s_partners;
 * GiveBack() sends them from the host to whoever has joined, where they become s_own.
 * HeroWhoReturns(), HowHeCame() and KnownToKeepers() only read s_own, so they must be asked before
 * Restore(), which takes it away. TellFloor() brings what both players share on the floor.
 */
#include "run/ReturnToSession.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Limits.h"
#include "engine/scene/WorldStatic.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/DataCenterComponent.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/MidGameFloorData.h"
#include "run/MidGamePlayerData.h"
#include "run/MidGameSaveData.h"
#include "run/RunData.h"
#include "run/RunKeeper.h"
#include "run/SavedRun.h"

namespace {
// What one player has, and how what is his own on the floor stands.
class KeptThings : public Object {
public:
    Ref<MidGamePlayerData> player;
    Ref<MidGameFloorData> floor;
    Ref<FloorArrival> arrival;
    RunStatic::Values statics;
    Ref<MidGameStaticShopData> shops;
    std::string hero, level;
    int seed = 0;  // of that floor

    // Both must match: a floor of the same name with seed 7 isn't the one that was kept with seed
    // 5.
    bool IsOfThisFloor() const {
        return level == GameManager::CurrentLevelName && seed == GameManager::Instance()->CurrentRunSeed();
    }
};

struct KeptText {
    std::string text;
};

Ref<KeptThings> s_partners, s_own;
}  // namespace

CLASS(KeptThings, Object, player, floor, arrival, statics, shops, hero, level, seed);
RECORD(KeptText, text);
// The text comes from the other peer, so its size is bounded: 1 << 20 is 1,048,576.
LIMITS(KeptText, AT_MOST(text, 1 << 20));

static const WorldEvent<KeptText> s_keep("KeepForPartner", EventPath::ToOthers,
                                         [](const KeptText& kept) { ReadJson(kept.text, s_partners); });
static const WorldEvent<KeptText> s_giveBack("GiveBackToPartner", EventPath::FromHost,
                                             [](const KeptText& kept) { ReadJson(kept.text, s_own); });
static const WorldEvent<int, KeptText, bool> s_floor("FloorState", EventPath::FromHost,
                                                     [](int sceneId, const KeptText& told, bool leadsDownPits) {
                                                         RunKeeper* keeper = RunKeeper::OfFloor();
                                                         // The answer may come after the floor was left; the
                                                         // state of another scene mustn't touch this one.
                                                         if (!keeper ||
                                                             GameManager::Instance()->GetCurrentSceneId() != sceneId)
                                                             return;
                                                         FloorState state;
                                                         ReadJson(told.text, state);
                                                         // Also right before the floor has begun, as the
                                                         // keeper holds the state back until then.
                                                         keeper->RestoreShared(std::move(state));
                                                         if (leadsDownPits) keeper->LeadDownPits();
                                                     });

void ReturnToSession::KeepOwn(PlayerController& player, MidGameFloorData* floor) {
    const auto own = New<KeptThings>();
    own->player = New<MidGamePlayerData>(&player);
    // Coins that still lie there count as his: 40 in hand and 7 on the floor are kept as 47.
    own->player->CurrentCurrency += SavedRun::CoinsOnFloor();
    own->floor = floor;
    own->arrival = FloorArrival::InSession();
    own->statics = RunStatic::TakeAll();
    own->shops = FloorArrival::AskKeepers();
    own->hero = player.CharacterPrefabPath;
    own->level = GameManager::CurrentLevelName;
    own->seed = GameManager::Instance()->CurrentRunSeed();
    s_keep.Tell({WriteJson(own)});
}

void ReturnToSession::GiveBack(uint64_t clientId) {
    if (s_partners) s_giveBack.TellOnly(clientId, {WriteJson(s_partners)});
}

void ReturnToSession::TellFloor(uint64_t clientId) {
    if (RunKeeper* keeper = RunKeeper::OfFloor())
        s_floor.TellOnly(clientId, GameManager::Instance()->GetCurrentSceneId(), {WriteJson(keeper->TakeShared())},
                         keeper->LeadsDownPits());
}

std::string ReturnToSession::HeroWhoReturns() {
    const DataCenterComponent* center = DataCenterComponent::Instance();
    return center && center->IsContinueDouble && s_own ? s_own->hero : "";
}

Ref<FloorArrival> ReturnToSession::HowHeCame() { return s_own && s_own->IsOfThisFloor() ? s_own->arrival : nullptr; }

Ref<MidGameStaticShopData> ReturnToSession::KnownToKeepers() {
    // A hero's name is only returned when s_own is there, so it can be read without another check.
    return HeroWhoReturns().empty() ? nullptr : s_own->shops;
}

void ReturnToSession::Restore(PlayerController& player, MidGameSaveData& save) {
    // Taken out at once, so that a later Restore() doesn't give the same things again.
    const Ref<KeptThings> own = std::exchange(s_own, nullptr);
    Log::Message("Comes back to the session, where {0} was kept for him", own ? own->level : "nothing");
    // What was kept for another hero is left aside altogether; then the save's own data stay.
    const bool isHis = own && own->player && own->player->CharacterIdentity == player.characterIdentity;
    if (isHis)
        for (Ref<MidGamePlayerData>* data : {&save.playerOneData, &save.playerTwoData})
            if (*data && (*data)->CharacterIdentity == player.characterIdentity) *data = own->player;
    // His possessions return on whatever floor he stands, but what he left lying only on the same
    // level with the same seed. Otherwise this is null, no shop data are set, and the statics of
    // the save stay.
    const Ref<MidGameFloorData> floor = isHis && own->IsOfThisFloor() ? own->floor : nullptr;
    save.floor = floor;
    save.StaticShopData = floor ? own->shops : nullptr;  // the host's are saved
    if (floor) save.statics = own->statics;
    save.AddObjectsFormMidGameSave(&player);
    if (RunKeeper* keeper = floor ? RunKeeper::OfFloor() : nullptr) keeper->RestoreFloor(floor);
}
