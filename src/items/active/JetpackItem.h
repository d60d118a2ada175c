#pragma once
#include "items/active/PlayerItem.h"

class spkSprite;

// Lets the player fly until it is used again, and sets fire to what burns below.
class JetpackItem : public PlayerItem {
public:
    Ref<GameObject> prefabToAttachToPlayer;

    void EachFrame() override;
    void OnItemSwitched(PlayerController* user) override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    Ref<GameObject> instanceJetpack;
    Ref<spkSprite> instanceJetpackSprite;
};
