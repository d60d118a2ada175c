/*
 * Raises OnClick for pointer clicks and submits alike, while interactable.
 */
#include "engine/widgets/Button.h"

CLASS(Button, Control);

void Button::Click() {
    if (IsInteractable()) OnClick();
}
