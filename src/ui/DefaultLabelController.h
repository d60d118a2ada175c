#pragma once
#include "core/OrvikBehaviour.h"

class qvLabel;
class qvPanel;

// A text beside a thing of the world.
class DefaultLabelController : public OrvikBehaviour {
public:
    Ref<qvLabel> label;
    Ref<qvPanel> panel;
    Ref<Transform> targetObject;
    Vector3 offset;

    // Unfolds the label.
    void Trigger();
    void Trigger(Transform* aTarget, Vector3 anOffset);
    void EachFrameLate() override;

private:
    Routine Expand();
    void Follow();
    Rect UnfoldedRect() const;
    float RiseAboveOthers() const;
};
