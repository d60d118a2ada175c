#pragma once
#include "core/OrvikBehaviour.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"

class PlayerController;
class qvControl;
class spkSpriteAnimation;

// Marks a character of the hub whom players may choose.
class FoyerCharacterSelectFlag : public OrvikBehaviour {
public:
    Ref<GameObject> OverheadElement;
    std::string CharacterPrefabPath;
    bool IsCoopCharacter = false;
    // These cost the account's currency.
    bool IsZodov = false;
    bool IsZoruvezade = false;
    std::vector<DungeonPrerequisite> prerequisites;

    bool m_active = true;  // shown and solid
    bool GetActive() const { return m_active; }
    bool PrerequisitesFulfilled() const;
    bool CanBeSelected() const;
    // On one device the second player's character is for him alone.
    bool CanBeSelectedBy(const PlayerController* player) const;
    void ToggleSelf(bool activate);
    void SetActiveNPC(bool isActive);

    // The panel over its head.
    void CreateOverheadElement();
    void ClearOverheadElement();
    void SetActiveOverheadUI(bool isActive);
    void ToggleOverheadElementVisibility(bool value);

    int Price() const;
    // For a choice of his own. Who comes back as whom he was has paid.
    void TakePrice() const;
    // Null when nobody stands for that hero.
    static FoyerCharacterSelectFlag* Of(const std::string& heroPath);

    // Whoever is played doesn't stand there as well.
    void OnSelectedCharacterCallback(PlayerController* newCharacter);
    void OnCoopChangedCallback();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;

private:
    bool IsPlayedBy(const PlayerController* player) const;
    bool IsPlayedByPartnerOf(const PlayerController* player) const;
    void Return();
    void EnsureStartingEquipmentEncountered() const;

    Ref<qvControl> m_extantOverheadUIElement;
};
