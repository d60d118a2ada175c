/*
 * Names the fields of the options row for CLASS and gives each of its methods a body that only
 * calls NotBuiltYet.
 */
#include "input/OrvikOptionsMenuItem.h"

#include "input/OrvikOptionsMenuItemOrvikOptionsOptionType.h"

// The list leaves out m_self, IsFouce and OnNewControlSelected, which the class also declares. The
// other fields stand here in the order of their declaration, under the same names, so renaming one
// in the class means renaming it here too.
CLASS(OrvikOptionsMenuItem, Component, optionType, itemType, labelControl, selectedLabelControl, infoControl,
      fillbarControl, buttonControl, checkbox, checkboxChecked, checkboxUnchecked, labelOptions, infoOptions, up, down,
      left, right, selectOnAction);

void OrvikOptionsMenuItem::InitializeFromOptions() { NotBuiltYet(); }
void OrvikOptionsMenuItem::LeftArrow() { NotBuiltYet(); }
void OrvikOptionsMenuItem::RightArrow() { NotBuiltYet(); }
void OrvikOptionsMenuItem::FillBarContorlSub() { NotBuiltYet(); }
void OrvikOptionsMenuItem::FillBarControlAdd() { NotBuiltYet(); }
void OrvikOptionsMenuItem::ToggleCheckBox() { NotBuiltYet(); }
void OrvikOptionsMenuItem::DoSelectedAction() { NotBuiltYet(); }
void OrvikOptionsMenuItem::ForceRefreshDisplayLabel() { NotBuiltYet(); }
void OrvikOptionsMenuItem::BlockShow(bool isBlocked) { NotBuiltYet(); }
void OrvikOptionsMenuItem::WhenCreated() { NotBuiltYet(); }
void OrvikOptionsMenuItem::WhenEnabled() { NotBuiltYet(); }
void OrvikOptionsMenuItem::WhenStarted() { NotBuiltYet(); }
void OrvikOptionsMenuItem::EachFrame() { NotBuiltYet(); }
void OrvikOptionsMenuItem::WhenDestroyed() { NotBuiltYet(); }
