/*
 * Moves the book: lists of frames drive the layer textures and page quads, a page turn swaps
 * impending pages for current ones, and closing shifts the core panel along a curve. A turn runs
 * from TurnTo through HandlePageTurn and PlayFrames to MakeImpendingCurrent, with
 * m_isPageTransitioning set throughout, so a request made meanwhile waits in m_queuedTurn.
 * SetFrame stores the frame in m_currentFrameDefinition, from which PlacePages lays out the pages
 * again as the screen changes. The routines read the open and closing flags again after waiting,
 * so clearing a flag is what stops them.
 */
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/MeshRenderer.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvTextureSprite.h"
#include "input/CommonHelper.h"
#include "run/GameManager.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"
#include "view/Pixelator.h"

static constexpr const char *kFlatPage = "Custom/DezavazovivPageShader",
                            *kTurningPage = "Custom/DezavazovivTransitionPageShader";

// Frame times of 0.05, 0.05 and 0.1 at a scale of 2 give 0.4; an empty list gives 0.
float DezavazovivController::GetAnimationLength(const Frames& frames) const {
    float length = 0;
    for (const DezavazovivFrameDefinition& frame : frames) length += frame.frameTime * GLOBAL_ANIMATION_SCALE;
    return length;
}

// --- Frames ---

namespace {
// Without a picture the layer is hidden and keeps its former texture.
void ShowLayer(qvTextureSprite* layer, Texture* picture) {
    layer->SetIsVisible(picture != nullptr);
    if (picture) layer->SetTexture(picture);
}

// Each quad sits half its width from the spine, so the inner edges of both pages meet at x = 0.
// The offset counts in page sizes: with a width of 8 and an offset of 0.25, the left page lands at
// -4 + 2 = -2 and the right one at 4 + 2 = 6. The quad's scale has to be set before this is
// called.
void PlacePage(const DezavazovivPageRenderer* page, bool isLeft, Vector3 offset) {
    Transform* quad = page->targetRenderer->transform();
    const Vector3 scale = quad->LocalScale();
    quad->SetLocalPosition(Vector3((isLeft ? -0.5f : 0.5f) * scale.x, 0, -0.5f) +
                           Vector3(offset.x * scale.x, offset.y * scale.y, offset.z * scale.z));
}

void ShowPage(DezavazovivPageRenderer* page, bool isVisible, const std::array<Vector4, 4>& matrix) {
    page->targetRenderer->SetEnabled(isVisible);
    if (isVisible) page->SetMatrix(matrix);
}
}  // namespace

void DezavazovivController::SetFrame(const DezavazovivFrameDefinition& definition) {
    // Kept because PlacePages sets the positions anew later and would otherwise lose the offsets
    // of this frame.
    m_currentFrameDefinition = definition;
    const DezavazovivFrameDefinition& frame = *m_currentFrameDefinition;
    ShowLayer(m_lowerImage, frame.DezavazovivBottomLayerTexture);
    ShowLayer(m_upperImage, frame.DezavazovivTopLayerTexture);
    ShowLayer(m_thirdImage, frame.DezavazovivToppestLayerTexture);
    // Impending pages are null between turns, so a missing page is skipped.
    auto apply = [](DezavazovivPageRenderer* page, bool isLeft, bool isVisible, Vector3 offset, const auto& matrix) {
        if (!page) return;
        PlacePage(page, isLeft, offset);
        ShowPage(page, isVisible, matrix);
    };
    apply(m_CurrentLeftPageManager, true, frame.CurrentLeftVisible, frame.CurrentLeftOffset, frame.CurrentLeftMatrix);
    apply(m_CurrentRightPageManager, false, frame.CurrentRightVisible, frame.CurrentRightOffset,
          frame.CurrentRightMatrix);
    apply(m_ImpendingLeftPageManager, true, frame.ImpendingLeftVisible, frame.ImpendingLeftOffset,
          frame.ImpendingLeftMatrix);
    apply(m_ImpendingRightPageManager, false, frame.ImpendingRightVisible, frame.ImpendingRightOffset,
          frame.ImpendingRightMatrix);
}

