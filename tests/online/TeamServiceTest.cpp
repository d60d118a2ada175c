/*
 * Feeds raw message texts to IMService as if friends had sent them, and reads the outcome from the
 * confirm window, the fly text and the chat list. A custom message is "[corvane]", a four-digit id
 * and fields parted by "|"; other text is chat. The tests cover how invitations queue up, how
 * versions are compared, which messages are dropped and how tags and separators inside texts are
 * treated. The services are shared singletons, so tests clear or restore the state they depend on.
 */
#include "online/TeamService.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "app/GameEntry.h"
#include "app/UICommonFlyTextWindow.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/content/Resources.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "net/NetUtil.h"
#include "net/PeerVersion.h"
#include "net/PlayerService.h"
#include "online/ChatMessgeService.h"
#include "online/FriendService.h"
#include "online/IMService.h"
#include "run/GameManager.h"

namespace {
class TeamServiceTest : public testing::Test {
protected:
    TeamServiceTest() {
        GameObject::Create("Game manager")->AddComponent<GameManager>();
        GameObject::Instantiate(Resources::Load<GameObject>("GameEntry"));
        PlayerService::Instnace()->UpdateSelfPlayerFromSDK("me", "Me", "");
        RunFrames(2);
    }
    // The sender stands apart from the id inside the text. An invitation only counts if both
    // agree, so "a" suits the texts that begin with 1001a.
    static void Receive(const std::string& text, const std::string& sender = "a") {
        IMService::Instnace()->OnReceiveMessage(SDKImMessage{text, sender});
    }
    // Uses the confirm window without checking for it, so IsAsked has to come first.
    static GameObject* Part(std::string_view path) {
        return GameEntry::UI()->GetUIWindow(UIWindowId::CommonConfirm)->transform()->Find(path)->gameObject();
    }
    // Runs a frame before it looks, so that a message or an answer given just before can take
    // effect.
    static bool IsAsked() {
        RunFrames();
        return GameEntry::UI()->IsUIWindowOpened(UIWindowId::CommonConfirm);
    }
    static std::string ShownText() {
        const auto* shown = As<UICommonFlyTextWindow>(GameEntry::UI()->GetUIWindow(UIWindowId::CommonFlyText));
        return shown ? shown->m_TextContent->text : "";
    }
    static void Answer(const char* button) {
        Part("Panel/Buttons")->transform()->Find(button)->gameObject()->GetComponent<Button>()->Click();
    }
};
}  // namespace

TEST_F(TeamServiceTest, AsksForOneInvitationAfterTheOther) {
    // Both arrive before any answer. There is one confirm window, so Bert's invitation has to wait
    // until Ann's is cancelled.
    Receive("[corvane]1001a|Ann|7||2");
    Receive(Format("[corvane]1001b|Bert|8|secret|2|{0}", PeerVersion::Own()), "b");
    EXPECT_TRUE(IsAsked());
    Answer("Cancel");
    EXPECT_TRUE(IsAsked());
    FriendService::recordSelfState = 2;  // it plays, and stays where it is
    Answer("Confirm");
    EXPECT_FALSE(IsAsked());
    EXPECT_EQ(ShownText(), UIExtension::TextOf("#T_NEW_FLY_TIPS_53"));
    // The state is static and would otherwise leak into later tests.
    FriendService::recordSelfState = 1;
}

// Older games send 22, or nothing.
TEST_F(TeamServiceTest, FollowsNobodyWithAnotherVersion) {
    // The question appears whatever the version is; only Confirm compares it and shows the
    // refusal.
    for (const std::string& version : {std::string(), std::string("|22"), Format("|{0}", PeerVersion::Own() - 1)}) {
        Receive("[corvane]1001a|Ann|7||2" + version);
        ASSERT_TRUE(IsAsked());
        Answer("Confirm");
        EXPECT_EQ(ShownText(), UIExtension::TextOf("#T_NEW_FLY_TIPS_52")) << version;
        // Each round expects the same text, so one left over from the round before would hide a
        // failure.
        GameEntry::UI()->CloseWindow(UIWindowId::CommonFlyText);
    }
}

