/*
 * Makes state machines, keeps them under the owner's class and their own name, and updates them
 * until they are destroyed.
 */
#pragma once
#include "app/Fsm.h"
#include "core/ComponentBase.h"
#include "engine/core/Dictionary.h"

// Updates state machines by their full names.
class FsmComponent : public ComponentBase {
public:
    // A machine whose name is taken already isn't updated.
    template <class T>
    Ref<Fsm<T>> CreateFsm(const std::string& fsmName, std::vector<Ref<IFsmState<T>>> states, T* owner) {
        auto fsm = New<Fsm<T>>(owner, std::move(states), fsmName);
        if (!m_fsmDict.Find(fsm->FullName())) m_fsmDict[fsm->FullName()] = fsm.Get();
        return fsm;
    }
    template <class T>
    void DestroyFsm(const std::string& fsmName) {
        // CreateFsm takes the name from the owner's actual class, so T must be exactly that class,
        // not a base of it.
        DestroyFsm(std::string(ClassInfoOf<T>.name) + "." + fsmName);
    }

    void OnUpdate(float deltaTime, float realDeltaTime) override;
    // Lets go of the machines without calling ShutDown.
    void OnClear() override { m_fsmDict.Clear(); }

private:
    void DestroyFsm(const std::string& fullName);

    Dictionary<std::string, Ref<FsmBase>> m_fsmDict;
};
