#pragma once
#include "engine/Core.h"

class PlayerController;

// Makes the players. In the hub, the figure of a character that is played is out of sight.
class PlayerManager : public Component {
public:
    // What other peers and rooms name may be anything.
    static bool IsPlayer(const std::string& prefabPath);
    // A seed above 0 draws what the player begins with.
    PlayerController* CreatePlayer(const std::string& characterPrefabPath, Vector3 bornPos, uint64_t clientId,
                                   int randomSeed);
    void ClearPlayerNPC(const std::string& playerPrefabPath);
    void ResetPlayerNPC(const std::string& playerPrefabPath);
};
