/*
 * Answers what interaction asks of a thing by way of its sprite: the distance is measured to it
 * and the outline is drawn around it. The virtual methods for reach, invitation, picture and
 * outline steer these answers, so a derived class can change one and keep the rest. What lies
 * about is entered in a list that RoomHandler owns.
 */
#include "items/UsualInteractable.h"

#include "core/OrvikBehaviour.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"
#include "render/DistanceToSprite.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

// The cast goes sideways, from the interface to the component that the same object also is, so a
// derived class must be an OrvikBehaviour too.
spkBaseSprite* UsualInteractable::Picture() const { return dynamic_cast<const OrvikBehaviour*>(this)->sprite(); }

float UsualInteractable::GetDistanceToPoint(Vector2 point) {
    const spkBaseSprite* picture = IsInReach() ? Picture() : nullptr;
    return picture ? DistanceToSprite(point, picture) : kOutOfReach;
}

void UsualInteractable::OnEnteredRange(PlayerController* interactor) {
    if (Invites(interactor)) ShowOutline(Color::White());
}

void UsualInteractable::OnExitRange(PlayerController*) {
    if (HasBlackOutline())
        ShowOutline(Color::Black());
    else
        HideOutline();
}

InputFunctionInteractKeyType UsualInteractable::GetInteractKeyType() { return InputFunctionInteractKeyType::Do; }

void UsualInteractable::ShowOutline(Color color) {
    if (spkBaseSprite* picture = Picture()) SpriteOutlineManager::AddOutlineToSprite(picture, color, OutlineDistance());
}

void UsualInteractable::HideOutline() {
    if (spkBaseSprite* picture = Picture()) SpriteOutlineManager::RemoveOutlineFromSprite(picture);
}

bool UsualInteractable::LiesAbout() const {
    return std::ranges::any_of(RoomHandler::unassignedInteractableObjects,
                               [this](const auto& thing) { return thing == this; });
}

void UsualInteractable::LieAbout() {
    // The check keeps this object from being entered twice.
    if (!LiesAbout()) RoomHandler::unassignedInteractableObjects.emplace_back(this);
}

void UsualInteractable::CeaseToLieAbout() {
    std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(this));
}
