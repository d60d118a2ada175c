/*
 * Takes stock of the hero's things and the saved values before and after one step of each frame,
 * and logs it when the second count falls short of the first or the coins differ. Begin puts both
 * components on one object that outlives scene changes. BeforeMessages fills s_before and
 * AfterMessages compares a fresh count with it, so their order within the frame matters. What
 * changes outside that step goes unnoticed.
 */
#include "playtest/PlaytestWitness.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/scene/Scene.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

namespace {
struct Possessions {
    Ref<PlayerController> hero;
    std::vector<int> items;
    float savedCurrency = 0;
    size_t unlocked = 0;

    static Possessions Now() {
        Possessions now;
        now.hero = GameManager::HasInstance() ? GameManager::Instance()->PrimaryPlayer() : nullptr;
        if (GameStatsManager::HasInstance()) {
            const GameStatsManager& saved = *GameStatsManager::Instance();
            now.savedCurrency = saved.GetPlayerStatValue(TrackedStats::META_CURRENCY);
            now.unlocked = static_cast<size_t>(saved.FlagsSet().Count());
        }
        // With no hero the list stays empty, but the saved values still count.
        if (!now.hero) return now;
        auto add = [&](const auto& pickups) {
            for (const auto& pickup : pickups)
                if (pickup) now.items.push_back(pickup->PickupObjectId);
        };
        if (now.hero->inventory) add(now.hero->inventory->AllGuns());
        add(now.hero->passiveItems);
        add(now.hero->activeItems);
        // The search in Keeps works only on sorted lists.
        std::ranges::sort(now.items);
        return now;
    }
    // The host's game may unlock things here, and the partner may share what he finds.
    bool Keeps(const Possessions& before) const {
        // Another hero has other things, so nothing is compared then. Duplicates count: 5, 5, 9
        // before and 5, 9 now is a loss, while 5, 5, 7, 9 is none. Coins have to match exactly, so
        // a gain is reported too.
        return hero != before.hero || (std::ranges::includes(items, before.items) &&
                                       savedCurrency == before.savedCurrency && unlocked >= before.unlocked);
    }
};

Possessions s_before;

// These two stand on both sides of the manager of the session, which reads the messages.
class BeforeMessages : public Component {
public:
    void EachFrame() override { s_before = Possessions::Now(); }
};
CLASS(BeforeMessages, Component);
FRAME_ORDER(BeforeMessages, static_cast<int>(FrameOrder::Clock) - 1);

class AfterMessages : public Component {
public:
    void EachFrame() override {
        const Possessions now = Possessions::Now();
        if (now.Keeps(s_before)) return;
        Log::Message("Playtest: robbed by a message: {0} items, {1} coins, {2} flags; before {3}, {4}, {5}",
                     now.items.size(), now.savedCurrency, now.unlocked, s_before.items.size(), s_before.savedCurrency,
                     s_before.unlocked);
    }
};
CLASS(AfterMessages, Component);
FRAME_ORDER(AfterMessages, static_cast<int>(FrameOrder::Clock) + 1);
}  // namespace

void PlaytestWitness::Begin() {
    GameObject* witness = GameObject::Create("Witness");
    witness->KeepAcrossScenes();
    witness->AddComponent<BeforeMessages>();
    witness->AddComponent<AfterMessages>();
}
