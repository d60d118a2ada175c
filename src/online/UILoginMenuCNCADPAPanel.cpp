/*
 * Fills in the age notice's text each time it is enabled, moves an existing selection onto its own
 * button, and reports that button's click through a callback.
 */
#include "online/UILoginMenuCNCADPAPanel.h"

#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Selection.h"

CLASS(UILoginMenuCNCADPAPanel, UIElementBase);

void UILoginMenuCNCADPAPanel::OnStart() {
    GetComponent<Button>()->OnClick.Add<&UILoginMenuCNCADPAPanel::HandleClick>(this);
}

void UILoginMenuCNCADPAPanel::WhenEnabled() {
    gameObject()->GetComponentInChildren<Label>(true)->SetText(UIExtension::TextOf("#T_AGE_NOTICE"));
    if (Selection::Current()) Selection::Select(GetComponent<Button>());
}
