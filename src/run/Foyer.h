#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class FoyerCharacterSelectFlag;
class PlayerController;
class Renderer;
class SpeculativeRigidbody;

// The hub: it receives players and lets them go. What is to be seen and chosen before somebody plays, ui/hall/ shows.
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
    // Whoever shows it begins now: with the intro, the title or the choice of a hero.
    static inline Event<void(Foyer* hall)> OnOpened;
    static inline constinit Question<bool()> IsIntroPlaying{[] { return false; }};

    Ref<SpeculativeRigidbody> TutorialBlocker;
    Ref<Renderer> PrimerSprite;  // the statue and what the hero brings to it
    Ref<Renderer> PowderSprite;
    Ref<Renderer> SlugSprite;
    Ref<Renderer> CasingSprite;
    Ref<Renderer> StatueSprite;
    void CheckHeroStatue();
    void ToggleTutorialBlocker(PlayerController* player);
    // Whoever comes, leaves or becomes somebody else may open or close it.
    void ListenToPlayers();

    void ProcessPlayerEnteredFoyer(PlayerController* player);
    void PlacePlayerAtStart(PlayerController* player, Vector2 spot);
    void OnDepartedFoyer();
    void FlagPitSRBsAsUnpathableCells();
    void AddInteractables();
    Event<void()> OnCoopModeChanged;

    // --- The choice of a character ---

    Event<void(PlayerController* player)> OnPlayerCharacterChanged;
    static inline bool IsCurrentlyPlayingCharacterSelect = false;  // the chosen one is on its way
    bool IsWaitingSelect = false;
    Ref<FoyerCharacterSelectFlag> CurrentSelectedCharacterFlag;

    // For whom nobody waits: whose things wait for him, the one before whom he stands, or another one whom his partner
    // doesn't play. Empty before he can choose.
    std::string HeroAtHand() const;
    // From left to right.
    std::vector<FoyerCharacterSelectFlag*> SetUpCharacterCallbacks();
    // Hides the figure of the character that the player is.
    void DisableActiveCharacterSelectCharacter();
    void ShowEntrance();
    // Makes the player where the camera arrives.
    Routine OnSelectedCharacter(float delayTime, std::string characterPrefabPath, Vector3 bornPos);
    static inline Event<void(Foyer* hall)> OnHeroArrived;  // who was chosen stands there
    void PlayerCharacterChanged(PlayerController* newCharacter, bool isSwap);
    // Tells the other peer; a swap takes the place of the player that there was.
    void NotifyServerCreatePlayer(PlayerController* player, bool isSwap);

    void WhenCreated() override;
    void WhenStarted() override;

private:
    void HandleCoopModeChanged() { ToggleTutorialBlocker(nullptr); }
    Routine HandleInputDelay(Ref<PlayerController> player, float seconds);

    static inline Ref<Foyer> m_instance;
    static inline bool m_doMainMenu = true;
};
