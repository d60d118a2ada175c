/*
 * Runs the online service as a process of its own and speaks to it as its players do: CodeOf gives
 * the code of an answer, Ask the answer itself. A user's token tells the service as whom he asks,
 * so tests log in or register first. Some open the same data file beside the running service, as
 * its owner or as a plain Database. The ServiceLimitsTest group sets limits of its own, apart from
 * one test that tries RefusedLogins alone.
 */
#include "service/OnlineService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <thread>

#include "ServiceProcess.h"
#include "engine/content/Base64.h"
#include "net/TcbRequest.h"
#include "online/RankService.h"

namespace {
struct OnlineServiceTest : testing::Test {
    ServiceProcess service;
    ServiceUser ann{service}, bert{service};

    void RegisterBoth() {
        ann.Register("Ann");
        bert.Register("Bert");
        ASSERT_NE(ann.id, "");
        ASSERT_NE(bert.id, "");
    }
    // The second request meets the first one from the other side and counts as consent, so nobody
    // has to answer. Both must be registered before.
    void Befriend() {
        ASSERT_EQ(ann.CodeOf("AddFriend", SearchRequest{bert.id}), kServiceSuccess);
        ASSERT_EQ(bert.CodeOf("AddFriend", SearchRequest{ann.id}), kServiceSuccess);
    }
};

std::vector<std::string> NamesOf(const FriendsResponse& answer) {
    std::vector<std::string> names;
    for (const SDKFriendInfo& info : answer.list) names.push_back(info.User.nickname);
    return names;
}
}  // namespace

// The rows build on each other: the first takes the name Ann, which then is refused in another
// case and as the third text of Dora's request. The two escapes are characters that cannot be
// seen, with which a name could pass for Ann. One letter is too short, yet two Chinese characters
// are enough.
TEST_F(OnlineServiceTest, LetsInWhoKnowsThePassword) {
    const struct {
        AccountRequest request;
        int code;
    } newAccounts[] = {
        {{"Ann", "correct horse", ""}, kServiceSuccess},
        {{"aNN", "correct horse", ""}, kServiceTaken},
        {{"Dora", "correct horse", "ann"}, kServiceTaken},
        {{"Ann\u200b", "correct horse", ""}, kServiceBadRequest},
        {{"Ann\u202e", "correct horse", ""}, kServiceBadRequest},
        {{"A", "correct horse", ""}, kServiceBadRequest},
        {{"Ann|Bert", "correct horse", ""}, kServiceBadRequest},
        {{"<b>", "correct horse", ""}, kServiceBadRequest},
        {{"A\nnn", "correct horse", ""}, kServiceBadRequest},
        {{"Carl", "short", ""}, kServiceBadRequest},
        {{"安娜", "correct horse", ""}, kServiceSuccess},
        {{"'; DROP TABLE accounts", "correct horse", ""}, kServiceBadRequest},
    };
    for (const auto& [request, code] : newAccounts) EXPECT_EQ(ann.CodeOf("Register", request), code) << request.name;

    // A wrong password and an unknown name get the same code, so the answer doesn't tell which
    // names exist.
    EXPECT_EQ(ann.CodeOf("Login", AccountRequest{"Ann", "wrong horse", ""}), kServiceNotAllowed);
    EXPECT_EQ(ann.CodeOf("Login", AccountRequest{"Nobody", "correct horse", ""}), kServiceNotAllowed);
    EXPECT_EQ(ann.CodeOf("Friends"), kServiceSessionEnded);
    ann.token = ann.Ask<SessionResponse>("Login", AccountRequest{"ann", "correct horse", ""}).token;
    EXPECT_EQ(ann.CodeOf("Friends"), kServiceSuccess);
    EXPECT_EQ(ann.Ask<SessionResponse>("Resume").user.nickname, "Ann");
    ann.CodeOf("Logout");
    EXPECT_EQ(ann.CodeOf("Friends"), kServiceSessionEnded);

    bert.LogInAsGuest('a');
    const std::string guest = bert.id;
    bert.LogInAsGuest('b');
    EXPECT_NE(bert.id, guest);
    bert.LogInAsGuest('a');
    EXPECT_EQ(bert.id, guest);
}

