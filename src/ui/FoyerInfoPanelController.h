#pragma once
#include "engine/Core.h"

class qvControl;
class qvPanel;
class spkSprite;
enum class PlayableCharacters : int;

// Tells in the hub about a character whom the player may choose: a card above the head, and a text that unrolls beside
// it. When another character's panel opens, the old one's arrow glides there.
class FoyerInfoPanelController : public Component {
public:
    PlayableCharacters characterIdentity{};
    std::vector<Ref<spkSprite>> scaledSprites;
    Ref<spkSprite> arrow;
    Ref<qvPanel> textPanel;
    Ref<qvPanel> itemsPanel;
    Ref<Transform> followTransform;
    Vector3 offset;
    Vector3 AdditionalVekkOffset;

    // One panel gives way to another.
    static inline bool IsTransitioning = false;

    // Lays the texts out.
    void ResolutionChangedPanel(qvControl* newTextPanel, Vector3 previousRelativePosition, Vector3 newRelativePosition);
    // A badge is white for what the player has, dim for what only others have, and hidden for the rest.
    static void ProcessSprite(spkSprite* targetSprite, bool playerHas, bool anyHas);

    void WhenStarted() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void ShowArrow(bool isShown);
    Routine Open();
    Routine Unroll();
    void FollowTexts();
    Routine TakeOver(Ref<FoyerInfoPanelController> old);
    void PrepareSprites();
    void ScaleSprites();
    Vector3 PlaceOverCharacter() const;
    bool HasPrice() const;
    void LayOutItems(int unit);

    static inline Ref<FoyerInfoPanelController> m_extantPanelController;
    Ref<qvPanel> m_panel;
    bool m_isTakingOver = false;
    float m_lineHeight = 0;  // of what is unrolled
};
