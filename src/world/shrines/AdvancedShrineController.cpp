/*
 * Runs a shrine from its placement to its effect, with flags choosing among the kinds of shrine. A
 * conversation shows the tablet, asks CanBeUsed which answers to offer, and on acceptance calls
 * DoShrineEffect, which swaps health and armor, throws dice, curses the hero or trades costs for
 * benefits. m_totalUseCount grows only after an effect has succeeded, and it decides whether a
 * swap is still free and whether the hero's shrine can be used again. Blanks take a separate path:
 * they may bring a chest into the room, with a chance that falls after each success.
 */
#include "world/shrines/AdvancedShrineController.h"

#include "actors/HealthHaver.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/loot/RewardManager.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"

CLASS(AdvancedShrineController, LastingShrine, IsBlankShrine, IsRNGShrine, IsHealthArmorSwapShrine, IsJunkShrine,
      IsBloodShrine, IsGlassShrine, Costs, Benefits, CanBeReused, IsCleanseShrine, IsLegendaryHeroShrine,
      IncrementMoneyCostEachUse, IncrementMoneyCostAmount, ShattersOnUse, ShatterSystem, ShatterSpriteDisable,
      EncounterNotificationSprite);
STATE(AdvancedShrineController, m_totalUseCount, m_curChanceToBlankChestIntoExistence);

using CostType = ShrineCost::CostType;

constexpr int kHerosCurse = 9;

// --- Its place ---

void AdvancedShrineController::ConfigureOnPlacement(RoomHandler* room) {
    LastingShrine::ConfigureOnPlacement(room);
    if (!IsLegendaryHeroShrine) {
        HangLanterns();
        // Only dead ends off the critical path may be locked, so a lock here can't bar the way
        // through the floor. The chance is raised to between 0.3 and 0.5, but a higher one that is
        // already set stays.
        if (!room->IsOnCriticalPath && room->connectedRooms.size() == 1) {
            room->ShouldAttemptProceduralLock = true;
            room->AttemptProceduralLockChance = std::max(room->AttemptProceduralLockChance, Random::Range(0.3f, 0.5f));
        }
    }
    RegisterMinimapIcon();
}

void AdvancedShrineController::WhenStarted() {
    if (specRigidbody()) specRigidbody()->PreventPiercing = true;
    auto& shrines = StaticReferenceManager::AllAdvancedShrineControllers;
    // The list holds each shrine once, however often this runs; WhenDestroyed takes it out again.
    if (std::find(shrines.begin(), shrines.end(), this) == shrines.end()) shrines.push_back(this);
    if (IsSheepLords()) BecomeSheepLords();
}

void AdvancedShrineController::WhenDestroyed() {
    std::erase(StaticReferenceManager::AllAdvancedShrineControllers, this);
    LastingShrine::WhenDestroyed();
}

// The hero's shrine can't be used from behind.
float AdvancedShrineController::GetDistanceToPoint(Vector2 point) {
    constexpr float kOutOfReach = 1000, kBehind = 0.5f;
    // With the top of the body at y 12, a player at 12.5 still gets the usual distance, while one
    // at 12.6 is told 1000.
    const bool isBehind = IsLegendaryHeroShrine && sprite() && point.y > specRigidbody()->UnitTopRight().y + kBehind;
    return isBehind ? kOutOfReach : LastingShrine::GetDistanceToPoint(point);
}

// --- The conversation ---

std::string AdvancedShrineController::TabletKey() const {
    const int curse = PlayerStats::GetTotalCurse();
    if (IsCleanseShrine) {
        constexpr int kSteps[] = {3, 5, 7, 10};
        // Counts the limits that have been reached: a curse of 6 passes 3 and 5, which gives 2 and
        // the text ending in 03. Below 3 it is 01, from 10 on 05.
        const auto step = std::ranges::count_if(kSteps, [curse](int limit) { return curse >= limit; });
        return "#SHRINE_CLEANSE_DISPLAY_0" + std::to_string(step + 1);
    }
    if (IsSheepLords() && curse >= kHerosCurse) return "#RodIzaLord_SHRINE_HERO_DISPLAY2";
    return displayTextKey;
}

bool AdvancedShrineController::CheckCosts(PlayerController* interactor) const {
    // A shrine without costs passes, as all_of holds for an empty list.
    return std::ranges::all_of(Costs, [&](const ShrineCost& cost) { return cost.CheckCost(interactor); });
}

