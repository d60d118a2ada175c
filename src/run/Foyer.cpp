#include "run/Foyer.h"

#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "ui/FinalIntroSequenceManager.h"
#include "ui/FoyerCharacterSelectFlag.h"
#include "ui/TitleDioramaController.h"

CLASS(Foyer, Component, TutorialBlocker, IntroDoer, PrimerSprite, PowderSprite, SlugSprite, CasingSprite, StatueSprite);

Foyer* Foyer::Instance() {
    if (!m_instance) m_instance = FindFirst<Foyer>();
    return m_instance;
}

void Foyer::SetDoMainMenu(bool value) {
    m_doMainMenu = value;
    Log::Message("SBSBS SET DO MAIN MEUU = {0}", value);
}

bool Foyer::IsDioramaRevealed(bool doReveal) {
    auto* diorama = FindFirst<TitleDioramaController>();
    return !diorama || diorama->IsRevealed(doReveal);
}

void Foyer::CheckHeroStatue() { NotBuiltYet(); }
void Foyer::ToggleTutorialBlocker(PlayerController* player) { NotBuiltYet(); }
void Foyer::ProcessPlayerEnteredFoyer(PlayerController* player) { NotBuiltYet(); }
void Foyer::PlacePlayerAtStart(PlayerController* player, Vector2 spot) { NotBuiltYet(); }
void Foyer::OnDepartedFoyer() { NotBuiltYet(); }
void Foyer::FlagPitSRBsAsUnpathableCells() { NotBuiltYet(); }
Routine Foyer::HandleCharacterSelect() { return NotBuiltYet(); }
std::vector<FoyerCharacterSelectFlag*> Foyer::SetUpCharacterCallbacks() { return NotBuiltYet(); }
void Foyer::DisableActiveCharacterSelectCharacter() { NotBuiltYet(); }
Routine Foyer::OnSelectedCharacter(float delayTime, std::string characterPrefabPath, Vector3 bornPos) {
    return NotBuiltYet();
}
void Foyer::PlayerCharacterChanged(PlayerController* newCharacter, bool isSwap) { NotBuiltYet(); }
