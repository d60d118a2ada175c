/*
 * Leads the player from the login window to ProcedureCheckFriendRequest. OnEnter starts the SDK,
 * which tries an automatic login; where that fails, the buttons let him log in by hand. Both ways
 * meet in OnLoginSuccess, which fills in the player and starts the anti-addiction check. Only when
 * that succeeds does HandleLoginSuccessPost settle the saves, load what the account has and go on.
 * m_waiting carries the waiting sign across the check, and a logout reported by the SDK leads back
 * here through BackToLogin.
 */
#include "app/ProcedureLogin.h"

#include "app/GameEntry.h"
#include "app/LoginGameSaves.h"
#include "app/ProcedureComponent.h"
#include "app/Procedures.h"
#include "app/ServerConfigComponent.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/CoroutineComponent.h"
#include "engine/platform/Program.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "online/IMService.h"
#include "online/PassedLevels.h"
#include "online/SDKEntry.h"
#include "online/ShopService.h"
#include "online/UILoginMenuWindow.h"
#include "online/WeekRewards.h"
#include "run/Foyer.h"
#include "run/GameStatsManager.h"
#include "run/PlayerPrefs.h"
#include "run/WhoPlays.h"

CLASS(ProcedureLogin, ProcedureCoreBase);

static PlayerService& Player() { return *PlayerService::Instnace(); }
using UIExtension::TextOf;

void ProcedureLogin::OnInit(Fsm<ProcedureComponent>* fsm) {
    ProcedureCoreBase::OnInit(fsm);
    // Registered in OnInit and not on entry, so that status changes are heard in every state and a
    // second login doesn't add a second callback. The Ref keeps the procedure alive for as long as
    // the callback is held.
    SDKEntry::AddUserStatusChangeCallback([self = Ref(this)](SDKUserStatus status, const std::string& message) {
        self->OnUserStatusChange(status, message);
    });
    Log::Message("ProcedureLogin OnInit");
}

// Does nothing unless the login menu's window is a UILoginMenuWindow, so callers needn't check
// whether it is there.
static void ShowLoginButtons(bool isShown) {
    if (auto* window = As<UILoginMenuWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::LoginMenu)))
        window->ShowLoginButtons(isShown);
}

void ProcedureLogin::OnEnter(Fsm<ProcedureComponent>* fsm, Object* data) {
    ProcedureCoreBase::OnEnter(fsm, data);
    // Opened before the check, since ShowLoginButtons needs a window to act on; a player who is
    // logged in already has it closed again below.
    OpenLoginMenu();
    if (!Player().IsLogined) {
        ShowLoginButtons(false);  // most are let in without them
        return SDKInit();
    }
    Log::Message("已登录，跳过当前流程,打开模式选择~");
    GameEntry::UI()->CloseWindow(UIWindowId::LoginMenu);
    fsm->ChangeState<ProcedureModeSelect>();
}

void ProcedureLogin::OpenLoginMenu() {
    Ref<UILoginMenuWindowData> actions = New<UILoginMenuWindowData>();
    actions->OnLoginClick = [self = Ref(this)] { self->OnLoginClick(); };
    actions->OnLogoutClick = [self = Ref(this)] { self->OnLogoutClick(); };
    actions->OnGuestClick = [self = Ref(this)] { self->OnGuestClick(); };
    GameEntry::UI()->OpenWindow(UIWindowId::LoginMenu, {actions.Get()});
}

// --- The platform ---

void ProcedureLogin::SDKInit() {
    SDKEntry::InitSDK(
        [self = Ref(this)](bool isReady, const std::string& message) { self->OnInitSDKComplete(isReady, message); });
}

void ProcedureLogin::OnInitSDKComplete(bool isSuc, const std::string& message) {
    if (!isSuc) {
        // OnEnter has hidden the buttons and no automatic login follows here, so without this he
        // would have no way on.
        ShowLoginButtons(true);
        return UIExtension::OpenFlyTextWindow(GameEntry::UI(), message);
    }
    // The success callback owns a waiting sign, and OnLoginSuccess copies it into m_waiting so
    // that it outlasts the callback.
    SDKEntry::AutoLogin(
        [self = Ref(this), waiting = WaitingSign()](const auto* response) { self->OnLoginSuccess(response, waiting); },
        [](const auto*) { OnAutoLoginFail(); });
}

void ProcedureLogin::OnAutoLoginFail() {
    ShowLoginButtons(true);
    Log::Warning("自动登录失败");
}

