#include "online/UIMainWindow.h"

#include "app/GameEntry.h"
#include "app/JoystickBtn.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/OrvikCameraUtility.h"
#include "core/Overlays.h"
#include "core/PictureShade.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/ShareItem.h"
#include "input/UseItemAndShareBtn.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "net/GameNetPortal.h"
#include "net/ITeamCalls.h"
#include "net/NetUtil.h"
#include "net/PlayerService.h"
#include "online/ChatMessgeService.h"
#include "online/UIMainChatGroup.h"
#include "online/UIMainLeftTopGroup.h"
#include "online/UIMainRoleInfo.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/KeysLesson.h"
#include "run/WhoPlays.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/MenuPages.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

CLASS(UIMainWindow, UILevelWindowBase, m_LeftTopGroup, m_ChatGroup, chatFoldGroup, chatBtn, redPoint, SecondPlayerIcon,
      bookBtn, summonPlayerBtn, summonPlayerBtnText, ownName, partnerName);
WORLD_STATIC(UIMainWindow::IsShowChatGroup);

void UIMainWindow::OnAwake() {
    chatBtn->OnClick.Add<&UIMainWindow::ChatBtn_OnClick>(this);
    bookBtn->OnClick.Add<&MenuPages::OpenBook>();
    summonPlayerBtn->OnClick.Add<&UIMainWindow::SummonPlayerBtn_OnClick>(this);
}

void UIMainWindow::WhenEnabled() {
    CheckChatShow();
    UILevelWindowBase::WhenEnabled();
}

void UIMainWindow::OnOpen(const UIWindowData& data) {
    UILevelWindowBase::OnOpen(data);
    GameEntry::Event()->Subscribe<&UIMainWindow::OnLocalizationChange>(LocalizationChangeEvent::EvtId, this);
    m_LeftTopGroup->OnOpen();
    GetComponent<CanvasGroup>()->SetAlpha(0);  // until its first frame knows what shall be seen
}

void UIMainWindow::OnClose() {
    UILevelWindowBase::OnClose();
    GameEntry::Event()->Unsubscribe<&UIMainWindow::OnLocalizationChange>(LocalizationChangeEvent::EvtId, this);
    m_LeftTopGroup->OnClose();
}

void UIMainWindow::OnLocalizationChange(Object*, EventBase*) { m_LeftTopGroup->RefreshText(); }

// Nothing lies over the keys that a newcomer reads. On floors, bosses enter and heroes die without it, as without their
// hearts.
static bool IsSceneShown() {
    const GameUIRoot* hud = GameUIRoot::HasInstance() ? GameUIRoot::Instance() : nullptr;
    return hud && !GameManager::Instance()->IsFoyer() && !hud->IsCoreUIVisible();
}

bool UIMainWindow::IsSeen() const { return GetComponent<CanvasGroup>()->alpha > 0; }

// In a fight the mouse aims, and a click on an enemy behind the chat or a name is a shot. A thumb that comes down there
// steers: the stick comes to it.
static bool IsPlayedThrough() {
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    const PlayerController* hero = GameManager::Instance()->PrimaryPlayer();
    const bool isMeant = (input && AimDevice::IsMouse(*input)) || (AimDevice::UsesFingers() && PlaysOn(hero));
    return isMeant && hero && hero->IsInCombat() && !Overlays::HoldHeroes();
}

// With Alt the key changes the window; and the press that ends a line begins none.
static bool IsLineBegun() {
    const Presses keys = Presses::OfAll(OverlayPlace::Game);
    const bool isAltHeld = keys.IsHeld(KeyCode::LeftAlt) || keys.IsHeld(KeyCode::RightAlt);
    return keys.Has(KeyCode::Return) && !isAltHeld && UIMainChatGroup::HearsKey();
}

