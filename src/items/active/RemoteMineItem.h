/*
 * Declares the item that places a mine and keeps hold of it until it is detonated or gone.
 */
#pragma once
#include "items/active/PlayerItem.h"

class RemoteMineController;

// Places a mine, and then sets it off.
class RemoteMineItem : public PlayerItem {
public:
    // Must carry a RemoteMineController, which DoEffect uses unchecked.
    Ref<GameObject> objectToSpawn;
    std::string detonatorSprite = "c4_transmitter_001";

    bool HasYetToStrike() const override { return static_cast<bool>(m_extantEffect); }
    void EachFrame() override;

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void TakeInHandAgain();

    Ref<RemoteMineController> m_extantEffect;
    // Means something only after the first mine was placed.
    int m_originalSprite = -1;
};
