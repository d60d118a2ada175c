/*
 * Implements an active item that counts its uses and opens when the count reaches a threshold that
 * then rises. DoEffect advances the count, plays the sound and effect, and leaves the outcome in
 * m_isOpen; DoOwnersEffect reads that flag, so it has to come second in the same use. An opening
 * gives an item, may hurt or heal the user, and adds curse, while a failed use may only add curse.
 * Either can also lead to the ritual, which fills the room with enemies for a limited time and
 * shuts the user in.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/ExtraFight.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/core/Value.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/PickupCurse.h"
#include "items/active/ItemEvent.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/FloodFillUtility.h"

namespace {
// Opens after some uses, and holds something good. Whoever plays with it is cursed, and calls devils.
class PuzzleBoxItem : public PlayerItem {
public:
    int NumberOfUsesToOpen = 3;
    int NumUsesIncreasePerUsage = 1;
    Ref<GameObject> UseVFX;
    Ref<GameObject> OpenVFX;
    bool ShouldUseRitualEveryUse = false;
    // Compared with a random draw in CheckRitual. Each opening adds RitualChanceIncreasePerUsage,
    // so the defaults go from 0.05 to 0.10 to 0.15.
    float DemonicRitualChance = 0.05f;
    float RitualChanceIncreasePerUsage = 0.05f;
    float AmountToDamagePlayer = 0.5f;
    float ChanceToDamagePlayerOnSuccess = 0.2f;
    float MaxEnemiesToSpawn = 5;
    float ChanceToIncreaseCursePerAttempt = 0.5f;
    int CurseIncreasePerAttempt = 0;
    int CurseIncreasePerItem = 1;
    std::string DevilEnemyGuid;
    std::vector<std::string> AdditionalEnemyGuids;

    bool CanBeUsed(PlayerController* user) override {
        // A user without a current room counts as not being in a shop.
        bool isShop = user->CurrentRoom() && user->CurrentRoom()->IsShop;
        return !user->InExitCell && !isShop && PlayerItem::CanBeUsed(user);
    }

protected:
    void DoEffect(PlayerController* user) override;
    void DoOwnersEffect(PlayerController* user) override;

private:
    static void Curse(PlayerController* user, int amount);
    void TryInVain(PlayerController* user) const;
    PickupObject* Open(PlayerController* user);
    void DoDamageIfIShould(PlayerController* user);
    void CurseWith(PickupObject* item, PlayerController* user) const;
    void CheckRitual(PlayerController* user);
    void HoldRitual(PlayerController* user);
    AIActor* Summon(PlayerController* user) const;
    static FreeRoutine TimedKill(Ref<AIActor> enemy);

    static const ItemEvent<PuzzleBoxItem> s_ritual;

    int m_numberOfUses = 0;  // since it was open
    bool m_isOpen = false;   // in this use
};
CLASS(PuzzleBoxItem, PlayerItem, NumberOfUsesToOpen, NumUsesIncreasePerUsage, UseVFX, OpenVFX, ShouldUseRitualEveryUse,
      DemonicRitualChance, RitualChanceIncreasePerUsage, AmountToDamagePlayer, ChanceToDamagePlayerOnSuccess,
      MaxEnemiesToSpawn, ChanceToIncreaseCursePerAttempt, CurseIncreasePerAttempt, CurseIncreasePerItem, DevilEnemyGuid,
      AdditionalEnemyGuids);

// Ties the event to HoldRitual, so that the ritual can be asked for from CheckRitual on a vice
// client and still run the same method.
const ItemEvent<PuzzleBoxItem> PuzzleBoxItem::s_ritual("PuzzleBoxItem.Ritual", &PuzzleBoxItem::HoldRitual);

void PuzzleBoxItem::Curse(PlayerController* user, int amount) {
    // This modifier belongs to no item, and nothing in this class takes it away again. The stats
    // have to be recalculated afterwards for it to show.
    user->ownerlessStatModifiers.push_back(StatModifier::Create(
        PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, static_cast<float>(amount)));
    user->stats->RecalculateStats(user);
}

void PuzzleBoxItem::DoEffect(PlayerController* user) {
    constexpr Vector3 kOverHead{0.03125f, 1.5f, 0};
    constexpr Vector3 kOverHeadInVain{0.03125f, 1.53125f, 0};
    // The use is counted before the comparison, so with a threshold of 3 the third use opens the
    // box.
    m_isOpen = ++m_numberOfUses >= NumberOfUsesToOpen;
    Audio::Post(m_isOpen ? "Play_OBJ_puzzlebox_open_01" : "Play_OBJ_puzzlebox_turn_01", user->gameObject());
    if (GameObject* effect = m_isOpen ? OpenVFX : UseVFX)
        user->PlayEffectOnActor(effect, m_isOpen ? kOverHead : kOverHeadInVain);
    if (!m_isOpen) return;
    // The count starts over and the threshold grows: with the defaults the box opens after 3 uses,
    // then after 4 more, then after 5 more.
    m_numberOfUses = 0;
    NumberOfUsesToOpen += NumUsesIncreasePerUsage;
}

void PuzzleBoxItem::DoOwnersEffect(PlayerController* user) {
    // The ritual is rolled before the chance is raised below, so an opening is judged by the
    // chance that earlier openings left.
    CheckRitual(user);
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::LAMENT_CONFIGURUM_USES, 1);
    if (!m_isOpen) return TryInVain(user);
    PickupObject* item = Open(user);
    if (CurseIncreasePerItem > 0) CurseWith(item, user);
    DemonicRitualChance += RitualChanceIncreasePerUsage;
}

void PuzzleBoxItem::TryInVain(PlayerController* user) const {
    // With an increase of 0 the first test fails and no random number is drawn.
    if (CurseIncreasePerAttempt > 0 && Random::Value() < ChanceToIncreaseCursePerAttempt)
        Curse(user, CurseIncreasePerAttempt);
}

// --- What it holds ---

PickupObject* PuzzleBoxItem::Open(PlayerController* user) {
    constexpr float kHeight = 5;
    DebrisObject* thrown = GameManager::Instance()->RewardManager()->SpawnTotallyRandomItem(
        user->CenterPosition(), ItemQuality::B, ItemQuality::S);
    // Rolled before the check for a missing item, so the user is hurt or healed even when nothing
    // was spawned.
    DoDamageIfIShould(user);
    if (!thrown) return nullptr;
    // Without a sprite, the centre is taken to lie half a unit up and right of the position.
    Vector3 place = thrown->sprite() ? Vector3(thrown->sprite()->WorldCenter())
                                     : thrown->transform()->Position() + Vector3(0.5f, 0.5f, 0);
    GameObject* smoke = SpawnManager::SpawnVFX(ResourceCache::Acquire("Global VFX/VFX_BlackPhantomDeath"), place);
    if (auto* picture = smoke ? smoke->GetComponent<spkBaseSprite>() : nullptr) {
        picture->HeightOffGround = kHeight;
        // The depth is worked out anew because the height was just changed.
        picture->UpdateZDepth();
    }
    return thrown->gameObject()->GetComponentInChildren<PickupObject>();
}

void PuzzleBoxItem::DoDamageIfIShould(PlayerController* user) {
    // The synergy replaces the damage roll altogether: the user is healed by half a unit and can't
    // be hurt by this opening.
    if (user->HasActiveBonusSynergy(CustomSynergyType::HEART_SHAPED_BOX)) {
        Audio::Post("Play_OBJ_heart_heal_01", gameObject());
        return user->healthHaver()->ApplyHealing(0.5f);
    }
    if (Random::Value() >= ChanceToDamagePlayerOnSuccess) return;
    // The amount grows by 0.5 with each hit and is part of the saved state, so the box grows
    // harsher over its lifetime.
    AmountToDamagePlayer += 0.5f;
    user->healthHaver()->ApplyDamage(AmountToDamagePlayer, {}, StringTableManager::GetItemsString("#LAMENTBOX_ENCNAME"),
                                     CoreDamageTypes::None, DamageCategory::Normal, true);
}

// The curse lasts as long as the item is held.
void PuzzleBoxItem::CurseWith(PickupObject* item, PlayerController* user) const {
    // Without an item to carry the curse, the user gets it directly, and then it doesn't end with
    // a drop.
    if (item)
        PickupCurse::Add(*item, static_cast<float>(CurseIncreasePerItem));
    else
        Curse(user, CurseIncreasePerItem);
}

// --- The ritual ---

// In a session only the host makes enemies.
void PuzzleBoxItem::CheckRitual(PlayerController* user) {
    // A use that didn't open the box counts only if ShouldUseRitualEveryUse is set. The draw must
    // fall below the chance, so a chance of 0 never starts a ritual.
    if (!(m_isOpen || ShouldUseRitualEveryUse) || Random::Value() >= DemonicRitualChance) return;
    GameNetPortal::IsViceClient() ? s_ritual.Tell(*this, user) : HoldRitual(user);
}

void PuzzleBoxItem::HoldRitual(PlayerController* user) {
    RoomHandler* room = user->CurrentRoom();
    if (!room) return;
    // Read before ShutIn is called at the end, as the question is whether the room was already
    // sealed when the ritual began.
    bool wasSealed = room->IsSealed();
    // Marks the cells connected to the user's place. Summon asks for these marks through
    // WasFilled, so this has to run before the loop.
    FloodFillUtility::PreprocessContiguousCells(room, ToIntVector2(user->specRigidbody()->UnitCenter()));
    // The draw is a fraction and the loop runs while i is below it, which rounds up: 2.3 makes
    // three attempts and 4.7 makes five. An attempt that finds no enemy or no cell isn't made up
    // for.
    float count = Random::Range(2.0f, MaxEnemiesToSpawn);
    bool hasCome = false;
    for (int i = 0; static_cast<float>(i) < count; ++i)
        if (AIActor* enemy = Summon(user)) {
            hasCome = true;
            // Each enemy gets its own timer, run on the enemy itself.
            enemy->StartRoutine(TimedKill(enemy));
            enemy->HandleReinforcementFallIntoRoom();
        }
    // If no enemy could be placed, the room is left open and its reward untouched.
    if (!hasCome) return;
    // Only a room that wasn't sealed loses its standard reward; in one that was, the fight already
    // going on keeps its own.
    if (!wasSealed) room->PreventStandardRoomReward = true;
    ExtraFight::ShutIn(room);
}

AIActor* PuzzleBoxItem::Summon(PlayerController* user) const {
    constexpr float kNearest = 4, kFarthest = 20;
    // Here -1 stands for DevilEnemyGuid, and other values are indices into the additional list. An
    // empty list leaves only the devil.
    int choice = AdditionalEnemyGuids.empty() ? -1 : Random::Range(-1, static_cast<int>(AdditionalEnemyGuids.size()));
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(choice < 0 ? DevilEnemyGuid : AdditionalEnemyGuids[choice]);
    if (!original) return nullptr;
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    IntVector2 target = ToIntVector2(user->CenterPosition()), clearance = original->Clearance();
    // Tests the whole footprint from its corner: a clearance of 2 by 2 checks four cells. One cell
    // that is a top wall, nearer than 4 or farther than 20 from the user rejects the place.
    auto isFit = [&](IntVector2 corner) {
        for (int x = 0; x < clearance.x; ++x)
            for (int y = 0; y < clearance.y; ++y) {
                IntVector2 cell = corner + IntVector2(x, y);
                float distance = Vector2::Distance(cell.ToVector2(), target.ToVector2());
                if (data->isTopWall(cell.x, cell.y) || distance < kNearest || distance > kFarthest) return false;
            }
        return true;
    };
    // Only the corner cell has to be connected to the user; the rest of the footprint is tested by
    // isFit alone.
    auto isInReach = [&](IntVector2 corner) { return FloodFillUtility::WasFilled(corner) && isFit(corner); };
    const RoomHandler* room = user->CurrentRoom();
    std::optional<IntVector2> cell = room->GetRandomAvailableCell(clearance, original->PathableTiles, false, isInReach);
    // If no connected cell fits, any fitting cell in the room will do. If that fails too, this
    // attempt yields null, which HoldRitual skips.
    if (!cell) cell = room->GetRandomAvailableCell(clearance, original->PathableTiles, false, isFit);
    return cell ? AIActor::Spawn(original, *cell, user->CurrentRoom(), true) : nullptr;
}

FreeRoutine PuzzleBoxItem::TimedKill(Ref<AIActor> enemy) {
    constexpr float kStay = 60;
    co_await Seconds(kStay);
    // The enemy may have died or been destroyed during the wait, so both are checked before it is
    // removed.
    if (enemy && enemy->healthHaver()->IsAlive()) enemy->EraseFromExistence(false, true);
}
}  // namespace
// These values change with use and have to outlive the object. m_isOpen is left out because each
// use sets it anew.
STATE(PuzzleBoxItem, m_numberOfUses, NumberOfUsesToOpen, DemonicRitualChance, AmountToDamagePlayer);
