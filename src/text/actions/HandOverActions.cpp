// Characters who want something from the player: one thing after another, as the blacksmith, or any one thing.
#include "items/PickupObject.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/actions/CarriedPickups.h"
#include "text/actions/DialogueBox.h"
#include "text/actions/OrvikFsmStateAction.h"
#include "text/actions/OrvikScriptrailUtility.h"

// Lets a character ask for things, find out whether the player can hand them over, and take them.
// BlacksmithDetectItem steps through a list of DesiredItem entries over several visits and
// rewrites the line of a DialogueBox in its own state to fit the current wish.
// TakeBlacksmithPickup has to sit in the state entered right after that one, because it reads the
// wish and the target from the previously active state; once paid, it sets the wish's flag, by
// which later checks pass over it. TestPickup and TakePickup need no such partner and keep nothing
// between visits.
ENUM(DesiredItemDetectType, SPECIFIC_ITEM = 0, CURRENCY = 1, META_CURRENCY = 2, KEYS = 3);

struct DesiredItem {
    using DetectType = DesiredItemDetectType;

    TombrelFlags flagToSet = TombrelFlags::NONE;  // once it is paid
    DetectType type = DetectType::SPECIFIC_ITEM;
    int specificItemId = 0;
    int amount = 0;
};
RECORD(DesiredItem, flagToSet, type, specificItemId, amount);

namespace {
using ConsumableType = OrvikScriptrailUtility::ConsumableType;

// --- The blacksmith ---

ConsumableType ConsumableOf(DesiredItem::DetectType type) {
    // SPECIFIC_ITEM would come out as Currency here, so both callers sort that type out first.
    if (type == DesiredItem::DetectType::META_CURRENCY) return ConsumableType::MetaCurrency;
    return type == DesiredItem::DetectType::KEYS ? ConsumableType::Keys : ConsumableType::Currency;
}

// Walks through his wishes. The state's dialogue asks for the one that the player could fulfil now; the next visit asks
// for the next.
class BlacksmithDetectItem : public OrvikFsmStateAction {
public:
    std::vector<DesiredItem> desires;
    std::string NextDesireEvent, OutOfDesiresEvent;

    // Null once the index has run past the list, which is how DoCheck notices the end of a round.
    // The pointer leads into desires and doesn't outlive a change to that vector.
    const DesiredItem* GetCurrentDesire() const {
        return m_currentDesireIndex < desires.size() ? &desires[m_currentDesireIndex] : nullptr;
    }
    // Null for wishes that are an amount, and after a check that named no item.
    const PickupObject* GetTargetPickupObject() const { return m_currentTarget; }

    void OnEnter() override {
        DoCheck();
        Finish();
    }

private:
    // Handles one visit: it either asks for something or sends one event and leaves the asking to
    // a later visit. With two copies of a wanted item, the first visit names index 0 and the
    // second index 1; the third finds index 2 at the end of the list and goes on to the next wish.
    void DoCheck() {
        m_currentTarget = nullptr;
        // Cleared on each visit but worked out only when a wish is first searched. A wish for an
        // amount is therefore asked for once, and if it is still unpaid on the next visit, the
        // round goes on.
        m_canPay = false;
        const DesiredItem* desire = GetCurrentDesire();
        if (!desire) {
            // Winds everything back, so the next visit begins again with the first wish.
            m_currentTargets.reset();
            m_currentTargetIndex = m_currentDesireIndex = 0;
            return SendEvent(OutOfDesiresEvent);
        }
        if (GameStatsManager::Instance()->GetFlag(desire->flagToSet)) return NextDesire();
        // The search is done once for a wish and kept over visits, or the target index would have
        // nothing steady to count through.
        if (!m_currentTargets) {
            m_currentTargetIndex = 0;
            CheckPlayerForDesire(*desire);
        }
        if (m_currentTargetIndex < m_currentTargets->size())
            NameTarget((*m_currentTargets)[m_currentTargetIndex++]);
        else if (!m_canPay)
            return NextDesire();
        AskFor(desire->type);
    }

    // The index moves before the event goes out, so whatever the event leads to already sees the
    // next wish.
    void NextDesire() {
        m_currentTargets.reset();
        m_currentTargetIndex = 0;
        ++m_currentDesireIndex;
        SendEvent(NextDesireEvent);
    }

    void CheckPlayerForDesire(const DesiredItem& desire) {
        // Makes the list exist even when nothing is found, since DoCheck reads its size without
        // asking whether it is there.
        m_currentTargets.emplace();
        if (desire.type != DesiredItem::DetectType::SPECIFIC_ITEM) {
            const float owned = OrvikScriptrailUtility::GetConsumableValue(TalkingPlayer(), ConsumableOf(desire.type));
            // Rounded because the value is a float: 99.6 counts as 100 and meets a wish for 100.
            m_canPay = std::round(owned) >= static_cast<float>(desire.amount);
        } else if (PickupObject* prefab = PickupObjectDatabase::GetById(desire.specificItemId)) {
            // Only the number of matches is used; the list holds the template that many times. An
            // unknown id leaves it empty, and the wish is passed over.
            m_currentTargets->assign(CarriedPickups::Matching(TalkingPlayer(), prefab).size(), prefab);
        }
    }

