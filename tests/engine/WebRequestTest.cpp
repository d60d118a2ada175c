/*
 * Sends real HTTP requests to servers on the loopback address and checks the result, the status
 * code and the bytes on both sides. A request makes progress while frames run, so the tests
 * alternate RunFrames() with short sleeps until it is done. LoopbackServer gives a prepared
 * answer; bare sockets that listen but never accept play a server that stays silent.
 */
#include "engine/web/WebRequest.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "../LoopbackServer.h"
#include "../TestMain.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Task.h"

namespace {
// Gives the request at least 2000 * 5 ms = 10 s of real time, since frames alone would pass faster
// than the network answers. The assertion at the end leaves only this function, so the calling
// test goes on after a failure.
void RunUntilDone(const WebRequest& request) {
    for (int i = 0; i < 2000 && !request.IsDone(); ++i) {
        RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_TRUE(request.IsDone());
}

// The address is taken by value because the coroutine outlives the call, and the string behind the
// pointer has to live until the request is done.
Task<> Fetch(std::string address, std::string* text) {
    Ref<WebRequest> request = WebRequest::Get(address);
    co_await request->Send();
    *text = request->Text();
}
}  // namespace

TEST(WebRequestTest, PostsJsonAndReadsTheAnswer) {
    LoopbackServer server(Answer("200 OK", "{\"code\":100}"));
    Ref<WebRequest> request = WebRequest::Post(server.Address(), "{\"uuid\":\"七\"}");
    request->SetHeader("X-Client-ID", "abc");
    RunUntilDone(*request->Send());
    EXPECT_EQ(request->Result(), WebResult::Success);
    EXPECT_EQ(request->Text(), "{\"code\":100}");
    EXPECT_EQ(request->Error(), "");
    const std::string& asked = server.LastRequest();
    EXPECT_TRUE(asked.starts_with("POST /release/GetConfig HTTP/1.1\r\n")) << asked;
    EXPECT_NE(asked.find("Content-Type: application/json; charset=utf-8\r\n"), std::string::npos) << asked;
    EXPECT_NE(asked.find("X-Client-ID: abc\r\n"), std::string::npos) << asked;
    EXPECT_TRUE(asked.ends_with("\r\n\r\n{\"uuid\":\"七\"}")) << asked;

    // An empty body must still be announced with its length.
    request = WebRequest::Post(server.Address(), "");
    RunUntilDone(*request->Send());
    EXPECT_NE(server.LastRequest().find("Content-Length: 0\r\n"), std::string::npos) << server.LastRequest();
}

TEST(WebRequestTest, NobodyWaitsForTheSilentForEver) {
    const int door = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(door, reinterpret_cast<sockaddr*>(&address), size);
    // The system completes connections to a listening socket by itself, so the request gets
    // through but never receives an answer. Only its patience can end it. The port was left at 0
    // in bind(), so getsockname() has to tell which one was chosen.
    listen(door, 8);  // where nobody ever opens
    getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);
    Ref<WebRequest> request = WebRequest::Post(Format("http://127.0.0.1:{0}/", ntohs(address.sin_port)), "{}");
    request->SetPatience(1);
    RunUntilDone(*request->Send());
    EXPECT_EQ(request->Result(), WebResult::ConnectionError);
    close(door);
}

TEST(WebRequestTest, TellsTheKindsOfFailureApart) {
    // A status code stays known even if the body fails later: the fifth answer promises 50 bytes,
    // delivers 7 and still reports 200. With no answer at all the code is 0. An error text is
    // expected exactly when the result isn't Success.
    struct {
        std::string answer;
        WebResult result;
        int statusCode;
    } cases[] = {
        {Answer("200 OK", ""), WebResult::Success, 200},
        {Answer("404 Not Found", "gone"), WebResult::ProtocolError, 404},
        {Answer("500 Internal Server Error", ""), WebResult::ProtocolError, 500},
        {Answer("200 OK", "this is no archive", "Content-Encoding: gzip\r\n"), WebResult::DataProcessingError, 200},
        {"HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\ncut off", WebResult::ConnectionError, 200},
        {"", WebResult::ConnectionError, 0},
    };
    for (const auto& [answer, result, statusCode] : cases) {
        LoopbackServer server(answer);
        Ref<WebRequest> request = WebRequest::Get(server.Address());
        RunUntilDone(*request->Send());
        EXPECT_EQ(request->Result(), result) << answer;
        EXPECT_EQ(request->StatusCode(), statusCode) << answer;
        EXPECT_EQ(request->Error().empty(), result == WebResult::Success) << answer;
    }
    for (const char* address : {"http://127.0.0.1:1/", "file:///etc/hostname"}) {
        Ref<WebRequest> request = WebRequest::Get(address);
        RunUntilDone(*request->Send());
        EXPECT_EQ(request->Result(), WebResult::ConnectionError) << address;
    }
}

TEST(WebRequestTest, BytesComeAsTheyAre) {
    // The length is given because the zero byte would otherwise end the string early.
    std::string picture("\x89PNG\r\n\x1a\n\0\xff", 10);
    LoopbackServer server(Answer("200 OK", picture));
    std::string text;
    Fetch(server.Address(), &text);
    for (int i = 0; i < 2000 && text.empty(); ++i) {
        RunFrames();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_EQ(text, picture);
}

TEST(WebRequestTest, EndsWithTheWorldOrWhenAborted) {
    // Nobody ever accepts what waits here.
    int silent = socket(AF_INET, SOCK_STREAM, 0);
    listen(silent, 1);
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(silent, reinterpret_cast<sockaddr*>(&address), &size);
    std::string url = Format("http://127.0.0.1:{0}/", ntohs(address.sin_port));

    Ref<WebRequest> aborted = WebRequest::Get(url), left = WebRequest::Get(url);
    aborted->Send();
    left->Send();
    RunFrames(3);
    EXPECT_FALSE(aborted->IsDone());
    aborted->Abort();
    RunUntilDone(*aborted);
    EXPECT_EQ(aborted->Result(), WebResult::ConnectionError);
    // The request left over is still under way here. The reset must cope with that, and it doesn't
    // mark the request as done.
    FrameLoop::Reset();
    EXPECT_FALSE(left->IsDone());
    close(silent);
}
