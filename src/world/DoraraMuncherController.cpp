/*
 * A gun passes from TossPlayerEquippedGun through Swallow, which records it, to a routine on the
 * dungeon that plays the meal and then asks HasEarnedReward. If the answer is yes, DoReward throws
 * an item and empties the two slots. Two kinds share this path: with two guns required, the pair
 * itself decides the item; with more, a count kept in the statistics decides until the first
 * reward, and chance afterwards. The gun must be recorded before the routine judges it, and the
 * slots may be emptied only once the item is chosen.
 */
#include "world/DoraraMuncherController.h"

#include "actors/AIAnimator.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "items/Barter.h"
#include "items/ItemState.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/TossedPicture.h"

RECORD(DoraraMuncherRecipe, Annotation, gunIDs_A, gunIDs_B, resultID, flagToSet);
CLASS(DoraraMuncherController, OrvikBehaviour, RequiredNumberOfGuns, LootTable, DefinedRecipes, QualityDistribution,
      CanBeReused, evilMuncherReward, evilMuncherPostRewardChance, steamEffect);
// Only the two eaten guns are remembered here. The toss count is not, because the evil one reads
// it back from the statistics in WhenStarted.
STATE(DoraraMuncherController, m_first, m_second);

static GameStatsManager& Stats() { return *GameStatsManager::Instance(); }

void DoraraMuncherController::WhenStarted() {
    // Read before the early return below, so the count is right even where there is no floor map.
    // Swallow raises the statistic and this member together, which keeps them equal.
    if (IsEvil()) m_gunsTossed = static_cast<int>(Stats().GetPlayerStatValue(TrackedStats::DORARAS_EVIL_MUNCHED));
    if (!FloorMap::HasInstance()) return;
    RoomHandler* room =
        GameManager::Instance()->Dungeon()->data->GetAbsoluteRoomFromPosition(IntXY(transform()->Position()));
    if (room)
        FloorMap::Instance()->RegisterRoomIcon(room, ResourceCache::Acquire("Global Prefabs/Minimap_Muncher_Icon"));
}

// It was about to give something.
void DoraraMuncherController::GoOnAsRemembered() {
    // With both slots filled, the meal was over but the reward still due, so only DoReward runs,
    // without the toss. A single remembered gun starts nothing and waits for its partner. Who
    // tossed the guns is not remembered, hence the leading player.
    if (m_first && m_second) GameManager::Instance()->Dungeon()->StartRoutine(this, DoReward(LeadingPlayer()));
}

// --- Eating ---

void DoraraMuncherController::TossPlayerEquippedGun(PlayerController* player) {
    // Cleared before the check, so that a refused gun does not leave the answer of an earlier meal
    // standing.
    ShouldGiveReward = false;
    if (!Barter::CanSpareGun(*player)) return;
    Gun* gun = player->CurrentGun();
    // Recording and tossing both need the gun, so it is destroyed last.
    Swallow(*gun);
    TossObjectIntoPot(player, gun->sprite(), player->CenterPosition());
    player->inventory->DestroyCurrentGun();
}

void DoraraMuncherController::Swallow(const Gun& gun) {
    // When the required number is not two, guns are merely counted and the slots stay empty.
    // GetRecipeItem then finds nothing, and the quality comes from the count.
    if (RequiredNumberOfGuns != 2) {
        Stats().RegisterStatChange(TrackedStats::DORARAS_EVIL_MUNCHED, 1);
        ++m_gunsTossed;
        return;
    }
    // The slots hold the database's template and not the player's own gun, which the caller
    // destroys right afterwards.
    Gun* original = As<Gun>(PickupObjectDatabase::GetById(gun.PickupObjectId));
    if (!m_first)
        m_first = original;
    else if (!m_second)
        m_second = original;
    else
        Log::Error("DORARA MUNCHER FAIL TYPE 1");
}

void DoraraMuncherController::TossObjectIntoPot(PlayerController* player, spkBaseSprite* spriteSource,
                                                Vector3 startPosition) {
    // Nothing is swallowed here. Called directly, it leaves slots and count as they were, and the
    // verdict rests on what was eaten before.
    GameManager::Instance()->Dungeon()->StartRoutine(  // also if the player goes away meanwhile
        this, HandleTossObjectIntoPot({*spriteSource, XY(startPosition)}, player));
}

