#include "ai/AttackBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "net/GameNetPortal.h"
#include "net/MonsterStateNbe.h"

CLASS(AttackBehaviorBase, BehaviorBase);

static std::map<std::string, SharedSteps::Run, std::less<>>& Steps() {
    static std::map<std::string, SharedSteps::Run, std::less<>> s_steps;
    return s_steps;
}

const char* SharedSteps::Add(const char* name, Run run) { return Steps().emplace(name, run).first->first.c_str(); }

SharedSteps::Run SharedSteps::Find(std::string_view name) {
    auto found = Steps().find(name);
    return found == Steps().end() ? nullptr : found->second;
}

void AttackBehaviorBase::EndContinuousUpdate() { TellPeer<&AttackBehaviorBase::EndContinuousUpdate>(); }

void AttackBehaviorBase::TellPeer(const char* step) const {
    if (m_aiActor && GameNetPortal::IsMultiplayerMode())
        MonsterStateNbe::SyncMonsterSkills(m_aiActor->NetObjID,
                                           {GetClass().name, step, groupNickname, AdditionalContrastParameter()});
}
