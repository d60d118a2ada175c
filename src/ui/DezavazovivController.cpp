#include "ui/DezavazovivController.h"

#include "engine/scene/Scene.h"
#include "guikit/qvGUIManager.h"
#include "run/OrvikResources.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"

CLASS(DezavazovivController, Component, DezavazovivBasePrefab, EncounterIconCollection, OpenAnimationFrames,
      TurnPageRightAnimationFrames, TurnPageLeftAnimationFrames, CloseAnimationFrames, DepartureYCurve,
      TotalDepartureTime, DepartureYTotalDistance, GLOBAL_ANIMATION_SCALE);
RECORD(DezavazovivFrameDefinition, DezavazovivTopLayerTexture, DezavazovivBottomLayerTexture,
       DezavazovivToppestLayerTexture, frameTime, CurrentLeftVisible, CurrentLeftOffset, CurrentLeftMatrix,
       CurrentRightVisible, CurrentRightOffset, CurrentRightMatrix, ImpendingLeftVisible, ImpendingLeftOffset,
       ImpendingLeftMatrix, ImpendingRightVisible, ImpendingRightOffset, ImpendingRightMatrix);

DezavazovivController* DezavazovivController::Instance() {
    NotBuiltYet();  // the game manager doesn't tell yet whether a level loads
    return FindOrMake();
}

DezavazovivController* DezavazovivController::ForceInstance() { return FindOrMake(); }
void DezavazovivController::EnsureExistence() { NotBuiltYet(); }

DezavazovivController* DezavazovivController::FindOrMake() {
    if (!s_instance) s_instance = FindFirst<DezavazovivController>();
    if (!s_instance) {
        Log::Warning("INSTANTIATING DEZAVAZOVIV ???");
        auto* made = GameObject::Instantiate(OrvikResources::Load("Dezavazoviv Controller"));
        s_instance = made->GetComponent<DezavazovivController>();
    }
    return s_instance;
}

bool DezavazovivController::BookmarkHasFocus() const { return m_isOpen && m_dezavazovivInstance->BookmarkHasFocus(); }

bool DezavazovivController::GuiManagerIsPageRenderer(qvGUIManager* manager) {
    return s_instance && s_instance->m_isOpen && s_instance->m_dezavazovivInstance &&
           s_instance->m_dezavazovivInstance->GuiManager() == manager;
}

void DezavazovivController::OpenDezavazoviv(bool isDeath, bool isVictory) { NotBuiltYet(); }
void DezavazovivController::OpenDezavazovivToTrackable(EncounterTrackable* targetTrackable) { NotBuiltYet(); }
void DezavazovivController::CloseDezavazoviv(bool doDestroy, bool isClickCloseButton) { NotBuiltYet(); }
void DezavazovivController::ReturnFocusToBookmark() { NotBuiltYet(); }
void DezavazovivController::TurnToNextPage(const std::string& pathToNextLeftPage,
                                           DezavazovivPageRendererPageType leftPageType,
                                           const std::string& pathToNextRightPage,
                                           DezavazovivPageRendererPageType rightPageType) {
    NotBuiltYet();
}
void DezavazovivController::TurnToPreviousPage(const std::string& pathToNextLeftPage,
                                               DezavazovivPageRendererPageType leftPageType,
                                               const std::string& pathToNextRightPage,
                                               DezavazovivPageRendererPageType rightPageType) {
    NotBuiltYet();
}
