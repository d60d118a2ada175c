/*
 * Fills the book's right page for one entry with a header, two tapes, a photo and a scrolling
 * text, or with placeholders while the entry isn't known. The calls that show an entry write to
 * the right page on show, while the entry itself is kept in m_currentData of the page they were
 * called on. Each tape that is set moves what lies below it. The discard and wiki buttons act on
 * m_currentData and do nothing once it has been cleared.
 */
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvScrollbar.h"
#include "guikit/qvSlicedSprite.h"
#include "guikit/qvTextureSprite.h"
#include "input/CtrlwiseInputAdapter.h"
#include "input/Fingers.h"
#include "items/Barter.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "online/UILumenpane.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSprite.h"
#include "render/spkSpriteDefinition.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/JournalEntry.h"
#include "text/StringTableManager.h"
#include "ui/DezavazovivBookmarkController.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/DezavazovivPokedexEntry.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"

// An impending page wins over the current one, so texts set while both exist go to the page that
// is coming. Null if there is neither; SetMainText then falls back on its own page.
static DezavazovivPageRenderer* ShownRightPage() {
    const DezavazovivController* book = DezavazovivController::ForceInstance();
    return book->m_ImpendingRightPageManager ? book->m_ImpendingRightPageManager : book->m_CurrentRightPageManager;
}

// --- Texts ---

void DezavazovivPageRenderer::SetHeader(const std::string& name) const {
    auto* label = FindInBody<qvLabel>("Header/Label");
    if (!label) return;
    label->SetText(name);
    label->PerformLayout();
}

// A text that is wider than the page is written smaller, or in several lines where it would get too small to read. The
// tape behind it is a quarter as large, since its sprite is drawn four times as large.
void DezavazovivPageRenderer::SetTape(std::string_view tape, const std::string& text) const {
    constexpr float kScale = 3, kHeight = 60, kMostHeight = 400;
    auto* label = FindInBody<qvLabel>(Format("{0}/Label", tape));
    label->SetText(text);
    // The label may still be shrunk or wrapped from its last text. The first measurement has to be
    // of a single line at full scale.
    label->SetTextScale(kScale);
    label->SetWordWrap(false);
    label->SetHeight(kMostHeight);
    const Vector2 line = label->MeasureText();
    // In the other branch a line of 400 in a label 300 wide gets 3 * 300 / 400 = 2.25, and a
    // shorter one stays at 3. The floor of 1 keeps an empty text from dividing by zero. Wrapped
    // text keeps the full scale.
    if (line.x > label->Width() && InHand::SmallestCapitals() > 0)
        label->SetWordWrap(true);
    else
        label->SetTextScale(std::min(kScale, kScale * label->Width() / std::max(line.x, 1.0f)));
    // Measured again because scale or wrapping may have changed; line still holds the height of
    // one line.
    const Vector2 size = label->MeasureText();
    label->SetHeight(size.y + 1);
    label->PerformLayout();
    // The tape grows by the added lines alone. If one line is 40 high and the wrapped text 80, the
    // panel becomes 60 + 40 = 100 and its sprite 25.
    const float height = kHeight + (label->WordWrap() ? size.y - line.y : 0);
    FindInBody<qvSlicedSprite>(tape)->SetSize({size.x / 4 + 12, std::ceil(height / 4)});
    auto* panel = FindInBody<qvPanel>(tape);
    panel->SetHeight(height);
    // An empty tape is hidden, but its height still counts when the things below it are placed.
    panel->SetIsVisible(!text.empty());
    PlaceBelowTapes();
}

