/*
 * Shows the panel with name, description and items over a character in the foyer. Open places it,
 * takes over from the panel that was there before and then unrolls the texts; after that the frame
 * methods keep it over the character and at the right scale. The panels share
 * m_extantPanelController, which names the one that is up, and IsTransitioning, which is true
 * while one replaces another. ResolutionChangedPanel does the layout and runs again whenever the
 * sizes change.
 */
#include "ui/FoyerInfoPanelController.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/Over.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/LayoutRect.h"
#include "guikit/qvFollowObject.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "online/UILobbyRightTopGroup.h"
#include "online/UILobbyWindow.h"
#include "player/PlayableCharacters.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "ui/CharacterSelectFacecardIdleDoer.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/OverheadPanel.h"

CLASS(FoyerInfoPanelController, Component, characterIdentity, scaledSprites, arrow, textPanel, itemsPanel,
      followTransform, offset, AdditionalVekkOffset);
WORLD_STATIC(FoyerInfoPanelController::IsTransitioning);
ANSWER(AddOverheadPanel, [](GameObject* element, Transform* whom, float height) -> qvControl* {
    // Without a GameUIRoot there is nothing to hang the element on, and the caller gets null. A
    // prefab without this controller is still added and returned, but follows nobody.
    if (!GameUIRoot::HasInstance()) return nullptr;
    qvControl* control = GameUIRoot::Instance()->Manager()->AddPrefab(element);
    if (auto* panel = control->GetComponent<FoyerInfoPanelController>()) {
        panel->followTransform = whom;
        panel->offset = {0.75f, height, 0};
    }
    return control;
});

// --- Opening ---

void FoyerInfoPanelController::WhenStarted() { StartRoutine(Open()); }

Routine FoyerInfoPanelController::Open() {
    // Comes first, as PrepareSprites and the placing below both use m_panel.
    m_panel = GetComponent<qvPanel>();
    PrepareSprites();
    // Has to happen before TakeOver, which reads the new arrow's position as the end of the glide.
    if (followTransform) transform()->SetPosition(Quantize(PlaceOverCharacter(), 3 * m_panel->PixelsToUnits()));

    if (m_extantPanelController && m_extantPanelController.Get() != this) {
        if (GameManager::Instance()->IsSelectingCharacter)
            co_await TakeOver(m_extantPanelController);
        else
            m_extantPanelController->gameObject()->Destroy();
    }
    // Only now, so that during TakeOver the old panel is still the registered one and
    // WhenDestroyed can find it.
    m_extantPanelController = this;
    co_await NextFrame();
    StartRoutine(Unroll());
}

void FoyerInfoPanelController::PrepareSprites() {
    for (spkBaseSprite* sprite : gameObject()->GetComponentsInChildren<spkBaseSprite>()) {
        sprite->ignoresTiltworldDepth = true;
        Vector3 place = sprite->transform()->Position();
        sprite->transform()->SetPosition({place.x, place.y, 0});
    }
    if (arrow) {
        // Stays off: the picture that ShowArrow switches is the arrow's first child.
        arrow->GetComponent<Renderer>()->SetEnabled(false);
        arrow->gameObject()->SetLayer(Layers::BG_Critical);
        if (auto* card = arrow->gameObject()->GetComponentInChildren<CharacterSelectFacecardIdleDoer>(true)) {
            Vector3 place = card->transform()->LocalPosition();
            card->transform()->SetLocalPosition({place.x, 0, place.z});
        }
    }
    ScaleSprites();
}

// Wider for texts that have grown on a small screen.
static float UnrolledWidth(const qvPanel& panel) {
    float width = 850;
    for (qvLabel* text : panel.gameObject()->GetComponentsInChildren<qvLabel>())
        width = std::max(width, text->RelativePosition().x + text->Width());
    return width;
}