void ProcedureLogin::OnLoginClick() { Login(SDKLoginType::Wirrow); }
void ProcedureLogin::OnGuestClick() { Login(SDKLoginType::Guest); }

void ProcedureLogin::Login(SDKLoginType type) {
    SDKEntry::Login(
        type,
        [self = Ref(this), waiting = WaitingSign()](const auto* response) { self->OnLoginSuccess(response, waiting); },
        OnLoginFail);
}

void ProcedureLogin::OnLogoutClick() {
    SDKEntry::Logout();
    // Cleared, or else OnLoginSuccess would turn the next login away.
    Player().IsLogined = false;
}

void ProcedureLogin::OnLoginFail(const SDKLoginFailResponse* response) {
    // A missing response is logged as a default SDKError, and the player reads the same text in
    // either case.
    const SDKError error = response ? response->ErrInfo : SDKError();
    Log::Message("SDK => 登录失败:{0} {1}", error.code, error.errorDescription);
    UIExtension::ShowTextOf("#T_LOGIN_FAIL");
}

// --- Somebody is logged in ---

void ProcedureLogin::OnLoginSuccess(const SDKLoginSuccessResponse* response, const WaitingSign& waiting) {
    if (Player().IsLogined) return;  // he has pressed the button again while he was let in
    // Set before the rest, so that a second answer returns above and the modules are set up once
    // for each login.
    Player().IsLogined = true;
    // Held until the anti-addiction check answers: OnAntiSuccess passes it on, OnAntiFail drops
    // it.
    m_waiting = waiting;
    PlayerPrefs::SetInt("ProtoReaded", 1);
    PlayerPrefs::Save();
    UpdateSelfPlayerData(response);
    InitSDKModules();
}

void ProcedureLogin::UpdateSelfPlayerData(const SDKLoginSuccessResponse* response) {
    constexpr size_t kNameLength = 6;
    if (!response) return Player().CreateTempPlayerDetailData(true);
    if (response->isVisitor) {
        const std::string& id = response->UserData.ObjectId;
        // Guests get a name made from their id: "a1b2c3d4" becomes "Guesta1b2c3", and an id of
        // fewer than six characters is used whole.
        return Player().UpdateSelfPlayerFromSDK(id, "Guest" + id.substr(0, kNameLength), "");
    }
    // The login still goes on in this case, with temporary player data in place of the account's.
    if (!response->RvnUser) {
        Log::Error("SDK返回成功,但取不到数据,应该不是白名单账户登录");
        return Player().CreateTempPlayerDetailData(false);
    }
    const SDKUser& user = *response->RvnUser;
    Player().UpdateSelfPlayerFromSDK(user.ObjectId, user.nickname, user.avatar);
}

void ProcedureLogin::InitSDKModules() {
    // Needs UpdateSelfPlayerData to have run, since this id goes to both SetUser and the check
    // below.
    const std::string id = PlayerService::SelfPlayerObjectId();
    SDKEntry::BillboardInit();
    SDKEntry::AchievementInit();
    SDKEntry::AchievementInitData();
    SDKEntry::SetUser(id, PlayerService::SelfPlayerNickName());
    SDKEntry::InitSupport();
    // Comes last because its answer moves the login on, and the other modules have been started by
    // then.
    SDKEntry::AntiAddictionInitAndStartup(
        id, [self = Ref(this)] { self->OnAntiSuccess(); },
        [self = Ref(this)](const auto* response) { self->OnAntiFail(response); });
}

// Runs after the check and again whenever the SDK reports the user as Returned, so it must bear
// being called repeatedly.
void ProcedureLogin::GoOnline() {
    IMService::Instnace()->IMLogin();
    SDKEntry::FriendsOnline();
    PassedLevels::Instnace()->Send();
}

void ProcedureLogin::OnAntiSuccess() {
    SDKEntry::AntiAddictionEnterGame();
    GoOnline();
    // The exchange empties m_waiting and gives the sign to the coroutine, so a later login can
    // fill the member without touching this one.
    GameEntry::Coroutine()->Run(HandleLoginSuccessPost(std::exchange(m_waiting, std::nullopt)));
}

