/*
 * Owns the single book: finds or instantiates it, builds its panel, layers and pages, and answers
 * what the rest of the game asks through Book and qvGame. Once started it waits for the
 * configuration, then PrecacheAllData builds the base, which has to exist before any page, since
 * LoadPageUIAtPath copies m_pageQuad and MakePageQuad needs its parent. Each page type is made
 * once, kept in m_extantPageMap and parked in a slot of its own; later requests for that type
 * reuse it. EachFrameLate then keeps the placement, the page under the pointer and the cancel key
 * up to date.
 */
#include "ui/DezavazovivController.h"

#include "app/GameEntry.h"
#include "core/Listen.h"
#include "core/OrvikCameraUtility.h"
#include "core/shown/Book.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvTextureSprite.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "render/ShaderCache.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/DezavazovivBookmarkController.h"
#include "ui/DezavazovivDeathPageController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/menus/PauseKeys.h"
#include "view/Pixelator.h"

CLASS(DezavazovivController, Component, DezavazovivBasePrefab, EncounterIconCollection, OpenAnimationFrames,
      TurnPageRightAnimationFrames, TurnPageLeftAnimationFrames, CloseAnimationFrames, DepartureYCurve,
      TotalDepartureTime, DepartureYTotalDistance, GLOBAL_ANIMATION_SCALE);

// Pages are laid out for 1920 by 1080, side by side.
static Vector2 ToBook(Vector2 position) {
    // The largest 16:9 area inside the camera's rectangle is the book, centred. With ASPECT()
    // above 16:9 and an area of 2560 by 1080 it is 1920 by 1080 with 320 left over on each side,
    // so x = 320 becomes 0 and x = 2240 becomes 1920.
    constexpr float kWide = 1.7777778f;
    Rect rect = OrvikCameraUtility::GetRect();
    Vector2 screen(Display::Width(), Display::Height()), area = rect.Size() * screen;
    position -= rect.Min() * screen;
    Vector2 book =
        OrvikCameraUtility::ASPECT() > kWide ? Vector2(area.y * kWide, area.y) : Vector2(area.x, area.x / kWide);
    position -= (area - book) * 0.5f;
    // The clamp puts a pointer beside the book on its nearest edge, so results stay within 0 to
    // 1920 and 0 to 1080.
    return {1920 * Mathf::Clamp01(position.x / book.x), 1080 * Mathf::Clamp01(position.y / book.y)};
}

// Gives the pointer in the coordinates of the page that the manager draws. The right page starts
// at 960, so book x = 1200 is 240 there, and a pointer over the left page comes out negative. Any
// other manager gets its position back unchanged. HasInstance is asked first because Instance()
// would otherwise make a book just to answer.
ANSWER(qvGame::ToPage, [](qvGUIManager* manager, Vector2 position) {
    const DezavazovivController* book =
        manager && DezavazovivController::HasInstance() ? DezavazovivController::Instance() : nullptr;
    if (!book) return position;
    auto shows = [&](const DezavazovivPageRenderer* page) { return page && page->guiManager == manager; };
    if (shows(book->m_CurrentRightPageManager)) return ToBook(position) - Vector2(960, 0);
    return shows(book->m_CurrentLeftPageManager) ? ToBook(position) : position;
});
RECORD(DezavazovivFrameDefinition, DezavazovivTopLayerTexture, DezavazovivBottomLayerTexture,
       DezavazovivToppestLayerTexture, frameTime, CurrentLeftVisible, CurrentLeftOffset, CurrentLeftMatrix,
       CurrentRightVisible, CurrentRightOffset, CurrentRightMatrix, ImpendingLeftVisible, ImpendingLeftOffset,
       ImpendingLeftMatrix, ImpendingRightVisible, ImpendingRightOffset, ImpendingRightMatrix);

// --- The one book ---

static bool HasFloor() { return GameManager::HasInstance() && GameManager::Instance()->Dungeon(); }