// The new password ends Ann's session but leaves Bert's alone. She then gets in by the name she
// registered with and by the one she took later, whatever the case of its letters. A guest, who
// logs in by a key, counts as no account here.
TEST_F(OnlineServiceTest, WhoForgotHisPasswordGetsANewOne) {
    using enum OnlineService::NewPassword;
    ann.Register("Ann");
    bert.LogInAsGuest('a');
    ASSERT_EQ(ann.CodeOf("ChangeNickName", NickNameRequest{"Anna"}), kServiceSuccess);
    OnlineService owner(0, service.DataFile());
    EXPECT_EQ(owner.SetPassword("Anna", "short"), Unfit);
    EXPECT_EQ(owner.SetPassword(bert.id, "battery staple"), NoAccount);
    EXPECT_EQ(owner.SetPassword("Anna", "battery staple"), Set);
    EXPECT_EQ(ann.CodeOf("Friends"), kServiceSessionEnded) << "whoever knew the old one is out";
    EXPECT_EQ(bert.CodeOf("Friends"), kServiceSuccess);
    EXPECT_EQ(ann.CodeOf("Login", AccountRequest{"Ann", ServiceUser::kPassword, ""}), kServiceNotAllowed);
    for (const char* name : {"Ann", "anna"})
        EXPECT_EQ(ann.Ask<SessionResponse>("Login", AccountRequest{name, "battery staple", ""}).user.ObjectId, ann.id);
}

// The later login takes over the news. When the old device then logs out, the session of the new
// one must outlast it, so that the friend request reaches the phone.
TEST_F(OnlineServiceTest, OnlyTheLatestDeviceListens) {
    ann.Register("Ann");
    ServiceUser phone{service};
    phone.LogIn("Ann");
    EXPECT_EQ(ann.CodeOf("Listen", ListenRequest{}), kServiceTaken);
    EXPECT_EQ(ann.CodeOf("Logout"), kServiceSuccess);
    bert.Register("Bert");
    ASSERT_EQ(bert.CodeOf("AddFriend", SearchRequest{ann.id}), kServiceSuccess);
    EXPECT_EQ(phone.Ask<ListenResponse>("Listen", ListenRequest{}).news.size(), 1u);
}

// A declined request is still answered with success but is not shown again, so the code doesn't
// tell Ann of the refusal. When Bert asks her himself, they are friends at once, without another
// answer from her.
TEST_F(OnlineServiceTest, WhoWasDeclinedAsksInVain) {
    RegisterBoth();
    const auto ask = [&] {
        EXPECT_EQ(ann.CodeOf("AddFriend", SearchRequest{bert.id}), kServiceSuccess);
        return bert.Ask<FriendRequestsResponse>("FriendRequests").list;
    };
    const std::vector<SDKFriendRequest> requests = ask();
    ASSERT_EQ(requests.size(), 1u);
    ASSERT_EQ(bert.CodeOf("AnswerFriendRequest", FriendAnswerRequest{requests[0].ObjectId, false}), kServiceSuccess);
    EXPECT_TRUE(ask().empty());
    EXPECT_EQ(bert.CodeOf("AddFriend", SearchRequest{ann.id}), kServiceSuccess);  // he has changed his mind
    EXPECT_EQ(ann.Ask<FriendsResponse>("Friends").list.size(), 1u);
}

