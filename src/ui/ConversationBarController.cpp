#include "ui/ConversationBarController.h"

CLASS(ConversationBarController, Component, selectedColor, unselectedColor, textOption1, textOption2, textOption3,
      reticleLeft1, reticleRight1, reticleLeft2, reticleRight2, portraitSprite, ZodovTex);

void ConversationBarController::ShowBar(PlayerController* interactingPlayer,
                                        const std::vector<std::string>& responses) {
    NotBuiltYet();
}
void ConversationBarController::SetSelectedResponse(int selectedResponse) { NotBuiltYet(); }
void ConversationBarController::HideBar() { NotBuiltYet(); }
