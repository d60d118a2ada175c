/*
 * Declares a control with a checked value, an icon that shows it and a label that holds its text.
 * The value should be changed through SetIsChecked, since writing the field skips the events, the
 * icon and the group.
 */
#pragma once
#include "guikit/qvControl.h"

class qvLabel;

// A check box, and with a group container a radio button. It shows a control of its own as the check mark.
class qvCheckbox : public qvControl {
public:
    Event<PropertyChangedEventHandler<bool>> CheckChanged;

    bool isChecked = false;
    Ref<qvControl> checkIcon;
    Ref<qvLabel> label;
    // Boxes count as one group when they point to this same control and lie below it.
    Ref<qvControl> group;
    bool clickWhenSpacePressed = true;

    bool IsChecked() const { return isChecked; }
    void SetIsChecked(bool value);
    qvControl* CheckIcon() const { return checkIcon; }
    void SetCheckIcon(qvControl* value);
    qvLabel* Label() const { return label; }
    void SetLabel(qvLabel* value);
    qvControl* GroupContainer() const { return group; }
    void SetGroupContainer(qvControl* value);
    bool ClickWhenSpacePressed() const { return clickWhenSpacePressed; }
    void SetClickWhenSpacePressed(bool value) { clickWhenSpacePressed = value; }
    // Without a label this returns a fixed placeholder, and SetText does nothing.
    std::string Text() const;
    void SetText(const std::string& text);

    bool CanFocus() const override { return IsEnabled() && IsVisible(); }
    void OnClick(qvMouseEventArgs* args) override;
    void OnKeyPress(qvKeyEventArgs* args) override;
    void WhenStarted() override;

private:
    // Clears the other boxes of the group, then checks this one; needs a group.
    void CheckGroup();
    void ShowCheckIcon();
};
