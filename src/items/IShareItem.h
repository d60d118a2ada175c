#pragma once

class PlayerController;

// Something in the world that a co-op player can let the other one have as well.
struct IShareItem {
    virtual ~IShareItem() = default;
    virtual bool IsCanShare(PlayerController* interactor) = 0;
    virtual void Share(PlayerController* interactor) = 0;
};