bool AdvancedShrineController::IsOfUse(const PlayerController& player) const {
    // An empty list counts as useful; otherwise one benefit the player can use is enough.
    return Benefits.empty() ||
           std::ranges::any_of(Benefits, [&](const ShrineBenefit& benefit) { return benefit.IsOfUse(player); });
}

bool AdvancedShrineController::CanBeUsed(PlayerController* interactor) const {
    if (GameNetPortal::IsViceClient()) return false;
    if (GameNetPortal::IsHostClient() && OwnPlayer()->characterIdentity == PlayableCharacters::CoopCultist)
        return false;
    if (IsLegendaryHeroShrine && PlayerStats::GetTotalCurse() >= kHerosCurse) return false;
    // Free here means that neither use nor costs are checked. For the swap this holds only until
    // its first completed use.
    const bool isFree = IsRNGShrine || (IsHealthArmorSwapShrine && m_totalUseCount == 0);
    return isFree || (IsOfUse(*interactor) && CheckCosts(interactor));
}

std::string AdvancedShrineController::AcceptText() const {
    std::string text = StringTableManager::GetString(acceptOptionKey);
    if (Costs.empty() || !(IsCleanseShrine || IncrementMoneyCostEachUse)) return text;
    // For cleansing, the first cost is a price per point of curse: a cost of 5 at curse 4 shows
    // 20.
    const int price = Costs[0].cost * (IsCleanseShrine ? PlayerStats::GetTotalCurse() : 1);
    return text + Format(fmt::runtime(StringTableManager::GetString("#SHRINE_PRICE")), price);
}

Routine AdvancedShrineController::HandleShrineConversation(Ref<PlayerController> interactor) {
    ShowTablet(interactor, StringTableManager::GetLongString(TabletKey()));
    co_await NextFrame();
    const bool canUse = CanBeUsed(interactor);
    const bool offersSheep =
        IsSheepLords() && GameManager::Instance()->PrimaryPlayer()->characterIdentity != PlayableCharacters::RodIza;
    std::vector<std::string> answers;
    if (offersSheep) answers.push_back(StringTableManager::GetString(SheepAnswerKey()));
    if (canUse) answers.push_back(AcceptText());
    answers.push_back(StringTableManager::GetString(declineOptionKey));
    co_await AwaitAnswer(interactor, answers);

    if (IsSheepLords()) {
        // Without the sheep answer the list starts one place later, so 1 is added to make the
        // numbers agree: 1 is then accept whether or not the sheep was offered. If accept is
        // missing, 1 is decline, which is why canUse is handed over as well.
        const int answer = m_answer + (offersSheep ? 0 : 1);
        AnswerHero(interactor, answer, canUse || offersSheep, canUse);
        co_return;
    }
    // canUse must be tested first: when it is false, decline is the only answer and also has index
    // 0. A failed effect resets the shrine without counting a use.
    if (!canUse || m_answer != 0 || !DoShrineEffect(interactor)) {
        ResetForReuse();
        co_return;
    }
    ++m_totalUseCount;
    // The first use of the hero's shrine leaves CanBeReused as it is; the second ends it.
    if (IsLegendaryHeroShrine && m_totalUseCount > 1) CanBeReused = false;
    if (CanBeReused) ResetForReuse();
}

// --- The effect ---

bool AdvancedShrineController::DoShrineEffect(PlayerController* player) {
    RememberUse();
    if (IsHealthArmorSwapShrine) {
        Audio::Post("Play_OBJ_shrine_accept_01", gameObject());
        player->HealthAndArmorSwapped = !player->HealthAndArmorSwapped;
        Close(player);
    } else if (IsRNGShrine) {
        ThrowDice(player);
    } else if (IsLegendaryHeroShrine) {
        // The first matching flag wins, so costs and benefits are exchanged only at shrines that
        // are none of the three kinds above.
        CurseHero(player);
    } else if (!Exchange(player)) {
        return false;
    }
    if (!CanBeReused) GetRidOfMinimapIcon();
    if (ShattersOnUse) Shatter();
    return true;
}

