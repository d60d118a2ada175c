/*
 * Collects the player's reports in a queue and brings them to the backend in batches, one at a
 * time. EachFrame first drops what another account has left, then packs the queue and sends it
 * through SendReq. A batch stays in m_batch until the service accepts or refuses it, so a failed
 * or late call is repeated with the same bytes. Beside this, a regular check asks whether the
 * login still holds. A refusal of either kind ends in a last window that quits the game.
 */
#include "net/TcbMsg.h"

#include "cloud/LobbyConst.h"
#include "core/GameWindows.h"
#include "engine/content/Base64.h"
#include "engine/platform/Program.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Routines.h"
#include "net/GameCommonService.h"
#include "net/PlayerService.h"
#include "net/TcbUtil.h"
#include "player/PlayableCharacters.h"

CLASS(TcbMsg, Component);

static constexpr int kSuccess = 100;
// Decides whether another request may be started, so a batch can grow beyond it by the last
// request and the end mark.
static constexpr size_t kFullBatch = 4096;
static constexpr float kSecondsBetweenDecisions = 1.5f, kSecondsBetweenChecks = 60, kLongestAnswer = 15;

// Both times start at the present, so the first check comes a minute after enabling and not at
// once.
void TcbMsg::WhenEnabled() { lastUpdate = lastCheckTime = Time::UnscaledTime(); }

void TcbMsg::WhenDestroyed() {
    if (s_instance.Identity() == this) s_instance = nullptr;
}

// --- What is reported ---

void TcbMsg::Queue(TcbRequest request) { reqLists.push_back(std::move(request)); }

void TcbMsg::QueueAndShow(TcbRequest request) {
    // Must come before Queue, which moves the request and its texts away.
    PlayerService::Instnace()->UpdateSelfInfo(request.operationType, static_cast<float>(request.intParam1),
                                              request.strParam1);
    Queue(std::move(request));
}

void TcbMsg::SendUseCharacter(PlayableCharacters character) {
    Queue({.operationType = OperationType::UseCharacter, .byteParam = static_cast<int>(character)});
}
void TcbMsg::SendUseWeaponAndItem(Dictionary<int, int> weapon, Dictionary<int, int> item) {
    Queue({.operationType = OperationType::UseWeaponAndItem,
           .mapParam1 = std::move(weapon),
           .mapParam2 = std::move(item)});
}
void TcbMsg::SendAddPlayTime(int seconds) {
    QueueAndShow({.operationType = OperationType::AddPlayTime, .intParam1 = seconds});
}
void TcbMsg::SendPassGame(int useTime, int firepower, int joinRank, int rankKey, const std::string& p1,
                          const std::string& p2) {
    QueueAndShow({.operationType = OperationType::PassCount,
                  .byteParam = joinRank,
                  .intParam1 = useTime,
                  .intParam2 = firepower,
                  .intParam3 = rankKey,
                  .strParam1 = p1,
                  .strParam2 = p2});
}
void TcbMsg::SendMyMaxLevel(int num) { QueueAndShow({.operationType = OperationType::MaxRankLevel, .intParam1 = num}); }
void TcbMsg::SendMyRankKey(int num) { QueueAndShow({.operationType = OperationType::RankKey, .intParam1 = num}); }
void TcbMsg::SendMyWeekChallengePassLevel(int num) {
    QueueAndShow({.operationType = OperationType::WeekChallengePassLevel, .intParam1 = num});
}
void TcbMsg::SendNickNameChange(const std::string& newNickName) {
    QueueAndShow({.operationType = OperationType::NickName, .strParam1 = newNickName});
}
void TcbMsg::SendUnLockRoleNum() { QueueAndShow({OperationType::UnLockRoleNum}); }
void TcbMsg::SendUnLockSkinNum() { QueueAndShow({OperationType::UnlockSkinNum}); }
void TcbMsg::SendUnLockAchievementNum() { QueueAndShow({OperationType::UnlockAchievementNum}); }
void TcbMsg::SendUnLockWeaponNum() { QueueAndShow({OperationType::UnlockWeaponNum}); }
void TcbMsg::SendUnLockItemNum() { QueueAndShow({OperationType::UnlockItemNum}); }
void TcbMsg::SendUnlockMonsterNum() { QueueAndShow({OperationType::UnlockMonsterNum}); }

// --- Batches ---

ReqSaveData TcbMsg::WriteReq1() {
    std::string batch;
    TcbRequest::AppendText(batch, SystemInfo::DeviceId());
    TcbRequest::AppendInt(batch, sendIndex);
    // At 4096 bytes one more request is still added, at 4097 none. Whatever is left stays in the
    // queue, in its order, for the next batch.
    while (!reqLists.empty() && batch.size() <= kFullBatch) {
        TcbRequest request = std::move(reqLists.front());
        reqLists.pop_front();
        request.ToBytes(batch);
    }
    // No count goes ahead of the requests; this mark closes them.
    batch += static_cast<char>(OperationType::SendEnd);
    return {ToBase64(batch), static_cast<int>(OperationType::SendRequireResponseData)};
}