TEST_F(OnlineServiceTest, FriendsFindEachOtherAndTalk) {
    RegisterBoth();
    EXPECT_THAT(NamesOf(ann.Ask<FriendsResponse>("SearchByNickName", SearchRequest{"bert"})),
                testing::ElementsAre("Bert"));
    // Bert hears of it while he waits.
    ListenResponse news;
    std::thread waiting([&] { news = bert.Ask<ListenResponse>("Listen", ListenRequest{}); });
    // Gives Listen time to arrive first, so that the request finds it waiting.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_EQ(ann.CodeOf("AddFriend", SearchRequest{bert.id}), kServiceSuccess);
    waiting.join();
    ASSERT_EQ(news.news.size(), 1u);
    EXPECT_EQ(news.news[0].kind, ServiceNewsKind::FriendRequest);
    const auto requests = bert.Ask<FriendRequestsResponse>("FriendRequests").list;
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].ObjectId, news.news[0].text);
    EXPECT_EQ(bert.CodeOf("AnswerFriendRequest", FriendAnswerRequest{requests[0].ObjectId, true}), kServiceSuccess);
    EXPECT_THAT(NamesOf(ann.Ask<FriendsResponse>("Friends")), testing::ElementsAre("Bert"));
    EXPECT_THAT(NamesOf(bert.Ask<FriendsResponse>("Friends")), testing::ElementsAre("Ann"));

    EXPECT_EQ(ann.CodeOf("SendMessage", MessageRequest{bert.id, "[corvane]1001|Ann"}), kServiceSuccess);
    // The number of the last news goes along, and what comes back is just the message after it.
    news = bert.Ask<ListenResponse>("Listen", ListenRequest{news.news[0].number});
    ASSERT_EQ(news.news.size(), 1u);
    EXPECT_EQ(news.news[0].text, "[corvane]1001|Ann");
    EXPECT_EQ(news.news[0].from.ObjectId, ann.id);

    bert.CodeOf("DeleteFriend", SearchRequest{ann.id});
    EXPECT_THAT(NamesOf(ann.Ask<FriendsResponse>("Friends")), testing::IsEmpty());
}

// Bert and Carl each have a session of their own but name things of Ann: her id, her save and a
// request that she sent to Carl. Where a code isn't checked, the lines after it show that her save
// and her friend are still there.
TEST_F(OnlineServiceTest, NobodyTouchesWhatIsOthers) {
    RegisterBoth();
    ServiceUser carl(service);
    carl.Register("Carl");
    Befriend();
    ann.CodeOf("CreateSave", CreateSaveRequest{"slot", "V1", "ann's"});
    const std::string address = ann.Ask<SavesResponse>("Saves").list.at(0).FileAddress;
    EXPECT_EQ(carl.Send(address, nullptr), "ann's");  // for whoever knows it, and nobody else does
    ann.CodeOf("AddFriend", SearchRequest{carl.id});
    const std::string request = carl.Ask<FriendRequestsResponse>("FriendRequests").list.at(0).ObjectId;

    EXPECT_EQ(bert.CodeOf("GetInitData2", InitWirDataRequestInfo{ann.id, "x", 22}), kServiceNotAllowed);
    EXPECT_EQ(bert.CodeOf("CheckDevice2", CheckLoginStateRequestInfo{ann.id, "", 22}), kServiceNotAllowed);
    EXPECT_EQ(bert.CodeOf("Operation2", RoleDataRequestInfo{ann.id, {}}), kServiceNotAllowed);
    EXPECT_EQ(bert.CodeOf("UpdateUserstate2", UpdateUserstate{ann.id, "2"}), kServiceNotAllowed);
    EXPECT_EQ(bert.CodeOf("AnswerFriendRequest", FriendAnswerRequest{request, true}), kServiceUnknown);
    bert.CodeOf("DeleteSave", DeleteSaveRequest{address});
    carl.CodeOf("DeleteFriend", SearchRequest{ann.id});
    EXPECT_EQ(bert.Ask<SavesResponse>("Saves").list.size(), 0u);
    EXPECT_EQ(ann.Send(address, nullptr), "ann's");
    EXPECT_EQ(ann.Ask<FriendsResponse>("Friends").list.size(), 1u);
    ann.CodeOf("DeleteSave", DeleteSaveRequest{address});
    EXPECT_EQ(ann.Send(address, nullptr), "");
}