ANSWER(Book::ShowEndOfRun, [](bool isVictory) {
    if (!isVictory) DezavazovivController::needShowUI = true;
    DezavazovivController::ForceInstance()->OpenDezavazoviv(true, isVictory);
});
ANSWER(Book::RecordVictory, DezavazovivController::RecordVictory);
ANSWER(Book::ShowsEndOfRun, DezavazovivController::ShowsEndOfRun);
LISTEN(GameManager::OnPauseChanged, [](bool isPaused) {
    if (!isPaused) DezavazovivController::isBookClickOpen = false;
});
ANSWER(Book::Prepare, DezavazovivController::EnsureExistence);
ANSWER(Book::Forget, [] { DezavazovivController::SetInstance(nullptr); });
// HasInstance guards this, as ForceInstance would create a book merely to report that it is not
// moving.
ANSWER(Book::IsMoving, [] {
    const DezavazovivController* book =
        DezavazovivController::HasInstance() ? DezavazovivController::ForceInstance() : nullptr;
    return book && (book->IsOpening() || book->IsClosing());
});
// CloseDezavazoviv only starts the closing. The wait for m_isOpen to fall keeps the current pages
// from being disposed of while the book is still open.
ANSWER(Book::PutAway, []() -> Routine {
    if (!DezavazovivController::HasInstance()) co_return;
    const Ref book = DezavazovivController::ForceInstance();
    book->CloseDezavazoviv();
    while (book && book->IsOpen()) co_await NextFrame();
    for (DezavazovivPageRenderer* page : {book->m_CurrentLeftPageManager.Get(), book->m_CurrentRightPageManager.Get()})
        if (page) {
            page->Disable();
            page->Dispose();
        }
});
// Means that a book exists and is closed: without a book the answer is false, just as for an open
// one.
ANSWER(Book::IsShut,
       [] { return DezavazovivController::HasInstance() && !DezavazovivController::ForceInstance()->IsOpen(); });
ANSWER(Book::Icons,
       []() -> spkSpriteCollectionData* { return DezavazovivController::ForceInstance()->EncounterIconCollection; });

// HasFloor has to come first, since it checks that there is a GameManager before IsLoadingLevel is
// asked of it.
DezavazovivController* DezavazovivController::Instance() {
    return HasFloor() && !GameManager::Instance()->IsLoadingLevel() ? FindOrMake() : nullptr;
}

DezavazovivController* DezavazovivController::ForceInstance() { return FindOrMake(); }

// Unlike Instance(), this also makes the book while a level loads.
void DezavazovivController::EnsureExistence() {
    if (HasFloor()) FindOrMake();
}

// A book already in the scene is adopted before one is made from the template, so that a second
// one is not created beside it.
DezavazovivController* DezavazovivController::FindOrMake() {
    if (!s_instance) s_instance = FindFirst<DezavazovivController>();
    if (!s_instance) {
        Log::Warning("INSTANTIATING DEZAVAZOVIV ???");
        auto* made = GameObject::Instantiate(OrvikResources::Load("Dezavazoviv Controller"));
        s_instance = made->GetComponent<DezavazovivController>();
    }
    return s_instance;
}

// Compares with the manager of the book itself, which carries the bookmarks and layers, not with
// the managers of the single pages.
bool DezavazovivController::GuiManagerIsPageRenderer(qvGUIManager* manager) {
    return s_instance && s_instance->m_isOpen && s_instance->m_dezavazovivInstance &&
           s_instance->m_dezavazovivInstance->GuiManager() == manager;
}

// m_dezavazovivInstance is null until PrecacheAllData has run; testing m_isOpen first avoids
// reading it in a closed book.
bool DezavazovivController::BookmarkHasFocus() const { return m_isOpen && m_dezavazovivInstance->BookmarkHasFocus(); }

// Goes back one step per call: a focused button on the right page yields to its box, and otherwise
// the selected tab takes the focus. The tab index has to be valid, as at() throws beyond the end.
void DezavazovivController::TakeFocusBack() {
    if (m_CurrentRightPageManager && m_CurrentRightPageManager->HasFocusedButton())
        return m_CurrentRightPageManager->ReturnFocusToBox();
    m_dezavazovivInstance->bookmarks.at(m_dezavazovivInstance->CurrentlySelectedTabIndex)->ForceFocus();
}

void DezavazovivController::WhenCreated() {
    // Slots lie 20 apart along the diagonal: slot 0 at -200, slot 1 at -220, down to slot 11 at
    // -420, for both x and y.
    for (size_t i = 0; i < m_parkingSlots.size(); ++i) {
        const float away = -200 - 20 * static_cast<float>(i);
        m_parkingSlots[i].place = {away, away, 0};
    }
}