// At most one frame further in each of the screen's: a slow device cuts the end. Closing the book ends them.
Routine DezavazovivController::PlayFrames(Frames frames, bool isOpening) {
    // The list is taken by value, since the routine outlives the call that started it. It must not
    // be empty, as frame 0 is shown at once.
    const float length = GetAnimationLength(frames);
    size_t index = 0;
    float elapsed = 0, next = frames[0].frameTime * GLOBAL_ANIMATION_SCALE;
    SetFrame(frames[0]);
    while (true) {
        co_await NextFrame();
        while (isOpening && m_isOpening && !m_applicationFocus) co_await NextFrame();
        // An opening stops when m_isOpening falls, other animations when m_isOpen does. Time spent
        // waiting for the focus is not added to elapsed, so an opening goes on where it stopped.
        if (isOpening ? !m_isOpening : !m_isOpen) co_return;
        elapsed += GameManager::INVARIANT_DELTA_TIME;
        // Three frames of 0.125 last 0.375. A step of 0.25 shows frame 1, and a further 0.125 ends
        // the routine here without frame 2, so a caller that needs a certain final look has to set
        // it.
        if (elapsed >= length) co_return;
        if (elapsed < next || index + 1 >= frames.size()) continue;
        ++index;
        // Counts from when the frame was due, not from when it was shown, so a late frame does not
        // delay those after it.
        next += frames[index].frameTime * GLOBAL_ANIMATION_SCALE;
        SetFrame(frames[index]);
    }
}

// --- Turning pages ---

void DezavazovivController::TurnToNextPage(const std::string& pathToNextLeftPage, PageType leftPageType,
                                           const std::string& pathToNextRightPage, PageType rightPageType) {
    TurnTo({true, pathToNextLeftPage, pathToNextRightPage, leftPageType, rightPageType});
}

void DezavazovivController::TurnToPreviousPage(const std::string& pathToNextLeftPage, PageType leftPageType,
                                               const std::string& pathToNextRightPage, PageType rightPageType) {
    TurnTo({false, pathToNextLeftPage, pathToNextRightPage, leftPageType, rightPageType});
}

// Needs both current pages, as their shaders are changed below.
void DezavazovivController::TurnTo(PageTurn turn) {
    if (m_isPageTransitioning) return SetQueuedTransition(std::move(turn));
    // Raised before the pages load, so a turn requested meanwhile is queued instead of overwriting
    // the impending pages.
    m_isPageTransitioning = true;
    m_ImpendingLeftPageManager = LoadPageUIAtPath(turn.leftPath, turn.leftType);
    m_ImpendingRightPageManager = LoadPageUIAtPath(turn.rightPath, turn.rightType);
    m_ImpendingLeftPageManager->UpdateOnBecameActive();
    m_ImpendingRightPageManager->UpdateOnBecameActive();
    // The sheet that moves shows the current page on its front and the impending one on its back.
    m_ImpendingLeftPageManager->SetPageShader(turn.isToNext ? kTurningPage : kFlatPage);
    // Turning to the next page lifts the right sheet: the current right and impending left pages
    // move, while the current left and impending right ones lie flat. Turning back is the mirror
    // image.
    m_CurrentRightPageManager->SetPageShader(turn.isToNext ? kTurningPage : kFlatPage);
    m_ImpendingRightPageManager->SetPageShader(turn.isToNext ? kFlatPage : kTurningPage);
    m_CurrentLeftPageManager->SetPageShader(turn.isToNext ? kFlatPage : kTurningPage);
    Audio::Post("Play_UI_page_turn_01", gameObject());
    StartRoutine(HandlePageTurn(std::move(turn)));
}

Routine DezavazovivController::HandlePageTurn(PageTurn turn) {
    co_await PlayFrames(turn.isToNext ? TurnPageRightAnimationFrames : TurnPageLeftAnimationFrames, false);
    if (!m_isOpen) co_return;
    MakeImpendingCurrent();
    // The last opening frame is the look of the book at rest. It follows the swap so that its
    // settings for current pages reach the new ones.
    SetFrame(OpenAnimationFrames.back());
    // Has to fall before the queued turn starts, or TurnTo would only queue that turn again. The
    // exchange empties the queue first, so the turn is not repeated.
    m_isPageTransitioning = false;
    if (std::optional<PageTurn> queued = std::exchange(m_queuedTurn, {})) TurnTo(*std::move(queued));
}

// Needs both impending pages. The old ones are disabled while still referenced, and the exchange
// clears the impending places so that ShownPages does not list a page twice.
void DezavazovivController::MakeImpendingCurrent() {
    if (!m_isOpen) return;
    m_CurrentLeftPageManager->Disable(false);
    m_CurrentRightPageManager->Disable(false);
    m_CurrentLeftPageManager = std::exchange(m_ImpendingLeftPageManager, nullptr);
    m_CurrentRightPageManager = std::exchange(m_ImpendingRightPageManager, nullptr);
    // One of the two was part of the moving sheet and still has the turning shader.
    m_CurrentLeftPageManager->SetPageShader(kFlatPage);
    m_CurrentRightPageManager->SetPageShader(kFlatPage);
}

