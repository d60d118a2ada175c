/*
 * Runs the relay and the game as separate processes on scripted input and judges them by exit
 * status, log and the relay's HTTP answers. The two tests of the week's ranking first let their
 * games play to the end in step. They then start another relay on the same data file and ask it
 * for the ranking, so a score only counts if it outlived the first relay. The last test uses no
 * step: it fills a relay on its own port with long news, names and scores before a game looks at
 * them.
 */
#include "../service/ServiceProcess.h"
#include "ProgramsFixture.h"
#include "engine/net/Step.h"
#include "engine/web/WebRequest.h"
#include "online/RankService.h"

class OnlineProgramsTest : public ProgramsFixture {
protected:
    // Asks the relay once all others have left, in the same week.
    void ExpectFirstOfTheWeek(const char* key, const std::string& name) {
        // This waits for the games' relay to exit before the next one opens online.db. The test
        // itself takes the single seat.
        StartRelayInStep(1);
        ASSERT_TRUE(Step::Join({m_meeting, 1}));
        const auto session = Ask<SessionResponse>("Login", "", AccountRequest{name, ServiceUser::kPassword, ""});
        const auto ranking = Ask<RankingResponse>("Ranking", session.token, RankingRequest{key, 10});
        // Both answers are already held here, so the seat is given up before a failing assertion
        // can return.
        Step::Leave();
        ASSERT_FALSE(ranking.list.empty());
        EXPECT_EQ(ranking.list[0].User.nickname, name);
        EXPECT_GE(ranking.list[0].Value, 1e6);
    }

    const std::vector<std::string> m_plays = {"--playtest", "floors=1 untimed"};

private:
    template <class Answer, class Request>
    static Answer Ask(const std::string& function, const std::string& token, const Request& request) {
        Ref<WebRequest> question = WebRequest::Post(
            Format("http://127.0.0.1:{0}/release//{1}", kUsualRelayPort, function), WriteJson(request));
        question->SetHeader("Authorization", "Bearer " + token);
        // Frames must run for the request to finish. An empty reply leaves a default Answer, so a
        // failed login or query shows up as an empty ranking list.
        question->Send();
        while (!question->IsDone()) RunFrames();
        Answer answer;
        if (!question->Text().empty()) ReadJson(question->Text(), answer);
        return answer;
    }
};

TEST_F(OnlineProgramsTest, TwoNewPlayersBecomeFriendsAndPassALevelOfTheWeekTogether) {
    StartRelayInStep(2);
    // The guest is started but not awaited, because the relay begins only when both seats are
    // taken. Waiting here would block for good.
    const pid_t guest = PlayInStep(2, "tests/online/week_guest.input", m_plays);
    ExpectToEnd(PlayInStep(1, "tests/online/week_host.input", m_plays), "week_host.input");
    ExpectToEnd(guest, "week_guest.input");
    ExpectFirstOfTheWeek(RankService::Double, "Anna");
}

TEST_F(OnlineProgramsTest, WhoHasLeftARunFindsBackToHisPartner) {
    StartRelayInStep(2);
    // Nobody waits for the host: only the guest's end matters, and the fixture kills what still
    // runs.
    PlayInStep(1, "tests/online/back_host.input");
    ExpectToEnd(PlayInStep(2, "tests/online/back_guest.input"), "back_guest.input");
    // The second search starts one character after the first hit, so the floor must be logged
    // twice. If it is missing altogether, npos + 1 wraps to 0 and the search fails again.
    const std::string log = ReadLog("back_guest.input"), floor = "levelName=tt_castle";
    EXPECT_NE(log.find(floor, log.find(floor) + 1), std::string::npos) << log;
}

TEST_F(OnlineProgramsTest, WhoPassesALevelOfTheWeekIsInItsRanking) {
    StartRelayInStep(1);
    ExpectToEnd(PlayInStep(1, "tests/online/week_alone.input", m_plays), "week_alone.input");
    ExpectFirstOfTheWeek(RankService::Single, "Carl");
}

TEST_F(OnlineProgramsTest, ThePagesHoldWhatManyPlayersWrite) {
    const std::string data = m_folder / "online.db";
    // The sentence has 39 characters, so the loop stops after 24 rounds at 936.
    std::string news;
    while (news.size() < 900) news += "Every level gives twice the fragments. ";
    // The data path comes last here and in the announcing runs, so they share one log. Those runs
    // empty it, which is why the relay's line is awaited before them.
    Start("relay", {std::to_string(m_port), "--data", data});
    ASSERT_TRUE(WaitForLine(data, "Relaying"));
    for (const std::string& text : {std::string("The castle has a new floor."), news})
        ExpectToEnd(Start("relay", {"--announce", text, "--data", data}), data);
    ServiceUser user(m_port);
    for (const char* name : {"WWWWWWWWWWWWWWWWWWWW", "东方不败的剑客大人", "mmmmmmmmmmmmmmmmmmmm", "Li"}) {
        user.Register(name);
        for (const char* board : {RankService::Single, RankService::Double})
            EXPECT_EQ(user.CodeOf("UpdateScore", ScoreRequest{board, 3002000}), kServiceSuccess);
    }
    ExpectToEnd(Play("tests/online/crowded.input", {"--speed", "4"}), "crowded.input");
}