void DezavazovivController::WhenEnabled() {
    if (GameEntry::Event())
        GameEntry::Event()->Subscribe<&DezavazovivController::HandleLoadNextLevel>(LoadNextLevelEvent::EvtId, this);
}

// Mirrors WhenEnabled with the same id and handler, so that a disabled book is no longer called
// when a level loads.
void DezavazovivController::WhenDisabled() {
    if (GameEntry::Event())
        GameEntry::Event()->Unsubscribe<&DezavazovivController::HandleLoadNextLevel>(LoadNextLevelEvent::EvtId, this);
}

void DezavazovivController::HandleLoadNextLevel(Object*, EventBase*) {
    if (!m_isOpen) return;
    Log::Message("[执行{0}事件]关闭 {1}", "LoadNextLevel", Name());
    PauseKeys::CloseAmmoActionFunc(false);
}

void DezavazovivController::EachFrameLate() {
    if (!GameManager::HasInstance() || !Pixelator::HasInstance()) return;
    // PlacePages needs the base as well as the Pixelator checked above; until the base is built
    // there is nothing to place.
    if (m_dezavazovivBase && !GameManager::Instance()->IsLoadingLevel()) PlacePages();
    KeepPageUnderPointerOnTop();
    // m_isMenuOpen is false at the end of a run, so cancel does not close the last page from here.
    const bool isReading = m_isOpen && m_isMenuOpen && !GameManager::Instance()->IsGameOver;
    if (isReading && Presses::OfAll(OverlayPlace::Menu).HasCancel()) PauseKeys::CloseAmmoActionFunc(true);
}

// --- What it is made of ---

Routine DezavazovivController::PrecacheWhenReady() {
    while (!GameNetPortal::GetConfigOver) co_await NextFrame();
    co_await NextFrame();
    // Tested after the waits, because a second build would replace the base and leave the first
    // one behind.
    if (!m_dezavazovivBase) PrecacheAllData();
}

// A layer is drawn by a material of its own, which puts it over the pages.
static void DrawWith(qvTextureSprite* layer, const char* shader) {
    layer->SetMaterial(New<Material>(ShaderCache::Acquire(shader)));
}

// Null when the child is missing. Only the close button is tested for that; the layers and both
// page quads are used without a test, so the template must have them under "Core".
template <class T>
static T* FindBelow(const Transform* parent, const char* name) {
    const Transform* found = parent->Find(name);
    return found ? found->GetComponent<T>() : nullptr;
}

void DezavazovivController::PrecacheAllData() {
    m_dezavazovivBase = GameObject::Instantiate(DezavazovivBasePrefab, Vector3(-500, -500, 0));
    m_dezavazovivInstance = m_dezavazovivBase->GetComponent<DezavazovivInstanceManager>();
    const Transform* core = m_dezavazovivBase->transform()->Find("Core");
    m_closeButton = FindBelow<qvButton>(core, "ButtonClose");
    if (m_closeButton) m_closeButton->Click.Add<&DezavazovivController::OnCloseClicked>(this);
    m_lowerImage = FindBelow<qvTextureSprite>(core, "Dezavazoviv Bottom");
    m_upperImage = FindBelow<qvTextureSprite>(core, "Dezavazoviv Top");
    m_thirdImage = FindBelow<qvTextureSprite>(core, "Dezavazoviv Toppest");
    DrawWith(m_thirdImage, "Lantern Work/Default UI Shader Highest Queue");
    m_thirdImage->Hide();
    DrawWith(m_upperImage, "Lantern Work/Default UI Shader High Queue");
    // The lower quad stays hidden itself and serves as the pattern for MakePageQuad; its parent is
    // what PlacePages scales.
    m_pageQuad = FindBelow<MeshRenderer>(core, "Dezavazoviv Page Renderer Lower");
    m_pageQuad->SetEnabled(false);
    FindBelow<MeshRenderer>(core, "Dezavazoviv Page Renderer Upper")->SetEnabled(false);

    qvGUIManager* manager = m_dezavazovivInstance->GuiManager();
    manager->SetEnabled(false);
    manager->renderCamera->SetEnabled(false);

    // The base, this controller and the pages made ahead all hang below one root, so keeping the
    // root across scenes keeps them together.
    GameObject* root = GameObject::Create("_Dezavazoviv");
    m_dezavazovivBase->transform()->SetParent(root->transform());
    transform()->SetParent(root->transform());
    root->KeepAcrossScenes();

    const auto& bookmarks = m_dezavazovivInstance->bookmarks;
    // Written as i + 1 because size() - 1 would wrap around for an empty list. With six bookmarks,
    // i runs from 0 to 4.
    for (size_t i = 0; i + 1 < bookmarks.size(); ++i) {  // the last one's pages are made when a run ends
        // A braced list is evaluated from left to right, so a new left page takes the parking slot
        // before that of its right page.
        for (DezavazovivPageRenderer* page :
             {LoadPageUIAtPath(bookmarks[i]->TargetNewPageLeft, bookmarks[i]->LeftPageType, true),
              LoadPageUIAtPath(bookmarks[i]->TargetNewPageRight, bookmarks[i]->RightPageType, true)})
            page->guiManager->transform()->SetParent(root->transform());
    }
}

