/*
 * Passes the calls that a behaviour receives on to its member attacks and combines their answers
 * about readiness and range into one. The members come from Count and GetAttackBehavior of the
 * derived class, and null ones are passed over.
 */
#include "ai/CompositeAttackBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"

CLASS(CompositeAttackBehavior, AttackBehaviorBase);

void CompositeAttackBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    AttackBehaviorBase::Init(gameObject, aiActor, aiShooter);
    ForEach([=](AttackBehaviorBase* member) { member->Init(gameObject, aiActor, aiShooter); });
}

void CompositeAttackBehavior::SetDeltaTime(float deltaTime) {
    AttackBehaviorBase::SetDeltaTime(deltaTime);
    ForEach([=](AttackBehaviorBase* member) { member->SetDeltaTime(deltaTime); });
}

void CompositeAttackBehavior::Start() {
    ForEach([this](AttackBehaviorBase* member) {
        if (member->groupNickname.empty()) member->groupNickname = groupNickname;  // by which the other peer finds it
        member->Start();
    });
}

void CompositeAttackBehavior::Upkeep() {
    ForEach([](AttackBehaviorBase* member) { member->Upkeep(); });
}

void CompositeAttackBehavior::OnActorPreDeath() {
    ForEach([](AttackBehaviorBase* member) { member->OnActorPreDeath(); });
}

void CompositeAttackBehavior::Destroy() {
    ForEach([](AttackBehaviorBase* member) { member->Destroy(); });
}

bool CompositeAttackBehavior::IsReady() {
    // A single member that is not ready holds back the whole group.
    return AreAll([](AttackBehaviorBase* member) { return member->IsReady(); });
}

float CompositeAttackBehavior::GetMinReadyRange() {
    if (!IsReady()) return -1;
    // Starts at the largest float so that any member can lower it: ranges of 3 and 5 give 3.
    float range = std::numeric_limits<float>::max();
    ForEach([&](AttackBehaviorBase* member) { range = std::min(range, member->GetMinReadyRange()); });
    return range;
}

float CompositeAttackBehavior::GetMaxRange() {
    // This is lowest() and not min(), which is the smallest positive float and would hide negative
    // ranges such as -1.
    float range = std::numeric_limits<float>::lowest();
    ForEach([&](AttackBehaviorBase* member) { range = std::max(range, member->GetMaxRange()); });
    return range;
}
