#include "playtest/PlaytestEstate.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunKeeper.h"
#include "run/SavedRun.h"

static std::string Describe(const PlayerController& player) {
    const HealthHaver& health = *player.healthHaver();
    std::string text =
        Format("{0} hearts, {1} armour, {2} blanks, guns", health.GetCurrentHealth(), health.Armor(), player.Blanks());
    for (const Gun* gun : player.inventory->AllGuns())
        text += Format(" {0}:{1}", gun->PickupObjectId, gun->CurrentAmmo());
    text += ", items";
    for (const PlayerItem* item : player.activeItems)
        text += Format(" {0}:{1}{2}", item->PickupObjectId, item->numberOfUses, item->IsOnCooldown() ? "*" : "");
    for (const PassiveItem* item : player.passiveItems) text += Format(" {0}", item->PickupObjectId);
    return text;
}

static std::string Describe(RunKeeper& keeper) {
    const Ref<MidGameFloorData> floor = keeper.LookAtFloor();
    std::vector<int> items;
    for (const auto& item : floor->guns) items.push_back(item.PickupID);
    for (const auto& item : floor->activeItems) items.push_back(item.PickupID);
    for (const auto& item : floor->otherItems) items.push_back(item.PickupID);
    std::ranges::sort(items);
    std::string text = Format("; {0} chests wait, and", floor->chests.size());
    for (int item : items) text += Format(" {0}", item);
    return text;
}

static std::string Describe(const PlaytestSight& sight) {
    const GameManager& game = *GameManager::Instance();
    const PlayerConsumables& purse = sight.hero->carriedConsumables;
    std::string text = Format("{0} coins, {1} keys, {2}", purse.Currency() + SavedRun::CoinsOnFloor(),
                              purse.DuzEvudirs(), Describe(*sight.hero));
    if (sight.partner && GameManager::IsLocalCoop()) text += "; " + Describe(*sight.partner);
    RunKeeper* keeper = game.IsFoyer() ? nullptr : RunKeeper::OfFloor();
    return keeper ? text + Describe(*keeper) : text;
}

void PlaytestEstate::Update(const PlaytestSight& sight) {
    constexpr int kMoment = 90;
    if (!sight.hero || GameManager::Instance()->IsFoyer()) return;
    if (!sight.room || !RunKeeper::IsAtPeace(*sight.room) || RunKeeper::IsBusy(*sight.hero)) return;
    std::string text = Describe(sight);
    if (m_states.empty() || m_states.back().text != text)
        m_states.push_back({Time::FrameCount(), std::move(text)});
    else
        m_states.back().frame = Time::FrameCount();
    while (m_states.front().frame < m_states.back().frame - kMoment) m_states.pop_front();
}

void PlaytestEstate::TellLast() const {
    for (const State& state : m_states) Log::Message("Playtest: had: {0}", state.text);
}

bool PlaytestEstate::TellFirst(const PlaytestSight& sight) {
    constexpr int kMoment = 120;
    if (++m_framesBack < kMoment) return false;
    if (m_framesBack == kMoment && !GameManager::Instance()->IsFoyer())
        Log::Message("Playtest: has: {0}", Describe(sight));
    return true;
}
