#pragma once

// What the players press in the game, the pause menu and the encyclopedia, to open and to leave them.
namespace PauseKeys {
// Closes the encyclopedia, and the pause as well when it began with the book.
void CloseAmmoActionFunc(bool isClickCloseButton);
}  // namespace PauseKeys