void UIMainWindow::OnUpdate() {
    UILevelWindowBase::OnUpdate();
    const bool isShown = !KeysLesson::IsShown() && !IsSceneShown() && !GivesWayToSpeech();
    GetComponent<CanvasGroup>()->SetAlpha(isShown ? 1.0f : 0.0f);
    GetComponent<CanvasGroup>()->SetBlocksPointers(isShown && !IsPlayedThrough());
    // On floors it would hide bullets; who has keys opens the book with one.
    const bool needsBook = GameManager::Instance()->IsFoyer() || AimDevice::UsesFingers();
    UIExtension::AutoSetActive(bookBtn->gameObject(), needsBook && !GameManager::Instance()->IsTouchHidden());
    redPoint->SetEnabled(ChatMessgeService::Instnace()->GetChatMessageCount() > 0);
    if (isShown && IsLineBegun()) {
        if (!m_ChatGroup->gameObject()->IsActive()) ChatBtn_OnClick();
        m_ChatGroup->ClickBtn_OnClick();
    }
    ShowTeammate();
    OfferSummon();
    ShowNames();
}

// --- The chat ---

// Outside of a game for two there is none, and the next one begins with an open one.
void UIMainWindow::CheckChatShow() {
    const bool isOnline = GameNetPortal::IsMultiplayerMode() || GameNetPortal::NetWorkManagerIsOK();
    const bool isShown = isOnline && IsShowChatGroup;
    m_ChatGroup->gameObject()->SetActive(isShown);
    ToogleChatBtn(isOnline && !isShown);
    chatFoldGroup->SetActive(isOnline);
}

void UIMainWindow::ToogleChatBtn(bool isShow) {
    chatBtn->gameObject()->SetActive(isShow);
    IsShowChatGroup = !isShow;
}

void UIMainWindow::ChatBtn_OnClick() {
    m_ChatGroup->Show();
    ToogleChatBtn(false);
}

// --- The teammate beyond the edge ---

static Vector2 OnScreen(const Camera& camera, Vector2 place) {
    const Vector2 view = OrvikCameraUtility::ConvertGameViewportToScreenViewport(camera.WorldToViewport(place));
    return view * Vector2(static_cast<float>(Display::Width()), static_cast<float>(Display::Height()));
}

// As while the next floor is loaded.
static bool IsPictureDark() {
    constexpr float kDark = 0.5f;
    const Pixelator* picture = Pixelator::Instance();
    return PictureShade::Now().darkness > kDark || (picture && picture->fade < kDark);
}

void UIMainWindow::ShowTeammate() {
    static constexpr float kIconInterval = 32;
    GameManager* game = GameManager::Instance();
    const PlayerController* teammate = game->SecondaryPlayer();
    GameObject* icon = SecondPlayerIcon->gameObject();
    if (!GameNetPortal::IsMultiplayerMode() || game->IsFoyer() || !teammate || IsPictureDark())
        return UIExtension::AutoSetActive(icon, false);
    const CameraController* camera = game->MainCameraController();
    LayoutRect* area = SecondPlayerIcon->ParentRect();
    const std::optional<Vector2> place =
        camera ? area->ScreenToLocal(OnScreen(*camera->Camera(), teammate->CenterPosition())) : std::nullopt;
    if (!place) return;
    const Rect room = area->LocalRect();
    const bool isInView = place->x > room.x && place->x < room.XMax() && place->y > room.y && place->y < room.YMax();
    UIExtension::AutoSetActive(icon, !isInView);
    SecondPlayerIcon->SetAnchoredPosition({std::clamp(place->x, room.x + kIconInterval, room.XMax() - kIconInterval),
                                           std::clamp(place->y, room.y + kIconInterval, room.YMax() - kIconInterval)});
}

// --- Calling the teammate ---

