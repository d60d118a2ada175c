/*
 * Runs one box of the book's left page: an icon on a button, which is hidden behind a question
 * mark, greyed or shown in colour, depending on how well its entry is known. Button events drive
 * it: gaining the focus describes the entry on the right page and marks the boxes it has synergies
 * with, and losing the focus undoes those marks. The icon and the arrows are no GUI controls, so
 * they are cut to the scroll area here in each frame. The icon comes through AssignSprite and must
 * be there before the state is updated or the box gets the focus.
 */
#include "ui/DezavazovivPokedexEntry.h"

#include "combat/modifiers/ZedozevoviController.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvSlicedSprite.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "items/synergies/SynergyDatabase.h"
#include "net/GameNetPortal.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/JournalEntry.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/HudPicture.h"

CLASS(DezavazovivPokedexEntry, Component, questionMarkSprite);

static constexpr const char *c_flatSprite = "big_box_page_flat_001",
                            *c_raisedSelectedSprite = "big_box_page_raised_selected_001";
static constexpr float kBlackCutoff = 0.05f;

std::string DezavazovivPokedexEntry::CurrentTierSprite() {
    // The 0 after the placeholder belongs to the name: tier 0 gives "zedozevovi_LV10_idle_001" and
    // tier 2 gives "zedozevovi_LV30_idle_001".
    return Format("zedozevovi_LV{0}0_idle_001", ZedozevoviController::GetCurrentTier() + 1);
}

// The other methods use m_button unchecked, so this must have run before any of them.
void DezavazovivPokedexEntry::WhenCreated() {
    m_button = GetComponent<qvButton>();
    m_bgSprite = gameObject()->GetComponentInChildren<qvSlicedSprite>(true);
    m_button->PrecludeUpdateCycle = m_bgSprite->PrecludeUpdateCycle = questionMarkSprite->PrecludeUpdateCycle = true;
    m_button->Click.Add<&DezavazovivPokedexEntry::HandleClick>(this);
    m_button->KeyDown.Add<&DezavazovivPokedexEntry::HandleKeyDown>(this);
    m_button->GotFocus.Add<&DezavazovivPokedexEntry::HandleGotFocus>(this);
    m_button->LostFocus.Add<&DezavazovivPokedexEntry::HandleLostFocus>(this);
    m_button->ControlClippingChanged.Add<&DezavazovivPokedexEntry::HandleClippingChanged>(this);
}

void DezavazovivPokedexEntry::ForceFocus() { m_button->Focus(); }

// --- What is known ---

DezavazovivPokedexEntry::EncounterState DezavazovivPokedexEntry::StateOf(const EncounterDatabaseEntry* entry) {
    using enum EncounterState;
    // The order of the tests decides: a forced entry stays KNOWN even in multiplayer, where all
    // others count as ENCOUNTERED without a look at the statistics.
    if (entry->ForceEncounterState) return KNOWN;
    if (GameNetPortal::IsMultiplayerMode()) return ENCOUNTERED;
    const int id = entry->pickupObjectId;
    const bool isRodIza = id == GlobalItemIds::RodIzaItem || id == GlobalItemIds::RodIzaGun;
    // The two RodIza pickups are at least KNOWN while RodIza isn't active. For the rest, unmet
    // means UNKNOWN.
    const EncounterState unmet = isRodIza && !GameManager::IsRodIzaActive() ? KNOWN : UNKNOWN;
    if (!entry->PrerequisitesMet()) return unmet;
    if (GameStatsManager::Instance()->QueryEncounterable(entry) > 0) return ENCOUNTERED;
    // Reached when the prerequisites are met but the entry was never encountered. Items then show
    // as KNOWN, while enemies and entries with SuppressKnownState fall back to unmet.
    return entry->journalData->SuppressKnownState || entry->journalData->IsEnemy ? unmet : KNOWN;
}

void DezavazovivPokedexEntry::UpdateEncounterState() {
    // On an equipment page encounterState keeps the value it was given elsewhere.
    if (IsEquipmentPage) return;
    encounterState = StateOf(linkedEncounterTrackable);
    const bool isUnknown = encounterState == EncounterState::UNKNOWN;
    auto* renderer = m_childSprite->GetComponent<MeshRenderer>();
    renderer->SetEnabled(!isUnknown);
    questionMarkSprite->SetIsVisible(isUnknown);
    if (isUnknown) return;
    m_childSprite->SetUsesOverrideMaterial(true);
    Material* material = renderer->OwnMaterial();
    material->shader = ShaderCache::Acquire("Orvik/DezavazovivSpriteListShader");
    material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
    material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
    material->SetFloat("_SpriteScale", m_childSprite->scale().x);
    // KNOWN entries are drawn without colour, ENCOUNTERED ones in full; UNKNOWN ones have left
    // above.
    material->SetFloat("_Saturation", encounterState == EncounterState::KNOWN ? 0 : 1);
    material->SetColor("_OverrideColor", {0.4f, 0.4f, 0.4f, 0});
}

