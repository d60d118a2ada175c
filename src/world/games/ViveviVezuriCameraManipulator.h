#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/PlacedObjects.h"

class ViveviVezuriRoomController;

// A part of the shooting gallery that the camera shows while a player stands in it.
class ViveviVezuriCameraManipulator : public DungeonPlaceableBehaviour,
                                      public IEventTriggerable,
                                      public IPlaceConfigurable {
public:
    float OverrideZoomScale = 0.75f;
    bool Active = false;  // during the game

    void Trigger(int index) override;
    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDisabled() override;

private:
    Routine FindGallery();
    void HoldCamera(bool isHeld);

    bool m_triggered = false;
    bool m_triggeredFrame = false;
    Ref<ViveviVezuriRoomController> m_dodgerRoom;
    Ref<RoomHandler> m_room;
};
