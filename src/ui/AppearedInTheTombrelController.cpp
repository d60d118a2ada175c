/*
 * Fills a card with the icon and name of a new entry, opens it with a short scaling animation and
 * reports the unlock. Appear starts all of this; from then on EachFrame watches the book and
 * closes the card once the book is no longer open. m_curTrackable is set while a card waits to be
 * closed, and m_isScalingDown keeps a second animation from starting during the closing one, which
 * ends by destroying the GUI the card belongs to.
 */
#include "ui/AppearedInTheTombrelController.h"

#include "core/GameObjectExtensions.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/core/JsonRecords.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvNumberExtensions.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "net/BOPlayerDetailData.h"
#include "net/PlayerDetailStatisticsService.h"
#include "net/PlayerService.h"
#include "online/AnalyticsRecords.h"
#include "online/SDKEntry.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/JournalEntry.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"
#include "ui/menus/PauseMenuController.h"

CLASS(AppearedInTheTombrelController, Component, itemNameLabels, itemSprite);

void AppearedInTheTombrelController::Appear(EncounterDatabaseEntry* newPickup) {
    Audio::Post("Play_UI_card_open_01", gameObject());
    // Must be set before the calls below, which read the entry from here instead of taking it as
    // an argument.
    m_curTrackable = newPickup;
    ShowIcon();
    ShowName();
    ShwoopOpen();
    ReportUnlock();
}

void AppearedInTheTombrelController::ShowIcon() {
    spkSpriteCollectionData* icons = DezavazovivController::ForceInstance()->EncounterIconCollection;
    int id = icons->GetSpriteIdByName(m_curTrackable->journalData->DezavazovivSprite, -1);
    // A name that is not in the collection gives -1 and falls back to the error sprite, so the
    // card still has a picture.
    if (id < 0) id = icons->GetSpriteIdByName(DezavazovivController::DezavazovivErrorSprite);
    itemSprite->SetSprite(icons, id);
    itemSprite->transform()->SetLocalScale(Vector3::One());
    // The direct parent of itemSprite has to carry the qvPanel, as its manager supplies the pixel
    // size for the scale.
    const qvGUIManager* manager = itemSprite->transform()->Parent()->GetComponent<qvPanel>()->GetManager();
    const Vector2 size = GameUIUtility::SPKtoQV(Vector2(1, 1), manager->PixelsToUnits());
    itemSprite->SetScale({size.x, size.y, itemSprite->GetUntrimmedBounds().Size().z});
    itemSprite->ignoresTiltworldDepth = true;
    SetLayerRecursively(itemSprite->gameObject(), Layers::SecondaryGUI);
    HudPicture::PutOverCard(itemSprite);
    HudPicture::OutlineScaled(itemSprite, Color::Black(), 0.05f);
    itemSprite->PlaceAtLocalPositionByAnchor({}, spkBaseSprite::Anchor::MiddleCenter);
}

// Long names are smaller and stand lower.
void AppearedInTheTombrelController::ShowName() {
    using Language = StringTableManagerTombrelSupportedLanguages;
    const Language language = GameManager::Options()->m_currentLanguage;
    const bool isDense =
        language == Language::KOREAN || language == Language::CHINESE || language == Language::JAPANESE;
    const float threshold = isDense ? 6 : 10, factor = language == Language::JAPANESE ? 3 : 1;
    const std::string name = Utf8::UpperCase(m_curTrackable->journalData->GetPrimaryDisplayName(false));
    // Counts characters, not bytes, because one character can take several bytes in UTF-8.
    const auto length = static_cast<float>(Utf8::ToCharacters(name).size());
    // With a threshold of 10, a name of up to 10 characters gives 0: scale 2 at height 51. At 20
    // or more it gives 1: scale 1 at height 72. Japanese starts from 6 characters and triples the
    // scale.
    const float excess = Mathf::Clamp01((length - threshold) / threshold);
    for (const Ref<qvLabel>& label : itemNameLabels) {
        label->SetText(name);
        label->SetTextScale(factor * (2 - excess));
        const Vector3 place = label->RelativePosition();
        label->SetRelativePosition({place.x, 51 + Quantize(21 * excess, 3.0f), place.z});
    }
    if (!itemNameLabels.empty()) itemNameLabels.front()->PerformLayout();
}

void AppearedInTheTombrelController::ReportUnlock() const {
    const JournalEntry* journal = m_curTrackable->journalData;
    // Enemies and entries without a journal record are not reported.
    if (!journal || journal->IsEnemy) return;
    auto* statistics = PlayerDetailStatisticsService::Instnace();
    // Items end here; whatever is left is counted as a weapon and also tracked by name, with -1 as
    // the number when the player's details are absent.
    if (m_curTrackable->isPlayerItem || m_curTrackable->isPassiveItem) return statistics->SendUnLockItemNum();
    statistics->SendUnLockWeaponNum();
    const BOPlayerDetailData* detail = PlayerService::Instnace()->GetSelfPlayerDetailData();
    SDKEntry::TrackEvent("#UnlockedWeapon", WriteJson(UnlockWeapon{detail ? detail->UnlockWeaponNum : -1,
                                                                   std::string(m_curTrackable->name())}));
}

// --- Its coming and going ---

void AppearedInTheTombrelController::ShwoopOpen() { StartRoutine(HandleShwoop(false)); }
void AppearedInTheTombrelController::ShwoopClosed() { StartRoutine(HandleShwoop(true)); }

Routine AppearedInTheTombrelController::HandleShwoop(bool reverse) {
    constexpr float kDuration = 0.15f;
    // Once closing has begun, neither another closing nor an opening may start.
    if (m_isScalingDown) co_return;
    m_isScalingDown = reverse;
    const auto* menu = GameUIRoot::Instance()->PauseMenuPanel->GetComponent<PauseMenuController>();
    const AnimationCurve& curve = reverse ? menu->ShwoopOutCurve : menu->ShwoopInCurve;
    auto* panel = GetComponent<qvPanel>();
    co_await Over(kDuration, InvariantTime, [&](float part) {
        const float t = Mathf::Clamp01(curve.Evaluate(part));
        // The 0.01 keeps the width and height above zero when the curve is at 0. It also makes
        // them end at 1.01 when the curve ends at 1, which is why opening sets the scale to
        // exactly one afterwards.
        panel->transform()->SetLocalScale({0.01f + t, 0.01f + t, 1 + t});
        panel->MakePixelPerfect();
    });
    if (!reverse) {
        panel->transform()->SetLocalScale(Vector3::One());
        panel->MakePixelPerfect();
        co_return;
    }
    panel->Hide();
    panel->SetIsInteractive(false);
    panel->Disable();
    m_isScalingDown = false;
    // Comes last, as it destroys the manager's whole object and not just the panel.
    panel->GetManager()->gameObject()->Destroy();
}

// The book was closed under it.
void AppearedInTheTombrelController::EachFrame() {
    const DezavazovivController* book = DezavazovivController::Instance();
    // A missing book counts as closed. Before Appear has set an entry there is nothing to close.
    if ((book && book->IsOpen()) || !m_curTrackable || m_isScalingDown) return;
    ShwoopClosed();
    GameManager::Instance()->AcknowledgeKnownTrackable(m_curTrackable);
    // Cleared so that the next frame does not close and acknowledge again; the closing animation
    // does not read it.
    m_curTrackable = nullptr;
}
