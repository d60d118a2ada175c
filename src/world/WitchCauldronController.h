#pragma once
#include "engine/Core.h"

class GenericLootTable;
class PlayerController;
class spkBaseSprite;
class spkSprite;
class spkSpriteAnimationClip;
class spkSpriteAnimator;
struct TossedPicture;

// Cooks the player's gun into another one, which costs him a curse.
class WitchCauldronController : public Component {
public:
    Ref<spkSprite> cauldronSprite;
    Ref<GenericLootTable> lootTableToUse;  // by default all guns
    float baseChanceOfImprovingItem = 0.5f;
    float CurseToGive = 2;
    std::vector<std::string> cauldronIns;  // the bubbles' clips, three for each kind
    std::vector<std::string> cauldronIdles;
    std::vector<std::string> cauldronOuts;

    // False when the gun can't be taken.
    bool TossPlayerEquippedGun(PlayerController* player);
    // For the looks of it alone.
    void TossObjectIntoPot(spkBaseSprite* spriteSource, Vector3 startPosition);
    // Until the other one comes out.
    bool IsGunInPot() const { return m_isGunInPot; }

    void WhenEnabled() override;

private:
    spkSpriteAnimator* Animator() const;
    Routine HandleBackgroundBubblin();
    bool IsSplashing() const;
    void Splash();
    void HandleSplashed(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    Routine HandleTossObjectIntoPot(TossedPicture tossed);
    Routine DelayedItemSpawn(Ref<GameObject> item);
    void SpawnFromPot(GameObject* item);

    Ref<RunningRoutine> m_bubbling;
    bool m_isGunInPot = false;
};