// IsProcessing is up from the start until the verdict is known. Whoever waits for it to fall can
// then read ShouldGiveReward, which is set before it on both ways out.
Routine DoraraMuncherController::HandleTossObjectIntoPot(TossedPicture tossed, Ref<PlayerController> player) {
    constexpr float kFlight = 0.5f;
    constexpr int kBite = 8;  // the frame in which the mouth shuts
    IsProcessing = true;
    ShouldGiveReward = false;
    aiAnimator()->PlayUntilFinished("activate");
    co_await Seconds(0.4f);
    const Ref<spkSprite> picture = tossed.Appear();
    co_await FlyInto(picture, sprite(), kFlight, kBite);
    picture->gameObject()->Destroy();
    co_await Seconds(0.25f);

    // Asked once and stored, because for an evil one that has already paid out each call draws a
    // new random number and could answer differently.
    ShouldGiveReward = HasEarnedReward();
    if (!ShouldGiveReward) {
        aiAnimator()->PlayUntilCancelled("idle");
        IsProcessing = false;
        co_return;
    }
    // Talking stays off until DoReward has ended: 4.75 seconds here, then 0.6 and 2.4 there, 7.75
    // in all. IsProcessing falls earlier, after the 4.75.
    if (talkDoer()) talkDoer()->SetIsInteractable(false);
    co_await Seconds(4.75f);
    IsProcessing = false;
    co_await DoReward(player);
    if (talkDoer()) talkDoer()->SetIsInteractable(true);
}

// The ordinary one needs both slots filled. The evil one first needs enough tosses: if 10 are
// required and 9 are on the account, the next gun makes 10 and earns the reward. Once its flag is
// set, only the draw counts.
bool DoraraMuncherController::HasEarnedReward() const {
    const bool isFull = m_first && m_second;
    if (!IsEvil()) return isFull;
    if (!Stats().GetFlag(TombrelFlags::MUNCHER_EVIL_COMPLETE)) return isFull || m_gunsTossed >= RequiredNumberOfGuns;
    const float chance = Random::Value();
    Log::Message("evil chance! {0}", chance);
    // With the default of 0.07, a draw of 0.05 wins and one of 0.07 does not, so about 7 tosses in
    // 100 pay out.
    return chance < evilMuncherPostRewardChance;
}

// --- Giving ---

Routine DoraraMuncherController::DoReward(Ref<PlayerController> player) {
    co_await Seconds(0.6f);
    // A win by chance passes this test too once the count has reached the required number, since a
    // reward does not lower it.
    if ((m_first && m_second) || m_gunsTossed >= RequiredNumberOfGuns) SpawnReward(player);
    Stats().RegisterStatChange(TrackedStats::DORARAS_MUNCHED, 1);
    // Must follow SpawnReward: GetItemForPlayer reads this flag to tell the evil one's first,
    // fixed reward from later ones. Set sooner, it would make the fixed reward unreachable.
    if (IsEvil()) Stats().SetFlag(TombrelFlags::MUNCHER_EVIL_COMPLETE, true);
    // FindVariable gives a pointer into the state machine, so the write reaches its own variable.
    // Machines without that variable are passed over.
    if (!CanBeReused)
        for (const Ref<ScriptrailFsm>& fsm : scriptrailFsms())
            if (bool* canBeUsed = fsm->FindVariable<bool>("canBeUsed")) *canBeUsed = false;
    // Emptied only now, because recipe and quality are both worked out from the slots. From here a
    // reusable muncher can take a new pair, and GoOnAsRemembered finds nothing left to give.
    m_first = m_second = nullptr;
    // Holds back the caller, which allows talking again only when this routine ends.
    co_await Seconds(2.4f);
}

void DoraraMuncherController::SpawnReward(PlayerController* player) {
    GameObject* reward = GetItemForPlayer(player);
    if (!reward) return;
    const auto* picture = reward->GetComponent<spkBaseSprite>();
    // Subtracting the middle of the picture puts the item's centre, not its origin, on the
    // muncher's centre. With the muncher at (10, 5) and a middle of (0.5, 0.25), it spawns at
    // (9.5, 4.75). Without a picture the offset is zero.
    const Vector3 middle = picture ? picture->GetBounds().center : Vector3();
    DebrisObject* thrown =
        LootEngine::SpawnItem(reward, Vector3(sprite()->WorldCenter()) - middle, Vector2::Down(), 20);
    if (!thrown) return;
    thrown->bounceCount = 0;
    thrown->OnGrounded.Add<&DoraraMuncherController::HandleRewardLanded>(this);
}

void DoraraMuncherController::HandleRewardLanded(DebrisObject* reward) {
    // Unsubscribes first, so that a later landing of the same item brings no second puff of steam.
    reward->OnGrounded.Remove<&DoraraMuncherController::HandleRewardLanded>(this);
    if (!steamEffect || !reward->sprite()) return;
    const Vector2 place = reward->sprite()->WorldCenter();
    SpawnManager::SpawnVFX(steamEffect, Vector3(place.x, place.y, place.y - 1));
}

