#pragma once
#include "engine/Core.h"

class PlayerController;
class spkSprite;

// What an item shows on its holder's back.
class BackPiece {
public:
    // Null while nothing is worn.
    spkSprite* Sprite() const { return m_sprite; }
    // Its place on the back is gone, as after a change of costume.
    bool IsLoose() const;
    void PutOn(PlayerController* wearer, GameObject* prefab);
    void TakeOff(PlayerController* wearer);
    // Can't be seen while the wearer falls. Whether it can.
    bool UpdateFall(const PlayerController* wearer);

private:
    Ref<GameObject> m_object;
    Ref<spkSprite> m_sprite;
    bool m_hiddenForFall = false;
};
