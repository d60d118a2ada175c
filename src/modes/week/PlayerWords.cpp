/*
 * Makes blanks and items cost health or time, and changes how players get hurt, revive, hit and
 * move. The rules act on the player whom the event names, except for the free revival, which looks
 * for this peer's own player. The two rules for pairs do nothing outside multiplayer.
 */
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "items/Barter.h"
#include "modes/week/WeekRule.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "player/PlayerMemory.h"
#include "player/PlayerRevival.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"

namespace {
struct BlanksCostBlood : WeekRule<Word::献血空响> {
    static void Take(PlayerController& player) {
        Barter::TakeBlood(player, 0.5f, StringTableManager::GetString("#PRICE_OF_BLANK"));
    }
};
HEARS(BlanksCostBlood, Take, Rules::BlankUsed);

struct ItemsCostBlood : WeekRule<Word::鲜血道具> {
    static void Take(PlayerController& player) {
        Barter::TakeBlood(player, 0.5f, StringTableManager::GetString("#PRICE_OF_ITEM"));
    }
};
HEARS(ItemsCostBlood, Take, Rules::ItemUsed);

// They cost time instead.
struct EndlessBlanks : WeekRule<Word::无限空响弹> {
    static void Grant(float secondsSinceLast, int& price, bool& may) {
        // The price is dropped, but an earlier refusal stays. If the word lacks its parameter, the
        // wait is 0 and this rule refuses nothing.
        price = 0;
        may &= secondsSinceLast >= Parameter(0);
    }
};
HEARS(EndlessBlanks, Grant, Rules::MayUseBlank);

// Each revival makes a player weaker.
struct BrittleRevived : WeekRule<Word::脆弱复活> {
    static void Weaken(const PlayerController& player, float& dealt) {
        const std::vector<float> limits = Parameters();
        // After two revivals a hit of 0.5 becomes 1.5.
        dealt *= static_cast<float>(player.reviveCount + 1);
        // The first parameter caps the raised damage: with a limit of 1, those 1.5 become 1.
        // Without a limit the damage stays as raised.
        if (!limits.empty()) dealt = std::clamp(dealt, 0.0f, limits[0]);
    }
};
HEARS(BrittleRevived, Weaken, Rules::PlayerHurt);

// Once, who has little health left deals more damage.
struct LastStand : WeekRule<Word::残血翻盘> {
    static void Begin(PlayerController& player) {
        const std::vector<float> parameters = Parameters();
        const HealthHaver& health = *player.healthHaver();
        // Who lives on armour alone has half a heart in each piece.
        const float left = health.GetMaxHealth() > 0 ? health.currentHealth : health.Armor() / 2;
        // IsFirstTime is asked last, so only when health is already below the limit and both
        // parameters are there.
        if (parameters.size() < 2 || left >= parameters[0] || !PlayerMemory::IsFirstTime(player, "LastStand")) return;
        player.ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::ADDITIVE, parameters[1]));
        // The stats are worked out again so that the new modifier counts at once.
        player.stats->RecalculateStats(&player);
    }
};
HEARS(LastStand, Begin, Rules::PlayerLostHealth);

// Each peer brings its own player back and tells the other one.
struct FreeRevival : WeekRule<Word::免费复活> {
    static void Revive() {
        // Null outside multiplayer, so that nobody is revived there.
        PlayerController* player = GameNetPortal::IsMultiplayerMode() ? OwnPlayer() : nullptr;
        if (player && PlayerRevival::IsAwaited(*player)) player->ResurrectFromBossKill();
    }
};
HEARS(FreeRevival, Revive, Rules::RoomWon);

// Those who stay together are faster.
struct SideBySide : WeekRule<Word::双剑合璧> {
    static void Speed(const PlayerController& player, float& bonus) {
        // Who may have left.
        const PlayerController* other =
            GameNetPortal::IsMultiplayerMode() ? GameManager::Instance()->GetOtherPlayer(&player) : nullptr;
        if (!other) return;
        const std::vector<float> parameters = Parameters();
        // A distance equal to the limit still counts. The bonus is added to what other rules have
        // given.
        if (parameters.size() >= 2 &&
            Vector2::Distance(player.CenterPosition(), other->CenterPosition()) <= parameters[0])
            bonus += parameters[1];
    }
};
HEARS(SideBySide, Speed, Rules::PlayerSpeed);
}  // namespace
