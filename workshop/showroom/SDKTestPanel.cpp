/*
 * Each panel fills itself with buttons on start by copying a prefab, and each button runs an
 * action that calls SDKEntry and may write the outcome into the tip line. Answers come through
 * callbacks or awaited tasks, so a tip can appear long after the press. The panels share the
 * player's id through SDKTestData: a login on the account panel sets it, and the panels for
 * anti-addiction, messages and text checks read it. A login therefore has to come before those.
 */
#include "showroom/SDKTestPanel.h"

#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "engine/content/Files.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Label.h"
#include "online/SDKEntry.h"
#include "online/SDKInstantMessages.h"

// Calls what a copied button is for.
class SDKTestButton : public Component {
public:
    // AddButton sets it right after adding the component; pressing while it is empty would throw.
    std::function<void()> action;

    // Needs the Button on the same object, which holds because AddButton adds this component to a
    // copy of the prefab button's own object.
    void WhenCreated() override { GetComponent<Button>()->OnClick.Add<&SDKTestButton::Press>(this); }

private:
    void Press() { action(); }
};
CLASS(SDKTestButton, Component);

CLASS(SDKTestPanel, Component, m_TextTips, m_InputText, buttonPrefab, buttons);

// Runs after construction, so the call reaches the derived panel and its fields are already
// initialised.
void SDKTestPanel::WhenStarted() { AddButtons(); }

void SDKTestPanel::AddButton(const std::string& text, std::function<void()> action) {
    GameObject* copy = GameObject::Instantiate(buttonPrefab->gameObject(), buttons);
    // The copy is shown even if the button it is copied from is switched off.
    copy->SetActive(true);
    copy->GetComponentInChildren<Label>()->SetText(text);
    copy->AddComponent<SDKTestButton>()->action = std::move(action);
}

void SDKTestPanel::Tell(const std::string& text) const { m_TextTips->SetText(text); }
std::string SDKTestPanel::Input() const { return m_InputText->text; }

// --- The account ---

class SDKTestBasePanel : public SDKTestPanel {
public:
    Ref<UINetworkIcon> avatar;

protected:
    void AddButtons() override {
        // Goes on to an automatic login by itself once the SDK answers; the Login button asks for
        // one explicitly. Both end in Welcome.
        AddButton("Init", [this] { SDKEntry::InitSDK(ThenLogIn()); });
        AddButton("Login", [this] {
            SDKEntry::Login(SDKLoginType::Wirrow, Welcome(), [this](const auto*) { Tell("登录失败！"); });
        });
        AddButton("Logout", [] {
            SDKEntry::Logout();
            // Cleared so that the other panels don't go on with the id of the player who has left.
            SDKTestData::UserId.clear();
        });
    }

private:
    std::function<void(bool, const std::string&)> ThenLogIn() {
        return [this](bool isReady, const std::string& message) {
            // This tip lasts only until the login answers, since both write to the same label.
            Tell(Format("初始化SDK是否成功{0}，消息：{1}", isReady, message));
            SDKEntry::AutoLogin(Welcome(), [this](const auto*) { Tell("自动登录失败！"); });
        };
    }
    // Makes the callback for both kinds of login. It starts the announcements, achievements and
    // friends first, and then stores who the player is for the other panels.
    SDKLoginSuccessCallback Welcome() {
        return [this](const SDKLoginSuccessResponse* response) {
            SDKEntry::BillboardInit();
            SDKEntry::AchievementInit();
            SDKEntry::AchievementInitData();
            SDKEntry::FriendsOnline();
            // Without a response an empty user stands in, so the id, the name and the picture's
            // address become empty and no null pointer is read.
            const SDKUser user = response ? response->UserData : SDKUser();
            SDKTestData::UserId = user.ObjectId;
            SDKTestData::NickName = user.nickname;
            Tell(Format("登录成功！userId={0} nickname={1}", user.ObjectId, user.nickname));
            avatar->LoadImageByWeb(user.avatar);
        };
    }
};
CLASS(SDKTestBasePanel, SDKTestPanel, avatar);

class SDKTestAntiPanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        AddButton("Init", [this] {
            // The id is read when the button is pressed, not when it is made, so a login in
            // between counts.
            SDKEntry::AntiAddictionInitAndStartup(
                SDKTestData::UserId, [this] { Tell("防成迷成功！"); },
                [this](const SDKAntiAddictionInitFailResponse* response) {
                    Tell("防沉迷失败！err:" + (response ? response->ErrorMessage : ""));
                });
        });
        AddButton("Enter", SDKEntry::AntiAddictionEnterGame);
        AddButton("Logout", SDKEntry::AntiAddictionLogout);
    }
};
CLASS(SDKTestAntiPanel, SDKTestPanel);

