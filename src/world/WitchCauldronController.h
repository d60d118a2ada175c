#pragma once
#include "engine/Core.h"
#include "state/IRemembers.h"

class GenericLootTable;
class PickupObject;
class PlayerController;
class spkBaseSprite;
class spkSprite;
class spkSpriteAnimationClip;
class spkSpriteAnimator;
struct TossedPicture;

// Cooks the player's gun into another one, which costs him a curse.
class WitchCauldronController : public Component, public IRemembers {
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
    bool IsGunInPot() const { return static_cast<bool>(m_cooked); }

    void WhenEnabled() override;
    void GoOnAsRemembered() override;

private:
    spkSpriteAnimator* Animator() const;
    Routine HandleBackgroundBubblin();
    bool IsSplashing() const;
    void Splash();
    void HandleSplashed(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    Routine HandleTossObjectIntoPot(TossedPicture tossed);
    void Cook();
    Routine DelayedItemSpawn(Ref<PickupObject> item);
    void SpawnFromPot(GameObject* item);

    Ref<RunningRoutine> m_bubbling;
    Ref<PickupObject> m_cooked;  // the template of what will come out
};
