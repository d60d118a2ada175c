#pragma once
#include "engine/Core.h"
#include "run/ILevelLoadedListener.h"

class SpriteRenderer;
class qvButton;
class qvLabel;
class qvPanel;
class qvSprite;
class qvTextureSprite;

// The last pages of the book: how the run ended, on the left in numbers, on the right in a picture.
class DezavazovivDeathPageController : public Component, public ILevelLoadedListener {
public:
    bool isRightPage = false;
    bool isVictoryPage = false;

    // The left page.
    Ref<qvLabel> youDiedLabel;
    Ref<qvLabel> tombreleerTitle, tombreleerLabel;
    Ref<qvLabel> areaTitle, areaLabel;
    Ref<qvLabel> timeTitle, timeLabel;
    Ref<qvLabel> moneyTitle, moneyLabel;
    Ref<qvLabel> killsTitle, killsLabel;
    Ref<qvLabel> deathNumberLabel;
    Ref<qvLabel> coopDeathNumberLabel;
    Ref<qvLabel> coopIndividualDeathsNumberLabel;
    Ref<qvLabel> hauntingLabel;
    Ref<qvButton> quickRestartButton;
    Ref<qvButton> mainMenuButton;

    // The right page.
    Ref<qvLabel> killedByHeaderLabel;
    Ref<qvLabel> killedByLabel;
    Ref<qvPanel> killedByNode;
    Ref<qvTextureSprite> photoSprite;
    Ref<qvSprite> ChallengeModeRibbon;
    Ref<qvSprite> RatDeathDrawings;
    Ref<GameObject> RewardNode;
    Ref<SpriteRenderer> maxRewardIcon;
    Ref<qvLabel> rewardCount;
    Ref<qvButton> rightQuitBtn;
    Ref<qvButton> rightSaveShareBtn;
    Ref<SpriteRenderer> spriteRender;

    // In the weekly challenge the second list is shown in place of the first.
    std::vector<Ref<GameObject>> HideList;
    std::vector<Ref<GameObject>> ShowList;

    static inline bool LastKilledPlayerPrimary = true;

    void DoInitialize();
    // With two peers: the time until both return to the hub.
    void SetTextShowLeft(float time);
    void SetTextShowRight(float time);
    void DoMainMenuForNet(float time);
    void OrvikOnLevelWasLoaded() override;
};
