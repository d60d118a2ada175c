/*
 * Draws a book page as a GUI scene of its own: a camera renders the scene into a buffer, and a
 * material with that buffer as its texture lies on the page's mesh. Initialize has to come first,
 * as it sets the camera, the GUI manager and the material that showing, hiding and refreshing use
 * without a check. It also starts BuildPage, which picks the contents by page type. A refresh
 * destroys the boxes and builds them again. A left page remembers which box had the focus, and the
 * data page beside it asks for that when it becomes active.
 */
#include "ui/DezavazovivPageRenderer.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/MeshRenderer.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvInputManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvLanguageManager.h"
#include "guikit/qvScrollPanel.h"
#include "online/UILumenpane.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "ui/DezavazovivBookmarkController.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPokedexEntry.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"
#include "ui/UIKeyControls.h"

CLASS(DezavazovivPageRenderer, Component, pageType, HeaderBGSprite, discardButton, wikiButton, EnglishFont,
      OtherLanguageFont, BaseAlagardFont, OtherAlagardFont);

static constexpr int kWidth = 960, kHeight = 1080;

// --- The scene of the page ---

void DezavazovivPageRenderer::WhenCreated() {
    if (pageType == PageType::EQUIPMENT_RIGHT && discardButton)
        discardButton->Click.Add<&DezavazovivPageRenderer::DiscardBtn_OnClick>(this);
    if (!IsDataPage() || !wikiButton) return;
    for (const qvButton* button : {discardButton.Get(), wikiButton.Get()}) {
        auto* keys = button ? button->GetComponent<UIKeyControls>() : nullptr;
        if (!keys) continue;
        keys->OnLeftDown.Add<&DezavazovivPageRenderer::ReturnFocusToBox>(this);
        keys->OnUpDown.Add<&DezavazovivPageRenderer::ReturnFocusToBox>(this);
    }
    if (GameEntry::NoWiki)
        wikiButton->gameObject()->SetActive(false);
    else
        wikiButton->Click.Add<&DezavazovivPageRenderer::WiKiBtn_OnClick>(this);
}

void DezavazovivPageRenderer::WhenEnabled() { SetButtonTexts(); }

void DezavazovivPageRenderer::SetButtonTexts() {
    qvLanguageManager* texts = GameEntry::UI() ? GameEntry::UI()->GetLanguageManager() : nullptr;
    if (!texts || !IsDataPage()) return;
    if (pageType == PageType::EQUIPMENT_RIGHT && discardButton) discardButton->SetText(texts->GetValue("#BTN_DROP"));
    if (wikiButton) wikiButton->SetText(texts->GetValue("#BTN_WIKI"));
}

void DezavazovivPageRenderer::EachFrame() {
    if (pageType == PageType::EQUIPMENT_RIGHT && discardButton) {
        constexpr float kPale = 0.4f;                    // pressed, it still answers
        const bool isOwned = m_currentData && Reader();  // while heroes are chosen, nobody has anything yet
        discardButton->SetIsVisible(isOwned);
        if (isOwned) discardButton->SetOpacity(DroppableThing() ? 1 : kPale);
    }
    if (IsDataPage() && wikiButton) wikiButton->SetIsVisible(m_currentData && !UILumenpane::wikiUrl.empty());
}

void DezavazovivPageRenderer::EachFrameLate() {
    if (!m_camera) return;
    // A render target can lose its contents, for instance with a reset of the graphics device, so
    // it is checked in each frame in which the page is shown.
    if (m_camera->IsEnabled() && (!m_renderBuffer || !m_renderBuffer->HasContent())) RebuildRenderData();
    m_camera->transform()->SetLocalPosition({0, 0.001f, m_camera->transform()->LocalPosition().z});
}

// Must be called once the page stands below its GUI manager: the camera is taken from the page's
// own object and the manager from its parent, and neither is checked for null.
void DezavazovivPageRenderer::Initialize(MeshRenderer* ts) {
    targetRenderer = ts;
    m_camera = GetComponent<Camera>();
    m_camera->SetAspect(static_cast<float>(kWidth) / kHeight);
    guiManager = transform()->Parent()->GetComponent<qvGUIManager>();
    guiManager->SetUIScale(1);
    if (Transform* body = guiManager->transform()->Find("Scroll Panel"))
        body->GetComponent<qvScrollPanel>()->LockScrollPanelToZero = true;
    RebuildRenderData();
    // A flat page: the four heights of an edge are equal, 0 for top and left, 1 for bottom and
    // right. This has to follow RebuildRenderData, which makes the material that SetMatrix writes
    // to.
    constexpr Vector4 kNear{0, 0, 0, 0}, kFar{1, 1, 1, 1};
    SetMatrix({kNear, kNear, kFar, kFar});
    StartRoutine(BuildPage());
}

