#pragma once
#include "engine/Core.h"

class PlayerController;
class Texture;
class qvButton;
class qvSprite;

// The answers that a player may give, with the portrait of who speaks.
class ConversationBarController : public Component {
public:
    Color selectedColor{1, 1, 1, 1};
    Color unselectedColor{0.5f, 0.5f, 0.5f, 1};
    Ref<qvButton> textOption1, textOption2, textOption3;
    Ref<qvSprite> reticleLeft1, reticleRight1, reticleLeft2, reticleRight2;
    Ref<qvSprite> portraitSprite;
    Ref<Texture> ZodovTex;

    // One to three answers.
    void ShowBar(PlayerController* interactingPlayer, const std::vector<std::string>& responses);
    void SetSelectedResponse(int selectedResponse);
    void HideBar();
    bool IsActive() const { return m_isActive; }

private:
    bool m_isActive = false;
};
