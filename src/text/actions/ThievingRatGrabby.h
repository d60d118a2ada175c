/*
 * Declares a walk to an item that ends in a theft, with the item and the note's prefab set from
 * outside.
 */
#pragma once
#include "text/actions/WalkingAction.h"

class NoteDoer;
class PickupObject;

// Takes an item and leaves a note.
class ThievingRatGrabby : public WalkingAction {
public:
    Ref<PickupObject> TargetObject;
    Ref<NoteDoer> NotePrefab;

    void OnEnter() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    Routine HandleGrab();
    bool IsTooLate() const;
    void TakeItem(Vector3 place);
    void LeaveReplacement(Vector3 place) const;
    void LeaveNote(const std::string& itemName);

    // Set when the coroutine starts, so later updates don't start another.
    bool m_hasGrabbed = false;
};