// A score is the level in millions followed by the time, with two digits each for minutes and
// seconds: 3001000 is level 3 in 10:00 and 3000959 the same in 9:59, which ranks higher. A worse
// one later in the week does not replace the best. 5000099 is impossible, as it would have 99
// seconds.
TEST_F(OnlineServiceTest, TheBestScoreOfTheWeekCounts) {
    RegisterBoth();
    const auto score = [](ServiceUser& user, double value) {
        return user.CodeOf("UpdateScore", ScoreRequest{RankService::Single, value});
    };
    score(ann, 3001000);   // level 3 in ten minutes
    score(bert, 3000959);  // a second less
    score(ann, 2000100);
    score(bert, 0);
    EXPECT_EQ(score(ann, 11000000), kServiceBadRequest);
    for (const double impossible : {-1.0, 10000000.0, 10000001.0, 5000099.0})
        EXPECT_EQ(score(ann, impossible), kServiceBadRequest) << impossible;
    auto ranking = ann.Ask<RankingResponse>("Ranking", RankingRequest{RankService::Single, 10, {}}).list;
    ASSERT_EQ(ranking.size(), 2u);
    EXPECT_EQ(ranking[0].User.ObjectId, bert.id);
    EXPECT_EQ(ranking[1].Value, 3001000);
    // Ranks count from 0, so the second place is 1.
    EXPECT_EQ(ann.Ask<RankingResponse>("SelfRanking", RankingRequest{RankService::Single, 1, {}}).list.at(0).Rank, 1);
    // Level 4 in 59:59 beats Bert's much quicker level 3, so Ann leads now.
    score(ann, 4005959);
    ann.CodeOf("UpdateScore", ScoreRequest{RankService::TeammateIdFront, 123456});
    ranking =
        ann.Ask<RankingResponse>("Ranking", RankingRequest{RankService::Single, 1, {RankService::TeammateIdFront}})
            .list;
    ASSERT_EQ(ranking.size(), 1u);
    EXPECT_EQ(ranking[0].User.ObjectId, ann.id);
    EXPECT_EQ(ranking[0].IncludedStatistics[RankService::TeammateIdFront], 123456);
}

// Both sendings bear the same device and the number 0, so the second is a repeat: the service
// confirms it too, but the play time stays at 10 and does not become 20.
TEST_F(OnlineServiceTest, ReportsCountOnceThoughTheyComeTwice) {
    ann.Register("Ann");
    ASSERT_EQ(ann.CodeOf("GetInitData2", InitWirDataRequestInfo{ann.id, "login", 22}), kServiceSuccess);
    std::string batch;
    TcbRequest::AppendText(batch, "device");
    TcbRequest::AppendInt(batch, 0);
    TcbRequest{.operationType = OperationType::AddPlayTime, .intParam1 = 10}.ToBytes(batch);
    TcbRequest uses{.operationType = OperationType::UseWeaponAndItem};
    uses.mapParam1[7] = 1;
    // Weapon 9 has three uses against one of weapon 7, which makes it the favourite below.
    uses.mapParam1[9] = 3;
    uses.ToBytes(batch);
    TcbRequest{.operationType = OperationType::NickName, .strParam1 = "Anna"}.ToBytes(batch);
    batch += static_cast<char>(OperationType::SendEnd);
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(ann.CodeOf("Operation2", RoleDataRequestInfo{ann.id, {ToBase64(batch), 100}}), kServiceSuccess);
    const WirNetUserData profile =
        ann.Ask<GetUserDataResponse>("GetUserData2", GetUserDataRequsetInfo{ann.id}).userData;
    EXPECT_EQ(profile.PlayTime, 10);
    EXPECT_EQ(profile.LoveWeaponId, 9);
    // The name comes back as the codes of its characters: A is 65, n is 110 and a is 97.
    EXPECT_EQ(profile.NickName, "65.110.110.97");
    // The text must be the one given to GetInitData2 above; any other is answered as taken.
    EXPECT_EQ(ann.CodeOf("CheckDevice2", CheckLoginStateRequestInfo{ann.id, "login", 22}), kServiceSuccess);
    EXPECT_EQ(ann.CodeOf("CheckDevice2", CheckLoginStateRequestInfo{ann.id, "other", 22}), kServiceTaken);
}

