/*
 * Lets one peer name a step of an attack and the other carry it out. Each step registers a
 * function under its class and method; TellPeer sends these names, Find turns them back into the
 * function, and Repeat runs it.
 */
#include "ai/AttackBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "core/OrvikTime.h"
#include "net/GameNetPortal.h"
#include "net/MonsterStateNbe.h"
#include "net/PeerVersion.h"

CLASS(AttackBehaviorBase, BehaviorBase);

static std::map<std::string, SharedSteps::Run, std::less<>>& Steps() {
    // Made on first use, because steps register from static initialisers, whose order between
    // source files isn't fixed.
    static std::map<std::string, SharedSteps::Run, std::less<>> s_steps;
    return s_steps;
}

const char* SharedSteps::Add(std::string_view signature, Run run) {
    // "... [with auto Step = &ShootBehavior::UseSkill]", with or without namespaces.
    signature.remove_prefix(signature.rfind('&') + 1);
    signature = signature.substr(0, signature.find_first_of("];"));
    // Keeps the last two parts: "ai::ShootBehavior::UseSkill" becomes "ShootBehavior::UseSkill".
    const size_t method = signature.rfind("::"), type = signature.rfind("::", method - 1);
    if (type != std::string_view::npos) signature.remove_prefix(type + 2);
    PeerVersion::AddName(signature);
    const std::string& name = Steps().emplace(signature, run).first->first;
    // Points into the key of the map, which stays in place when more steps are added.
    return name.c_str() + name.find("::") + 2;
}

SharedSteps::Run SharedSteps::Find(const ClassInfo& behaviorClass, const std::string& name) {
    // The sender gives the class of its object, but a step may be registered for a base, as
    // EndContinuousUpdate is for AttackBehaviorBase. The nearest class wins.
    for (const ClassInfo* type = &behaviorClass; type; type = type->base)
        if (auto found = Steps().find(std::string(type->name) + "::" + name); found != Steps().end())
            return found->second;
    return nullptr;
}

bool AttackBehaviorBase::RepeatsHost() { return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient(); }

void AttackBehaviorBase::Upkeep() {
    BehaviorBase::Upkeep();
    // Repeat clears m_isHosts with this step, so it happens once.
    if (m_isHosts && !RepeatsHost()) Repeat(&SharedStep<&AttackBehaviorBase::EndContinuousUpdate>::Run);
}

void AttackBehaviorBase::Repeat(SharedSteps::Run step) {
    m_isHosts = step != &SharedStep<&AttackBehaviorBase::EndContinuousUpdate>::Run;
    step(this);
}

void AttackBehaviorBase::EndContinuousUpdate() { TellPeer<&AttackBehaviorBase::EndContinuousUpdate>(); }

void AttackBehaviorBase::TellPeer(const char* step) const {
    if (m_aiActor && GameNetPortal::IsMultiplayerMode())
        MonsterStateNbe::SyncMonsterSkills(
            m_aiActor->NetObjID,
            {GetClass().name, step, groupNickname, AdditionalContrastParameter(), OrvikTime::DeltaTime(), m_deltaTime});
}