// --- Announcements and achievements ---

class SDKTestBillPanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        AddButton("Init", SDKEntry::BillboardInit);
        AddButton("Open", [this] {
            // An absent response and an error code other than 0 are told as failures and end
            // there; only after both checks is IsSuccess shown.
            SDKEntry::BillboardOpen([this](const SDKBillboardOpenResponse* response) {
                if (!response) return Tell("公告打开失败！");
                if (response->Error.code != 0) return Tell("公告打开失败！err:" + response->Error.errorDescription);
                Tell(Format("公告打开结果：IsSuccess:{0}", response->IsSuccess));
            });
        });
    }
};
CLASS(SDKTestBillPanel, SDKTestPanel);

class SDKTestAchiPanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        AddButton("Init", SDKEntry::AchievementInit);
        AddButton("InitData", SDKEntry::AchievementInitData);
        AddButton("ShowPage", SDKEntry::AchievementShowAchievementPage);
    }
};
CLASS(SDKTestAchiPanel, SDKTestPanel);

// --- Friends ---

class SDKTestFriendPanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        // Registered on start and not by a button, so requests from others are told without a
        // press.
        SDKEntry::FriendsRegisterDelegate(Callbacks());
        AddButton("Search name", [this] { SearchName(); });
        AddButton("Search id", [this] { SearchId(); });
        AddButton("Add id", [this] { Add(); });
        AddButton("Friends", [this] { Count(); });
        AddButton("Set state", [this] { SetState(); });
    }

private:
    SDKFriendsCallbacks Callbacks() {
        // Makes the callbacks for an accepted and a declined request, which differ only in their
        // text. Keeping the bare pointer works because the texts are literals, which last as long
        // as the program.
        const auto tell = [this](const char* text) {
            return [this, text](const SDKFriendRequest& request) { Tell(text + request.User.ObjectId); };
        };
        return {[this](const SDKFriendRequest& request) { Answer(request); }, tell("发送的好友申请被接受！req.User="),
                tell("发送的好友申请被拒绝！req.User=")};
    }
    void Answer(const SDKFriendRequest& request) {
        Tell("有新的好友添加申请！");
        // The window is answered later, when the reference may no longer be valid, so each button
        // keeps its own copy of the request.
        UIExtension::OpenCommonConfirmWindow(
            GameEntry::UI(), "", request.User.nickname + "发来好友添加请求！",
            [request] { SDKEntry::FriendsAcceptFriendRequest({request}); },
            [request] { SDKEntry::FriendsDeclineFriendRequest({request}); });
    }
    Task<> SearchName() {
        // Copied before the wait, so the tip names what was searched for even if the field has
        // been changed meanwhile.
        const std::string name = Input();
        const auto found = co_await SDKEntry::FriendsSearchUserByNickName(name);
        Tell(Format("查到nickName={0}玩家个数：{1}", name, found ? found->List.size() : 0));
    }
    Task<> SearchId() {
        const std::string id = Input();
        const auto found = co_await SDKEntry::FriendsSearchUserByObjectId(id);
        // Two things can be absent, the answer itself and the player in it; both lead to an empty
        // name in the tip.
        const bool isFound = found && found->FriendInfo;
        Tell(Format("查找到objectId={0}玩家：{1}", id, isFound ? found->FriendInfo->User.nickname : ""));
    }
    // The tip says only that the request was sent. Whether the other player accepts comes later,
    // through the callbacks from Callbacks.
    Task<> Add() {
        const std::string id = Input();
        co_await SDKEntry::FriendsAddFriendByObjectId(id);
        Tell("已发送Id添加好友！objectId=" + id);
    }
    Task<> Count() {
        const auto friends = co_await SDKEntry::FriendsQueryFriendList();
        std::string names;
        // No answer counts as an empty list and is told as 0 friends. With friends A and B the tip
        // shows 2 and ",A,B".
        const std::vector<SDKFriendInfo> list = friends ? friends->List : std::vector<SDKFriendInfo>();
        for (const SDKFriendInfo& each : list) names += "," + each.User.nickname;
        Tell(Format("当前好友数量:{0}。{1}", list.size(), names));
    }
    Task<> SetState() {
        co_await SDKEntry::FriendsSetRichPresence("display", "Fighting");
        Tell("设置角色状态：display=Fighting");
    }
};
CLASS(SDKTestFriendPanel, SDKTestPanel);

