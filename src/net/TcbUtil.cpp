#include "net/TcbUtil.h"

#include <random>

#include "app/GameCommonService.h"
#include "net/PlayerService.h"
#include "net/TcbMsg.h"

static constexpr int kSuccess = 100;

// Not to be guessed: it tells this login from later ones.
static std::string NewDeviceCode() {
    std::random_device random;
    const uint32_t a = random(), b = random(), c = random(), d = random();
    return Format("{0:08x}-{1:04x}-4{2:03x}-a{3:03x}-{4:04x}{5:08x}", a, b >> 16, b & 0xFFF, c >> 20, c & 0xFFFF, d);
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
