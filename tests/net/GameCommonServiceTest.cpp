/*
 * Sends one service call to a loopback server with a canned body and checks which of the two
 * callbacks hears of it: a JSON answer arrives with its code, a web page as a failure.
 */
#include "net/GameCommonService.h"

#include <gtest/gtest.h>

#include <chrono>

#include "../LoopbackServer.h"
#include "../TestMain.h"
#include "engine/session/ServerAddress.h"

// Whoever waits for the service must hear something, whatever it says.
TEST(GameCommonServiceTest, TellsOfEveryAnswer) {
    const auto ask = [](std::string_view body) {
        LoopbackServer server(Answer("200 OK", body));
        // The scheme goes first, then all from the next slash on, so what stays is the host part
        // alone.
        const std::string address = server.Address().substr(std::strlen("http://"));
        ServerAddress::wanted = address.substr(0, address.find('/'));
        std::string heard;
        Routine call = GameCommonService::CallFun<DefaultResponse>(
            "GetConfig", std::string(),
            [&heard](const DefaultResponse& answer) { heard = std::to_string(answer.code); },
            [&heard](const FailedResponse& failure) { heard = failure.msg.substr(0, failure.msg.find(' ')); });
        const Task<> task = AsTask(std::move(call));
        // At most 2000 rounds of 5 ms, so a call that never ends leaves the text empty and fails
        // the comparison instead of hanging.
        for (int i = 0; i < 2000 && !task.IsCompleted(); ++i) {
            RunFrames();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        ServerAddress::wanted.clear();
        return heard;
    };
    EXPECT_EQ(ask(R"({"code": 100})"), "100");
    EXPECT_EQ(ask("<html>Welcome to our hotel</html>"), "DataProcessingError");
}