Routine FoyerInfoPanelController::Unroll() {
    constexpr float kDelay = 0.45f, kDuration = 0.7f;
    if (!textPanel) co_return;
    textPanel->SetWidth(1);
    textPanel->SetIsVisible(true);
    // Clearing first keeps the layout from running twice for one change.
    textPanel->ResolutionChangedPostLayout.Clear();
    textPanel->ResolutionChangedPostLayout.Add<&FoyerInfoPanelController::ResolutionChangedPanel>(this);
    co_await Seconds(kDelay);
    ResolutionChangedPanel(textPanel, {}, {});
    if (HasPrice()) {
        const int price = characterIdentity == PlayableCharacters::Zodov ? GameManager::ZODOV_META_COST
                                                                         : GameManager::ZORUVEZADE_META_COST;
        auto* label = textPanel->Find<qvLabel>("PastKilledLabel");
        // The price ends in a sprite tag, which shows as a picture only when markup is processed.
        label->SetProcessMarkup(true);
        label->SetColorizeSymbols(true);
        label->ModifyLocalizedText(Format("{0} ({1}[sprite \"hbux_text_icon\"])", label->Text(), price));
    }
    co_await Over(kDuration, &Time::DeltaTime, [&](float part) {
        // The goal is measured at each step, so labels that change size meanwhile are still taken
        // in.
        textPanel->SetWidth(std::trunc(Mathf::Lerp(1, UnrolledWidth(*textPanel), Mathf::SmoothStep(0, 1, part))));
    });
    // Set last: a height above 0 lets EachFrameLate call FollowTexts, which sets the full width at
    // once and would break into the unrolling.
    m_lineHeight = textPanel->Find<qvLabel>("NameLabel")->Height();
}

// They grow when somebody begins to use fingers.
void FoyerInfoPanelController::FollowTexts() {
    const float height = textPanel->Find<qvLabel>("NameLabel")->Height();
    // Stores the new height and compares the old one, so each change is handled once. The layout
    // comes before the width, which depends on where the labels end.
    if (std::exchange(m_lineHeight, height) == height) return;
    ResolutionChangedPanel(textPanel, {}, {});
    textPanel->SetWidth(std::trunc(UnrolledWidth(*textPanel)));
}

bool FoyerInfoPanelController::HasPrice() const {
    return characterIdentity == PlayableCharacters::Zodov || characterIdentity == PlayableCharacters::Zoruvezade;
}

// The old arrow glides to where the new one appears, which goes on with its movement.
Routine FoyerInfoPanelController::TakeOver(Ref<FoyerInfoPanelController> old) {
    constexpr float kDuration = 0.15f;
    IsTransitioning = m_isTakingOver = true;
    const Vector3 from = old->arrow->transform()->Position(), to = arrow->transform()->Position();
    arrow->gameObject()->SetActive(false);
    co_await Over(kDuration, &Time::DeltaTime, [&](float part) {
        if (old) {
            // Repeated at each step, because the old panel's own EachFrame makes its texts visible
            // again.
            old->textPanel->SetIsVisible(false);
            old->arrow->transform()->SetPosition(Vector3::Lerp(from, to, Mathf::SmoothStep(0, 1, part)));
        }
    });
    const int frame = old ? old->arrow->spriteAnimator()->CurrentFrame() : 0;
    arrow->gameObject()->SetActive(true);
    arrow->spriteAnimator()->Play(arrow->spriteAnimator()->DefaultClip());
    // The animation goes on one frame after the old one: from 3 to 4, or at 1 if the old panel has
    // gone.
    arrow->spriteAnimator()->SetFrame(frame + 1);
    if (old) old->gameObject()->Destroy();
    IsTransitioning = m_isTakingOver = false;
}

void FoyerInfoPanelController::WhenDestroyed() {
    // The end of TakeOver won't be reached, so its work is done here; otherwise IsTransitioning
    // would stay true and the old panel would remain.
    if (m_isTakingOver) {  // its routine ends with it
        IsTransitioning = false;
        if (m_extantPanelController) m_extantPanelController->gameObject()->Destroy();
    }
    // A different panel that is still registered keeps its place.
    if (m_extantPanelController.Get() == this || !m_extantPanelController) m_extantPanelController = nullptr;
}

// --- Each frame ---

void FoyerInfoPanelController::ShowArrow(bool isShown) {
    if (!arrow || arrow->transform()->ChildCount() == 0) return;
    if (auto* picture = arrow->transform()->Child(0)->GetComponent<Renderer>()) picture->SetEnabled(isShown);
}

