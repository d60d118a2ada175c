#pragma once
#include "engine/Core.h"

class FinalIntroSequenceManager;
class FoyerCharacterSelectFlag;
class PlayerController;
class Renderer;
class SpeculativeRigidbody;

// The hub: it begins with the intro, the main menu or the choice of a character, and receives players and lets them go.
// How a character is chosen stands in Foyer_CharacterSelect.cpp.
class Foyer : public Component {
public:
    // Searched in the scenes when none is known.
    static Foyer* Instance();
    static bool FoyerExist() { return static_cast<bool>(m_instance); }
    static void ClearInstance() { m_instance = nullptr; }

    // How its next start goes.
    static inline bool DoIntroSequence = true;
    static bool DoMainMenu() { return m_doMainMenu; }
    static void SetDoMainMenu(bool value);
    static inline bool FixBug = false;         // the main menu stays, also for players who are logged in
    static inline bool GoesOnWithRun = false;  // past the title, for whoever plays on alone
    // True without a title.
    static bool IsDioramaRevealed(bool doReveal);

    Ref<SpeculativeRigidbody> TutorialBlocker;
    Ref<FinalIntroSequenceManager> IntroDoer;
    Ref<Renderer> PrimerSprite;  // the statue and what the hero brings to it
    Ref<Renderer> PowderSprite;
    Ref<Renderer> SlugSprite;
    Ref<Renderer> CasingSprite;
    Ref<Renderer> StatueSprite;
    void CheckHeroStatue();
    void ToggleTutorialBlocker(PlayerController* player);

    void ProcessPlayerEnteredFoyer(PlayerController* player);
    void PlacePlayerAtStart(PlayerController* player, Vector2 spot);
    void OnDepartedFoyer();
    void FlagPitSRBsAsUnpathableCells();
    Event<void()> OnCoopModeChanged;

    // --- The choice of a character ---

    Event<void(PlayerController* player)> OnPlayerCharacterChanged;
    static inline bool IsCurrentlyPlayingCharacterSelect = false;  // the chosen one is on its way
    bool IsWaitingSelect = false;
    Ref<FoyerCharacterSelectFlag> CurrentSelectedCharacterFlag;

    Routine HandleCharacterSelect();
    // From left to right.
    std::vector<FoyerCharacterSelectFlag*> SetUpCharacterCallbacks();
    // Hides the figure of the character that the player is.
    void DisableActiveCharacterSelectCharacter();
    // Makes the player where the camera arrives.
    Routine OnSelectedCharacter(float delayTime, std::string characterPrefabPath, Vector3 bornPos);
    void PlayerCharacterChanged(PlayerController* newCharacter, bool isSwap);
    // Tells the other peer; a swap takes the place of the player that there was.
    void NotifyServerCreatePlayer(PlayerController* player, bool isSwap);

    void WhenCreated() override;
    void WhenStarted() override;

private:
    Routine Begin();
    Routine DoIntro();
    Routine ShowMainMenu();
    void ShowHall();
    void AddInteractables();
    void HandleCoopModeChanged() { ToggleTutorialBlocker(nullptr); }

    void ShowEntrance();
    Routine HandleInputDelay(Ref<PlayerController> player, float seconds);
    Routine HandleDezavazovivLabel();

    static inline Ref<Foyer> m_instance;
    static inline bool m_doMainMenu = true;
};
