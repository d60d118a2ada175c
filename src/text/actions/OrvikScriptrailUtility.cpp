/*
 * Gives actions one way to read and write what a player carries, and helpers to check and rewire
 * their machines. Values pass as floats whatever their kind, and the setter brings them to the
 * steps that each kind allows. The checks return text that callers can join, where an empty string
 * means no fault.
 */
#include "text/actions/OrvikScriptrailUtility.h"

#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "text/actions/SuccessAction.h"

// --- What players carry ---

static void ReportUnknownType(OrvikScriptrailUtilityConsumableType type) {
    Log::Error("Unknown consumable type: {0}", ToText(type));
}

// Needs a player even for META_CURRENCY, which belongs to the account, because the health is
// fetched before the kind is looked at.
float OrvikScriptrailUtility::GetConsumableValue(PlayerController* player, ConsumableType consumableType) {
    const HealthHaver& health = *player->healthHaver();
    switch (consumableType) {
        case ConsumableType::Currency: return static_cast<float>(player->carriedConsumables.Currency());
        case ConsumableType::Keys: return static_cast<float>(player->carriedConsumables.DuzEvudirs());
        case ConsumableType::Hearts: return health.GetCurrentHealth();
        case ConsumableType::HeartContainers: return health.GetMaxHealth();
        case ConsumableType::MetaCurrency:
            return GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY);
        case ConsumableType::Blanks: return static_cast<float>(player->Blanks());
        case ConsumableType::Armor: return health.Armor();
    }
    ReportUnknownType(consumableType);
    return 0;
}

// Sets the new total, not a difference, so callers read the old value first and add or subtract
// themselves.
void OrvikScriptrailUtility::SetConsumableValue(PlayerController* player, ConsumableType consumableType, float value) {
    HealthHaver& health = *player->healthHaver();
    switch (consumableType) {
        case ConsumableType::Currency: return player->carriedConsumables.SetCurrency(Mathf::RoundToInt(value));
        case ConsumableType::Keys: return player->carriedConsumables.SetDuzEvudirs(Mathf::RoundToInt(value));
        // Health and its maximum are kept in steps of 0.5.
        case ConsumableType::Hearts: return health.ForceSetCurrentHealth(OrvikMathCollege::QuantizeFloat(value, 0.5f));
        case ConsumableType::HeartContainers:
            return health.SetHealthMaximum(OrvikMathCollege::QuantizeFloat(value, 0.5f));
        case ConsumableType::MetaCurrency:
            // The old global value is cleared before the new total is stored.
            GameStatsManager::Instance()->ClearStatValueGlobal(TrackedStats::META_CURRENCY);
            return GameStatsManager::Instance()->SetStat(TrackedStats::META_CURRENCY, value);
        // Blanks are rounded down where coins and keys go to the nearest number: 2.7 becomes 2
        // blanks but 3 keys.
        case ConsumableType::Blanks: return player->SetBlanks(Mathf::FloorToInt(value));
        case ConsumableType::Armor: {
            const float armor = Mathf::Round(value);
            // With ForceZeroHealthState, armor that rounds to 0 is held at 1: a value of 0.4 gives
            // 1 there and 0 for other players.
            return health.SetArmor(player->ForceZeroHealthState && armor == 0 ? 1 : armor);
        }
    }
    ReportUnknownType(consumableType);
}

// --- Machines ---

std::string OrvikScriptrailUtility::CheckCurrentModeVariable(ScriptrailFsm* fsm) {
    // Changes the machine while checking it, but leaves an existing mode alone. It finds no faults
    // itself; the empty result lets it be chained with the others.
    if (!fsm->FindVariable<std::string>("currentMode")) fsm->AddVariable<std::string>("currentMode", "modeBegin");
    return {};
}

// Without a machine there is nothing to compare with, and that counts as no fault. The same holds
// for the next check.
std::string OrvikScriptrailUtility::CheckEventExists(const ScriptrailFsm* fsm, const std::string& eventName) {
    return !fsm || fsm->HasEvent(eventName) ? "" : "No event with name \"" + eventName + "\" exists.\n";
}

std::string OrvikScriptrailUtility::CheckGlobalTransitionExists(const ScriptrailFsm* fsm,
                                                                const std::string& eventName) {
    const bool exists =
        !fsm || std::ranges::any_of(fsm->globalTransitions, [&](const auto& t) { return t.event == eventName; });
    return exists ? "" : "No global transition exists for the event \"" + eventName + "\".\n";
}

// The machine must not be null here. Faults add up: a name without the prefix, the event and the
// global transition yields three lines.
std::string OrvikScriptrailUtility::CheckMode(ScriptrailFsm* fsm, const std::string& mode) {
    std::string faults = CheckCurrentModeVariable(fsm);
    if (!mode.starts_with("mode")) faults += "Let's be civil and start all mode names with \"mode\", okay?\n";
    return faults + CheckEventExists(fsm, mode) + CheckGlobalTransitionExists(fsm, mode);
}

// IModeSetter stands apart from ScriptAction, hence the dynamic_cast; actions that don't implement
// it are passed over.
bool OrvikScriptrailUtility::ModeIsSetSomewhere(const ScriptrailFsm* fsm, std::string_view mode) {
    return std::ranges::any_of(fsm->states, [mode](const Ref<ScriptState>& state) {
        return std::ranges::any_of(state->actions, [mode](const Ref<ScriptAction>& action) {
            const auto* setter = dynamic_cast<const IModeSetter*>(action.Get());
            return setter && setter->SetsMode(mode);
        });
    });
}

// The asking action leaves itself out, or it would wait for its own end. Those marked
// INonFinishingState count as finished, as they may run on for as long as the state does.
bool OrvikScriptrailUtility::AllOthersAreFinished(const ScriptAction* action) {
    return std::ranges::all_of(action->State()->actions, [action](const Ref<ScriptAction>& other) {
        return other == action || other->IsFinished() || dynamic_cast<const INonFinishingState*>(other.Get());
    });
}

// Compares by name and blanks the matching transitions in place, so the lists keep their length
// and order. Both global transitions and those of every state are covered; the transitions leading
// out of the state to others stay.
void OrvikScriptrailUtility::DisconnectState(const ScriptState* fsmState, ScriptrailFsm* fsm) {
    auto disconnect = [fsmState](std::vector<ScriptTransition>& transitions) {
        for (ScriptTransition& transition : transitions)
            if (transition.state == fsmState->name) transition = {};
    };
    disconnect(fsm->globalTransitions);
    for (ScriptState* state : fsm->states) disconnect(state->transitions);
}