void DezavazovivPageRenderer::RebuildRenderData() {
    if (m_renderBuffer) RenderTarget::GiveBack(m_renderBuffer);
    Log::Warning("Reacquiring Page Buffer {0}x{1}", kWidth, kHeight);
    m_renderBuffer = RenderTarget::Take(kWidth, kHeight);
    m_renderBuffer->filter = TextureFilter::Point;
    m_camera->target = m_renderBuffer;
    m_renderMaterial = New<Material>(ShaderCache::Acquire("Custom/DezavazovivPageShader"));
    m_renderMaterial->SetMainTexture(m_renderBuffer);
    targetRenderer->SetSharedMaterial(m_renderMaterial);
}

// Holds until RebuildRenderData makes another material, which begins with
// Custom/DezavazovivPageShader again.
void DezavazovivPageRenderer::SetPageShader(const char* name) { m_renderMaterial->shader = ShaderCache::Acquire(name); }

void DezavazovivPageRenderer::SetMatrix(const std::array<Vector4, 4>& matrix) {
    // In the order of the matrix's rows: 0 is the top, 1 the left, 2 the bottom, 3 the right edge.
    static constexpr const char* kEdges[] = {"_TopBezier", "_LeftBezier", "_BottomBezier", "_RightBezier"};
    for (size_t i = 0; i < matrix.size(); ++i) m_renderMaterial->SetVector(kEdges[i], matrix[i]);
}

void DezavazovivPageRenderer::EnableRendering() {
    guiManager->gameObject()->SetActive(true);
    // Set outright, not added to, because Disable takes 1 off: a page that is left drops from 2 to
    // 1 or from 4 to 3, below the page that takes its place on the same side.
    m_camera->depth = IsLeftPage() ? 2 : 4;
    m_camera->SetEnabled(true);
    targetRenderer->SetEnabled(true);
    if (auto* input = guiManager->GetComponent<qvInputManager>()) input->SetEnabled(true);
    // At once, so that nothing old shows.
    const CameraClearFlags clearFlags = std::exchange(m_camera->clearFlags, CameraClearFlags::SolidColor);
    const Color background = std::exchange(m_camera->backgroundColor, Color::Black());
    // Clears to solid black for this one picture; the camera's own settings come back right after
    // it.
    m_camera->Render();
    m_camera->clearFlags = clearFlags;
    m_camera->backgroundColor = background;
}

void DezavazovivPageRenderer::Disable(bool isPrecache) {
    m_camera->depth -= 1;
    m_camera->SetEnabled(false);
    targetRenderer->SetEnabled(false);
    if (auto* input = guiManager->GetComponent<qvInputManager>()) input->SetEnabled(false);
    // The page's object hangs below the manager's, so switching that off takes the page along. A
    // precached page keeps it on until the next frame.
    if (isPrecache)
        StartRoutine(DeactivateNextFrame());
    else
        guiManager->gameObject()->SetActive(false);
}

Routine DezavazovivPageRenderer::DeactivateNextFrame() {
    co_await NextFrame();
    if (!m_camera->IsEnabled()) guiManager->gameObject()->SetActive(false);  // it may have been opened since
}

void DezavazovivPageRenderer::Dispose() {
    if (m_renderBuffer) RenderTarget::GiveBack(m_renderBuffer);
    if (targetRenderer) targetRenderer->gameObject()->Destroy();
    if (guiManager) guiManager->gameObject()->Destroy();
}

// --- What is on it ---

GameObject* DezavazovivPageRenderer::ObjectInBody(std::string_view path) const {
    const Transform* found = guiManager->transform()->Find(Format("Scroll Panel/{0}", path));
    return found ? found->gameObject() : nullptr;
}

// ObjectInBody puts "Scroll Panel/" in front, so the label is looked for at Scroll Panel/Scroll
// Panel/Panel/Label, in a second panel inside the first.
qvLabel* DezavazovivPageRenderer::MainText() const { return FindInBody<qvLabel>("Scroll Panel/Panel/Label"); }

Routine DezavazovivPageRenderer::BuildPage() {
    switch (pageType) {
        // The first build waits until a hero has been chosen. DoRefreshData calls
        // InitializeEquipmentPageLeft directly, so a refresh can show the hero looked at before
        // that.
        case PageType::EQUIPMENT_LEFT:
            while (GameManager::Instance()->IsSelectingCharacter) co_await NextFrame();
            InitializeEquipmentPageLeft();
            break;
        case PageType::GUNS_LEFT: InitializeGunsPageLeft(); break;
        case PageType::ITEMS_LEFT: InitializeItemsPageLeft(); break;
        case PageType::ENEMIES_LEFT: InternalInitializeEnemiesPage(false); break;
        case PageType::BOSSES_LEFT: InternalInitializeEnemiesPage(true); break;
        case PageType::DEATH_LEFT: InitializeDeathPageLeft(); break;
        case PageType::DEATH_RIGHT: InitializeDeathPageRight(); break;
        case PageType::NONE:
        case PageType::EQUIPMENT_RIGHT: break;
        // The right pages of guns, items, enemies and bosses are left; each begins as unknown,
        // with itself as the right page.
        default: SetPageDataUnknown(this);
    }
}

