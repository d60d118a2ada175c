#pragma once
#include "core/ILevelLoadedListener.h"
#include "items/PassiveItem.h"

// The thieving rat leaves something in return, as often as the holder's flag counts.
class RingOfRedudizaruzIvuItem : public PassiveItem, public ILevelLoadedListener {
public:
    void OrvikOnLevelWasLoaded() override;
    void Pickup(PlayerController* player) override;
    void DisableEffect(PlayerController* disablingPlayer) override;
    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;

private:
    bool m_initializedEver = false;  // it has given its first count
};
