/*
 * Settles one use of the dice shrine: one weighted cost, one weighted gift, and a rare disaster in
 * their place. ThrowDice leads. It picks a record from Costs and one from the gifts that suit the
 * player, has the two DrawAmount overloads roll their sizes into those records, and only then
 * checks, applies and announces them. The sizes must be rolled before CheckCost, which otherwise
 * would judge the amount left from before. Both outcomes end in the same statistics, which can set
 * an unlock flag.
 */
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "core/shown/Notices.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "world/explosions/Exploder.h"
#include "world/shrines/AdvancedShrineController.h"

using Method = StatModifier::ModifyMethod;

// Walks along the weights until their running sum reaches the drawn point. With weights 1 and 3
// and a random value of 0.3, the point is 1.2: the first record stops at 1, so the second, at 4,
// is taken. The list must not be empty, since the fallback for rounding is its last record.
template <class Record>
static Record& DrawByWeight(std::vector<Record>& records) {
    float sum = 0;
    for (const Record& record : records) sum += record.rngWeight;
    const float drawn = Random::Value() * sum;
    float passed = 0;
    for (Record& record : records) {
        passed += record.rngWeight;
        if (passed >= drawn) return record;
    }
    return records.back();
}

// Whole numbers, both possible.
static int Throw(int min, int max) { return Random::Range(min, max + 1); }

void AdvancedShrineController::DrawAmount(ShrineCost& cost, const PlayerController& player) {
    const HealthHaver& health = *player.healthHaver();
    switch (cost.costType) {
        case ShrineCost::CostType::HEALTH:
            cost.cost = Throw(1, 2);
            // A draw of 2 against a health of 2 falls back to 1, so the roll alone doesn't ask for
            // all he has left.
            if (health.GetCurrentHealth() <= static_cast<float>(cost.cost)) cost.cost = 1;
            break;
        case ShrineCost::CostType::STATS:
            // With a maximum of 2 or less nothing is rolled and the cost keeps the value it had.
            if (health.GetMaxHealth() > 2) cost.cost = Throw(1, 2);
            break;
        case ShrineCost::CostType::BLANK: cost.cost = Throw(1, std::max(1, player.Blanks())); break;
        case ShrineCost::CostType::MONEY:
            // Between a quarter and the whole of his money, cut to whole coins: of 50 he is asked
            // for at least 12.
            cost.cost =
                static_cast<int>(Random::Range(0.25f, 1.0f) * static_cast<float>(player.carriedConsumables.Currency()));
            break;
        default: break;
    }
}

static float DrawStatAmount(const StatModifier& modifier) {
    switch (modifier.statToBoost) {
        case PlayerStatsStatType::MovementSpeed: return Random::Range(1.5f, 4.0f);
        case PlayerStatsStatType::Damage: return Random::Range(1.2f, 1.5f);
        case PlayerStatsStatType::Health: return static_cast<float>(Throw(1, 2));
        default: return modifier.amount;
    }
}

void AdvancedShrineController::DrawAmount(ShrineBenefit& benefit, const PlayerController& player) {
    switch (benefit.benefitType) {
        case ShrineBenefit::BenefitType::MONEY: benefit.amount = static_cast<float>(Throw(20, 99)); break;
        case ShrineBenefit::BenefitType::HEALTH:
            // Rounding makes the ends rarer: with a maximum of 3, a gift of 2 comes about half the
            // time, 1 and 3 about a quarter each.
            benefit.amount = std::nearbyint(Random::Range(1.0f, player.healthHaver()->GetMaxHealth()));
            break;
        case ShrineBenefit::BenefitType::STATS: {
            Ref<StatModifier>& modifier = benefit.statMods.front();
            // The first modifier serves as a pattern, so statMods must hold one. It is replaced by
            // a new one and not altered, as other copies of the benefit may refer to it.
            modifier = StatModifier::Create(modifier->statToBoost, modifier->modifyType, DrawStatAmount(*modifier));
            break;
        }
        case ShrineBenefit::BenefitType::BLANK: benefit.amount = static_cast<float>(Throw(1, 10)); break;
        case ShrineBenefit::BenefitType::ARMOR: benefit.amount = static_cast<float>(Throw(1, 3)); break;
        case ShrineBenefit::BenefitType::SPAWN_CHEST: benefit.IsRNGChest = true; break;
        default: break;
    }
}