// Pages are filled before they are laid out, so their places are known here.
void DezavazovivPageRenderer::PlaceBelowTapes() const {
    constexpr Vector2 kFirstTape(348, 236), kText(56, 478);
    constexpr float kGap = 16, kTextBottom = 878, kBar = 784;
    auto* second = FindInBody<qvPanel>("Tape Line Two");
    // With both tapes 60 high, the second starts at 236 + 60 + 16 = 312 and would allow text from
    // 388, so the text stays at 478. With both 120 high, they end lower and the text starts at
    // 508.
    const float secondTop = kFirstTape.y + FindInBody<qvPanel>("Tape Line One")->Height() + kGap;
    second->SetRelativePosition({kFirstTape.x, secondTop});
    const float textTop = std::max(kText.y, secondTop + second->Height() + kGap);
    auto* text = FindInBody<qvScrollPanel>("Scroll Panel");
    text->SetRelativePosition({kText.x, textTop});
    // The bottom edge stays at 878, so a text that starts lower gets less height: 400 from 478,
    // 370 from 508.
    text->SetHeight(kTextBottom - textTop);
    qvControl* bar = text->VertScrollbar();
    bar->SetRelativePosition({kBar, textTop});
    bar->SetHeight(kTextBottom - textTop);
}

// SetRightDataPageTexts compares this label with the kind of the next entry. Emptied, it makes any
// entry with a kind count as a different one, and the text scrolls back to its start.
void DezavazovivPageRenderer::ClearFirstTape() {
    ShownRightPage()->FindInBody<qvLabel>("Tape Line One/Label")->SetText("");
}

void DezavazovivPageRenderer::SetMainText(const std::string& text) {
    DezavazovivPageRenderer* page = ShownRightPage();
    qvLabel* label = (page ? page : this)->MainText();
    if (!label) return;
    // The font is settled before the text goes in, as the height passed to the parent below
    // depends on both.
    CheckLanguageFonts(label);
    label->SetText(text);
    label->Parent()->SetHeight(label->Height());
    label->PerformLayout();
    label->Invalidate();
}

// The label serves just to look up the localized placeholder, and the cast is there because that
// lookup isn't const. Entries with ForceEncounterState don't give their name away.
static std::string NameOf(const qvLabel* label, const EncounterDatabaseEntry& entry) {
    return entry.ForceEncounterState ? const_cast<qvLabel*>(label)->ForceGetLocalizedValue("#DEZAVAZOVIV_UNKNOWN")
                                     : entry.journalData->GetPrimaryDisplayName(false);
}

void DezavazovivPageRenderer::ShowName(const EncounterDatabaseEntry* linkedTrackable) const {
    const DezavazovivPageRenderer* page = ShownRightPage();
    if (const auto* label = page->FindInBody<qvLabel>("Header/Label")) page->SetHeader(NameOf(label, *linkedTrackable));
}

// The entry is remembered on this page even if another one shows the name. SetPageDataUnknown
// clears it, so a caller that wants a name on an otherwise unknown page calls this afterwards.
void DezavazovivPageRenderer::SetRightDataPageName(EncounterDatabaseEntry* linkedTrackable) {
    m_currentData = linkedTrackable;
    ShowName(linkedTrackable);
}

void DezavazovivPageRenderer::SetRightDataPageTexts(spkBaseSprite* sourceSprite,
                                                    EncounterDatabaseEntry* linkedTrackable) {
    SetRightDataPageName(linkedTrackable);
    DezavazovivPageRenderer* page = ShownRightPage();
    const std::string kind = linkedTrackable->journalData->GetNotificationPanelDescription();
    // Must be read before SetTape overwrites the label with the new kind.
    const bool isSameKind = page->FindInBody<qvLabel>("Tape Line One/Label")->Text() == kind;
    page->SetTape("Tape Line One", kind);
    page->SetTape("Tape Line Two", linkedTrackable->GetSecondTapeDescriptor());
    page->ShowPhoto(sourceSprite, *linkedTrackable);
    SetMainText(linkedTrackable->GetModifiedLongDescription());
    // Between entries of one kind the scroll position is kept; a new kind starts at the top.
    if (!isSameKind) page->FindInBody<qvScrollPanel>("Scroll Panel")->SetScrollPosition({});
    auto* body = page->guiManager->transform()->Find("Scroll Panel")->GetComponent<qvScrollPanel>();
    // Comes last, when the tapes, the photo and the text have their final sizes.
    body->PerformLayout();
    body->Invalidate();
}

// --- The photo ---

spkSprite* DezavazovivPageRenderer::PhotoSprite() const {
    // Callers have to expect null, in which case ShowPhoto makes a sprite and hangs it under this
    // holder.
    return FindInBody<spkSprite>("ThePhoto/Photo/spkSpriteHolder");
}

