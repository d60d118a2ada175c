#include "../service/ServiceProcess.h"
#include "ProgramsFixture.h"
#include "online/RankService.h"

class OnlineProgramsTest : public ProgramsFixture {
protected:
    void ExpectFirstOfTheWeek(const char* key, const std::string& name) const {
        ServiceUser user(m_port);
        user.LogIn(name);
        const RankingResponse ranking = user.Ask<RankingResponse>("Ranking", RankingRequest{key, 10});
        ASSERT_FALSE(ranking.list.empty());
        EXPECT_EQ(ranking.list[0].User.nickname, name);
        EXPECT_GE(ranking.list[0].Value, 1e6);
    }

    const std::vector<std::string> m_plays = {"--speed", "6", "--playtest", "floors=1 untimed"};
};

TEST_F(OnlineProgramsTest, TwoNewPlayersBecomeFriendsAndPassALevelOfTheWeekTogether) {
    Start("relay", {std::to_string(m_port), "--data", m_folder / "online.db"});
    const pid_t guest = Play("tests/online/week_guest.input", m_plays);
    ASSERT_TRUE(WaitForLine("week_guest.input", "模式选择流程"));
    ExpectToEnd(Play("tests/online/week_host.input", m_plays), "week_host.input");
    ExpectToEnd(guest, "week_guest.input");
    ExpectFirstOfTheWeek(RankService::Double, "Anna");
}

TEST_F(OnlineProgramsTest, WhoHasLeftARunFindsBackToHisPartner) {
    Start("relay", {std::to_string(m_port), "--data", m_folder / "online.db"});
    const std::vector<std::string> speed = {"--speed", "6"};
    Play("tests/online/back_host.input", speed);
    ExpectToEnd(Play("tests/online/back_guest.input", speed), "back_guest.input");
    const std::string log = ReadLog("back_guest.input"), floor = "levelName=tt_castle";
    EXPECT_NE(log.find(floor, log.find(floor) + 1), std::string::npos) << log;
}

TEST_F(OnlineProgramsTest, WhoPassesALevelOfTheWeekIsInItsRanking) {
    Start("relay", {std::to_string(m_port), "--data", m_folder / "online.db"});
    ExpectToEnd(Play("tests/online/week_alone.input", m_plays), "week_alone.input");
    ExpectFirstOfTheWeek(RankService::Single, "Carl");
}

TEST_F(OnlineProgramsTest, ThePagesHoldWhatManyPlayersWrite) {
    const std::string data = m_folder / "online.db";
    std::string news;
    while (news.size() < 900) news += "Every level gives twice the fragments. ";
    for (const std::string& text : {std::string("The castle has a new floor."), news})
        ExpectToEnd(Start("relay", {"--announce", text, "--data", data}), data);
    Start("relay", {std::to_string(m_port), "--data", data});
    ASSERT_TRUE(WaitForLine(data, "Relaying"));
    ServiceUser user(m_port);
    for (const char* name : {"WWWWWWWWWWWWWWWWWWWW", "东方不败的剑客大人", "mmmmmmmmmmmmmmmmmmmm", "Li"}) {
        user.Register(name);
        for (const char* board : {RankService::Single, RankService::Double})
            EXPECT_EQ(user.CodeOf("UpdateScore", ScoreRequest{board, 3002000}), kServiceSuccess);
    }
    ExpectToEnd(Play("tests/online/crowded.input", {"--speed", "4"}), "crowded.input");
}
