/*
 * Updates the machines from a copied list, whose references keep them alive. A machine created
 * during the round waits for the next one.
 */
#include "app/FsmComponent.h"

CLASS(FsmComponent, ComponentBase);

void FsmComponent::OnUpdate(float deltaTime, float realDeltaTime) {
    // States may create and destroy machines meanwhile.
    std::vector<Ref<FsmBase>> machines;
    for (const auto& [name, fsm] : m_fsmDict)
        if (!fsm->IsDestroyed()) machines.push_back(fsm);
    for (const Ref<FsmBase>& fsm : machines) fsm->Update(deltaTime, realDeltaTime);
}

void FsmComponent::DestroyFsm(const std::string& fullName) {
    // Shut down before removal, so a machine still in the copied list does nothing when its turn
    // comes.
    if (Ref<FsmBase>* fsm = m_fsmDict.Find(fullName)) {
        (*fsm)->ShutDown();
        m_fsmDict.Remove(fullName);
    }
}