void AdvancedShrineController::RememberUse() const {
    GameStatsManager& stats = *GameStatsManager::Instance();
    if (IsJunkShrine) stats.SetFlag(TombrelFlags::ITEMSPECIFIC_SER_DEZIZA_UNLOCKED, true);
    if (IsGlassShrine) {
        stats.SetFlag(TombrelFlags::ITEMSPECIFIC_GLASS_SHRINE, true);
        Audio::Post("Play_OBJ_mirror_shatter_01", gameObject());
        Audio::Post("Play_OBJ_crystal_shatter_01", gameObject());
    }
    if (IsBloodShrine) {
        stats.RegisterStatChange(TrackedStats::TIMES_BLOOD_SHRINED, 1);
        // The current use has just been added, so the flag comes with the second one.
        if (stats.GetPlayerStatValue(TrackedStats::TIMES_BLOOD_SHRINED) >= 2)
            stats.SetFlag(TombrelFlags::ITEMSPECIFIC_LIFE_ORB, true);
    }
}

bool AdvancedShrineController::CheckAndApplyCosts(PlayerController* interactor) const {
    // Everything is checked before anything is taken, so a player who can't pay in full loses
    // nothing.
    if (!CheckCosts(interactor)) return false;
    for (const ShrineCost& cost : Costs) cost.ApplyCost(interactor);
    return true;
}

bool AdvancedShrineController::Exchange(PlayerController* player) {
    if (!CheckAndApplyCosts(player)) return false;
    Audio::Post("Play_OBJ_shrine_accept_01", gameObject());
    for (const ShrineBenefit& benefit : Benefits) benefit.ApplyBenefit(player);
    // Raised after paying, so this use still has the old price. With a cost of 10 and an increment
    // of 5, the player pays 10 and the next use asks 15. Costs other than money stay the same.
    RaisePrice(1);
    Close(player);
    return true;
}

void AdvancedShrineController::RaisePrice(int times) {
    if (!IncrementMoneyCostEachUse) return;
    for (ShrineCost& cost : Costs)
        if (cost.costType == CostType::MONEY) cost.cost += times * IncrementMoneyCostAmount;
}

spkBaseSprite* AdvancedShrineController::NotificationSprite() const {
    return EncounterNotificationSprite ? EncounterNotificationSprite.Get() : MinimapIconSprite();
}

void AdvancedShrineController::Close(PlayerController* player) {
    PlayEffectOn(player);
    Transform* parent = transform()->Parent();
    // Without a parent that has this component, the effect plays but no notification is shown.
    auto* encounter = parent ? parent->GetComponent<EncounterTrackable>() : nullptr;
    if (!encounter) return;
    // The minimap icon stands in for a missing notification sprite, so it has to be registered
    // before it is asked for again.
    if (!NotificationSprite()) RegisterMinimapIcon();
    encounter->ForceDoNotification(NotificationSprite());
}

void AdvancedShrineController::Shatter() const {
    // ShattersOnUse requires both ShatterSpriteDisable and ShatterSystem to be set, as neither is
    // tested.
    ShatterSpriteDisable->renderer()->SetEnabled(false);
    ShatterSystem->SetActive(true);
    ShatterSystem->GetComponent<ParticleSystem>()->Play();
}

// --- Blanks ---

void AdvancedShrineController::OnBlank() {
    constexpr float kLeastChance = 0.25f, kLostChance = 0.45f;
    if (!IsBlankShrine || Random::Value() >= m_curChanceToBlankChestIntoExistence) return;
    ++m_useCount;
    // The chance falls only when a chest comes, and not below 0.25: from 1 it goes to 0.55, then
    // to 0.25, where it stays.
    m_curChanceToBlankChestIntoExistence = std::max(kLeastChance, m_curChanceToBlankChestIntoExistence - kLostChance);
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    // Asks for 4 by 4 free floor cells and starts the chest one cell in: a corner at (10, 10)
    // gives (11, 11), which keeps a free row below and a column to the left. If there is no such
    // space, the room's best reward location is used, moved one cell up.
    const std::optional<IntVector2> free = room->GetRandomAvailableCell({4, 4}, CellTypes::FLOOR);
    const IntVector2 place =
        free ? *free + IntVector2(1, 1)
             : room->GetBestRewardLocation({3, 3}, RoomHandler::RewardLocationStyle::Original, true) + IntVector2(0, 1);
    GameManager::Instance()->RewardManager()->SpawnRoomClearChestAt(place);
}
