#pragma once
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Gives the player the indices of those synergies for which the two players together have what it takes.
template <class Entry>
void RebuildSynergiesFrom(const std::vector<Ref<Entry>>& synergies, PlayerController* player) {
    if (!player) return;
    player->ActiveExtraSynergies.clear();
    if (!player->inventory) return;
    GameManager* game = GameManager::Instance();
    for (size_t i = 0; i < synergies.size(); ++i)
        if (synergies[i]->SynergyIsAvailable(game->PrimaryPlayer(), game->SecondaryPlayer()))
            player->ActiveExtraSynergies.push_back(static_cast<int>(i));
}
