/*
 * Finds things a player carries that fit a request, offers them one by one and takes the accepted
 * one. SherpaDetectItem fills AllValidTargets and reports success or failure. In a later state
 * PrepareTakeSherpaPickup fetches that search from the previous node, steps its index and puts the
 * name of the target into the dialogue. TakeSherpaPickup, in the same state as the offer, reads
 * that index and takes the pickup. The list is thus shared by the three actions, and the search
 * must have run first. IsOnSherpaMoneyStep stands apart and reads saved flags.
 */
#include "text/actions/SherpaDetectItem.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/shots/Projectile.h"
#include "items/active/JetpackItem.h"
#include "items/active/ProximityMine.h"
#include "items/active/RemoteMineController.h"
#include "items/active/RemoteMineItem.h"
#include "items/active/SpawnObjectPlayerItem.h"
#include "items/active/ThrownGoopItem.h"
#include "items/passive/PassiveGooperItem.h"
#include "items/passive/WingsItem.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "text/actions/CarriedPickups.h"
#include "text/actions/PrepareTakeSherpaPickup.h"

CLASS(SherpaDetectItem, OrvikFsmStateAction, detectType, pickupId, numToTake, SuccessEvent, FailEvent);
CLASS(PrepareTakeSherpaPickup, OrvikFsmStateAction, OnOutOfItems, CurrentPickupTargetIndex);

// --- The search ---

template <class Modifier>
static bool Fires(const Gun* gun) {
    // A gun without a volley fires nothing to look at; otherwise one matching projectile in one
    // module is enough, and empty entries are passed over.
    if (!gun->Volley()) return false;
    return std::ranges::any_of(gun->Volley()->projectiles, [](const Ref<ProjectileModule>& module) {
        return std::ranges::any_of(module->projectiles, [](const Ref<Projectile>& projectile) {
            return projectile && projectile->GetComponent<Modifier>();
        });
    });
}

static const GameObject* ObjectOf(const PlayerItem* item) {
    if (const auto* spawner = As<SpawnObjectPlayerItem>(item)) return spawner->objectToSpawn;
    if (const auto* mine = As<RemoteMineItem>(item)) return mine->objectToSpawn;
    return nullptr;
}

// Guns are judged by what they fire, active items by what they spawn; passive items are not asked.
void SherpaDetectItem::FindExplosive() {
    for (Gun* gun : TalkingPlayer()->inventory->AllGuns())
        if (Fires<ExplosiveModifier>(gun)) AllValidTargets.emplace_back(gun);
    for (PlayerItem* item : TalkingPlayer()->activeItems) {
        const GameObject* spawned = ObjectOf(item);
        if (spawned && (spawned->GetComponent<RemoteMineController>() || spawned->GetComponent<ProximityMine>()))
            AllValidTargets.emplace_back(item);
    }
}

void SherpaDetectItem::FindGoopy() {
    for (Gun* gun : TalkingPlayer()->inventory->AllGuns())
        if (Fires<GoopModifier>(gun)) AllValidTargets.emplace_back(gun);
    for (PlayerItem* item : TalkingPlayer()->activeItems) {
        // Narrower than ObjectOf alone: an item that is merely a RemoteMineItem is left out.
        const GameObject* spawned = Is<SpawnObjectPlayerItem>(item) ? ObjectOf(item) : nullptr;
        if (spawned && spawned->GetComponent<ThrownGoopItem>()) AllValidTargets.emplace_back(item);
    }
    for (PassiveItem* item : TalkingPlayer()->passiveItems)
        if (Is<PassiveGooperItem>(item)) AllValidTargets.emplace_back(item);
}

void SherpaDetectItem::FindFlying() {
    for (PlayerItem* item : TalkingPlayer()->activeItems)
        if (Is<JetpackItem>(item)) AllValidTargets.emplace_back(item);
    for (PassiveItem* item : TalkingPlayer()->passiveItems)
        if (Is<WingsItem>(item)) AllValidTargets.emplace_back(item);
}

void SherpaDetectItem::FindTargets() {
    switch (detectType) {
        case DetectType::SPECIFIC_ITEM:
            // An unknown id leaves the list empty, which OnEnter reports as a failure.
            if (const PickupObject* prefab = PickupObjectDatabase::GetById(pickupId))
                AllValidTargets = CarriedPickups::Matching(TalkingPlayer(), prefab);
            break;
        case DetectType::SOMETHING_EXPLOSIVE: return FindExplosive();
        case DetectType::SOMETHING_GOOPY: return FindGoopy();
        case DetectType::SOMETHING_FLYING: return FindFlying();
    }
}

