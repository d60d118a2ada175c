/*
 * Keeps the account's current monster hunt, counts kills towards it and picks the hunt that
 * follows. The quest is found again from its saved index by OnLoaded, and the other methods work
 * on that pointer. Kills that count end in ForceIncrementKillCount, which sets the quest's flag
 * with the last one. TriggerNextQuest then gives the reward and begins the first ordered hunt
 * whose flag is unset, or a random procedural one when none is left.
 */
#include "world/quests/MonsterHunt.h"

#include "actors/AIActor.h"
#include "core/shown/Notices.h"
#include "engine/core/Asset.h"
#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "text/StringTableManager.h"

CLASS(MonsterHuntProgress, Object, CurrentActiveMonsterHuntID, CurrentActiveMonsterHuntProgress);

namespace {
class MonsterHuntData : public Asset {
public:
    std::vector<Ref<MonsterHuntQuest>> OrderedQuests;
    std::vector<Ref<MonsterHuntQuest>> ProceduralQuests;  // once the others are done
};
CLASS(MonsterHuntData, Asset, OrderedQuests, ProceduralQuests);

MonsterHuntData* FindData() { return OrvikResources::Load<MonsterHuntData>("Monster Hunt Data"); }

bool HasFlag(TombrelFlags flag) { return GameStatsManager::Instance()->GetFlag(flag); }

// A quest whose QuestFlag is NONE leaves no record, so it never counts as done here.
bool IsDone(const MonsterHuntQuest& quest) { return quest.QuestFlag != TombrelFlags::NONE && HasFlag(quest.QuestFlag); }

void NotifyOfCompletion() {
    Notices* notices = Notices::Instance();
    if (!notices) return;
    GameObject* icon = ResourceCache::Acquire("Global VFX/Dozaza_VictoryIcon");
    const auto* sprite = icon ? icon->GetComponent<spkBaseSprite>() : nullptr;
    notices->DoCustomNotification(
        StringTableManager::GetString("#HUNT_COMPLETE_HEADER"), StringTableManager::GetString("#HUNT_COMPLETE_BODY"),
        sprite ? sprite->Collection() : nullptr, sprite ? sprite->spriteId() : -1, Notices::NotificationColor::GOLD);
}
}  // namespace

// --- Quests ---

void MonsterHuntProgress::Begin(MonsterHuntQuest* quest, int id) {
    ActiveQuest = quest;
    CurrentActiveMonsterHuntID = id;
    CurrentActiveMonsterHuntProgress = 0;
}

void MonsterHuntProgress::OnLoaded() {
    if (CurrentActiveMonsterHuntID == -1) return Begin(nullptr, -1);
    const MonsterHuntData* data = FindData();
    // Without the asset the saved index and count stay untouched.
    if (!data) return;
    bool areOrderedOnesDone =
        HasFlag(TombrelFlags::DOZAZA_CORE_HUNTS_COMPLETE) && HasFlag(TombrelFlags::DOZAZA_REWARD_GREY_VAZIDER);
    // The index alone doesn't tell which list it belongs to, so two flags decide it: the same 2
    // can mean either list's third quest.
    const auto& quests = areOrderedOnesDone ? data->ProceduralQuests : data->OrderedQuests;
    // An index that no longer fits, such as 3 in a list of 3, drops the hunt together with its
    // count.
    if (CurrentActiveMonsterHuntID >= 0 && CurrentActiveMonsterHuntID < std::ssize(quests))
        ActiveQuest = quests[CurrentActiveMonsterHuntID];
    else
        Begin(nullptr, -1);
}

int MonsterHuntProgress::TriggerNextQuest() {
    constexpr int kReward = 5;
    int reward = ActiveQuest ? kReward : 0;
    // These are set before the search below, because IsDone reads flags and has to see them.
    if (ActiveQuest)
        for (TombrelFlags flag : ActiveQuest->FlagsToSetUponReward) GameStatsManager::Instance()->SetFlag(flag, true);

    const MonsterHuntData* data = FindData();
    if (!data) return reward;
    const auto& ordered = data->OrderedQuests;
    auto next = std::ranges::find_if(ordered, [](const MonsterHuntQuest* quest) { return !IsDone(*quest); });
    if (next != ordered.end()) {
        // The position goes along with the quest since it is what gets saved: with the first two
        // done, the third begins with id 2.
        Begin(*next, static_cast<int>(next - ordered.begin()));
    } else if (!data->ProceduralQuests.empty()) {
        int id = Random::Range(0, static_cast<int>(data->ProceduralQuests.size()));
        Begin(data->ProceduralQuests[id], id);
    }
    return reward;
}

bool MonsterHuntProgress::IsQuestComplete() const { return ActiveQuest && IsDone(*ActiveQuest); }

// --- Kills ---

void MonsterHuntProgress::ProcessKill(const AIActor* target) {
    // A GUID that is listed twice still counts one kill. The target must not be null while a hunt
    // is on.
    if (ActiveQuest && std::ranges::count(ActiveQuest->ValidTargetMonsterGuids, target->EnemyGuid) > 0)
        ForceIncrementKillCount();
}

void MonsterHuntProgress::ProcessStatuesKill() {
    if (ActiveQuest && ActiveQuest->QuestFlag == TombrelFlags::DOZAZA_MONSTERHUNT_14_COMPLETE)
        ForceIncrementKillCount();
}

void MonsterHuntProgress::ForceIncrementKillCount() {
    // With 3 required, the first two kills return on the next line and the third goes on to the
    // flag and the notice. A fourth stops here, so both happen once.
    if (!ActiveQuest || CurrentActiveMonsterHuntProgress >= ActiveQuest->NumberKillsRequired) return;
    if (++CurrentActiveMonsterHuntProgress < ActiveQuest->NumberKillsRequired) return;
    if (ActiveQuest->QuestFlag != TombrelFlags::NONE)
        GameStatsManager::Instance()->SetFlag(ActiveQuest->QuestFlag, true);
    NotifyOfCompletion();
}

// --- Texts ---

std::string MonsterHuntProgress::GetReplacementString() const {
    return ActiveQuest ? StringTableManager::GetEnemiesString(ActiveQuest->TargetStringKey) : "";
}

std::string MonsterHuntProgress::GetDisplayString() const {
    if (!ActiveQuest) return {};
    return Format("{0} {1}/{2}", GetReplacementString(), CurrentActiveMonsterHuntProgress,
                  ActiveQuest->NumberKillsRequired);
}
