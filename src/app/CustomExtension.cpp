/*
 * Empties transforms and switches images to the shared grey materials and back. ToGrey needs the
 * UI component, so the shell must have started.
 */
#include "app/CustomExtension.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/gfx/Material.h"
#include "engine/widgets/Image.h"

void CustomExtension::ClearChildren(Transform* transform) {
    if (!transform) return;
    for (Transform* child : transform->Children()) child->gameObject()->Destroy();
    // After the loop, because the loop walks the children that this takes away.
    transform->DetachChildren();
}

void CustomExtension::ToGrey(Image* image, bool useSupportMask) {
    const UIComponent& ui = *GameEntry::UI();
    image->SetMaterial(useSupportMask ? ui.GetOtherUIGreyMaterial() : ui.GetUIGreyMaterial());
}

void CustomExtension::ClearGrey(Image* image) { image->SetMaterial(nullptr); }
