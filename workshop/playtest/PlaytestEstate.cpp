/*
 * Writes down as text what the heroes carry and what lies on their floor, so that the log shows it
 * before a run breaks off and after it goes on. Update is called frame by frame and keeps a short
 * row of states, TellLast logs that row, and TellFirst logs the state found on return. Both sides
 * use the same LookAtHeroes and PlaytestSurvey, since their lines can be compared only when they
 * are built alike.
 */
#include "playtest/PlaytestEstate.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestSurvey.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/MidGameFloorData.h"
#include "run/RunKeeper.h"
#include "run/SavedRun.h"

using Lines = std::vector<std::string>;

// One line for each thing. An item tells whether it is empty only when it is on cooldown and has
// no strike still to come.
static void Add(const PlayerController& player, Lines& lines) {
    const HealthHaver& health = *player.healthHaver();
    const std::string name = ToText(player.characterIdentity);
    lines.push_back(Format("{0} has {1} hearts, {2} armour, {3} blanks", name, health.GetCurrentHealth(),
                           health.Armor(), player.Blanks()));
    if (player.inventory)
        for (const Gun* gun : player.inventory->AllGuns())
            if (!gun->PreventSaveSerialization)  // it was only lent
                lines.push_back(
                    Format("{0} has gun {1} with {2} shots", name, gun->PickupObjectId, gun->CurrentAmmo()));
    for (const PlayerItem* item : player.activeItems)
        lines.push_back(Format("{0} has item {1}, used {2} times{3}", name, item->PickupObjectId, item->numberOfUses,
                               item->IsOnCooldown() && !item->HasYetToStrike() ? ", empty" : ""));
    for (const PassiveItem* item : player.passiveItems)
        lines.push_back(Format("{0} has item {1}", name, item->PickupObjectId));
}

// Hearts are left out for a hero who has the leaf, since they may vanish between two looks without
// anything being lost.
static void AddWhatLiesAbout(RunKeeper& keeper, const PlayerController& hero, Lines& lines) {
    constexpr int kBittenLeaf = 2200;  // whose caterpillar eats lying hearts
    const bool mayEatHearts = hero.HasPassiveItem(kBittenLeaf);
    const Ref<MidGameFloorData> floor = keeper.TakeFloor();
    auto add = [&](const auto& items) {
        for (const auto& item : items) {
            const int id = item.PickupID;
            const bool isHeart = id == GlobalItemIds::SmallHeart || id == GlobalItemIds::FullHeart;
            if (!isHeart || !mayEatHearts) lines.push_back(Format("item {0} lies there", id));
        }
    };
    add(floor->guns);
    add(floor->activeItems);
    add(floor->otherItems);
}

// The coins on the floor are counted at each call, unless the caller gives a number.
static Lines LookAtHeroes(const PlaytestSight& sight, int coinsOnFloor = SavedRun::CoinsOnFloor()) {
    const PlayerConsumables& purse = sight.hero->carriedConsumables;
    // Purse and floor are added up, so picking up coins changes nothing: 40 and 10 lying there are
    // 50 before and after.
    Lines lines{Format("{0} coins", purse.Currency() + coinsOnFloor), Format("{0} keys", purse.DuzEvudirs())};
    Add(*sight.hero, lines);
    // An online partner is not listed here, only one who plays at the same machine.
    if (sight.partner && GameManager::IsLocalCoop()) Add(*sight.partner, lines);
    if (RunKeeper* keeper = RunKeeper::OfFloor()) AddWhatLiesAbout(*keeper, *sight.hero, lines);
    return lines;
}

static std::string Join(const Lines& lines) {
    std::string text;
    for (const std::string& line : lines) text += (text.empty() ? "" : " | ") + line;
    return text;
}

// Then nothing is saved until he has done.
static bool IsBusy(const PlayerController* hero) {
    // Online nobody counts as busy.
    return hero && !GameNetPortal::IsMultiplayerMode() && RunKeeper::IsBusy(*hero);
}

// A floor changes seldom by itself, and it takes long to look at all of it.
void PlaytestEstate::Update(const PlaytestSight& sight) {
    constexpr int kMoment = 90, kPause = 10, kUntilSaved = 2;
    if (!sight.hero || GameManager::Instance()->IsFoyer()) return;
    const RunKeeper* keeper = RunKeeper::OfFloor();
    const bool isBusy = IsBusy(sight.hero) || IsBusy(sight.partner);
    // Busy frames don't count, so the row of states doesn't grow old while nothing can be saved.
    if (!isBusy) ++m_frame;
    const bool isAtPeace =
        keeper && sight.room && !isBusy &&
        (GameNetPortal::IsMultiplayerMode() || !keeper->IsInFight());  // online it goes on without him
    // A single frame without peace starts the count again.
    m_framesAtPeace = isAtPeace ? m_framesAtPeace + 1 : 0;
    if (m_framesAtPeace <= kUntilSaved) return;
    // The floor is looked at on the third peaceful frame, and after that whenever the clock
    // reaches a multiple of 10. In between the old text stands, unless the heroes' own text has
    // changed.
    if (m_framesAtPeace == kUntilSaved + 1 || PlaytestClock::Now() % kPause == 0) m_floor.clear();
    std::string heroes = Join(LookAtHeroes(sight));
    if (m_floor.empty() || m_states.empty() || m_states.back().heroes != heroes)
        m_floor = Join(PlaytestSurvey::Take(*sight.floor));
    // A change adds a state; otherwise the last one only gets a newer frame. Its frame thus tells
    // when it was last true, and states last seen more than 90 counted frames before the newest
    // are dropped. The newest itself always stays.
    if (m_states.empty() || m_states.back().heroes != heroes || m_states.back().floor != m_floor)
        m_states.push_back({m_frame, std::move(heroes), m_floor});
    else
        m_states.back().frame = m_frame;
    while (m_states.front().frame < m_states.back().frame - kMoment) m_states.pop_front();
}

void PlaytestEstate::TellLast() const {
    for (const State& state : m_states) Log::Message("Playtest: had: {0} | {1}", state.heroes, state.floor);
}

// To be called frame by frame until it returns true, which happens on the 120th call. In the foyer
// the frames count, but nothing is logged.
bool PlaytestEstate::TellFirst(const PlaytestSight& sight) {
    constexpr int kMoment = 120;
    if (m_hasTold) return true;
    // Online his partner plays on meanwhile, and what he wins is there for both, maybe as coins on the floor.
    const bool isAtOnce = m_framesBack == 0 && GameNetPortal::IsMultiplayerMode();
    // This has to come after isAtOnce, which needs the count as it was before this call.
    m_hasTold = ++m_framesBack == kMoment;
    if ((isAtOnce || m_hasTold) && !GameManager::Instance()->IsFoyer())
        Log::Message("Playtest: has: {0} | {1}", Join(LookAtHeroes(sight, isAtOnce ? 0 : SavedRun::CoinsOnFloor())),
                     Join(PlaytestSurvey::Take(*sight.floor)));
    return m_hasTold;
}