void DezavazovivPageRenderer::HidePhoto() const {
    spkSprite* photo = PhotoSprite();
    if (!photo) return;
    // The outline consists of sprites of its own, which would stay visible if just the photo's
    // renderer were switched off. ShowPhoto draws it anew.
    SpriteOutlineManager::RemoveOutlineFromSprite(photo);
    photo->GetComponent<MeshRenderer>()->SetEnabled(false);
}

// Bosses may be larger than the frame, and are shown smaller: if possible by quarters, which keep their pixels even.
static void FitIntoFrame(spkSprite* photo, const qvControl* room) {
    const float units = room->PixelsToUnits();
    const Vector2 full = GameUIUtility::SPKtoQV(Vector2(1, 1), units);
    // Back to full size first: the sprite is reused, and measuring it at the scale of the last
    // boss would give a wrong fit.
    photo->SetScale({full.x, full.y, photo->scale().z});
    const Vector2 size = Vector2(photo->GetBounds().Size()) / units;
    const float fitting = std::min(room->Width() / size.x, room->Height() / size.y);
    // A frame of 200 and a boss of 260 give 0.77, rounded down to 0.75. What would fit more than
    // once stays at 1. Below a quarter, rounding down would give 0 and the boss would vanish, so
    // the exact share is used.
    const float part = fitting < 0.25f ? fitting : std::min(std::floor(fitting * 4) / 4, 1.0f);
    photo->SetScale({full.x * part, full.y * part, photo->scale().z});
}

// An enemy with a portrait of its own is shown as a texture and sourceSprite isn't touched. All
// others share one sprite, which is made on first need and given new contents later.
void DezavazovivPageRenderer::ShowPhoto(spkBaseSprite* sourceSprite, const EncounterDatabaseEntry& linkedTrackable) {
    const JournalEntry& journal = *linkedTrackable.journalData;
    FindInBody<qvSprite>("ThePhoto/Photo/ItemShadow")->SetIsVisible(!journal.IsEnemy);
    auto* portrait = FindInBody<qvTextureSprite>("ThePhoto");
    const bool hasPortrait = journal.IsEnemy && journal.enemyPortraitSprite;
    portrait->SetIsVisible(hasPortrait);
    if (hasPortrait) {
        HidePhoto();
        portrait->SetTexture(journal.enemyPortraitSprite);
        return;
    }
    spkSprite* photo = PhotoSprite();
    if (photo) {
        photo->GetComponent<MeshRenderer>()->SetEnabled(true);
        photo->SetSprite(sourceSprite->Collection(), sourceSprite->spriteId());
    } else {
        photo = AddSpriteToPage<spkSprite>(sourceSprite->Collection(), sourceSprite->spriteId());
        if (!journal.IsEnemy) photo->SetScale(photo->scale() * 2);
        photo->transform()->SetParent(guiManager->transform()->Find("Scroll Panel/ThePhoto/Photo/spkSpriteHolder"));
    }
    // The sprite must be set before it is fitted, and fitted before it is anchored, as both steps
    // go by its size. The portrait is hidden here but still gives the measure of the frame.
    if (journal.IsEnemy) FitIntoFrame(photo, portrait);
    HudPicture::OutlineScaled(photo, Color::Black(), 0.05f);
    using Anchor = spkBaseSprite::Anchor;
    // Enemies are centred, things stand on their lower edge. A source 17 pixels wide, at 16 to the
    // unit, has its middle inside a pixel, so it is then moved left by half a pixel: 1/32 unit
    // times the scale.
    photo->PlaceAtLocalPositionByAnchor({}, journal.IsEnemy ? Anchor::MiddleCenter : Anchor::LowerCenter);
    // In the middle of whole pixels.
    if (Mathf::RoundToInt(sourceSprite->GetCurrentSpriteDef()->GetBounds().Size().x * 16) % 2 == 1)
        photo->transform()->SetPosition(photo->transform()->Position() - Vector3(photo->scale().x * 0.03125f, 0, 0));
}

// --- What isn't known ---

