#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"

ENUM(NoteDoerNoteBackgroundType, LETTER = 0, STONE = 1, WOOD = 2, NOTE = 3);

// Something to read: a letter, a sign, a tablet.
class NoteDoer : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    using NoteBackgroundType = NoteDoerNoteBackgroundType;

    NoteBackgroundType noteBackgroundType = NoteBackgroundType::LETTER;
    std::string stringKey;
    bool useAdditionalStrings = false;
    std::vector<std::string> additionalStrings;  // one of them by chance
    bool isNormalNote = false;                   // that may always happen
    bool useItemsTable = false;
    bool alreadyLocalized = false;  // the keys are texts
    Ref<Transform> textboxSpawnPoint;
    bool DestroyedOnFinish = false;

    float GetDistanceToPoint(Vector2 point) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenStarted() override;
    void WhenDisabled() override;

private:
    void HandleBroken();
    void LeaveRoom();
    float OutlineDistance() const override { return 0.1f; }
    bool HasBlackOutline() const override { return true; }
    std::string LookUp(const std::string& key) const;
    std::string ChooseText() const;
    void ShowBox();
    void ClearBox();

    bool m_boxIsExtant = false;
    Ref<PlayerController> m_reader;       // the box closes when he goes away, not when his partner does
    std::string m_selectedDisplayString;  // stays what it was at the first reading
};
