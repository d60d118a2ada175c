#pragma once

// A pause stops time only where nobody else plays: online the game goes on around whoever has a menu open.
namespace GamePause {
bool HoldsTime();
}