void FoyerInfoPanelController::EachFrame() {
    const bool isShown = !GameManager::Instance()->IsPaused();
    ShowArrow(isShown);
    if (textPanel) textPanel->SetIsVisible(isShown);
    ScaleSprites();
}

// Runs each frame, so a change of the interface scale shows at once. The same factor on all axes
// keeps the proportions.
void FoyerInfoPanelController::ScaleSprites() {
    const float scale = GameUIUtility::GetCurrentSPK_QVScale(m_panel->GetManager());
    for (spkSprite* sprite : scaledSprites) sprite->transform()->SetLocalScale({scale, scale, scale});
}

// Goes from the world camera's view to that of the interface camera; the depth is dropped, since
// the panel lies flat.
Vector3 FoyerInfoPanelController::PlaceOverCharacter() const {
    Vector3 place = qvFollowObject::ConvertWorldSpaces(followTransform->Position() + offset + AdditionalVekkOffset,
                                                       GameManager::Instance()->MainCameraController()->Camera(),
                                                       m_panel->GetManager()->renderCamera);
    return {place.x, place.y, 0};
}

void FoyerInfoPanelController::EachFrameLate() {
    if (!m_panel || !followTransform) return;
    const Pixelator* picture = Pixelator::Instance();
    // The grid on which the panel moves, in interface units. With 0.01 units a pixel and scales of
    // 3 and 1 the step is 0.03, and x = 0.10 becomes 0.09.
    const float step = m_panel->PixelsToUnits() * picture->CurrentTileScale / picture->ScaleTileScale;
    transform()->SetPosition(QuantizeFloor(PlaceOverCharacter(), step));
    if (m_lineHeight > 0) FollowTexts();
}

// --- The texts ---

// To the picture's edge, or to the buttons over the hub.
static float RoomFor(qvControl& texts) {
    constexpr float kLeast = 0.2f;  // of the picture
    qvGUIManager* gui = texts.GetManager();
    const float left = texts.GetAbsolutePosition().x, whole = gui->GetScreenSize().x;
    const auto* lobby = GameEntry::UI() ? As<UILobbyWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::Lobby)) : nullptr;
    const std::optional<Rect> buttons =
        lobby && lobby->IsSeen() ? lobby->m_RightTopGroup->GetComponent<LayoutRect>()->ScreenArea() : std::nullopt;
    const float besideButtons = buttons ? gui->ScreenToGui(buttons->Min()).x - left : 0;
    // On a screen 1920 wide, with texts from 500 on, buttons at 1500 leave 1000. Buttons at 700
    // would leave 200, less than a fifth of the screen, so they are ignored and the room is 1420,
    // as it is without buttons.
    return besideButtons > whole * kLeast ? besideButtons : whole - left;
}

// What would run out of there goes on in the next line.
static void KeepInPicture(qvLabel* text, float room) {
    // Measured as a single line first, so that a text wrapped by an earlier call gets its natural
    // width back when there is room again.
    text->SetWordWrap(false);
    text->SetAutoSize(true);
    if (text->Width() <= room) return;
    text->SetAutoSize(false);
    text->SetAutoHeight(true);
    text->SetWordWrap(true);
    text->SetWidth(room);
}