void DezavazovivPageRenderer::SetPageDataUnknown(DezavazovivPageRenderer* rightPage) {
    // Without a page nothing happens, and m_currentData keeps its entry. Otherwise this page
    // forgets its entry, even when rightPage is another one.
    if (!rightPage) return;
    m_currentData = nullptr;
    auto* text = rightPage->MainText();
    auto say = [text](const char* key) { return text->ForceGetLocalizedValue(key); };
    rightPage->SetHeader(say("#DEZAVAZOVIV_UNKNOWN"));
    for (const char* tape : {"Tape Line One", "Tape Line Two"}) rightPage->SetTape(tape, say("#DEZAVAZOVIV_QUESTIONS"));
    rightPage->FindInBody<qvSprite>("ThePhoto/Photo/ItemShadow")->Hide();
    rightPage->FindInBody<qvTextureSprite>("ThePhoto")->Hide();
    rightPage->HidePhoto();
    // Skipped while the language has changed but CheckLanguageFonts hasn't taken note yet, since
    // that would lead back into this method.
    if (m_cachedLanguage == GameManager::Options()->m_currentLanguage) CheckLanguageFonts(text);
    text->SetText(say("#DEZAVAZOVIV_MYSTERIOUS"));
    text->Parent()->SetHeight(text->Height());
    rightPage->FindInBody<qvScrollPanel>("Scroll Panel")->SetScrollPosition({});
}

// Here the caller picks the page instead of taking the one on show. The entry is forgotten even if
// that page doesn't exist.
void DezavazovivPageRenderer::SetRightDataPageUnknown(bool impending) {
    m_currentData = nullptr;
    const DezavazovivController* book = DezavazovivController::ForceInstance();
    SetPageDataUnknown(impending ? book->m_ImpendingRightPageManager : book->m_CurrentRightPageManager);
}

// Describes the first entry of the impending left page that isn't UNKNOWN. Without a left page the
// list is empty, which ends like a list of unknown entries.
void DezavazovivPageRenderer::SetFirstVisibleTexts() {
    using EncounterState = DezavazovivPokedexEntry::EncounterState;
    DezavazovivPageRenderer* left = DezavazovivController::ForceInstance()->m_ImpendingLeftPageManager;
    const auto entries = left ? left->m_pokedexEntries : std::vector<Ref<DezavazovivPokedexEntry>>{};
    auto first = std::ranges::find_if(
        entries, [](const auto& entry) { return entry->encounterState != EncounterState::UNKNOWN; });
    // Beyond this line left can't be null, because an entry was found on it.
    if (first == entries.end()) return SetPageDataUnknown(this);
    if ((*first)->encounterState == EncounterState::KNOWN) {
        // Placeholders first, name second: the other way round the name and m_currentData would be
        // wiped again.
        SetPageDataUnknown(this);
        SetRightDataPageName((*first)->linkedEncounterTrackable);
    } else {
        SetRightDataPageTexts((*first)->ChildSprite(), (*first)->linkedEncounterTrackable);
    }
    // A target that is already set is kept, so the focus can return to where the reader was.
    if (!left->m_lastFocusTarget) left->m_lastFocusTarget = (*first)->GetComponent<qvButton>();
}

// --- Its buttons ---

void DezavazovivPageRenderer::FocusButtons() {
    // The discard button has precedence, and the wiki button is taken if that one is missing,
    // hidden or can't be focused. With neither, the focus stays where it is.
    for (qvButton* button : {discardButton.Get(), wikiButton.Get()}) {
        if (!button || !button->CanFocus() || !button->IsVisible()) continue;
        CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);
        // DiscardBtn_OnClick measures its waiting time from here.
        m_buttonsReachedTime = Time::UnscaledTime();
        return button->Focus();
    }
}

bool DezavazovivPageRenderer::HasFocusedButton() const {
    return (discardButton && discardButton->HasFocus()) || (wikiButton && wikiButton->HasFocus());
}