void AdvancedShrineController::ThrowDice(PlayerController* player) {
    constexpr float ChanceToGoApeshit = 0.001f;
    if (Random::Value() < ChanceToGoApeshit) {
        GoApeshit(player);
    } else {
        Audio::Post("Play_OBJ_shrine_accept_01", gameObject());
        ShrineCost& cost = DrawByWeight(Costs);
        std::vector<ShrineBenefit> gifts = Benefits;
        // Works on a copy, so a gift that is useless now can still be drawn at a later use.
        std::erase_if(gifts,
                      [player](const ShrineBenefit& gift) { return !gift.IsOfUse(*player) && !gift.HasSubstitute(); });
        // When nothing suits him the full list is used, which also keeps DrawByWeight from getting
        // an empty one.
        ShrineBenefit& benefit = DrawByWeight(gifts.empty() ? Benefits : gifts);
        DrawAmount(cost, *player);
        DrawAmount(benefit, *player);
        const bool canPay = cost.CheckCost(player);
        if (canPay) cost.ApplyCost(player);
        // The gift comes even if the cost could not be paid; the notice then shows the failure
        // text in place of the cost.
        benefit.ApplyBenefit(player);

        if (!m_instanceMinimapIcon) RegisterMinimapIcon();
        const auto text = [](const std::string& key) { return StringTableManager::GetItemsString(key); };
        const spkBaseSprite* picture = NotificationSprite();
        if (Notices* notices = Notices::Instance())
            notices->DoCustomNotification(
                text("#SHRINE_DICE_ENCNAME"),
                text(canPay ? cost.rngString : "#SHRINE_DICE_BAD_FAIL") + " + " + text(benefit.rngString),
                picture ? picture->Collection() : nullptr, picture ? picture->spriteId() : -1);
    }
    // Counted for the disaster too. Only the statistics are touched from here on, as GoApeshit may
    // have destroyed the shrine's object.
    GameStatsManager& stats = *GameStatsManager::Instance();
    stats.RegisterStatChange(TrackedStats::DICE_SHRINES_USED, 1);
    if (stats.GetPlayerStatValue(TrackedStats::DICE_SHRINES_USED) >= 2 &&
        stats.GetPlayerStatValue(TrackedStats::TIMES_REACHED_FORGE) >= 1)
        stats.SetFlag(TombrelFlags::HARUVO_IS_UNLOCKABLE, true);
}

// One heart remains, and a great rage.
void AdvancedShrineController::GoApeshit(PlayerController* player) {
    constexpr float kForce = 150, kRage = 4;
    const Vector2 center = specRigidbody()->UnitCenter();
    HealthHaver& health = *player->healthHaver();
    health.TriggerInvulnerabilityPeriod();
    player->knockbackDoer()->ApplyKnockback(player->CenterPosition() - center, kForce);
    Exploder::DoDefaultExplosion(center, {});
    // A maximum of 6 gives -5 and leaves 1; 3.5 is rounded up to 4, gives -3 and leaves 0.5. The
    // upper bound of 0 keeps a maximum below 1 from being raised.
    const float loss = std::min(0.0f, 1 - std::ceil(health.GetMaxHealth()));
    ShrineBenefit::GiveStats(*player,
                             {StatModifier::Create(PlayerStatsStatType::Health, Method::ADDITIVE, loss),
                              StatModifier::Create(PlayerStatsStatType::Damage, Method::MULTIPLICATIVE, kRage)});
    gameObject()->Destroy();
}
