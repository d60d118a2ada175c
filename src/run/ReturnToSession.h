#pragma once
#include "engine/Core.h"

class FloorArrival;
class MidGameFloorData;
class MidGameSaveData;
class MidGameStaticShopData;
class PlayerController;

// Whoever leaves a session, or loses the line, comes back to the floor as his partner has it. What is his own is as he
// left it: his partner keeps it for him.
namespace ReturnToSession {
// To the partner, whenever it has changed. The floor holds only what is the player's own there.
void KeepOwn(PlayerController& player, MidGameFloorData* floor);
// The host's answers: to whoever has joined, and once he has loaded the floor.
void GiveBack(uint64_t clientId);
void TellFloor(uint64_t clientId);
// Whom he played, if his things wait for him; else empty.
std::string HeroWhoReturns();
// While the floor to which he comes back is made: how he came there first. Null on another one.
Ref<FloorArrival> HowHeCame();
// Before any is made: what the keepers of shops know of him, and not of his partner. Null when he doesn't return.
Ref<MidGameStaticShopData> KnownToKeepers();
// He stands on the floor again, with what the saved run has of him where nobody has kept anything.
void Restore(PlayerController& player, MidGameSaveData& save);
}  // namespace ReturnToSession
