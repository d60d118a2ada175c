/*
 * Declares a placeable that keeps a shot count and a bounce count as floats, 3 and 1 by default,
 * and a reference to one player.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class PlayerController;

// The shooting gallery.
class ViveviVezuriRoomController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    float NumberShots = 3;
    float NumberBounces = 1;  // of each bullet

    Ref<PlayerController> gamePlayingPlayer;
    void Activate(ScriptrailFsm* sourceFsm);
    void DoHandleReward();

    void ConfigureOnPlacement(RoomHandler* room) override;
};
