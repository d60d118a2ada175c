#pragma once
#include "core/OrvikBehaviour.h"

class Material;
class VivOdiHeadController;

// The dragon: its body keeps the parts together, fills the room with the wind of its wings, and changes when its health
// runs low.
class VivOdiController : public OrvikBehaviour {
public:
    bool isAdvanced = false;  // the golden one
    Ref<VivOdiHeadController> head;
    Ref<GameObject> neck;
    Ref<GameObject> wings;
    Ref<GameObject> headShootPoint;
    Ref<GameObject> leftArm;
    Ref<GameObject> rightArm;
    float NearDeathTriggerHealth = 150;
    Ref<GameObject> skyRocket;
    Ref<GameObject> skyBoulder;
    Ref<AIActor> AdvancedVivOdiPrefab;
    float SpotlightRadius = 3;
    Ref<GameObject> SpotlightSprite;
    Ref<Material> SpotlightMaterial;
    Ref<Material> PitCausticsMaterial;

    std::optional<float> OverrideTargetX;  // for the head, from the middle of the body
    bool IsNearDeath = false;
    bool IsTransitioning = false;
    bool HasConvertedBaby = false;  // the players' baby dragon has turned against them

    // The light that searches for the players in the dark.
    bool SpotlightEnabled = false;
    Vector2 SpotlightPos;
    Vector2 SpotlightVelocity;
    float SpotlightSpeed = 0;
    float SpotlightSmoothTime = 0;
    float SpotlightShrink = 0;

    bool HasDoneIntro() const { return m_hasDoneIntro; }
    void SetHasDoneIntro(bool value);

    void ModifyCamera(bool value);
    void RestrictMotion(bool value);
    void BlockPitTiles(bool value);
    // True when the golden dragon comes in place of this one.
    bool MaybeConvertToGold();
    void HandleDarkRoomEffects(bool enabling, float duration);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    bool m_hasDoneIntro = false;
};
