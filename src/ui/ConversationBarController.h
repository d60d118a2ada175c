#pragma once
#include "engine/Core.h"

class PlayerController;
class Texture;
class qvButton;
class qvPanel;
class qvSprite;

// The answers that a player may give, with the portrait of who speaks.
class ConversationBarController : public Component {
public:
    Color selectedColor{1, 1, 1, 1};
    Color unselectedColor{0.5f, 0.5f, 0.5f, 1};
    Ref<qvButton> textOption1, textOption2, textOption3;
    Ref<qvSprite> reticleLeft1, reticleRight1, reticleLeft2, reticleRight2;
    Ref<qvSprite> portraitSprite;
    Ref<Texture> ZodovTex;  // for a portrait that shimmers

    // One to three answers.
    void ShowBar(PlayerController* interactingPlayer, const std::vector<std::string>& responses);
    void SetSelectedResponse(int selectedResponse);
    void HideBar();
    bool IsActive() const { return m_isActive; }

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    std::array<qvButton*, 3> Options() const { return {textOption1, textOption2, textOption3}; }
    void FitToHud(size_t answers);
    void ShowPortrait(const PlayerController& player);
    void ShowOptions(const std::vector<std::string>& responses);
    Routine HideAfterSlide();
    void HandlePointer();

    Ref<qvSprite> m_conversationBarSprite;
    Ref<qvPanel> m_motionGroup;  // on which it slides
    float m_distanceFromBottom = 0;
    std::array<Vector3, 3> m_startPositions;
    float m_usualHeight = 0, m_usualBar = 0;  // of an answer, and of the bar
    Vector2 m_pointer;                        // where it was in the last frame
    Ref<PlayerController> m_lastAssignedPlayer;
    bool m_isActive = false;
    bool m_temporarilyHidden = false;  // while the game is paused
};
