/*
 * Advances the monster hunt, pays the reward and fits the coming dialogue to the active quest. All
 * of it happens on entry: the quest's data goes into variables of the state machine, and the
 * dialogue boxes of the next two states are changed before the machine reaches them. With
 * OnlySetText the hunt isn't advanced and nothing is paid.
 */
#include "items/loot/LootEngine.h"
#include "render/spkBaseSprite.h"
#include "run/GameStatsManager.h"
#include "text/TalkDoerLite.h"
#include "text/actions/DialogueBox.h"
#include "text/actions/NpcAction.h"
#include "world/quests/MonsterHunt.h"

namespace {
// Pays for the last hunt, gives the next one and prepares the lines about it.
class TriggerNextMonsterHunt : public NpcAction {
public:
    ScriptBool OnlySetText;

    void OnEnter() override {
        MonsterHuntProgress* hunt = GameStatsManager::Instance()->huntProgress;
        // Comes before ActiveQuest is read, so that the lines are about the new quest and not the
        // one just paid for.
        if (!OnlySetText) Pay(hunt->TriggerNextQuest());
        if (const MonsterHuntQuest* quest = hunt->ActiveQuest) {
            if (Fsm()->FindVariable<std::string>("QuestIntroString")) PrepareIntro(quest->QuestIntroString);
            if (!quest->TargetStringKey.empty()) NameTarget(hunt->GetReplacementString());
            // The number of kills still to do: 15 required with 4 made gives 11.
            SetVariable("npcNumber1", quest->NumberKillsRequired - hunt->CurrentActiveMonsterHuntProgress);
        }
        Finish();
    }

private:
    void Pay(int reward) const {
        if (reward > 0)
            LootEngine::SpawnCurrency(Npc()->sprite()->WorldCenter(), reward, true, Vector2(0, -1.75f), 45.0f, 4,
                                      0.05f);
    }

    void NameTarget(const std::string& target) const {
        Log::Message("doing 1");
        if (!Fsm()->FindVariable<std::string>("npcReplacementString")) return;
        Log::Message("doing 2: {0}", target);
        SetVariable("npcReplacementString", target);
    }

    // Most hunts have several lines of their own; the others share one, and an explanation after it.
    void PrepareIntro(const std::string& intro) const {
        SetVariable("QuestIntroString", intro);
        const bool isGeneric = intro.find("_GENERIC") != std::string::npos;
        const ScriptState* next = FirstTarget(State());
        if (!next) return;
        // The sequence is set in both cases, so a value left by an earlier hunt doesn't remain.
        for (ScriptAction* action : next->actions)
            if (auto* box = As<DialogueBox>(action))
                box->sequence =
                    isGeneric ? DialogueBox::DialogueSequence::Default : DialogueBox::DialogueSequence::Mutliline;
        const ScriptState* afterwards = FirstTarget(next);
        // Only the first action of that state is looked at, and it is switched on again for a
        // generic intro as well as off for another.
        if (afterwards && !afterwards->actions.empty() && Is<DialogueBox>(afterwards->actions[0].Get()))
            afterwards->actions[0]->enabled = isGeneric;
    }

    const ScriptState* FirstTarget(const ScriptState* state) const {
        // Follows only the first transition, so the order of transitions in the state decides
        // which boxes are changed.
        return state->transitions.empty() ? nullptr : Fsm()->FindState(state->transitions[0].state);
    }
};
CLASS(TriggerNextMonsterHunt, NpcAction, OnlySetText);
}  // namespace
