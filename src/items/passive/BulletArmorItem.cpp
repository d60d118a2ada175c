// A piece of armour, which four of make a knight. Only content names it.
#include "actors/HealthHaver.h"
#include "items/HeldLooks.h"
#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimation.h"
#include "run/GameManager.h"
#include "run/MidGameSaveData.h"

namespace {
// One more piece of armour with every floor. Its flag tells that the set is complete.
class BulletArmorItem : public PassiveItem {
public:
    Ref<spkSpriteAnimation> knightLibrary;

    void Pickup(PlayerController* player) override {
        if (m_pickedUp) return;
        // Taking up a dropped piece again in the same run gives no second armour, and neither does
        // loading a save.
        if (!m_pickedUpThisRun && !loadFromSave) GainArmor(player);
        PassiveItem::Pickup(player);
    }
    void EnableEffect(PlayerController* player) override {
        GameManager::Instance()->OnNewLevelFullyLoaded.Add<&BulletArmorItem::GainArmorOnLevelLoad>(this);
        ProcessLegendaryStatus(player);
    }
    DebrisObject* Drop(PlayerController* player) override {
        // The base call must come first: as long as the player still holds this piece, FindSet
        // would find the set complete.
        DebrisObject* debris = PassiveItem::Drop(player);
        ProcessLegendaryStatus(player);
        return debris;
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // The manager may be gone already when the game shuts down.
        if (GameManager::HasInstance())
            GameManager::Instance()->OnNewLevelFullyLoaded.Remove<&BulletArmorItem::GainArmorOnLevelLoad>(this);
        PassiveItem::DisableEffect(disablingPlayer);
    }

private:
    // Also serves to find the modifier again when it is taken away, so adding and removing must
    // use the same value.
    static constexpr float kReloadBonus = -1000;

    static void GainArmor(PlayerController* player) {
        player->healthHaver()->SetArmor(player->healthHaver()->Armor() + 1);
    }

    // The floor that a saved run goes on with has given it already.
    void GainArmorOnLevelLoad() {
        // The exchange clears loadFromSave, so only the first floor after loading is passed over
        // and the later ones give armour again.
        if (!std::exchange(loadFromSave, false) && m_owner) GainArmor(m_owner);
    }

    // The last one of each piece; some are null while any is missing.
    static std::array<PassiveItem*, 4> FindSet(const PlayerController* player) {
        // Pieces are told apart by display name, so these strings must match the names exactly.
        // Their order gives each piece its slot in the set.
        constexpr std::string_view kPieces[] = {"Gunknight Helmet", "Gunknight Armor", "Gunknight Gauntlet",
                                                "Gunknight Greaves"};
        std::array<PassiveItem*, 4> set{};
        for (PassiveItem* item : player->passiveItems)
            for (size_t i = 0; item && i < set.size(); ++i)
                if (item->DisplayName() == kPieces[i]) set[i] = item;
        return set;
    }

    void ProcessLegendaryStatus(PlayerController* player) {
        std::array<PassiveItem*, 4> set = FindSet(player);
        // The flag is kept for the character and not in one piece, so whichever piece is being
        // handled can tell whether the set was complete before.
        bool wasComplete = IsFlagSetForCharacter(player, ClassInfoOf<BulletArmorItem>);
        if (std::ranges::find(set, nullptr) == set.end()) {
            // All four are locked, not just this one, so a complete set can be neither dropped nor
            // sold piece by piece.
            for (PassiveItem* piece : set) piece->CanBeDropped = piece->CanBeSold = false;
            BecomeKnight(player);
            if (!wasComplete) IncrementFlag(player, ClassInfoOf<BulletArmorItem>);
        } else if (wasComplete) {
            DecrementFlag(player, ClassInfoOf<BulletArmorItem>);
            CeaseToBeKnight(player);
        }
    }

    void BecomeKnight(PlayerController* player) {
        using ModifyMethod = StatModifier::ModifyMethod;
        constexpr float kCurse = 3;
        // Comes before the check for loading, so a loaded player gets the look as well, though not
        // the modifiers a second time.
        HeldLooks::Of(player)->Wear(knightLibrary, knightLibrary);
        if (MidGameSaveData::IsInitializingPlayerData) return;  // the saved ones come back by themselves
        // These modifiers sit in the player's own list and do not go away with a piece. The reload
        // bonus lasts until CeaseToBeKnight takes it out.
        player->ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::ReloadSpeed, ModifyMethod::ADDITIVE, kReloadBonus));
        player->ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Curse, ModifyMethod::ADDITIVE, kCurse));
        player->stats->RecalculateStats(player);
    }

    // The curse stays.
    void CeaseToBeKnight(PlayerController* player) {
        HeldLooks::Of(player)->Wear(knightLibrary, nullptr);
        auto& modifiers = player->ownerlessStatModifiers;
        // No pointer to the bonus is kept, and after loading it would be a different object
        // anyway, so it is found by its stat and exact amount. At most one is erased.
        auto bonus = std::ranges::find_if(modifiers, [](const Ref<StatModifier>& modifier) {
            return modifier->statToBoost == PlayerStatsStatType::ReloadSpeed && modifier->amount == kReloadBonus;
        });
        if (bonus != modifiers.end()) modifiers.erase(bonus);
        // Needed after a change to the list, so that the stats follow it.
        player->stats->RecalculateStats(player);
    }
};
CLASS(BulletArmorItem, PassiveItem, knightLibrary);
}  // namespace
