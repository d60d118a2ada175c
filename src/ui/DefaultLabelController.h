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

    // How far up a text on the screen must move to stand above the shown ones, or only above those before this one.
    static float FindPixelsAbove(Rect shown, const DefaultLabelController* last = nullptr);

private:
    Routine Expand();
    void Follow();
    Rect UnfoldedRect() const;
};