// --- The icon ---

void DezavazovivPokedexEntry::AssignSprite(spkClippedSprite* sprite) {
    m_childSprite = sprite;
    sprite->ignoresTiltworldDepth = true;
    sprite->transform()->SetPosition(sprite->transform()->Position() - Vector3(0, 0, 0.5f));
    // HandleClippingChanged hears of changes alone, so an icon that arrives while its button is
    // already clipped has to be hidden here.
    if (encounterState != EncounterState::UNKNOWN)
        sprite->GetComponent<MeshRenderer>()->SetEnabled(!m_button->IsControlClipped());
}

void DezavazovivPokedexEntry::HandleClippingChanged(qvControl*, bool isClipped) {
    // The button can report clipping before it has an icon. An unknown entry shows its question
    // mark, and its icon must not be switched on again.
    if (!m_childSprite || encounterState == EncounterState::UNKNOWN) return;
    m_childSprite->GetComponent<MeshRenderer>()->SetEnabled(!isClipped);
    if (IsZedozevovi) {
        // The tier may have changed since the sprite was chosen, so it is looked up again when the
        // clipping changes. If the collection lacks the name, the id is -1 and the old sprite
        // stays.
        const int id = m_childSprite->Collection()->GetSpriteIdByName(CurrentTierSprite(), -1);
        if (id >= 0 && id != m_childSprite->spriteId()) {
            m_childSprite->SetSpriteId(id);
            // The new sprite may have another size, so it is centred again.
            m_childSprite->PlaceAtLocalPositionByAnchor({}, spkBaseSprite::Anchor::MiddleCenter);
        }
    }
    ClipAll();
}

// Scrolling moves a box that is partly visible without its clipping state changing, so the event
// alone isn't enough.
void DezavazovivPokedexEntry::EachFrameLate() { ClipAll(); }

void DezavazovivPokedexEntry::ClipAll() {
    if (GameManager::Instance()->IsLoadingLevel() || !m_button->IsVisible() || !m_childSprite) return;
    // The scroll area is expected exactly three levels above the button. Another level in between
    // would cut the icons to the wrong control.
    qvControl* scrollArea = m_button->Parent()->Parent()->Parent();
    ClipToControl(m_childSprite, scrollArea);
    for (const Ref<spkClippedSprite>& arrow : m_synergyArrows)
        if (arrow) ClipToControl(arrow, scrollArea);
}

void DezavazovivPokedexEntry::ClipToControl(spkClippedSprite* sprite, qvControl* control) {
    // Corner 0 is used as the upper left and corner 3 as the lower right.
    const std::array<Vector3, 4>& corners = control->GetCorners();
    auto clip = [&](spkClippedSprite* part) {
        const Bounds bounds = part->GetUntrimmedBounds();
        const Vector2 origin = bounds.Min() + part->transform()->Position(), size = bounds.Size();
        // Without a width or height there is nothing to divide by, and the part keeps its former
        // clipping.
        if (size.x == 0 || size.y == 0) return;
        auto share = [&](Vector3 corner) {
            // The edge as a share of the sprite. If the sprite starts at 10 and is 4 high, an area
            // whose lower edge is at 11 gives 0.25 and cuts off the lowest quarter. An upper edge
            // at 20 gives 2.5, held to 1, and cuts nothing.
            return Vector2(Mathf::Clamp01((corner.x - origin.x) / size.x),
                           Mathf::Clamp01((corner.y - origin.y) / size.y));
        };
        const Vector2 upperLeft = share(corners[0]), lowerRight = share(corners[3]);
        part->SetClipBottomLeft({upperLeft.x, lowerRight.y});
        part->SetClipTopRight({lowerRight.x, upperLeft.y});
    };
    clip(sprite);
    // Outlines are separate sprites with bounds of their own, so the shares worked out for the
    // icon don't hold for them.
    for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(sprite))
        if (auto* part = As<spkClippedSprite>(outline)) clip(part);
}

void DezavazovivPokedexEntry::ChangeOutlineColor(Color targetColor, float luminanceCutoff) {
    HudPicture::OutlineScaled(m_childSprite, targetColor, luminanceCutoff);
}

// --- The focus ---

void DezavazovivPokedexEntry::HandleKeyDown(qvControl*, qvKeyEventArgs* args) {
    const DezavazovivController* book = DezavazovivController::Instance();
    DezavazovivPageRenderer* right = book ? book->BestInteractingRightPageRenderer() : nullptr;
    // Return leads from the box to the buttons of the right page, and ReturnFocusToBox leads back.
    if (right && args->KeyCode == KeyCode::Return) right->FocusButtons();
}

void DezavazovivPokedexEntry::HandleGotFocus(qvControl*, qvFocusEventArgs*) {
    Audio::Post("Play_UI_menu_select_01", gameObject());
    // Colouring goes through the call that also draws outlines, so an icon without one would gain
    // it here.
    if (SpriteOutlineManager::HasOutline(m_childSprite)) ChangeOutlineColor(Color::White());
    m_bgSprite->SetSpriteName(c_raisedSelectedSprite);
    Describe();
}