// A device that has just been set up knows of no level.
TEST_F(OnlineServiceTest, TheWeeksLevelOnlyRises) {
    ann.Register("Ann");
    ann.CodeOf("GetInitData2", InitWirDataRequestInfo{ann.id, "x", 22});
    int number = 0;
    // Sends a level under a new number each time, since a repeated one would not count, and
    // returns the level that the service then holds.
    const auto report = [&](int level) {
        std::string batch;
        TcbRequest::AppendText(batch, "device");
        TcbRequest::AppendInt(batch, ++number);
        TcbRequest{.operationType = OperationType::RankKey, .intParam1 = level}.ToBytes(batch);
        batch += static_cast<char>(OperationType::SendEnd);
        EXPECT_EQ(ann.CodeOf("Operation2", RoleDataRequestInfo{ann.id, {ToBase64(batch), 100}}), kServiceSuccess);
        return ann.Ask<InitWirDataResponse>("GetInitData2", InitWirDataRequestInfo{ann.id, "x", 22}).userData.RankKey;
    };
    EXPECT_EQ(report(7), 7);
    EXPECT_EQ(report(1), 7);
    // Makes the stored level a week older, as if the week had gone by in the meantime. The first
    // report after that is taken for last week's and leaves 0, from which the next one counts.
    Database(service.DataFile()).Change("UPDATE accounts SET levelWeek = levelWeek - 1");
    EXPECT_EQ(report(9), 0) << "this was the last week's";
    EXPECT_EQ(report(1), 1);
}

// A text like this invitation needs a friendship, while plain words also reach somebody who is no
// friend.
TEST_F(OnlineServiceTest, OnlyFriendsInvite) {
    RegisterBoth();
    const MessageRequest invitation{bert.id, "[corvane]1001|Ann"};
    EXPECT_EQ(ann.CodeOf("SendMessage", invitation), kServiceNotAllowed);
    EXPECT_EQ(ann.CodeOf("SendMessage", MessageRequest{bert.id, "Hello"}), kServiceSuccess);
    Befriend();
    EXPECT_EQ(ann.CodeOf("SendMessage", invitation), kServiceSuccess);
}

// The list runs from the oldest save to the newest, so back() is one of the large ones. With 15 of
// them, 45 MiB, the next is refused until one is deleted. A single save above 4 MiB is refused
// with a code of its own. The loop stops at 64, so it would end without a limit too.
TEST_F(OnlineServiceTest, SavesAreCountedAndHaveTheirLimits) {
    ann.Register("Ann");
    const auto save = [&](size_t size) {
        return ann.Ask<SavesResponse>("CreateSave", CreateSaveRequest{"slot", "V1", std::string(size, 's')});
    };
    const SDKGameSave first = save(10).list.at(0), second = save(10).list.at(0);
    EXPECT_GT(second.Number, first.Number);
    EXPECT_GT(second.CreatedAt, first.CreatedAt);
    EXPECT_EQ(ann.Ask<SavesResponse>("Saves").list.at(1).Number, second.Number);
    constexpr size_t kLarge = 3 << 20;
    int kept = 0;
    while (kept < 64 && save(kLarge).code == kServiceSuccess) ++kept;
    EXPECT_EQ(kept, 15);
    ann.CodeOf("DeleteSave", DeleteSaveRequest{ann.Ask<SavesResponse>("Saves").list.back().FileAddress});
    EXPECT_EQ(save(kLarge).code, kServiceSuccess);
    EXPECT_EQ(save((4 << 20) + 1).code, kServiceTooLarge);
}

TEST_F(OnlineServiceTest, ItsOwnerSpeaksWhileItRuns) {
    ann.Register("Ann");
    {
        // Opens the file that the running service uses; the changes must show there without a
        // restart.
        OnlineService owner(0, service.DataFile());
        owner.Announce("The castle has a new floor.");
        for (const char* word : {"", "*", "darn"}) owner.Reject(word);
        bert.Register("Bert");
        EXPECT_TRUE(owner.Forget("bert"));
        EXPECT_FALSE(owner.Forget("bert"));
    }
    EXPECT_THAT(ann.Ask<AnnouncementsResponse>("Announcements").list,
                testing::ElementsAre("The castle has a new floor."));
    // Each rejected word becomes one star, whatever its case and also inside a longer word: darned
    // turns into *ed. The star that was in the text stays.
    EXPECT_EQ(ann.Ask<TextCheckAnswer>("CheckText", TextCheckRequest{"Darn! A darned rat *"}).filtered_text,
              "*! A *ed rat *");
}