DezavazovivPageRenderer* DezavazovivController::LoadPageUIAtPath(const std::string& path, PageType pageType,
                                                                 bool isPreCache, bool isVictory) {
    // The type alone decides: for a known page the path and isPreCache are ignored. The victory
    // flag is written either way, since the same page can serve a lost run after a won one, and it
    // is set before DoRefreshData so that the refresh comes after the change.
    if (const Ref<DezavazovivPageRenderer>* known = m_extantPageMap.Find(pageType)) {
        DezavazovivPageRenderer* page = *known;
        if (auto* death = page->guiManager->GetComponent<DezavazovivDeathPageController>())
            death->isVictoryPage = isVictory;
        page->EnableRendering();
        page->DoRefreshData();
        return page;
    }
    GameObject* scene = GameObject::Instantiate(OrvikResources::Load(path));
    auto* page = scene->GetComponentInChildren<DezavazovivPageRenderer>(true);
    if (isVictory) scene->GetComponent<DezavazovivDeathPageController>()->isVictoryPage = true;
    page->Initialize(MakePageQuad());
    page->EnableRendering();
    Park(page);
    // From here on, requests for this type take the branch above and make no second scene.
    m_extantPageMap[pageType] = page;
    // A page made ahead is hidden, and PrecacheAllData attaches it to the root. One made on demand
    // is attached here to the same root, the parent of the base.
    if (isPreCache)
        page->Disable(true);
    else
        scene->transform()->SetParent(m_dezavazovivBase->transform()->Parent());
    return page;
}

// The copy shares the parent of its pattern, so the fit to the screen that PlacePages sets on that
// parent holds for every page. PlacePage moves it from the centre to its side.
MeshRenderer* DezavazovivController::MakePageQuad() const {
    GameObject* quad = GameObject::Instantiate(m_pageQuad->gameObject(), m_pageQuad->transform()->Parent());
    quad->transform()->SetLocalPosition({});
    quad->SetLayer(Layers::SecondaryGUI);
    return quad->GetComponent<MeshRenderer>();
}

// Takes the first free slot: with two in use, the next page goes to (-240, -240, 0) and gets
// offsetIndex 2. When all 12 are taken, the page keeps its position and offsetIndex.
void DezavazovivController::Park(DezavazovivPageRenderer* page) {
    auto slot = std::ranges::find(m_parkingSlots, false, &ParkingSlot::isUsed);
    if (slot == m_parkingSlots.end()) return;
    slot->isUsed = true;
    page->guiManager->transform()->SetPosition(slot->place);
    page->offsetIndex = static_cast<int>(slot - m_parkingSlots.begin());
}

void DezavazovivController::OnCloseClicked(qvControl*, qvMouseEventArgs*) { PauseKeys::CloseAmmoActionFunc(true); }

// Left before right and current before impending. Empty places are left out, so callers need no
// null test; between turns that leaves the current pages.
std::vector<DezavazovivPageRenderer*> DezavazovivController::ShownPages() const {
    std::vector<DezavazovivPageRenderer*> pages;
    for (DezavazovivPageRenderer* page : {m_CurrentLeftPageManager.Get(), m_CurrentRightPageManager.Get(),
                                          m_ImpendingLeftPageManager.Get(), m_ImpendingRightPageManager.Get()})
        if (page) pages.push_back(page);
    return pages;
}
