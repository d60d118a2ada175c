/*
 * Decides what the rat loses when it is hit, records it and shows it flying off. DropKey and
 * DropReward write to NumKeysDropped or DroppedRewardIds, tell the other peer and then start
 * ThrowDropTo, which adds nothing to the record. The record is what gets spawned in the room after
 * the match, so both peers keep one.
 */
#include "core/OrvikUtility.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "items/loot/RewardManager.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorThrowAmmoState.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutDroppedItem.h"
#include "net/PlayerEvent.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "world/SpawnManager.h"

using enum PickupObjectItemQuality;
static constexpr int kKey = -1, kNothing = -2;

void PunchoutAIActor::ForgetDrops() {
    NumKeysDropped = 0;
    DroppedRewardIds.clear();
    m_droppedFirstKey = false;
    // The upper bound is exclusive, so the countdown ends with hit 5, 6, 7 or 8.
    m_hitUntilFirstDrop = Random::Range(5, 9);
    m_hasDroppedStarDrop = false;
    m_glassWardsDropped = 0;
    NumTimesTripleStarred = 0;
}

void PunchoutAIActor::DropForHit(bool isLeft) {
    // std::exchange hands back the old value, so only the first hit since ForgetDrops finds false
    // and drops the key.
    if (!std::exchange(m_droppedFirstKey, true)) DropKey(isLeft);
    // At 0 the countdown stays put and drops no more. The roll below is separate, so the hit that
    // ends it can give two rewards.
    if (m_hitUntilFirstDrop > 0 && --m_hitUntilFirstDrop == 0) DropReward(isLeft, {COMMON, D, C});
    if (Random::Value() < m_punchoutController->NormalHitRewardChance) DropReward(isLeft);
}

void PunchoutAIActor::DropForFirstStarHit(bool isLeft) {
    if (!std::exchange(m_hasDroppedStarDrop, true)) DropReward(isLeft, {A});
}

void PunchoutAIActor::DropForPhase(bool isLeft) { DropReward(isLeft, {Phase == 0 ? C : B}); }

// Whoever only looks on gets the same in the end.
static const PlayerEvent<int> s_drop("RatDrops", [](int id) {
    const PunchoutController* match = PunchoutController::Instance();
    PunchoutAIActor* rat = match ? match->Opponent.Get() : nullptr;
    // The message may come when no match runs here; then there is nothing to record in.
    if (!rat) return;
    if (id == kKey)
        ++rat->NumKeysDropped;
    else if (PickupObjectDatabase::GetById(id))
        rat->DroppedRewardIds.push_back(id);
});

void PunchoutAIActor::DropKey(bool isLeft) {
    ++NumKeysDropped;
    s_drop.Tell(kKey);
    StartRoutine(ThrowDropTo(isLeft, kKey));
}

void PunchoutAIActor::DropReward(bool isLeft, const std::vector<PickupObjectItemQuality>& targetQualities) {
    const int id = FindReward(targetQualities);
    if (id == kNothing) return;
    // Recorded before the throw, which may have to wait, so a match that ends meanwhile still pays
    // it out.
    DroppedRewardIds.push_back(id);
    s_drop.Tell(id);
    StartRoutine(ThrowDropTo(isLeft, id));
}

int PunchoutAIActor::FindReward(const std::vector<PickupObjectItemQuality>& targetQualities) {
    if (targetQualities.empty()) {
        const std::vector<int>& rewards = m_punchoutController->NormalHitRewards;
        if (rewards.empty()) return kNothing;
        const int id = rewards[Random::Range(0, static_cast<int>(rewards.size()))];
        if (id != GlobalItemIds::GlassWardStone) return id;
        // With a limit of 3, the fourth stone drawn becomes a small heart.
        if (m_glassWardsDropped >= m_punchoutController->MaxGlassWardStones) return GlobalItemIds::SmallHeart;
        ++m_glassWardsDropped;
        return id;
    }
    if (targetQualities.size() > 1)
        Log::Message("Dropping a {0}-{1} item.", ToText(targetQualities.front()), ToText(targetQualities.back()));
    else
        Log::Message("Dropping a {0} item.", ToText(targetQualities.front()));
    GameManager* game = GameManager::Instance();
    RewardManager* rewards = game->RewardManager();
    GenericLootTable* table = OrvikUtility::RandomBool() ? rewards->GunsLootTable : rewards->ItemsLootTable;
    const auto quality = targetQualities[Random::Range(0, static_cast<int>(targetQualities.size()))];
    const GameObject* item = rewards->GetItemForPlayer(game->BestActivePlayer(), table, quality, {});
    // Without an item of that quality, DropReward neither records nor sends anything.
    return item ? item->GetComponent<PickupObject>()->PickupObjectId : kNothing;
}

// Nothing appears during a throw.
Routine PunchoutAIActor::ThrowDropTo(bool isLeft, int pickupId) {
    while (As<PunchoutAIActorThrowAmmoState>(State())) co_await NextFrame();
    // The place is read after the wait, so the drop starts from where the rat is then.
    GameObject* drop =
        SpawnManager::SpawnVFX(DroppedItemPrefab, transform()->Position() + Vector3(-0.25f, 2.5f, 0), Quaternion());
    if (!drop) co_return;
    auto* flight = drop->GetComponent<PunchoutDroppedItem>();
    // A key, or an id the database does not know, keeps the sprite of the prefab.
    if (const PickupObject* pickup = pickupId == kKey ? nullptr : PickupObjectDatabase::GetById(pickupId))
        flight->sprite()->SetSprite(pickup->sprite()->Collection(), pickup->sprite()->spriteId());
    flight->Init(isLeft);
}
