#pragma once
#include "engine/Core.h"

class qvButton;
class qvCheckbox;
class qvControl;
class qvLabel;
class qvMouseEventArgs;
class qvProgressBar;
enum class OrvikOptionsMenuItemOrvikOptionsOptionType : int;

ENUM(OrvikOptionsMenuItemOrvikOptionsMenuItemType, LeftRightArrow = 0, LeftRightArrowInfo = 1, Fillbar = 2,
     Checkbox = 3, Button = 4);

// A row of the options menu, which edits one option.
class OrvikOptionsMenuItem : public Component {
public:
    using OrvikOptionsMenuItemType = OrvikOptionsMenuItemOrvikOptionsMenuItemType;
    using OrvikOptionsOptionType = OrvikOptionsMenuItemOrvikOptionsOptionType;

    OrvikOptionsOptionType optionType{};
    OrvikOptionsMenuItemType itemType = OrvikOptionsMenuItemType::LeftRightArrow;
    Ref<qvLabel> labelControl;
    Ref<qvLabel> selectedLabelControl;
    Ref<qvLabel> infoControl;
    Ref<qvProgressBar> fillbarControl;
    Ref<qvButton> buttonControl;
    Ref<qvCheckbox> checkbox;
    Ref<qvControl> checkboxChecked;
    Ref<qvControl> checkboxUnchecked;
    std::vector<std::string> labelOptions;  // what the arrows choose from
    std::vector<std::string> infoOptions;
    Ref<qvControl> up, down, left, right;  // where the keys lead; left and right are also the arrows
    bool selectOnAction = false;

    // Before the keys lead to another control.
    Event<void(qvControl* control)> OnNewControlSelected;
    bool IsFouce = false;  // it has the focus
    qvControl* Self() const { return m_self; }

    void InitializeFromOptions();
    // One value on, round and round.
    void LeftArrow();
    void RightArrow();
    // One step of the bar.
    void FillBarContorlSub();
    void FillBarControlAdd();
    void ToggleCheckBox();
    void DoSelectedAction();
    void ForceRefreshDisplayLabel();
    // Greyed out for now.
    void BlockShow(bool isBlocked);

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    Ref<qvControl> m_self;
};