void SherpaDetectItem::OnEnter() {
    // The list is kept after the search for later states, so a new search must start from nothing
    // or old finds would count again.
    AllValidTargets.clear();
    FindTargets();
    // With numToTake 3 and two matches the search fails. A 0 is raised to 1, as an empty list
    // would otherwise pass. The other kinds need one find.
    const int needed = detectType == DetectType::SPECIFIC_ITEM ? std::max<int>(numToTake, 1) : 1;
    SendEvent(static_cast<int>(AllValidTargets.size()) >= needed ? SuccessEvent : FailEvent);
    Finish();
}

// --- The hand-over ---

namespace {
// Takes what the dialogue of this state has named.
class TakeSherpaPickup : public OrvikFsmStateAction {
public:
    std::string failure;
    ScriptInt numToTake = 1;

    Ref<SherpaDetectItem> parentAction;  // none after it was paid

    void OnEnter() override {
        if (!parentAction) parentAction = GetActionInPreviousNode<SherpaDetectItem>();
        const auto* offer = State()->FindAction<PrepareTakeSherpaPickup>();
        if (parentAction && offer) Take(offer->CurrentPickupTargetIndex);
        Finish();
    }

private:
    void Take(int index) {
        const auto& targets = parentAction->AllValidTargets;
        // An index outside the list, such as -1, becomes a null target and so the failure event.
        const PickupObject* target =
            index >= 0 && index < static_cast<int>(targets.size()) ? targets[index].Get() : nullptr;
        // On failure the search is kept for another try; after payment it is dropped, so that the
        // next entry must fetch one anew.
        if (target && CarriedPickups::Take(TalkingPlayer(), target->PickupObjectId, numToTake))
            parentAction = nullptr;
        else
            SendEvent(failure);
    }
};
CLASS(TakeSherpaPickup, OrvikFsmStateAction, failure, numToTake);
}  // namespace

void PrepareTakeSherpaPickup::OnEnter() {
    if (!m_parentAction) m_parentAction = GetActionInPreviousNode<SherpaDetectItem>();
    if (m_parentAction) {
        // Handed over before the offer, so that both work on one list. This action must be entered
        // before the taker, which reads the index stepped here.
        if (auto* taker = State()->FindAction<TakeSherpaPickup>()) taker->parentAction = m_parentAction;
        OfferNext();
    }
    Finish();
}

void PrepareTakeSherpaPickup::OfferNext() {
    const auto& targets = m_parentAction->AllValidTargets;
    const int count = static_cast<int>(targets.size());
    // With two targets the index goes 0, 1, 2, where 2 sends OnOutOfItems; the next entry falls
    // back to -1 and offers 0 again. An empty list arrives at 0, which is already out.
    if (CurrentPickupTargetIndex >= count) CurrentPickupTargetIndex = -1;
    if (++CurrentPickupTargetIndex >= count) return SendEvent(OnOutOfItems);
    const PickupObject* target = targets[CurrentPickupTargetIndex];
    // A target without a trackable leaves the replacement string as it was.
    if (const EncounterTrackable* trackable = target ? target->encounterTrackable() : nullptr)
        SetReplacementString(trackable->journalData()->GetPrimaryDisplayName());
}

// The first step not yet complete decides, so the order of the table matters. With step 1 complete
// and step 2 not, step 2 answers: true if its first flag is set and its second is not. When the
// four are complete the answer is false.
bool PrepareTakeSherpaPickup::IsOnSherpaMoneyStep() {
    using enum TombrelFlags;
    struct Step {
        TombrelFlags complete, first, second;
    };
    static constexpr Step kSteps[] = {{SHERPA_UNLOCK1_COMPLETE, SHERPA_UNLOCK1_ELEMENT1, SHERPA_UNLOCK1_ELEMENT2},
                                      {SHERPA_UNLOCK2_COMPLETE, SHERPA_UNLOCK2_ELEMENT1, SHERPA_UNLOCK2_ELEMENT2},
                                      {SHERPA_UNLOCK3_COMPLETE, SHERPA_UNLOCK3_ELEMENT1, SHERPA_UNLOCK3_ELEMENT2},
                                      {SHERPA_UNLOCK4_COMPLETE, SHERPA_UNLOCK4_ELEMENT1, SHERPA_UNLOCK4_ELEMENT2}};
    const GameStatsManager* stats = GameStatsManager::Instance();
    if (!stats->GetFlag(SHERPA_READY_FOR_UNLOCKS)) return false;
    for (const Step& step : kSteps)
        if (!stats->GetFlag(step.complete)) return stats->GetFlag(step.first) && !stats->GetFlag(step.second);
    return false;
}