// The counterpart of FocusButtons. The target is the box that last stored itself through Describe;
// without one the focus isn't moved.
void DezavazovivPageRenderer::ReturnFocusToBox() {
    const DezavazovivPageRenderer* left = DezavazovivController::ForceInstance()->BestInteractingLeftPageRenderer();
    if (!left || !left->LastFocusTarget()) return;
    CtrlwiseInputAdapter::SetSkipInputForRestOfFrame(true);
    left->LastFocusTarget()->Focus();
}

// "Mr. Ash's Lamp" is found at "mr-ash-s-lamp".
static std::string PostH5String(std::string name) {
    // The order matters: ". " has to go before "." and " ", or "Mr. Ash" would become "mr--ash".
    // The search can resume at the same place because a hyphen contains none of the parts.
    for (std::string_view part : {". ", ".", " ", "'"})
        for (size_t at = 0; (at = name.find(part, at)) != std::string::npos;) name.replace(at, part.size(), "-");
    // Taken as unsigned because tolower is undefined for negative values, which bytes beyond ASCII
    // can be where char is signed.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

void DezavazovivPageRenderer::WiKiBtn_OnClick(qvControl*, qvMouseEventArgs*) {
    if (!m_currentData) return;
    const JournalEntry& journal = *m_currentData->journalData;
    // Enemies and items have their names in separate string tables, so the kind of entry decides
    // where the key is looked up.
    const std::string name = journal.IsEnemy
                                 ? StringTableManager::GetEnemiesString(journal.PrimaryDisplayName, -1, true)
                                 : StringTableManager::GetItemsString(journal.PrimaryDisplayName, -1, true);
    GameEntry::UI()->OpenH5Url(UILumenpane::wikiUrl + PostH5String(name));
}

// Who presses twice to choose a thing doesn't mean to lose it.
void DezavazovivPageRenderer::DiscardBtn_OnClick(qvControl*, qvMouseEventArgs*) {
    constexpr float kSecondPress = 0.3f;
    // If the button got the focus at 10.0 seconds, a press at 10.2 is ignored and one at 10.5
    // counts.
    if (Time::UnscaledTime() - m_buttonsReachedTime < kSecondPress) return;
    // DroppableThing reads m_currentData without a check of its own.
    if (!m_currentData) return;
    PickupObject* thing = DroppableThing();
    // Null means that the player doesn't have the thing or that Barter forbids dropping it; both
    // are answered in the same way.
    if (!thing) return Barter::RefuseDrop(*Reader());
    // What is neither gun nor active item must be passive, as DroppableThing searches just those
    // three lists. A fourth list there would need a branch here.
    if (auto* gun = As<Gun>(thing))
        Reader()->ForceDropGun(gun);
    else if (auto* item = As<PlayerItem>(thing))
        Reader()->DropActiveItem(item, 4, false);
    else
        Reader()->DropPassiveItem(As<PassiveItem>(thing));
    Reload();
}

// Goes by pickup id and takes the first match, so of two equal things the earlier one in the list
// is dropped. Guns are searched first, then active and passive items. Empty slots are skipped.
PickupObject* DezavazovivPageRenderer::DroppableThing() const {
    PlayerController* player = Reader();
    auto findIn = [this](const auto& owned) -> PickupObject* {
        for (const auto& pickup : owned)
            if (pickup && pickup->PickupObjectId == m_currentData->pickupObjectId) return pickup;
        return nullptr;
    };
    PickupObject* thing = findIn(player->inventory->AllGuns());
    if (!thing) thing = findIn(player->activeItems);
    if (!thing) thing = findIn(player->passiveItems);
    return thing && Barter::MayDrop(*thing, *player) ? thing : nullptr;
}

// Builds the left page again from the first bookmark, so the dropped thing no longer has a box
// there. Clearing the right page also clears m_currentData, and another press on the button does
// nothing until a new entry is shown.
void DezavazovivPageRenderer::Reload() {
    DezavazovivController* book = DezavazovivController::ForceInstance();
    DezavazovivBookmarkController* equipment = book->DezavazovivInstance()->bookmarks.front();
    book->LoadPageUIAtPath(equipment->TargetNewPageLeft, equipment->LeftPageType, true);
    SetRightDataPageUnknown(false);
    equipment->ForceFocus();  // the button goes with the thing, and keys would lead nowhere
}