// --- Files in the cloud ---

class SDKTestGameSavePanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        // Written before the buttons exist, so that Create has a file to upload; each start
        // overwrites the former one.
        Files::Write(m_GameSaveLocalPath, R"({"name":"GameSave","level":1,"score":1})");
        Log::Message("m_GameSaveLocalPath:{0}", m_GameSaveLocalPath);
        AddButton("Create", [this] { Create(); });
        AddButton("Get", [this] { Get(); });
        AddButton("Delete", [this] { Delete(); });
    }

private:
    Task<> Create() {
        co_await SDKEntry::CreateGameSave(kName, kName, m_GameSaveLocalPath);
        Tell(Format("保存云存档成功！name={0}", kName));
    }
    Task<> Get() {
        // Keeps the record that Delete needs. A failed query empties it again.
        m_SDKGameSaveData = co_await SDKEntry::GetGameSaveData(kName);
        Tell(m_SDKGameSaveData ? "查询到云存档路径：" + m_SDKGameSaveData->GameSave.FileAddress : "查询云存档失败！");
    }
    Task<> Delete() {
        // Without a successful Get before it, Delete does nothing and leaves the tip as it is.
        if (!m_SDKGameSaveData) co_return;
        co_await SDKEntry::DeleteGameSave(*m_SDKGameSaveData);
        Tell("删除云存档成功！");
    }

    static constexpr const char* kName = "GameSave";
    std::string m_GameSaveLocalPath = Files::PersistentFolder() + "/GameSave.txt";
    std::optional<SDKGameSaveData> m_SDKGameSaveData;
};
CLASS(SDKTestGameSavePanel, SDKTestPanel);

// --- Messages and the check of texts ---

// Talks with whoever has the id that is written before the message: "id message".
class SDKTestIMPanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        AddButton("Init", [this] { Init(); });
        AddButton("Send", [this] { Send(); });
    }

private:
    Task<> Init() {
        m_SelfClient = New<SDKImClient>();
        m_SelfClient->ClientId = SDKTestData::UserId;
        // Both callbacks are registered before the login, so nothing that arrives right after it
        // is missed. The client takes its id from the login on the account panel.
        SDKEntry::IMClientRegisterCallbackOnInvited(
            m_SelfClient,
            [this](SDKImConversation*, const std::string& sender) { Tell("收到" + sender + "的邀请！"); });
        SDKEntry::IMClientRegisterCallbackOnMessage(
            m_SelfClient,
            [this](SDKImConversation*, const SDKImMessage& message) { Tell("收到信息：" + message.Text); });
        co_await SDKEntry::IMLogin(m_SelfClient);
        Tell("初始化成功~");
    }
    Task<> Send() {
        const std::string input = Input();
        const size_t space = input.find(' ');
        // Splits at the first space: "abc hello there" has the id "abc" and the message "hello
        // there". Without a space, or before Init, nothing is sent.
        if (!m_SelfClient || space == std::string::npos) co_return;
        // Created once, with the id from the first input that is sent, and kept for later
        // messages. A failed attempt leaves it empty, so the next press tries again.
        if (!m_Conversation)
            m_Conversation = co_await SDKEntry::IMCreateConversation(m_SelfClient, {input.substr(0, space)}, "", true);
        if (!m_Conversation) co_return Tell("创建对话失败！");
        co_await SDKEntry::IMSendMessage(m_Conversation, {input.substr(space + 1)});
    }

    Ref<SDKImClient> m_SelfClient;
    Ref<SDKImConversation> m_Conversation;
};
CLASS(SDKTestIMPanel, SDKTestPanel);

class SDKTestTextCheckPanel : public SDKTestPanel {
protected:
    void AddButtons() override {
        AddButton("Check", [this] {
            // An empty field asks nothing of the service.
            if (!Input().empty()) Check();
        });
    }

private:
    Task<> Check() {
        const auto answer = co_await SDKEntry::TextCheckInfoSceneQuery(Input(), SDKTestData::UserId);
        // Shows the text as the service has filtered it; no answer empties the tip.
        Tell(answer ? answer->ResultInfo.filtered_text : "");
    }
};
CLASS(SDKTestTextCheckPanel, SDKTestPanel);