void DezavazovivPokedexEntry::Describe() {
    const DezavazovivController* book = DezavazovivController::Instance();
    if (!book) return Log::Warning("DezavazovivController.Instance is null");
    DezavazovivPageRenderer* left = book->BestInteractingLeftPageRenderer();
    if (left)
        left->SetLastFocusTarget(m_button);
    else
        Log::Warning("DezavazovivController.Instance.BestInteractingLeftPageRenderer is null");
    DezavazovivPageRenderer* right = book->BestInteractingRightPageRenderer();
    if (!right) return Log::Warning("DezavazovivController.Instance.BestInteractingRightPageRenderer is null");
    if (encounterState == EncounterState::ENCOUNTERED) {
        right->SetRightDataPageTexts(m_childSprite, linkedEncounterTrackable);
    } else {
        // The placeholders clear the page's entry, so the name of a KNOWN one has to follow them.
        right->SetRightDataPageUnknown(false);
        if (encounterState == EncounterState::KNOWN) right->SetRightDataPageName(linkedEncounterTrackable);
    }
    if (left && left->pageType == DezavazovivPageRenderer::PageType::EQUIPMENT_LEFT) UpdateSynergyHighlights();
}

void DezavazovivPokedexEntry::HandleLostFocus(qvControl*, qvFocusEventArgs*) {
    RemoveArrows();
    // The box adds itself so that the loop also turns its own white outline black again.
    m_partners.emplace_back(this);
    // The list is emptied as it is taken. A box that shares two synergies is in it twice, which
    // just repeats the colour, and one that is gone by now is skipped.
    for (const Ref<DezavazovivPokedexEntry>& box : std::exchange(m_partners, {}))
        if (box && SpriteOutlineManager::HasOutline(box->m_childSprite))
            box->ChangeOutlineColor(Color::Black(), kBlackCutoff);
    m_bgSprite->SetSpriteName(c_flatSprite);
}

void DezavazovivPokedexEntry::RemoveArrows() {
    // Clearing the list alone would leave the arrows on the page, as it just refers to them.
    for (const Ref<spkClippedSprite>& arrow : m_synergyArrows)
        if (arrow) arrow->gameObject()->Destroy();
    m_synergyArrows.clear();
}

// Arrows point at what works together with this one.
void DezavazovivPokedexEntry::UpdateSynergyHighlights() {
    // Reached from Describe after the left page was found, so that page isn't checked again below.
    if (GameManager::Instance()->IsSelectingCharacter || activeSynergies.empty()) return;
    const auto& boxes = DezavazovivController::Instance()->BestInteractingLeftPageRenderer()->GetPokedexEntries();
    for (const Ref<AdvancedSynergyEntry>& synergy : activeSynergies) {
        if (!synergy->ContainsPickup(pickupID)) continue;
        for (const Ref<DezavazovivPokedexEntry>& box : boxes) {
            // A negative id stands for no pickup. Boxes with the same id as this one are passed
            // over, which also keeps it from pointing at itself.
            if (box->pickupID < 0 || box->pickupID == pickupID || !synergy->ContainsPickup(box->pickupID)) continue;
            PointAt(*box);
            box->ChangeOutlineColor(SynergyDatabase::SynergyBlue);
            // Noted for HandleLostFocus, which gives the partners their black outline back.
            m_partners.push_back(box);
        }
    }
}

void DezavazovivPokedexEntry::PointAt(const DezavazovivPokedexEntry& partner) {
    // The first two are in GUI pixels and are turned into world units below. At 0.05 units to the
    // pixel the arrow sits 0.4 left of the partner's middle and 1.6 above its top.
    constexpr float kLeft = 8, kAbove = 32, kDepth = -0.65f;
    DezavazovivController* book = DezavazovivController::Instance();
    spkSpriteCollectionData* icons = book->EncounterIconCollection;
    auto* arrow = book->m_CurrentLeftPageManager->AddSpriteToPage<spkClippedSprite>(
        icons, icons->GetSpriteIdByName("synergy_dezavazoviv_arrow_001"));
    const float p2u = partner.m_bgSprite->PixelsToUnits();
    const Vector2 center = partner.m_childSprite->WorldCenter();
    const float top = center.y + partner.m_childSprite->GetBounds().Size().y / 2;
    arrow->transform()->SetPosition({center.x - kLeft * p2u, top + kAbove * p2u, kDepth});
    // The arrow stands over the partner but hangs under the parent of this box's own icon.
    arrow->transform()->SetParent(m_childSprite->transform()->Parent());
    // ClipAll cuts the arrows in this list to the scroll area, and RemoveArrows destroys them when
    // the focus leaves.
    m_synergyArrows.emplace_back(arrow);
}
