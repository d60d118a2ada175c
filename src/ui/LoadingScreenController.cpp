/*
 * Picks one item that the player has met and writes its name, description and picture into the
 * box. WhenStarted hooks up the resizing before it shows the first item; each later enabling goes
 * through ShowKnownItem again. Setting the description can change the size of its label, and
 * OnDescriptionLabelSizeChanged then fits the box around both texts.
 */
#include "ui/LoadingScreenController.h"

#include "engine/gfx/Renderer.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterDatabase.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "ui/HudPicture.h"

CLASS(LoadingScreenController, Component, ItemDescriptionBox, ItemNameLabel, ItemDescriptionLabel, ItemSprite);

static constexpr float kRoomForName = 66;

void LoadingScreenController::WhenStarted() {
    ItemDescriptionLabel->SizeChanged.Add<&LoadingScreenController::OnDescriptionLabelSizeChanged>(this);
    ItemSprite->ignoresTiltworldDepth = true;
    m_isReady = true;
    ShowKnownItem();
}

// The first time the labels come to life after this.
void LoadingScreenController::WhenEnabled() {
    if (m_isReady) ShowKnownItem();
}

static Vector2 MeasureText(qvLabel& label) { return label.Font()->ObtainRenderer()->MeasureString(label.Text()); }

void LoadingScreenController::OnDescriptionLabelSizeChanged(qvControl* control, Vector2) {
    if (control != ItemDescriptionLabel) return;
    const Vector2 text = MeasureText(*ItemDescriptionLabel);
    // The text is measured unwrapped and divided by the label's width: 500 in a label 200 wide
    // gives 2.5, so three lines.
    const float lines = std::ceil(text.x / ItemDescriptionLabel->Size().x);
    // The box's present width is the lower bound, so a long name widens it and a short one never
    // narrows it again. The height is worked out afresh.
    const float width = std::max(MeasureText(*ItemNameLabel).x, ItemDescriptionBox->Size().x);
    ItemDescriptionBox->SetSize({width, text.y * lines + kRoomForName});
}

// --- Which item ---

std::vector<EncounterDatabaseEntry*> LoadingScreenController::KnownItems() const {
    std::vector<EncounterDatabaseEntry*> known;
    spkSpriteCollectionData* pictures = ItemSprite->Collection();
    // Without pictures or statistics the list stays empty, which makes ShowKnownItem hide
    // everything.
    if (!pictures || !GameStatsManager::HasInstance()) return known;
    for (const Ref<EncounterDatabaseEntry>& entry : EncounterDatabase::Instance()->Entries)
        if (entry->pickupObjectId >= 0 && entry->journalData && !entry->journalData->SuppressInDezavazoviv &&
            pictures->GetSpriteIdByName(entry->journalData->DezavazovivSprite, -1) >= 0 &&
            GameStatsManager::Instance()->QueryEncounterable(entry) > 0)
            known.push_back(entry);
    return known;
}

void LoadingScreenController::ShowKnownItem() {
    const std::vector<EncounterDatabaseEntry*> known = KnownItems();
    for (qvControl* part : std::initializer_list<qvControl*>{ItemDescriptionBox, ItemNameLabel, ItemDescriptionLabel})
        part->SetIsVisible(!known.empty());
    HudPicture::SetVisible(ItemSprite, !known.empty());
    // Far apart in the list; the chance of the run isn't touched.
    constexpr size_t kStep = 37;
    // The counter is static, so it goes on from one loading screen to the next. With 10 known
    // items, the first picks are 37 % 10 = 7 and 74 % 10 = 4.
    if (!known.empty()) ChangeToNewItem(ItemSprite, known[kStep * ++s_shown % known.size()]->journalData);
}

void LoadingScreenController::ChangeToNewItem(const spkBaseSprite* sourceSprite, JournalEntry* entry) {
    // The name goes in before the description, because the resizing that the description sets off
    // measures the name too.
    ItemNameLabel->SetText(entry->GetPrimaryDisplayName());
    ItemDescriptionLabel->SetText(entry->GetNotificationPanelDescription());
    ItemSprite->SetSprite(sourceSprite->Collection(), entry->DezavazovivSprite);
    HudPicture::PutOverCard(ItemSprite);
    ItemSprite->transform()->SetLocalPosition(
        HudPicture::ToMiddle(ItemSprite, ItemSprite->spriteId(), ItemSprite->scale()));
}