// Bert first leaves something in several places: a friendship, a save and a score. After
// DeleteAccount Ann must find none of it, his own session is over, and his name is free again.
TEST_F(OnlineServiceTest, ADeletedAccountLeavesNothing) {
    RegisterBoth();
    Befriend();
    bert.CodeOf("CreateSave", CreateSaveRequest{"slot", "V1", "text"});
    const std::string address = bert.Ask<SavesResponse>("Saves").list.at(0).FileAddress;
    bert.CodeOf("UpdateScore", ScoreRequest{RankService::Single, 1000100});
    ASSERT_EQ(bert.CodeOf("DeleteAccount"), kServiceSuccess);
    EXPECT_EQ(bert.CodeOf("Friends"), kServiceSessionEnded);
    EXPECT_EQ(ann.Send(address, nullptr), "");
    EXPECT_TRUE(ann.Ask<FriendsResponse>("Friends").list.empty());
    EXPECT_TRUE(ann.Ask<RankingResponse>("Ranking", RankingRequest{RankService::Single, 10, {}}).list.empty());
    EXPECT_EQ(ann.CodeOf("GetUserData2", GetUserDataRequsetInfo{bert.id}), kServiceUnknown);
    bert.Register("Bert");
    EXPECT_NE(bert.id, "");
}

