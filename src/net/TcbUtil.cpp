/*
 * Logs the player in at the backend and leaves the outcome in statics: whether it succeeded,
 * whether it is still owed, and why it was refused. Each call makes a new LoginUUID before it
 * sends the request, so the stored one belongs to the latest attempt, even if that fails.
 */
#include "net/TcbUtil.h"

#include "cloud/LobbyConst.h"
#include "engine/math/Secret.h"
#include "net/GameCommonService.h"
#include "net/PlayerService.h"
#include "net/ServiceClock.h"
#include "net/TcbMsg.h"

static constexpr int kSuccess = 100;

// Not to be guessed: it tells this login from later ones.
static std::string NewDeviceCode() {
    // substr(1) drops a character to make room for the fixed 4 or a, which gives the usual UUID
    // form 8-4-4-4-12.
    return Format("{0}-{1}-4{2}-a{3}-{4}", NewSecret(8), NewSecret(4), NewSecret(4).substr(1), NewSecret(4).substr(1),
                  NewSecret(12));
}

Routine TcbUtil::Login() {
    TcbMsg::LoginUUID = NewDeviceCode();
    InitWirDataRequestInfo request{PlayerService::SelfPlayerObjectId(), TcbMsg::LoginUUID, LobbyConst::ClientVersion};
    Log::Message("TCB Send GetInitData2 => uuid:{0}", request.uuid);
    co_await GameCommonService::CallFun<InitWirDataResponse>(
        "GetInitData2", request,
        [](const InitWirDataResponse& answer) {
            Wir_GetInitData_Result = answer.code == kSuccess;
            IsOwed = IsForLater(answer.code);
            if (Wir_GetInitData_Result) {
                // Without a positive time in the answer the clock stays as it is.
                if (answer.now > 0) ServiceClock::Set(answer.now);
                Log::Message("GetInitData2 Receive NickName:{0}", answer.userData.NickName);
                PlayerService::Instnace()->UpdateSelfPlayerInfoFromCloudFun(answer.userData);
            } else {
                TcbMsg::LoginMessage = answer.msg;
            }
            Log::Message("GetInitData结果:{0},{1} ", answer.code, answer.msg);
        },
        [](const FailedResponse&) {
            Wir_GetInitData_Result = false;
            IsOwed = true;
            Log::Warning("GetInitData:失败");
        });
}