GameObject* DoraraMuncherController::GetItemForPlayer(PlayerController* player) const {
    // The evil one's first reward is fixed. If its ID finds nothing, the result is null and the
    // loot table is not tried.
    if (IsEvil() && !Stats().GetFlag(TombrelFlags::MUNCHER_EVIL_COMPLETE)) {
        const PickupObject* reward = PickupObjectDatabase::GetById(evilMuncherReward);
        return reward ? reward->gameObject() : nullptr;
    }
    // A recipe goes before the loot table. The lookup may also set the recipe's flag, so call it
    // only when a reward is really being given.
    if (const PickupObject* result = GetRecipeItem()) return result->gameObject();

    ItemChoice choice;
    // Items of another quality drop out. A familiar one is kept as a fallback without further
    // checks, while a new one must have its prerequisites met and be droppable for this player.
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        if (item->quality != quality) return;
        if (ItemChoice::IsFamiliar(item))
            choice.AddFallback(item, weight);
        else if (item->PrerequisitesMet() && item->CanActuallyBeDropped(player))
            choice.Add(item, weight);
    };
    GameObject* found = choice.Choose(LootTable, DetermineQualityToSpawn(), judge, &Random::Value);
    if (!found) Log::Error("Failed to get any item at all.");
    return found;
}

PickupObject* DoraraMuncherController::GetRecipeItem() const {
    if (!m_first || !m_second) return nullptr;
    auto has = [](const std::vector<int>& ids, const Gun& gun) {
        return std::ranges::find(ids, gun.PickupObjectId) != ids.end();
    };
    // The guns may come in either order: with list A holding 1 and list B holding 2, eating 2 and
    // then 1 matches as well. The first matching recipe ends the search, so the order of
    // DefinedRecipes matters.
    for (const DoraraMuncherRecipe& recipe : DefinedRecipes) {
        if (!(has(recipe.gunIDs_A, *m_first) && has(recipe.gunIDs_B, *m_second)) &&
            !(has(recipe.gunIDs_A, *m_second) && has(recipe.gunIDs_B, *m_first)))
            continue;
        PickupObject* result = PickupObjectDatabase::GetById(recipe.resultID);
        // The flag is set only if the result exists. Otherwise null goes back and the caller turns
        // to the loot table.
        if (result && recipe.flagToSet != TombrelFlags::NONE) Stats().SetFlag(recipe.flagToSet, true);
        return result;
    }
    return nullptr;
}

// Between those of the two guns, now and then one better.
PickupObjectItemQuality DoraraMuncherController::DetermineQualityToSpawn() const {
    constexpr int kBest = static_cast<int>(ItemQuality::S);
    // Guns that were only counted have no qualities to compare, so the draw alone decides: A in
    // about three cases of four, otherwise S.
    if (!m_first && m_gunsTossed >= RequiredNumberOfGuns)
        return Random::Value() > 0.25f ? ItemQuality::A : ItemQuality::S;
    if (!m_first || !m_second) {
        Log::Error("Problem of type 2 in Dorara Muncher!");
        // Takes the quality of whichever gun is there, or C if there is none, so the loot table
        // still gets a usable value.
        return m_first ? m_first->quality : m_second ? m_second->quality : ItemQuality::C;
    }
    // The braces matter: this form of std::minmax returns values, while the one with two arguments
    // would return references to temporaries that are gone after this line.
    const auto [low, high] = std::minmax({static_cast<int>(m_first->quality), static_cast<int>(m_second->quality)});
    // One draw serves the whole loop, and the range from zero to one is cut into as many parts as
    // there are qualities from low to high.
    const float draw = Random::Value(), step = 1.0f / static_cast<float>(high - low + 1);
    int quality = low;
    // The curve works as a cumulative distribution. With low 1, high 3 and a straight curve, the
    // bounds are 0.33 and 0.67: a draw of 0.5 passes the first and stops at the second, giving 2.
    // With equal qualities the loop does not run.
    for (float part = step; quality < high && QualityDistribution.Evaluate(part) <= draw; part += step) ++quality;
    // About one time in twenty, the drawn quality goes up by one. From low 1 and high 3, a drawn 3
    // becomes 4, but a drawn 1 only becomes 2. If the better gun is already S, this is left out.
    if (high < kBest && Random::Value() > 0.95f) ++quality;
    // The cast needs a value from 0 to S, and a gun's quality below zero would otherwise come
    // through as it is.
    return static_cast<ItemQuality>(std::clamp(quality, 0, kBest));
}