// Whether something has been met that was unknown, and takes another room now.
bool DezavazovivPageRenderer::UpdateEntries() {
    using enum DezavazovivPokedexEntry::EncounterState;
    bool isNews = false;
    for (const Ref<DezavazovivPokedexEntry>& entry : m_pokedexEntries) {
        const bool wasUnknown = entry->encounterState == UNKNOWN;
        // The loop goes on after the first news, since each box has to get its new state.
        entry->UpdateEncounterState();
        isNews |= wasUnknown && entry->encounterState != UNKNOWN;
    }
    return isNews;
}

void DezavazovivPageRenderer::DoRefreshData() {
    if (pageType == PageType::DEATH_RIGHT) return InitializeDeathPageRight();
    if (pageType == PageType::DEATH_LEFT) return InitializeDeathPageLeft();
    // What a player owns can change without a new encounter, so the equipment page is rebuilt each
    // time. The other pages stop here unless something became known, and so do data pages, which
    // have no boxes.
    if (pageType != PageType::EQUIPMENT_LEFT && !UpdateEntries()) return;
    for (const Ref<DezavazovivPokedexEntry>& entry : m_pokedexEntries)
        if (entry) entry->gameObject()->Destroy();
    // May point at a box just destroyed. m_prevLineButtons is emptied as well, or the first new
    // line would be linked to the old last one.
    m_lastFocusTarget = nullptr;
    m_pokedexEntries.clear();
    m_prevLineButtons.clear();
    if (pageType != PageType::EQUIPMENT_LEFT) {
        StartRoutine(BuildPage());  // once it is turned to, the data page begins with the first that is known
    } else {
        InitializeEquipmentPageLeft();
        // These boxes are built by now, with no routine to wait for, so the first one can become
        // the target at once.
        if (!m_pokedexEntries.empty()) m_lastFocusTarget = m_pokedexEntries.front()->GetComponent<qvButton>();
    }
    guiManager->SetUIScaleLegacyMode(true);  // lays everything out anew
    guiManager->SetUIScaleLegacyMode(false);
}

void DezavazovivPageRenderer::UpdateOnBecameActive() {
    ForceUpdateLanguageFonts();
    const DezavazovivPageRenderer* left = DezavazovivController::ForceInstance()->m_ImpendingLeftPageManager;
    if (left && left->m_lastFocusTarget) return;
    if (IsCatalogueDataPage()) SetFirstVisibleTexts();
}

// Goes by the guid, as the trackable and the database entry are separate objects. Null when no box
// has it; the argument itself must not be null.
DezavazovivPokedexEntry* DezavazovivPageRenderer::GetPokedexEntry(const EncounterTrackable* targetTrackable) const {
    for (const Ref<DezavazovivPokedexEntry>& entry : m_pokedexEntries)
        if (entry->linkedEncounterTrackable->myGuid == targetTrackable->EncounterGuid()) return entry;
    return nullptr;
}

void DezavazovivPageRenderer::ReturnFocusToBookmarks() {
    // Remembered before ForceFocus below moves the focus away from the box.
    m_lastFocusTarget = qvGUIManager::ActiveControl();
    const auto& bookmarks = DezavazovivController::ForceInstance()->DezavazovivInstance()->bookmarks;
    auto current = std::ranges::find_if(bookmarks, [](const auto& bookmark) { return bookmark->IsCurrentPage(); });
    if (current != bookmarks.end()) (*current)->ForceFocus();
}

spkBaseSprite* DezavazovivPageRenderer::AddSpriteToPage(const ClassInfo& type,
                                                        spkSpriteCollectionData* spriteCollection, int spriteID) {
    GameObject* object = GameObject::Create("dezavazoviv spk sprite", transform()->Parent());
    object->SetActive(false);  // it wakes as a sprite of the page, not of the floor
    object->SetLayer(guiManager->gameObject()->Layer());
    auto* sprite = static_cast<spkBaseSprite*>(object->AddComponent(type));
    // Set while the object is inactive, so the sprite finds these flags when it wakes.
    sprite->ignoresTiltworldDepth = sprite->allowDefaultLayer = true;
    sprite->automaticallyManagesDepth = false;
    object->SetActive(true);
    sprite->SetSprite(spriteCollection, spriteID);
    HudPicture::PutOverCard(sprite);
    const Vector2 size = GameUIUtility::SPKtoQV(Vector2(1, 1), guiManager->PixelsToUnits());
    sprite->SetScale({size.x, size.y, sprite->GetUntrimmedBounds().Size().z});
    object->transform()->SetLocalPosition({});
    return sprite;
}
