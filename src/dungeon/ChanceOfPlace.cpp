#include "dungeon/ChanceOfPlace.h"

#include "net/GameNetPortal.h"
#include "run/GameManager.h"

ChanceOfPlace::ChanceOfPlace(IntVector2 cell) {
    if (!GameNetPortal::IsMultiplayerMode()) return;
    Random::Seed(GameManager::Instance()->CurrentRunSeed() + cell.x * 7919 + cell.y * 104729);
}

ChanceOfPlace::~ChanceOfPlace() {
    if (GameNetPortal::IsMultiplayerMode()) Random::Restore(m_before);
}