// Older games don't say which version they have.
TEST_F(TeamServiceTest, TellsTheInviterWhyAFriendCantCome) {
    // The pattern is looked up at run time, and fmt accepts such a string only through
    // fmt::runtime.
    const std::string busy = Format(fmt::runtime(UIExtension::TextOf("#T_REFUSE_RESPONSE")), "");
    const std::string parted = UIExtension::TextOf("#T_NEW_FLY_TIPS_52");
    const int own = PeerVersion::Own();
    // A missing version and the own one both mean that the friend is busy; only a differing one is
    // blamed on the version.
    for (const auto& [version, text] : std::map<std::string, std::string>{
             {"", busy}, {Format("|{0}", own), busy}, {Format("|{0}", own - 1), parted}}) {
        IMService::Instnace()->SendCustomProtoMessage("b", IMMessageId::InviteToTeam);
        Receive("[corvane]1003Bert" + version, "b");
        EXPECT_EQ(ShownText(), text) << version;
        GameEntry::UI()->CloseWindow(UIWindowId::CommonFlyText);
    }
}

TEST_F(TeamServiceTest, HearsNobodyInAnothersName) {
    // The text speaks for b but comes from a, so no question may open. The chat line below is
    // refused for the same reason.
    Receive("[corvane]1001b|Bert|8||2|22", "a");
    EXPECT_FALSE(IsAsked());
    ChatMessgeService::Instnace()->ClearAllMessge();
    Receive("Bert:I am in your team", "a");
    EXPECT_EQ(ChatMessgeService::Instnace()->GetChatMessageCount(), 0);
}

TEST_F(TeamServiceTest, DropsWhatIsNoInvitation) {
    // In turn: the fifth field is missing, it is no number, the version is there but empty, the id
    // has no fields, and the id is unknown. None of them may log an error.
    for (const char* text : {"[corvane]1001a|Ann|7|", "[corvane]1001a|Ann|7||two", "[corvane]1001a|Ann|7||2|",
                             "[corvane]1004", "[corvane]9999x|y"}) {
        Receive(text);
        EXPECT_FALSE(IsAsked()) << text;
    }
    // "10" is too short for a four-digit id, which is logged. The error has to be announced before
    // the message that causes it.
    ExpectError("自定义协议信息无法解析消息id");
    Receive("[corvane]10");
}

TEST_F(TeamServiceTest, ChatWaitsUntilItIsRead) {
    ChatMessgeService* chat = ChatMessgeService::Instnace();
    chat->ClearAllMessge();
    // The marker stands in the middle, so this is chat and stays unchanged.
    TeamService::Instnace()->OnCommonMessgeGet("Ann:see [corvane]1001");
    TeamService::Instnace()->BroadcastMyMessageToTeam("hello");
    RunFrames(2);
    ASSERT_EQ(chat->GetChatMessageCount(), 2);
    EXPECT_EQ(chat->GetChatMessge(0)->content, "Ann:see [corvane]1001");
    EXPECT_NE(chat->GetChatMessge(1)->content.find(":hello</color>"), std::string::npos);
    // Indices run from 0 to 1 here; one outside gives null instead of failing.
    EXPECT_FALSE(chat->GetChatMessge(-1) || chat->GetChatMessge(2));
}

TEST_F(TeamServiceTest, NobodyElseWritesTags) {
    // One colour tag with eight hex digits survives if it encloses the whole text. Any other "<"
    // becomes "‹", while ">" stays. Seven digits do not count as a colour, and a text that breaks
    // off after "#" must not be read past its end.
    for (const auto& [text, shown] : std::map<std::string, std::string>{
             {"<size=999>Ann</size>", "‹size=999>Ann‹/size>"},
             {"<color=#0000FFFF>Ann <b>is</b> here</color>", "<color=#0000FFFF>Ann ‹b>is‹/b> here</color>"},
             {"<color=#0000FFFF></color>", "<color=#0000FFFF></color>"},
             {"<color=#0000FFF></color>", "‹color=#0000FFF>‹/color>"},
             {"<color=#", "‹color=#"}})
        EXPECT_EQ(NetUtil::WithoutTags(text), shown);
}

TEST_F(TeamServiceTest, PacksWhatOthersUnderstand) {
    EXPECT_EQ(IMService::PackCustomMessage(IMMessageId::BroadcastMyDetailToTeam, {}), "[corvane]1011");
    // An empty field keeps its place as "||", so the fields after it do not shift.
    EXPECT_EQ(IMService::PackCustomMessage(IMMessageId::InviteToTeam, {"a", "b", "c", "", "2", "22"}),
              "[corvane]1001a|b|c||2|22");
    // The fourth field holds the separator and a backslash. Packing has to escape them and
    // receiving has to undo it, or the field would fall apart and the later ones would move.
    Receive(IMService::PackCustomMessage(IMMessageId::InviteToTeam, {"a", "Ann", "7", "p|q\\", "2", "22"}));
    ASSERT_TRUE(IsAsked());
    EXPECT_NE(Part("Panel/Content")->GetComponent<Label>()->text.find("p|q\\"), std::string::npos);
    Answer("Cancel");
}
