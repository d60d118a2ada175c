/*
 * Opens and closes the text box of a note that a player can read. Interact picks the text once and
 * shows it with the HUD's core hidden; another Interact, the reader's leaving, a lost sprite or
 * disabling closes it again. m_boxIsExtant tells the two states apart, and both ways of closing
 * bring the HUD back. ClearBox may also destroy the note, so its callers do nothing more with it
 * afterwards.
 */
#include "text/NoteDoer.h"

#include "core/OrvikUtility.h"
#include "core/shown/Hud.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "world/breakables/MajorBreakable.h"

CLASS(NoteDoer, DungeonPlaceableBehaviour, noteBackgroundType, stringKey, useAdditionalStrings, additionalStrings,
      isNormalNote, useItemsTable, alreadyLocalized, textboxSpawnPoint, DestroyedOnFinish);
InputFunctionInteractKeyType NoteDoer::GetInteractKeyType() { return InputFunctionInteractKeyType::Talk; }

// --- Reach ---

void NoteDoer::WhenStarted() {
    DungeonPlaceableBehaviour::WhenStarted();
    if (majorBreakable()) majorBreakable()->OnBreak.Add<&NoteDoer::HandleBroken>(this);
}

// Asks first whether the note is registered, since LeaveRoom may have taken it out already.
void NoteDoer::HandleBroken() {
    RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    if (room && room->IsRegistered(this)) room->DeregisterInteractable(this);
}

float NoteDoer::GetDistanceToPoint(Vector2 point) {
    if (!sprite() && m_boxIsExtant) ClearBox();
    return UsualInteractable::GetDistanceToPoint(point);
}

void NoteDoer::OnExitRange(PlayerController* interactor) {
    UsualInteractable::OnExitRange(interactor);
    // When another player than the reader leaves, the box stays; without a known reader anyone's
    // leaving closes it.
    if (m_boxIsExtant && (!m_reader || m_reader == interactor)) ClearBox();
}

// --- Reading ---

void NoteDoer::Interact(PlayerController* interactor) {
    if (m_boxIsExtant) return ClearBox();
    m_reader = interactor;
    if (Hud* hud = Hud::Instance()) hud->HideCoreUI();
    m_boxIsExtant = true;
    // Kept for later readings, so a random choice stays the same for this note.
    if (m_selectedDisplayString.empty()) m_selectedDisplayString = ChooseText();
    ShowBox();
    // Set after ChooseText has looked at it: the first such note shows stringKey, and those read
    // after it choose from additionalStrings.
    if (useAdditionalStrings && !isNormalNote)
        GameStatsManager::Instance()->SetFlag(TombrelFlags::SECRET_NOTE_ENCOUNTERED, true);
}

std::string NoteDoer::LookUp(const std::string& key) const {
    if (alreadyLocalized) return key;
    return useItemsTable ? StringTableManager::GetItemsLongDescription(key) : StringTableManager::GetLongString(key);
}

std::string NoteDoer::ChooseText() const {
    bool hasChoice = useAdditionalStrings && !additionalStrings.empty() &&
                     (isNormalNote || GameStatsManager::Instance()->GetFlag(TombrelFlags::SECRET_NOTE_ENCOUNTERED));
    if (hasChoice) return LookUp(OrvikUtility::RandomElement(additionalStrings));
    // Short as it is, it gets some space around it.
    return stringKey == "#IRONCOIN_SHORTDESC" ? " \n" + LookUp(stringKey) + "\n " : LookUp(stringKey);
}

void NoteDoer::ShowBox() {
    // Indexed by the number of noteBackgroundType, 0 to 3, so the order here must follow that
    // enum.
    constexpr decltype(&TextBoxManager::ShowNote) kBoxes[] = {
        &TextBoxManager::ShowLetterBox, &TextBoxManager::ShowStoneTablet, &TextBoxManager::ShowWoodPanel,
        &TextBoxManager::ShowNote};
    kBoxes[static_cast<int>(noteBackgroundType)](textboxSpawnPoint->Position(), textboxSpawnPoint, -1,
                                                 m_selectedDisplayString, true, false);
}

void NoteDoer::ClearBox() {
    if (Hud* hud = Hud::Instance()) hud->ShowCoreUI();
    m_boxIsExtant = false;
    TextBoxManager::ClearTextBox(textboxSpawnPoint);
    if (!DestroyedOnFinish) return;
    // Comes before Destroy, while the note's position can still tell which room it is in.
    LeaveRoom();
    if (sprite()) LootEngine::DoDefaultItemPoof(sprite()->WorldCenter());
    gameObject()->Destroy();
}

void NoteDoer::LeaveRoom() {
    RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    if (room && room->IsRegistered(this)) room->DeregisterInteractable(this);
    CeaseToLieAbout();
}

void NoteDoer::WhenDisabled() {
    // After ClearBox the flag is already down, so the HUD isn't brought back a second time.
    if (!std::exchange(m_boxIsExtant, false)) return;
    if (Hud* hud = Hud::Instance()) hud->ShowCoreUI();
    TextBoxManager::ClearTextBoxImmediate(textboxSpawnPoint);
}