    void NameTarget(PickupObject* target) {
        m_currentTarget = target;
        if (const EncounterTrackable* trackable = target->encounterTrackable())
            SetReplacementString(trackable->GetModifiedDisplayName());
    }

    // The last DialogueBox of the state wins, and only its first line is replaced. Without a box,
    // or with one that has no lines, nothing changes.
    void AskFor(DesiredItem::DetectType type) const {
        DialogueBox* question = nullptr;
        for (ScriptAction* action : State()->actions)
            if (auto* box = As<DialogueBox>(action)) question = box;
        if (question && !question->dialogue.empty()) question->dialogue[0] = std::string(QuestionFor(type));
    }

    static const char* QuestionFor(DesiredItem::DetectType type) {
        switch (type) {
            case DesiredItem::DetectType::CURRENCY: return "#BLACKSMITH_ASK_FOR_AMOUNT_OF_COINS";
            case DesiredItem::DetectType::META_CURRENCY: return "#BLACKSMITH_ASK_FOR_AMOUNT_OF_META_CURRENCY";
            case DesiredItem::DetectType::KEYS: return "#BLACKSMITH_ASK_FOR_AMOUNT_OF_KEYS";
            case DesiredItem::DetectType::SPECIFIC_ITEM: break;
        }
        return "#BLACKSMITH_ASK_FOR_SPECIFIC";
    }

    size_t m_currentDesireIndex = 0;
    // Templates that the player has copies of, once for each; none before they were searched.
    std::optional<std::vector<Ref<PickupObject>>> m_currentTargets;
    size_t m_currentTargetIndex = 0;
    Ref<PickupObject> m_currentTarget;
    bool m_canPay = false;
};
CLASS(BlacksmithDetectItem, OrvikFsmStateAction, desires, NextDesireEvent, OutOfDesiresEvent);

// Takes what the state before has asked for.
class TakeBlacksmithPickup : public OrvikFsmStateAction {
public:
    // The flag is set only when something was really taken, so a refused wish comes up again in a
    // later round. If the previous state holds no BlacksmithDetectItem, the action just finishes.
    void OnEnter() override {
        const auto* question = GetActionInPreviousNode<BlacksmithDetectItem>();
        const DesiredItem* desire = question ? question->GetCurrentDesire() : nullptr;
        if (desire && Take(*desire, question->GetTargetPickupObject()))
            GameStatsManager::Instance()->SetFlag(desire->flagToSet, true);
        Finish();
    }

private:
    bool Take(const DesiredItem& desire, const PickupObject* target) const {
        if (desire.type == DesiredItem::DetectType::SPECIFIC_ITEM)
            return target && CarriedPickups::Take(TalkingPlayer(), target->PickupObjectId);
        const ConsumableType type = ConsumableOf(desire.type);
        // Rounds in the same way as the check before it, so that 99.6 less 100 leaves 0 and not a
        // negative rest.
        const float owned = std::round(OrvikScriptrailUtility::GetConsumableValue(TalkingPlayer(), type));
        OrvikScriptrailUtility::SetConsumableValue(TalkingPlayer(), type, owned - static_cast<float>(desire.amount));
        return true;
    }
};
CLASS(TakeBlacksmithPickup, OrvikFsmStateAction);

// --- Any character, one thing ---

class PickupAction : public NpcAction {
public:
    ScriptInt pickupId = -1;
    std::string failure;

    std::string ErrorCheck() override { return PickupObjectDatabase::GetById(pickupId) ? "" : "Invalid item ID.\n"; }
};
CLASS(PickupAction, NpcAction, pickupId, failure);

class TestPickup : public PickupAction {
public:
    std::string success;

    void OnEnter() override {
        const PlayerController& player = *TalkingPlayer();
        // Items in additionalItems are looked through separately from HasPickupID, and empty
        // entries are skipped.
        const bool isQuestItem = std::ranges::any_of(
            player.additionalItems, [this](const auto& item) { return item && item->PickupObjectId == pickupId; });
        SendEvent(player.HasPickupID(pickupId) || isQuestItem ? success : failure);
        Finish();
    }
};
CLASS(TestPickup, PickupAction, success);

class TakePickup : public PickupAction {
public:
    void OnEnter() override {
        // Success has no event of its own: the action then simply finishes.
        if (!CarriedPickups::Take(TalkingPlayer(), pickupId)) SendEvent(failure);
        Finish();
    }
};
CLASS(TakePickup, PickupAction);
}  // namespace
