#pragma once
#include "cloud/CloudRecords.h"
#include "engine/core/JsonRecords.h"
#include "engine/web/WebRequest.h"

// Calls the functions that the game has in the cloud:
//     co_await GameCommonService::CallFun<PlayerDataResponse>("GetOneUser2", PlayerDataRequestInfo{id}, succeed,
//     failed);
struct GameCommonService {
    // What the service knows the player by who is logged in.
    static inline std::string Session;
    // Whoever was let in without the service asks it nothing but whether it is back: he would wait for each answer.
    static inline bool IsAway = false;

    // An answer with any code is a success here. A text as the request sends no body.
    template <class Answer, class Request>
    static Routine CallFun(std::string funName, Request info, std::function<void(const Answer& answer)> succeed,
                           std::function<void(const FailedResponse& failure)> failed) {
        std::string body;
        if constexpr (!std::is_convertible_v<Request, std::string>) body = WriteJson(info);
        if (IsAway && !IsLogin(funName)) {
            co_await NextFrame();
            if (failed) failed({9999, "the service is away"});
            co_return;
        }
        Ref<WebRequest> request = WebRequest::Post(AddressOf(funName), body);
        request->SetHeader("Content-Type", "application/json; charset=utf-8");
        request->SetPatience(PatienceFor(funName));
        if (!Session.empty()) request->SetHeader("Authorization", "Bearer " + Session);
        co_await request->Send();
        if (request->Result() != WebResult::Success) {
            if (failed) failed({9999, ToText(request->Result()) + " " + request->Error()});
            co_return;
        }
        Answer answer;
        try {
            ReadJson(request->Text(), answer);
        } catch (const DataError& error) {  // such as the page on which a hotel greets its guests
            if (failed) failed({9999, ToText(WebResult::DataProcessingError) + " " + error.text});
            co_return;
        }
        if (succeed) succeed(answer);
    }

private:
    static std::string AddressOf(const std::string& funName);
    static int PatienceFor(const std::string& funName);
    static bool IsLogin(const std::string& funName);
};
