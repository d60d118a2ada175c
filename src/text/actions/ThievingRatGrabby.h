#pragma once
#include "engine/fsm/ScriptAction.h"

class NoteDoer;
class PickupObject;

// Takes an item and leaves a note.
class ThievingRatGrabby : public ScriptAction {
public:
    Ref<PickupObject> TargetObject;
    Ref<NoteDoer> NotePrefab;

    void OnEnter() override;
    void OnUpdate() override;
};
