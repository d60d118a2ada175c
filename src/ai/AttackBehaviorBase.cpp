#include "ai/AttackBehaviorBase.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "net/GameNetPortal.h"
#include "net/MonsterStateNbe.h"

CLASS(AttackBehaviorBase, BehaviorBase);

void AttackBehaviorBase::EndContinuousUpdate() {
    if (m_aiActor)
        MonsterStateNbe::CustomSyncMonsterSkills(m_aiActor->NetObjID, GetClass().name, "EndContinuousUpdate", "",
                                                 AdditionalContrastParameter());
}

void AttackBehaviorBase::TellPeer(std::source_location step) const {
    if (m_aiActor && GameNetPortal::IsMultiplayerMode())
        MonsterStateNbe::SyncMonsterSkills(m_aiActor->NetObjID, groupNickname, AdditionalContrastParameter(), step);
}
