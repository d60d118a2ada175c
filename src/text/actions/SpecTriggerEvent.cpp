/*
 * Sends state machine events when something enters chosen triggers of the owner's rigidbody. The
 * handler is subscribed on entering the state and removed on leaving it, so events come just from
 * the state that is active. Nothing here finishes the state; one of the events has to lead out of
 * it.
 */
#include "engine/fsm/ScriptrailFsm.h"
#include "physics/CollisionData.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "text/actions/OrvikScriptrailUtility.h"

namespace {
// Tells the machine who steps into which of the body's triggers.
class SpecTriggerEvent : public ScriptAction, public INonFinishingState {
public:
    std::vector<ScriptInt> triggerIndices;  // among the triggers only
    std::vector<std::string> events;        // in step with them

    void OnEnter() override {
        m_specRigidbody = Owner()->GetComponent<SpeculativeRigidbody>();
        if (m_specRigidbody) m_specRigidbody->OnEnterTrigger.Add<&SpecTriggerEvent::HandleTriggerEntered>(this);
    }
    void OnExit() override {
        // Must mirror the subscription in OnEnter, or the body would go on calling a handler whose
        // state has been left.
        if (m_specRigidbody) m_specRigidbody->OnEnterTrigger.Remove<&SpecTriggerEvent::HandleTriggerEntered>(this);
    }

    std::string ErrorCheck() override {
        const auto* body = Owner()->GetComponent<SpeculativeRigidbody>();
        if (!body) return "Owner does not have a Speculative Rigidbody.\n";
        const int count = static_cast<int>(TriggersOf(*body).size());
        std::string faults;
        for (int index : triggerIndices)
            if (index >= count)
                faults += "Trigger index " + std::to_string(index) + " is too high for a Speculative Rigidbody with " +
                          std::to_string(count) + " triggers.\n";
        return faults;
    }

private:
    // Fixes what an index means, for the check and the handler alike: with colliders solid,
    // trigger, trigger, index 1 is the third collider.
    static std::vector<const PixelCollider*> TriggersOf(const SpeculativeRigidbody& body) {
        std::vector<const PixelCollider*> triggers;
        for (const PixelCollider* collider : body.PixelColliders)
            if (collider->IsTrigger) triggers.push_back(collider);
        return triggers;
    }

    void HandleTriggerEntered(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* collision) {
        const std::vector<const PixelCollider*> triggers = TriggersOf(*m_specRigidbody);
        // Entries without a partner in the other list are ignored. The loop doesn't stop at a
        // match, so one trigger may be listed twice to send two events.
        for (size_t i = 0; i < std::min(triggerIndices.size(), events.size()); ++i) {
            const int index = triggerIndices[i];
            // An index out of range matches nothing.
            if (index >= 0 && index < static_cast<int>(triggers.size()) &&
                triggers[index] == collision->MyPixelCollider)
                SendEvent(events[i]);
        }
    }

    Ref<SpeculativeRigidbody> m_specRigidbody;
};
CLASS(SpecTriggerEvent, ScriptAction, triggerIndices, events);
}  // namespace
