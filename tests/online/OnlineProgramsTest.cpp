#include "../service/ServiceProcess.h"
#include "ProgramsFixture.h"
#include "online/RankService.h"

using OnlineProgramsTest = ProgramsFixture;

TEST_F(OnlineProgramsTest, OneNewPlayerBefriendsAnotherAndInvitesHimToHisRoom) {
    Start("relay", {std::to_string(m_port), "--data", m_folder / "online.db"});
    const pid_t guest = Play("tests/online/online_guest.input");
    ASSERT_TRUE(WaitForLine("online_guest.input", "模式选择流程"));
    Play("tests/online/online_host.input");

    ExpectToEnd(guest, "online_guest.input");
    EXPECT_TRUE(WaitForLine("online_host.input", "玩家：Bert进入房间了"));
}

TEST_F(OnlineProgramsTest, WhoPassesALevelOfTheWeekIsInItsRanking) {
    Start("relay", {std::to_string(m_port), "--data", m_folder / "online.db"});
    const std::vector<std::string> plays = {"--speed", "6", "--playtest", "floors=1 untimed"};
    ExpectToEnd(Play("tests/online/week_alone.input", plays), "week_alone.input");

    ServiceUser carl(m_port);
    carl.LogIn("Carl");
    const RankingResponse ranking = carl.Ask<RankingResponse>("Ranking", RankingRequest{RankService::Single, 10});
    ASSERT_EQ(ranking.list.size(), 1u);
    EXPECT_EQ(ranking.list[0].User.nickname, "Carl");
    EXPECT_GE(ranking.list[0].Value, 1e6);
}