void TcbMsg::EachFrame() {
    if (!TcbUtil::Wir_GetInitData_Result && !TcbUtil::IsOwed) return;
    const float now = Time::UnscaledTime();
    if (now - lastCheckTime > kSecondsBetweenChecks) {
        // Set before the routine starts, or the next frame would start another one while this is
        // still waiting for its answer.
        lastCheckTime = now;
        if (!isNeedQuit) StartRoutine(TcbUtil::IsOwed ? TcbUtil::Login() : CheckLoginState());
    }
    // Reports may still be queued while a login is owed or missing; they wait here and go out
    // afterwards.
    if (TcbUtil::IsOwed || !PlayerService::Instnace()->IsLogined || now - lastUpdate < kSecondsBetweenDecisions) return;
    lastUpdate = now;
    // Has to run before the decision, or a batch of the former account would go out under the new
    // player's id.
    DropOthersReports();
    DecideWhatToSend(now);
}

// What somebody else has done here, who has logged out since, isn't this account's.
void TcbMsg::DropOthersReports() {
    const std::string last = std::exchange(m_account, PlayerService::SelfPlayerObjectId());
    // On the first call there is no former account, so reports queued before the first login are
    // kept.
    if (last.empty() || last == m_account) return;
    // An answer still on its way would otherwise reset m_batch when it may already hold the new
    // account's reports.
    if (m_sending) StopRoutine(m_sending.Get());
    m_sending = nullptr;
    m_batch.reset();
    reqLists.clear();
}

// Nothing new goes out before the last batch has been accepted.
void TcbMsg::DecideWhatToSend(float now) {
    // While a call is under way, nothing happens for 15 seconds; then it is stopped and the same
    // batch sent again. If a call has failed, m_sending is null but m_batch is still there, so it
    // is repeated at the next decision, about 1.5 seconds later. Only when both are empty is a new
    // batch packed.
    if (m_sending) {
        if (now - m_sendTime < kLongestAnswer) return;
        Log::Message("tcb  处理超时, 视为失败, 将重新发送");
        StopRoutine(m_sending.Get());
    } else if (!m_batch) {
        if (reqLists.empty()) return;
        m_batch = WriteReq1();
        // Rises only with a new batch, so a repeated one carries the index of its first try.
        ++sendIndex;
    }
    StartSending(now);
}

void TcbMsg::StartSending(float now) {
    m_sendTime = now;
    m_sending = StartRoutine(SendReq(*m_batch));
}

// Whose session has ended hears so from the news, and logs in once he is back at the title.
static bool IsNoVerdict(int code) { return IsForLater(code) || code == kSessionEnded; }

Routine TcbMsg::SendReq(ReqSaveData batch) {
    // The wait lets StartSending store the routine in m_sending first. An answer that came at once
    // would clear it too early, and the finished call would then look as if it were still under
    // way.
    co_await NextFrame();
    RoleDataRequestInfo request{PlayerService::SelfPlayerObjectId(), batch};
    co_await GameCommonService::CallFun<RoleDataResponse>(
        "Operation2", request,
        [this](const RoleDataResponse& answer) {
            m_sending = nullptr;
            // Keeps the batch for another try, as such a code says nothing about its contents. Any
            // other code settles it, and it is dropped whether it was accepted or refused.
            if (IsNoVerdict(answer.code)) return;
            m_batch.reset();
            if (answer.code != kSuccess) Refuse(answer.msg);
        },
        [this](const FailedResponse& failure) {
            // m_batch is left alone, so the next decision sends it again.
            m_sending = nullptr;
            Log::Message("服务器返回错误信息:{0}", failure.msg);
        });
}

// The service tells its reasons by the keys of their texts.
void TcbMsg::QuitWith(const char* title, const std::string& message) {
    const std::string text = message.starts_with('#') ? GameWindows::TextOf(message) : "";
    // A key without a text is shown as it came, so the window isn't left empty.
    GameWindows::TellLastWord(
        {.title = GameWindows::TextOf(title), .content = text.empty() ? message : text, .confirm = Program::Quit});
}

void TcbMsg::Refuse(const std::string& message) {
    // Otherwise the next decision would pack the remaining reports and send them after the
    // refusal.
    reqLists.clear();
    Log::Message("服务器返回错误代码:{0}", message);
    QuitWith("#T_ROLE_DATA_EXCEPTION", message);
}

Routine TcbMsg::CheckLoginState() {
    CheckLoginStateRequestInfo request{PlayerService::SelfPlayerObjectId(), LoginUUID, LobbyConst::ClientVersion};
    co_await GameCommonService::CallFun<DefaultResponse>(
        "CheckDevice2", request,
        [this](const DefaultResponse& answer) {
            // Counts the pause from the answer: if that takes 10 seconds, the next question comes
            // about 70 seconds after this one.
            lastCheckTime = Time::UnscaledTime();
            // A verdict on a login that has ended meanwhile must not make the player quit.
            const bool hasLoggedOut = !TcbUtil::Wir_GetInitData_Result;  // since the question
            if (answer.code == kSuccess || IsNoVerdict(answer.code) || hasLoggedOut) return;
            // Stops further checks from EachFrame, so they don't bring up the window again.
            isNeedQuit = true;
            QuitWith("#T_TIPS", answer.msg);
            Log::Error("CheckDevice:检测结果:{0},{1} ", answer.code, answer.msg);
        },
        [this](const FailedResponse&) {
            // A failed call is no verdict; the question is simply asked again after the usual
            // pause.
            lastCheckTime = Time::UnscaledTime();
            Log::Warning("CheckDevice:检测失败");
        });
}