// In different rooms that they may leave, and neither of them fights.
static bool AreApart() {
    const PlayerController *own = OwnPlayer(), *teammate = GameManager::Instance()->SecondaryPlayer();
    if (!GameNetPortal::IsMultiplayerMode() || GameManager::Instance()->IsFoyer()) return false;
    if (!PlaysOn(own) || !PlaysOn(teammate) || own->IsInCombat()) return false;
    const RoomHandler *here = own->CurrentRoom(), *there = teammate->CurrentRoom();
    return here && there && here != there && !here->IsSealed() && !there->IsSealed() &&
           !there->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
}

// A pad has one button for both: whoever stands before a find offers that.
static bool IsButtonForFind() {
    const UseItemAndShareBtn* buttons = UseItemAndShareBtn::Instance();
    return buttons && buttons->shareBtn->gameObject()->IsActive() &&
           AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(0));
}

void UIMainWindow::OfferSummon() {
    constexpr float maxCD = 5, summonMaxCD = 1.5f;
    const ITeamCalls* calls = ITeamCalls::Instance();
    const bool isFree = calls && !calls->CallTeamIsShow() && !calls->BeCallTeamIsShow();
    cd += Time::UnscaledDeltaTime();
    summonCD = isFree && AreApart() ? summonCD + Time::UnscaledDeltaTime() : 0;
    const bool isOffered = cd >= maxCD && summonCD >= summonMaxCD && !IsButtonForFind();
    UIExtension::AutoSetActive(summonPlayerBtn->gameObject(), isOffered);
    if (isOffered)
        summonPlayerBtnText->SetText(summonPlayerBtn->GetComponent<JoystickBtn>()->WithKey(
            PlayerService::Instnace()->TextAboutPartner("#T_CALL_TEAMMATE")));
}

void UIMainWindow::SummonPlayerBtn_OnClick() {
    const PlayerController* own = OwnPlayer();
    if (own && NetUtil::Summon("#T_NEW_FLY_TIPS_19", own->transform()->Position())) cd = 0;
}

// --- Who is who among the heroes ---

void UIMainWindow::ShowName(Label* label, const PlayerController* player, const std::string& name) {
    static constexpr Vector2 kBelowFeet(0, -1.2f);
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const bool isShown = player && camera && GameNetPortal::IsMultiplayerMode() && !IsPictureDark();
    UIExtension::AutoSetActive(label->gameObject(), isShown);
    if (!isShown) return;
    label->SetText(name);
    if (const std::optional<Vector2> place =
            label->ParentRect()->ScreenToLocal(OnScreen(*camera->Camera(), player->CenterPosition() + kBelowFeet)))
        label->SetAnchoredPosition(*place);
}

// On floors letters for the hand are too large for whole names beside the hearts: there the partner bears his, but in
// fights, where it would hide bullets.
void UIMainWindow::ShowNames() {
    GameManager* game = GameManager::Instance();
    PlayerController *own = OwnPlayer(), *partner = game->SecondaryPlayer();
    const bool isHub = game->IsFoyer();
    const bool isCalm = partner && !partner->IsInCombat() && !game->IsTouchHidden();
    const bool bearsName = isHub || (AimDevice::UsesFingers() && isCalm);
    ShowName(ownName, isHub ? own : nullptr, m_LeftTopGroup->m_MainRoleInfo->m_TextName->text);
    ShowName(partnerName, bearsName ? partner : nullptr, m_LeftTopGroup->m_OtherOnlineRoleInfo->m_TextName->text);
    PartNames();
}

// Of two who stand side by side, one below the other.
void UIMainWindow::PartNames() {
    if (!ownName->gameObject()->IsActiveSelf() || !partnerName->gameObject()->IsActiveSelf()) return;
    const Vector2 own = ownName->AnchoredPosition(), partner = partnerName->AnchoredPosition();
    const float line = InHand::LettersOf(*ownName);
    const float reach = (InHand::WidthOf(*ownName) + InHand::WidthOf(*partnerName)) / 2;
    if (std::abs(partner.x - own.x) > reach || std::abs(partner.y - own.y) >= line) return;
    partnerName->SetAnchoredPosition({partner.x, own.y + (partner.y > own.y ? line : -line)});
}
