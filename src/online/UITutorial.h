#pragma once
#include "app/UIWindowBase.h"

class Button;
class CanvasGroup;
class FilmPlayer;
class Image;
class Label;
class LayoutRect;
class PlayerController;
class RunningRoutine;
class Sprite;
class Texture;
class Toggle;
class ToggleGroup;

// The pages of a tab: a film for each, and a large title for those that don't have the usual one.
struct NestedPack {
    std::vector<Ref<Texture>> videos;
    std::vector<std::string> bigTitles;
};

// Lessons about the game, a tab for each subject. Players open them from the pause menu; the first time that something
// happens, its lesson opens by itself: GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {true, tab, action}), where
// the action, which may be left out, runs after the window has closed.
class UITutorial : public UIWindowBase {
public:
    Ref<CanvasGroup> totalCanvas;
    Ref<CanvasGroup> centerArea;  // what belongs to the page
    Ref<LayoutRect> centerAreaTransform;
    Ref<ToggleGroup> thisToggleGroup;
    std::vector<Ref<Toggle>> toggles;  // one for each tab
    std::vector<NestedPack> nextedPacks;
    Ref<Label> bigTitle, title, autoPopTitle, message;
    Ref<Button> leftButton, rightButton, closeButton;
    Ref<Sprite> defaultBackground, autoPopBackground;
    Ref<Image> backgroundImage;
    Ref<Sprite> activePageDot, inactivePageDot;
    std::vector<Ref<Image>> pageDots;
    Ref<FilmPlayer> player;

    UIWindowId WindowId() const override { return UIWindowId::Tutorial; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    void OnClose() override;
    OverlayClaims Claims() const override { return {.heroes = true, .time = OverlayTime::StopsAlone}; }
    void WhenDisabled() override;

private:
    struct Index {
        int tab = 0, page = 0;
        bool operator==(const Index&) const = default;
    };

    void EndPause();
    void ShowMode();
    void ShowOpening();
    void Display(Index index);
    void ShowPageDots(int page, int count);
    int PageCount(int tab) const { return static_cast<int>(nextedPacks[tab].videos.size()); }
    int FindTab() const;
    void OnToggleValueChanged(bool isOn);
    void OnLeftClicked() { OnArrowClicked(false); }
    void OnRightClicked() { OnArrowClicked(true); }
    void OnArrowClicked(bool forward);
    void FollowRequest();
    Routine TransitionToIndex(Index from, Index to);
    Routine Slide(float from, float to, float alpha);
    void DelayedClose();
    Routine CloseAfterFade();

    bool isAutoPopMode = false;
    float m_openedAt = 0;  // real time
    Index currentIndex;
    std::optional<Index> goToIndex;
    bool ignoreClick = false;  // the window itself switches a tab
    Ref<RunningRoutine> currentTransition;
    std::function<void()> callback;
    bool isClosing = false;
};

// How a tab's button looks: the one that is on is larger and stands further out.
class UITutorialToggle : public Component {
public:
    Ref<Label> text;

    void WhenEnabled() override { Show(); }
    void EachFrame() override;

private:
    void Show();

    bool prevValue = false;
};
