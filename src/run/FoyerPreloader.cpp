/*
 * Sets up a loading screen and, on the very first one, loads the game manager and the databases
 * before the hub's level. WhenEnabled finds out which kind of screen it is, and EachFrame starts
 * AsyncLoadFoyer if it is the first. The static flags carry over from one screen to the next.
 */
#include "run/FoyerPreloader.h"

#include "engine/scene/Scene.h"
#include "guikit/qvLabel.h"
#include "guikit/qvLanguageManager.h"
#include "guikit/qvSprite.h"
#include "run/EncounterDatabase.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/ResourceManager.h"

CLASS(FoyerPreloader, Component, LoadingLabel, LanguageManager, Throbber, RatThrobber);

void FoyerPreloader::WhenEnabled() {
    if (IsFirstLoadScreen) {  // nobody knows the language yet
        if (LoadingLabel) LoadingLabel->gameObject()->SetActive(false);
        if (LanguageManager) LanguageManager->SetEnabled(false);
        m_wasFirstLoadScreen = true;
        IsFirstLoadScreen = false;
        return;
    }
    // Read and cleared at once, so the rat's throbber shows on one screen and not on the next,
    // unless somebody sets the flag again.
    const bool isRatLoad = std::exchange(IsRatLoad, false);
    if (Throbber) Throbber->SetIsVisible(!isRatLoad);
    if (RatThrobber) RatThrobber->SetIsVisible(isRatLoad);
}

void FoyerPreloader::EachFrame() {
    constexpr int kFirstFrames = 4;  // the screen shall be seen
    // Loading starts on frame 5 at the earliest. m_isLoading stays set, so this doesn't start the
    // routine twice.
    if (!m_wasFirstLoadScreen || m_isLoading || Time::FrameCount() <= kFirstFrames) return;
    m_isLoading = true;
    StartRoutine(AsyncLoadFoyer());
}

Routine FoyerPreloader::AsyncLoadFoyer() {
    co_await ResourceManager::InitAsync();
    OrvikResources::Load<GameManager>("_GameManager");
    Log::Message("Preloaded GameManager");
    // The pauses let a frame pass between one load and the next.
    co_await NextFrame();
    EnemyDatabase::Instance();
    co_await NextFrame();
    EncounterDatabase::Instance();
    co_await NextFrame();
    GameManager::AttemptSoundEngineInitialization();
    ResourceManager::LoadLevelFromBundle(ResourceManager::LoadAssetBundle("foyer_001"));
    if (!m_wasFirstLoadScreen) co_return;
    Log::Message("Starting to destroy the load screen");
    for (int i = 0; i < 3; ++i) co_await NextFrame();
    Log::Message("Finished destroying the load screen");
}
