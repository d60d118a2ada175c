// Opens the windows that everybody uses, for trying them out: the scene "windows".
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "engine/widgets/Button.h"
#include "online/FriendRequestInfo.h"
#include "online/GodModeManager.h"
#include "online/WeekReward.h"
#include "text/StringTableManager.h"

class WindowGallery : public Component {
public:
    // WhenStarted uses all of these without a null test, so the scene has to assign each one.
    Ref<Button> confirm, countdown, connect, flyText, waiting, rewards, language;

    void WhenStarted() override {
        confirm->OnClick.Add<&WindowGallery::Confirm>(this);
        countdown->OnClick.Add<&WindowGallery::CountDown>(this);
        connect->OnClick.Add<&WindowGallery::Connect>(this);
        flyText->OnClick.Add<&WindowGallery::FlyText>(this);
        waiting->OnClick.Add<&WindowGallery::Wait>(this);
        rewards->OnClick.Add<&WindowGallery::Reward>(this);
        language->OnClick.Add<&WindowGallery::ChangeLanguage>(this);
        // The one window here that opens without a press. The key goes in without the leading #
        // that the TextOf calls use.
        GameEntry::UI()->OpenWindow(UIWindowId::ShowTipsPanel, {"T_NEW_FLY_TIPS_31"});
    }

private:
    // Static and without parameters, so it can be handed over as a plain callback as well as
    // called by FlyText.
    static void Say() { UIExtension::OpenFlyTextWindow(GameEntry::UI(), UIExtension::TextOf("#T_NEW_FLY_TIPS_36")); }

    void Confirm() {
        // The first callback shows the fly text, which makes its call visible; the second is a
        // callable that does nothing, unlike the empty {} in CountDown.
        UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), UIExtension::TextOf("#T_TIPS"),
                                             UIExtension::TextOf("#T_NEW_WINDOW_TIPS_22"), Say, [] {});
    }
    void CountDown() {
        // The empty callbacks and strings are there to reach the last two arguments, true and 2.
        UIExtension::OpenCommonConfirmWindow(GameEntry::UI(), UIExtension::TextOf("#T_TIPS"),
                                             UIExtension::TextOf("#T_NEW_WINDOW_TIPS_28"), {}, {}, "", "", true, 2);
    }
    void Connect() {
        UIExtension::OpenConnectConfirmWindow(GameEntry::UI(), UIExtension::TextOf("#T_TIPS"),
                                              UIExtension::TextOf("#T_NETWORK_TIPS"), Say, {});
    }
    void FlyText() { Say(); }
    void Wait() { StartRoutine(WaitAWhile()); }
    // A coroutine, so the two seconds pass without blocking the caller. Open and close must use
    // the same key, "gallery". Presses at 0 s and 1 s run two routines, which close at about 2 s
    // and 3 s.
    static Routine WaitAWhile() {
        UIExtension::OpenWaitingWindow(GameEntry::UI(), "gallery");
        co_await Seconds(2);
        UIExtension::CloseWaitingWindow(GameEntry::UI(), "gallery");
    }
    void Reward() {
        const std::vector<WeekReward> found = {{RewardIdType::Diamond, 40, ""},
                                               {RewardIdType::士兵皮肤2, 5, "Soldier2"},
                                               {RewardIdType::机器人皮肤4, 3, "Robot4"}};
        // The braces pass the whole vector as one item of window data, whereas WindowOpener
        // spreads its vector into one item per number.
        GameEntry::UI()->OpenWindow(UIWindowId::AwardShow, {found});
    }
    void ChangeLanguage() {
        using enum StringTableManagerTombrelSupportedLanguages;
        // Any language other than CHINESE switches to CHINESE, so from a third language it takes
        // two presses to reach ENGLISH.
        StringTableManager::SetCurrentLanguage(StringTableManager::CurrentLanguage() == CHINESE ? ENGLISH : CHINESE);
    }
};
CLASS(WindowGallery, Component, confirm, countdown, connect, flyText, waiting, rewards, language);

// Opens a window when the button beside it is pressed: for trying windows out.
class WindowOpener : public Component {
public:
    UIWindowId window{};
    // Each number becomes a separate item in the same order: {3, 7} gives the window two items.
    // The God branch ignores them.
    std::vector<int> data;

    // Needs a Button on the same object, as the result is used without a null test.
    void WhenStarted() override { GetComponent<Button>()->OnClick.Add<&WindowOpener::Open>(this); }

private:
    void Open() {
        if (window == UIWindowId::God) return GodModeManager::Instance()->OnClick();  // its window has only a button
        GameEntry::UI()->OpenWindow(window, UIWindowData(data.begin(), data.end()));
    }
};
CLASS(WindowOpener, Component, window, data);

// Shows the hub's buttons and the window of those who want to be friends, with invented ones: the scene "friends".
class FriendsGallery : public Component {
public:
    std::vector<std::string> names;

    void WhenStarted() override {
        Ref<FriendRequestList> list = New<FriendRequestList>();
        // One name fills every string that isn't left empty, so a repeated name gives two
        // identical requests. With no names the window still opens, on an empty list.
        for (const std::string& name : names) list->Requests.push_back({name, name, "", {name, {name, name, ""}}});
        GameEntry::UI()->OpenWindow(UIWindowId::Lobby);
        GameEntry::UI()->OpenWindow(UIWindowId::FriendRequestsWindow, {list.Get()});
    }
};
CLASS(FriendsGallery, Component, names);