// The unnamed parameter lives in the coroutine's frame and thereby keeps the sign until the end.
// The order matters: saves are settled before the stats are read, and AfterLogin comes last
// because it leaves the login.
FreeRoutine ProcedureLogin::HandleLoginSuccessPost(std::optional<WaitingSign>) {
    co_await LoginGameSaves::Settle();
    GameStatsManager::Load(GameStatsManager::netMode, true);  // the shop shows what this account has
    Log::Message("开始初始化Tcb服务~");
    // Without a portal this is skipped, and the login goes on after the same pause.
    if (GameNetPortal* portal = GameNetPortal::Instance())
        co_await GameEntry::Coroutine()->Run(portal, portal->InitTcbServer());
    co_await UnscaledSeconds(1);
    Log::Message("结束初始化Tcb服务~");
    co_await GameEntry::Coroutine()->Run(ShopService::Instnace(), ShopService::Instnace()->GetResultShopData());
    co_await GameEntry::Coroutine()->Run(GameEntry::ServerConfig(),
                                         GameEntry::ServerConfig()->DownloadWeekChallengeConfig());
    WeekRewards::Instnace()->Init();
    AfterLogin();
}

void ProcedureLogin::AfterLogin() {
    UIComponent* ui = GameEntry::UI();
    // With the mode selection open he is past the login already, so neither the windows nor the
    // state are touched.
    if (ui->IsUIWindowOpened(UIWindowId::ModeSelect)) return;
    ui->CloseWindow(UIWindowId::LoginMenu);
    GameEntry::Procedure()->ChangeToState<ProcedureCheckFriendRequest>();
}

// --- The limit of play time, and logging out ---

// Whoever plays is asked once he is back at the title.
static FreeRoutine AskAtTitle() {
    // With nobody here it goes on at once. Otherwise it looks again each frame until nobody is
    // here, a Foyer exists and DoMainMenu returns true, tested in that order, so DoMainMenu isn't
    // called earlier.
    if (IsAnybodyHere())
        while (IsAnybodyHere() || !Foyer::Instance() || !Foyer::DoMainMenu()) co_await NextFrame();
    GameEntry::UI()->CloseWindow(UIWindowId::ModeSelect);
    GameEntry::Procedure()->ChangeToState<ProcedureLogin>();
}

void ProcedureLogin::BackToLogin() {
    // Must be false before AskAtTitle changes the state, or OnEnter would skip the login and go
    // straight to the mode selection.
    Player().IsLogined = false;
    GameEntry::Coroutine()->Run(AskAtTitle());
}

void ProcedureLogin::OnAntiFail(const SDKAntiAddictionInitFailResponse* response) {
    enum { kLeft = 1001, kSwitched = 9002, kCurfew = 1030, kTimeIsUp = 1050 };
    Log::Message("SDK => 防沉迷认证失败！");
    // The buttons return and the sign goes before the response is looked at, so that a null one
    // doesn't leave him waiting either.
    ShowLoginButtons(true);
    UIComponent* ui = GameEntry::UI();
    m_waiting.reset();
    if (!response) return;
    Log::Message("{0} {1}", response->code, response->ErrorMessage);
    switch (response->code) {
        case kLeft:
            SDKEntry::Logout();
            SDKEntry::AntiAddictionLogout();
            BackToLogin();
            UIExtension::CloseCommonConfirmWindow(ui);
            break;
        case kSwitched:
            // Nothing is logged out until he confirms; then the login window opens again without a
            // change of state.
            UIExtension::OpenCommonConfirmWindow(ui, TextOf("#T_TIPS"), TextOf("#T_NEW_WINDOW_TIPS_18"),
                                                 [self = Ref(this)] {
                                                     self->OnLogoutClick();
                                                     GameEntry::UI()->CloseWindow(UIWindowId::ModeSelect);
                                                     self->OpenLoginMenu();
                                                 },
                                                 {});
            break;
        case kCurfew:
        case kTimeIsUp:
            // Both limits end alike: confirming quits the program.
            UIExtension::OpenCommonConfirmWindow(ui, TextOf("#T_TIPS"), TextOf("#T_NEW_WINDOW_TIPS_19"), Program::Quit,
                                                 {});
            break;
        default: break;
    }
}

void ProcedureLogin::OnUserStatusChange(SDKUserStatus statusCode, const std::string& msg) {
    Log::Message("{0} {1}", static_cast<int>(statusCode), msg);
    // Returned only renews the online presence and LoggedOut goes on below; other values are
    // merely logged.
    if (statusCode == SDKUserStatus::Returned) GoOnline();
    if (statusCode != SDKUserStatus::LoggedOut) return;
    if (GameEntry::UI()->IsUIWindowOpened(UIWindowId::PrivacyPanel))
        GameEntry::UI()->CloseWindow(UIWindowId::PrivacyPanel);
    BackToLogin();
}