// May run many times on the same panel, so labels are placed from scratch and not shifted from
// where they were.
void FoyerInfoPanelController::ResolutionChangedPanel(qvControl* newTextPanel, Vector3, Vector3) {
    constexpr int kLineCount = 3;
    constexpr Vector2 kFromCard(18, 41);
    auto* name = newTextPanel->Find<qvLabel>("NameLabel");
    auto* past = newTextPanel->Find<qvLabel>("PastKilledLabel");
    qvLabel* lines[kLineCount + 1] = {name, newTextPanel->Find<qvLabel>("DescLabel"),
                                      newTextPanel->Find<qvLabel>("GunLabel"), past};
    // The record for two begins with everything done, which nobody there has seen.
    const bool isPastUndone =
        GameStatsManager::netMode == 1 && GameStatsManager::Instance()->TestPastBeaten(characterIdentity);
    past->SetIsVisible(HasPrice() || isPastUndone);

    const float scale = Pixelator::Instance()->CurrentTileScale;
    const int unit = static_cast<int>(scale);
    if (auto* card =
            newTextPanel->transform()->Parent()->gameObject()->GetComponentInChildren<CharacterSelectFacecardIdleDoer>(
                true))
        newTextPanel->transform()->SetPosition(card->transform()->Position() +
                                               Vector3(kFromCard * (scale * name->PixelsToUnits())));
    const bool isEnglish =
        StringTableManager::CurrentLanguage() == StringTableManager::TombrelSupportedLanguages::ENGLISH;
    qvRectOffset padding;
    padding.left = padding.right = 2 * unit;
    padding.top = isEnglish ? -2 * unit : 0;
    for (qvLabel* line : lines) line->SetPadding(padding);

    name->SetRelativePosition({2 * scale, scale, 0});
    // Leaves 2 * scale free on either side. It must come before the loop, because wrapping changes
    // the height from which the next line's place follows.
    KeepInPicture(lines[1], RoomFor(*newTextPanel) - 4 * scale);
    for (int i = 1; i <= kLineCount; ++i) {
        Vector3 above = lines[i - 1]->RelativePosition();
        lines[i]->SetRelativePosition({above.x, above.y + lines[i - 1]->Height() + scale, 0});
    }
    // Texts that have grown on a small screen reach up: below wait the other heroes, whom one is to tap.
    const float excess = lines[2]->RelativePosition().y + lines[2]->Height() - kFromCard.y * scale;
    // At a scale of 3 the lines have 123 pixels. If the third ends at 150, the panel moves up by
    // 27.
    if (excess > 0) newTextPanel->transform()->Translate({0, excess * name->PixelsToUnits(), 0});
    if (itemsPanel) {
        itemsPanel->SetRelativePosition(lines[1]->RelativePosition());
        LayOutItems(unit);
    }

    // What became of the past stands beside the name.
    Vector3 place = name->RelativePosition();
    past->SetRelativePosition({place.x + name->Width() + unit, place.y, place.z});
    // The test keeps a second layout from adding another pair of brackets.
    if (!past->Text().starts_with('(')) past->ModifyLocalizedText("(" + past->Text() + ")");
    past->SetColor(Color(0.6f, 0.6f, 0.6f));
}

void FoyerInfoPanelController::LayOutItems(int unit) {
    std::vector<qvSprite*> items;
    for (qvControl* child : itemsPanel->Controls()) {
        const int top = Quantize(static_cast<int>((itemsPanel->Height() - child->Height()) * 0.5f), unit);
        child->SetRelativePosition({child->RelativePosition().x, static_cast<float>(top), 0});
        if (auto* item = As<qvSprite>(child)) items.push_back(item);
    }
    // The row is rebuilt from left to right, so the order in which the items already stand
    // decides, not that of the child list.
    std::ranges::stable_sort(items, {}, [](qvSprite* item) { return item->RelativePosition().x; });
    itemsPanel->CenterChildControls();
    const float gap = static_cast<float>(4 * unit);
    float end = 0;
    for (qvSprite* item : items) {
        Vector3 place = item->RelativePosition();
        // With a unit of 3 the gap is 12: items 30 and 24 wide go to 12 and 54, and the panel
        // becomes 78 + 12 = 90 wide. Rounding to the unit keeps them on the grid of the picture's
        // pixels.
        item->SetRelativePosition(Quantize(Vector3(end + gap, place.y, place.z), static_cast<float>(unit)));
        end = item->RelativePosition().x + item->Width();
    }
    itemsPanel->SetWidth(items.empty() ? 0 : end + gap);
}

// White if the player has it, dark red if only anyHas is true, and hidden if neither is.
void FoyerInfoPanelController::ProcessSprite(spkSprite* targetSprite, bool playerHas, bool anyHas) {
    targetSprite->GetComponent<Renderer>()->SetEnabled(playerHas || anyHas);
    targetSprite->SetColor(playerHas ? Color::White() : Color(0.35f, 0, 0));
}
