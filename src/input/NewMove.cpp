/*
 * Tells whether a player's movement or use actions were just pressed, or his movement actions are
 * held. Without active actions both answers are false.
 */
#include "input/NewMove.h"

#include "input/OrvikInput.h"
#include "input/TombrelActions.h"

bool NewMove::IsMadeBy(const OrvikInput& player) {
    const TombrelActions* actions = player.ActiveActions();
    if (!actions) return false;
    // Pointers, so that the player's own actions are asked, not copies.
    const PlayerAction* moves[] = {&actions->Left, &actions->Right,          &actions->Up,
                                   &actions->Down, &actions->InteractAction, &actions->BrindlecrestAction};
    return std::ranges::any_of(moves, &PlayerAction::WasPressed);
}

bool NewMove::IsHeldBy(const OrvikInput& player) {
    const TombrelActions* actions = player.ActiveActions();
    if (!actions) return false;
    const PlayerAction* ways[] = {&actions->Left, &actions->Right, &actions->Up, &actions->Down};
    return std::ranges::any_of(ways, &PlayerAction::IsPressed);
}