// Kills the service at some moment within 30 milliseconds while saves are made, starts it again
// and compares the last save with the last confirmed one. After 12 confirmed saves the last may be
// V12, or V13 if that was stored before its answer got out; V11 would mean that a confirmed one
// was lost. Ann's session must outlast the kills too, as she doesn't log in again.
TEST_F(OnlineServiceTest, KeepsWhatItHasConfirmedWhenItIsKilled) {
    const char* wanted = std::getenv("SERVICE_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 25;
    RegisterBoth();
    std::mt19937 random(7);
    int confirmed = 0;
    for (int end = 0; end < kills; ++end) {
        std::thread killer([&, delay = random() % 30] {
            std::this_thread::sleep_for(std::chrono::milliseconds(delay));
            service.Kill();
        });
        while (ann.CodeOf("CreateSave", CreateSaveRequest{"slot", Format("V{0}", confirmed + 1), "text"}) ==
               kServiceSuccess) {
            ++confirmed;
            const SavesResponse kept = ann.Ask<SavesResponse>("Saves");
            // Deletes the oldest in good time, or the limit for saves would end the loop instead
            // of the kill.
            if (kept.list.size() > 30) ann.CodeOf("DeleteSave", DeleteSaveRequest{kept.list[0].FileAddress});
        }
        // Start has to wait for the killer, which might otherwise kill the new process.
        killer.join();
        service.Start();
        const SavesResponse kept = ann.Ask<SavesResponse>("Saves");
        if (confirmed == 0) continue;
        ASSERT_FALSE(kept.list.empty());
        // The last request may have been kept though nobody heard of it.
        const int last = std::stoi(kept.list.back().Summary.substr(1));
        ASSERT_TRUE(last == confirmed || last == confirmed + 1) << last << " after " << confirmed;
        confirmed = last;
    }
    EXPECT_GT(confirmed, 0);
}

// The open transaction holds the lock for writing, and the pause is long enough for the service to
// run into it. Reading goes on meanwhile, and after Commit the service must be able to write
// again.
TEST_F(OnlineServiceTest, OutlastsAFileThatSomebodyKeepsLocked) {
    ann.Register("Ann");
    Database backup(service.DataFile());
    backup.Begin();
    backup.Change("DELETE FROM rejected");
    std::this_thread::sleep_for(std::chrono::milliseconds(1500));  // it tidies up every second, and waits
    EXPECT_EQ(ann.CodeOf("Friends"), kServiceSuccess);
    backup.Commit();
    EXPECT_EQ(ann.CodeOf("CreateSave", CreateSaveRequest{"slot", "V1", "text"}), kServiceSuccess);
}

// Four strangers ask, but only two of the requests become news; the list of requests holds them
// all. Then Bert fills Ann's mailbox until he is refused. A new request still comes in, the fifth
// after those of c to f, and Bert's consent still makes the two friends.
TEST(ServiceLimitsTest, FriendshipNeedsNoNews) {
    ServiceLimits limits = ServiceProcess::kNoLimits;
    limits.mail.strangers = {2, 0};
    ServiceProcess service(limits);
    ServiceUser ann(service), bert(service);
    ann.LogInAsGuest('a');
    bert.LogInAsGuest('b');
    const auto ask = [&](char key) {
        ServiceUser stranger(service);
        stranger.LogInAsGuest(key);
        EXPECT_EQ(stranger.CodeOf("AddFriend", SearchRequest{ann.id}), kServiceSuccess);
        return ann.Ask<FriendRequestsResponse>("FriendRequests").list.size();
    };
    for (const char key : {'c', 'd', 'e', 'f'}) ask(key);
    EXPECT_EQ(ann.Ask<ListenResponse>("Listen", ListenRequest{}).news.size(), 2u) << "each takes his controls";

    ASSERT_EQ(ann.CodeOf("AddFriend", SearchRequest{bert.id}), kServiceSuccess);
    while (bert.CodeOf("SendMessage", MessageRequest{ann.id, "Hello"}) == kServiceSuccess) continue;
    EXPECT_EQ(ask('g'), 5u) << "though her mailbox is full";
    const auto request = bert.Ask<FriendRequestsResponse>("FriendRequests").list.at(0);
    EXPECT_EQ(bert.CodeOf("AnswerFriendRequest", FriendAnswerRequest{request.ObjectId, true}), kServiceSuccess);
    EXPECT_EQ(ann.Ask<FriendsResponse>("Friends").list.size(), 1u);
}

TEST(ServiceLimitsTest, NobodyAsksTooOften) {
    ServiceProcess service({.requests = {5, 0.1}, .logins = {2, 0.01}});
    ServiceUser ann(service), bert(service);
    ann.LogInAsGuest('a');
    bert.LogInAsGuest('b');
    // The two logins above have used up what is allowed, and a new key brings no more.
    EXPECT_EQ(ann.CodeOf("GuestLogin", GuestRequest{std::string(64, 'c')}), kServiceBusy);
    int refused = 0;
    for (int i = 0; i < 10; ++i) refused += ann.CodeOf("Friends") == kServiceBusy;
    EXPECT_GE(refused, 3);
    EXPECT_EQ(bert.CodeOf("Friends"), kServiceSuccess) << "the other's requests don't count";
    // Neither invented sessions nor invented addresses bring new ones.
    refused = 0;
    for (int i = 0; i < 10; ++i) {
        ServiceUser stranger(service);
        stranger.token = Format("invented{0}", i);
        // The first address is new each time while the last stays the same, and the strangers
        // still share one allowance.
        stranger.forwarded = {Format("9.9.9.{0}", i), "8.8.8.8"};
        refused += stranger.CodeOf("Friends") == kServiceBusy;
    }
    EXPECT_GE(refused, 4);
    EXPECT_EQ(bert.CodeOf("SendMessage", MessageRequest{ann.id, std::string(70000, 'x')}), kServiceTooLarge);
}

TEST(ServiceLimitsTest, ItsLogTellsWhoseLoginsWereRefused) {
    // Capturing must begin before the service starts, which inherits the output. The inner block
    // ends the service before the text is read.
    testing::internal::CaptureStdout();
    {
        ServiceProcess service({.logins = {2, 0.001}});
        ServiceUser ann(service);
        ann.forwarded = {"203.0.113.7"};
        // Two tries get as far as the password; the other four are over the limit and leave a
        // single line together.
        for (int i = 0; i < 6; ++i) ann.CodeOf("Login", AccountRequest{"Ann", "wrong horse", ""});
    }
    const std::string refused = "Log-in refused for 203.0.113.7: ", wrong = refused + "wrong name or password\n";
    EXPECT_EQ(testing::internal::GetCapturedStdout(), wrong + wrong + refused + "too many\n");
}

// Neither does whoever goes on and on keep others out of it.
TEST(ServiceLimitsTest, ItsLogTellsOfEverybody) {
    testing::internal::CaptureStdout();
    RefusedLogins refused;
    // One address repeats itself thousands of times, and the line for the other must still come
    // out.
    for (int i = 0; i < 5000; ++i) refused.TellTooMany("203.0.113.7");
    refused.TellWrong("203.0.113.8");
    EXPECT_NE(testing::internal::GetCapturedStdout().find("203.0.113.8: wrong"), std::string::npos);
}
