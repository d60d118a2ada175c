#include "items/UsualInteractable.h"

#include "core/OrvikBehaviour.h"
#include "input/InputFunctionInteractKeyType.h"
#include "render/DistanceToSprite.h"
#include "render/SpriteOutlineManager.h"

spkBaseSprite* UsualInteractable::Picture() const { return dynamic_cast<const OrvikBehaviour*>(this)->sprite(); }

float UsualInteractable::GetDistanceToPoint(Vector2 point) {
    const spkBaseSprite* picture = IsInReach() ? Picture() : nullptr;
    return picture ? DistanceToSprite(point, picture) : kOutOfReach;
}

void UsualInteractable::OnEnteredRange(PlayerController*) { ShowOutline(Color::White()); }

void UsualInteractable::OnExitRange(PlayerController*) {
    if (HasBlackOutline())
        ShowOutline(Color::Black());
    else if (spkBaseSprite* picture = Picture())
        SpriteOutlineManager::RemoveOutlineFromSprite(picture);
}

InputFunctionInteractKeyType UsualInteractable::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }

void UsualInteractable::ShowOutline(Color color) {
    if (spkBaseSprite* picture = Picture()) SpriteOutlineManager::AddOutlineToSprite(picture, color, OutlineDepth());
}