// Holds one turn, and the latest request wins: during a turn to A, asking for B and then C leaves
// C, and asking for A clears the queue. The left page type alone identifies the target. Requests
// are dropped while the book closes.
void DezavazovivController::SetQueuedTransition(PageTurn turn) {
    if (m_isClosing) return;
    if (m_ImpendingLeftPageManager && m_ImpendingLeftPageManager->pageType == turn.leftType)
        m_queuedTurn.reset();  // it is turning there already
    else
        m_queuedTurn = std::move(turn);
}

// --- Closing ---

Routine DezavazovivController::HandleCloseMotion() {
    auto* core = m_dezavazovivBase->transform()->Find("Core")->GetComponent<qvPanel>();
    auto setHeight = [core](float y) {
        const Vector3 place = core->RelativePosition();
        core->SetRelativePosition({place.x, y, place.z});
    };
    // -1 stands for not yet recorded. The resting height is read once, so a closing that is cut
    // short cannot pass off a shifted height as the resting one.
    if (m_cachedCorePanelY == -1) m_cachedCorePanelY = core->RelativePosition().y;
    const float start = m_cachedCorePanelY;
    setHeight(start);
    co_await Over(TotalDepartureTime, InvariantTime, [&](float part) {
        if (!m_isClosing) return false;
        // With a distance of -5, a curve value of 0.5 puts the panel 2.5 below its start.
        setHeight(start + DepartureYCurve.Evaluate(part) * DepartureYTotalDistance);
        return true;
    });
    while (m_isOpen && m_isClosing) co_await NextFrame();
    // The panel stays away until the book is shut or the closing is called off, then returns to
    // rest for the next opening.
    setHeight(start);
}

// --- Each frame ---

// The book fills a screen of 16:9; on higher ones it is as wide as the screen.
void DezavazovivController::PlacePages() {
    constexpr float kShape = 1.7777778f;
    const float scale = Pixelator::Instance()->ScaleTileScale / 3;
    qvGUIManager* manager = m_dezavazovivInstance->GuiManager();
    manager->SetUIScale(scale);
    const Vector2 screen = manager->GetScreenSize();
    // A screen of 1600 by 1200 gives a fit of 0.75, so a book of 16:9 at full height shrinks to
    // exactly 1600 wide. At 2560 by 1080 the quotient is about 1.33 and the limit of 1 keeps the
    // book at screen height.
    const float fit = std::min(1.0f, screen.x / kShape / screen.y), height = screen.y * manager->PixelsToUnits();
    m_pageQuad->transform()->Parent()->SetLocalScale({fit, fit, 1});
    auto place = [&](DezavazovivPageRenderer* page, bool isLeft, Vector3 DezavazovivFrameDefinition::* offset) {
        if (!page) return;
        // Set before PlacePage, which reads this scale. Each page is half as wide as the book.
        page->targetRenderer->transform()->SetLocalScale({height * kShape / 2, height, scale});
        // Before the first SetFrame there is no frame to read, and the page sits at its side
        // without an offset.
        PlacePage(page, isLeft, m_currentFrameDefinition ? *m_currentFrameDefinition.*offset : Vector3());
    };
    place(m_CurrentLeftPageManager, true, &DezavazovivFrameDefinition::CurrentLeftOffset);
    place(m_CurrentRightPageManager, false, &DezavazovivFrameDefinition::CurrentRightOffset);
    place(m_ImpendingLeftPageManager, true, &DezavazovivFrameDefinition::ImpendingLeftOffset);
    place(m_ImpendingRightPageManager, false, &DezavazovivFrameDefinition::ImpendingRightOffset);
}

// Only the right camera's depth changes, to 4 or 1, which works as long as the left one lies
// between them. With the left at 2, a pointer on the right half raises the right page to 4 and one
// on the left half lowers it to 1. The exact middle counts as left.
void DezavazovivController::KeepPageUnderPointerOnTop() const {
    if (!m_CurrentLeftPageManager || !m_CurrentRightPageManager) return;
    Camera* left = m_CurrentLeftPageManager->guiManager->renderCamera;
    Camera* right = m_CurrentRightPageManager->guiManager->renderCamera;
    const bool isOnRight = CommonHelper::MousePosition().x > static_cast<float>(Display::Width()) / 2;
    if (isOnRight && right->depth <= left->depth) right->depth = 4;
    if (!isOnRight && left->depth <= right->depth) right->depth = 1;
}
